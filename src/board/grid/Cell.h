#pragma once

// One square of the board.
class Cell {
public:
	static inline float k_pointMultiplierForHealingDeadTileByPullingObjectFromIt = 0;
};
