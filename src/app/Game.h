#pragma once

#include "app/GameStateID.h"
#include "engine/core/Component.h"

#include <memory>

class Level;

// The one app object. It outlives every scene, knows what the player is doing, and is where every feature asks for the
// place that the player is in.
class Game : public engine::Component {
public:
	static inline engine::Ref<Game> Instance;
	static inline GameStateID GameState = GameStateID::GameLoad;
	static inline bool IsChangingScenes = false;
	static inline bool PausedByPlayer = false;

	// What the player has chosen
	static inline bool CampMergeRequiresOverlapToInitiate = false;
	static inline bool CampAllowChainReactions = true;
	static inline bool PreferDragonMerge5 = false;
	static inline bool TapConfirmSettingOn = false;

	// Where the player is. Away levels are all that are no home: ordinary ones, live events and challenges.
	static bool InAHomeArea();
	static bool InAwayLevel();
	static bool InLevelOrHome();
	static bool InHomeCampArea();
	static bool InAnEventArea();
	static bool InAnEventArea_Type1_ResourceCollection();
	static bool InAnEventArea_Type2_ScorePuzzle();
	static bool InAChallengeArea();
	static bool InWorld() { return GameState == GameStateID::WorldMap; }
	// Whatever simulates asks this in each frame.
	static bool IsSimulationPaused();

	// From now on the level that is being played; none outside of levels.
	void SetLevel(std::shared_ptr<Level> level);
	engine::Ref<Level> CurrentLevel;
	// Ends the level, unless it has ended already.
	void LevelCompleted();
	void Defeated();

	static void Describe(engine::Description<Game> &d);

private:
	void Awake() override;

	std::shared_ptr<Level> m_level;
};
