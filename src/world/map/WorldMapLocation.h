#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <string>
#include <vector>

class Component_FilledWithDeath;
class Component_MapStarSet;
class GameObjectTouchScale;
class LevelData;
class Localization_TextObjectToggler;
namespace engine {
class Label;
}

// A level's place on the map. It may hold two levels: an ordinary one, and a challenge that comes first until it is
// won.
class WorldMapLocation : public engine::Component {
public:
	bool HasRegularLevel() const { return !m_levelID.empty(); }
	bool HasChallengeLevel() const { return !m_challengeLevelID.empty(); }
	std::string ActiveLevelID() const;
	engine::Def<LevelData> ActiveLevelData() const;
	bool Unlocked() const;
	bool Locked() const { return !Unlocked(); }
	bool IsSecret() const;
	bool IsCamp() const;

	// Sets the place up. False when its level doesn't exist, and then the place is taken away.
	bool Init();
	bool Init_LevelIDs();
	void Init_ImmuneToDeath();
	void Init_InProgressText();
	void SetupChallengeLevel();
	void UpdateBigHomeStar();
	void UpdateElementVisibility();
	bool ShouldBeVisible() const;
	void HideInProgressText();
	void OnClick();
	// Its landmark, or a challenge's trophy, grows while the place is pressed, and a little while the mouse is over it.
	void SwellUnderTouch(bool isPressed);
	void UpdateDeadState();
	void TryMakeDead(int deadLevel);
	void RemoveDeathIfPresent();
	void TryAddDeathParticles(int deadLevel);
	void AddNewlyCompletedParticles();
	void ToggleLockedState(bool isLocked);
	bool ShouldActivateChildrenOnMap() const;
	bool StartsVisibleOnMap() const;

	static void Describe(engine::Description<WorldMapLocation> &d);

	std::string m_levelID;
	std::string m_challengeLevelID;
	engine::Ref<engine::SceneObject> m_challengeIconLocator;
	// The landmark, which gives way to a challenge's trophy, and the island that stays below either.
	engine::Ref<engine::SceneObject> MainIcon;
	engine::Ref<engine::SceneObject> Island;
	engine::Ref<Localization_TextObjectToggler> TextToggler_LevelName;
	engine::Ref<Localization_TextObjectToggler> TextToggler_InProgressIndicator;
	engine::Ref<engine::SceneObject> BigHomeStar;
	engine::Ref<engine::Label> BigHomeStar_StarCount;
	engine::Ref<engine::SceneObject> Sprite_NotComplete;
	engine::Ref<engine::SceneObject> Sprite_Complete;
	// Shines through what is still dead of an island that was won without all its stars.
	engine::Ref<engine::SceneObject> LivingIcon;

	bool ImmuneToDeath = false;
	// The places that appear when this one is won.
	std::vector<engine::Ref<WorldMapLocation>> m_unlockList;
	engine::Def<LevelData> m_regularLevelData;
	engine::Def<LevelData> m_challengeLevelData;
	engine::Vec3 m_originalPosition;
	engine::Ref<Component_MapStarSet> m_starSet;
	std::vector<engine::Ref<GameObjectTouchScale>> m_touchScalers;
	engine::Ref<Component_FilledWithDeath> m_death;

private:
	bool IsChallengeActive() const;
	void Init_LevelName();

	engine::Ref<Component_FilledWithDeath> m_islandDeath;
};
