#pragma once

// The land of a level: its cells, and what stands on them.
class Board {
public:
	// At so many living squares or fewer the level shows that it is dying.
	static inline int k_tilesLeftAtWhichToAddLevelDyingVFX = -1;
};
