#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/values/Timer.h"
#include "level/land/DeadLevel.h"

#include <optional>
#include <vector>

namespace engine {
class Material;
class SpriteRenderer;
} // namespace engine

class Component_Detachable;
class Component_ProgressMeter;
class MatchObjectDefinition;
struct SaveData_DeathComponent;

// Makes a thing dead: a square of the board, an object that stands on one, or a place of the map. Healing brings its
// death points down; at 0 it lives again.
class Component_FilledWithDeath : public engine::Component {
public:
	using Object = engine::Ref<engine::SceneObject>;

	static constexpr int k_immuneLevel = 10;
	static constexpr float k_secondsForHPChange = 0.75f;
	static constexpr float k_METER_TIMEOUT_HEAL_SEQUENCE = 0.75f;
	static constexpr float k_METER_TIMEOUT_TAPPED_BY_PLAYER = 2;
	static constexpr float k_minDynamicMeterWidth_healLand = 100;
	static constexpr int k_maxLifeParticlesBeforeDynamicParticle = 40;

	static UberDictionary<int, engine::Def<DeadLevel>> DeadLevels;
	static std::vector<engine::Def<DeadLevel>> LowToHighDeadLevels;
	static void AddDeadLevel(int value, int hp, float saturation, float brightness, int revivalScore);

	// The root is what shows the death, with all below it.
	void InitDeadLevel(int level, Object root, bool giveRevivalScore);
	void InitDeadLevel(int level, Object root, float startingHP, float maxHP, int revivalPoints,
					   float revivalPointsMultiplier);
	void InitFromSave(const SaveData_DeathComponent &data, Object root);
	SaveData_DeathComponent GetSaveDataObject() const;
	bool DeadEnoughToSave() const { return int(m_HP_Target) != 0; }
	void SetOriginalDeadLevelValue(int value) { m_startingDeadLevel = value; }

	bool NeedsMoreHealing() const { return m_HP_Target > 0; }
	bool IsImmune() const { return m_startingDeadLevel == k_immuneLevel; }
	void HitByLifeParticle(float strength, int particleItemLevel);
	void HitByInfiniteHeal();
	// Heals all that is left. The thing lives again at once, or when its meter has closed.
	void InstantHeal(float pointsMultiplier);
	void RemoveAllDeathComponents() { ReturnToLife(); }
	// The player touched this land: shows how much is left to heal, or that it can't be healed.
	void TryShowMeterFromPlayerTouch();
	// To be called when something was added to what shows the death, or taken away.
	void UpdateRendererSetAndAlignVisuals();

	static void Describe(engine::Description<Component_FilledWithDeath> &d);

	engine::Event<> Event_OnRevived;
	// Whether the thing lives again. The component is gone at the end of that frame.
	bool Destroyed = false;
	engine::Def<DeadLevel> m_deadLevel;
	int m_startingDeadLevel = 0;
	Object m_root;
	float m_maxHP = 0;
	float m_HP = 0;
	float m_HP_Target = 0;
	int m_revivalPoints = 0;
	float m_revivalPointsMultiplier = 1;

private:
	// A sprite that shows the death, and what it is drawn with while it lives.
	struct Part {
		engine::Ref<engine::SpriteRenderer> renderer;
		engine::Ref<engine::Material> alive;
	};

	void Update() override;
	void Wake() { SetEnabled(true); }

	void UpdateLifeGoingUp(float delta);
	void TargetHPReached() { StartMeterTimeout(k_METER_TIMEOUT_HEAL_SEQUENCE); }
	// Lives again once it is healed and its meter has closed.
	void UpdateLife();
	void TrySetNewDeadLevel();
	// Shows the living colours at once, then climbs back, one level after the other.
	void Flash();
	void UpdateFlash(float delta);
	// Shows that depth of death, or the living colours for none.
	void AlignVisualsWithDeadLevel(engine::Def<DeadLevel> level);
	bool IsFlashing() const { return m_currentFlashDeadLevel <= m_deadLevel->Level_; }
	// The burst of a hit: the stronger, the denser.
	void DropParticles(int particleItemLevel);

	void TryShowMeter();
	void TryDestroyMeter();
	void RemoveImmuneLabel();
	void StartMeterTimeout(float seconds) { m_meterTimeoutTimer = Timer(seconds); }
	void UpdateProgressMeter();
	bool isShowingInfoPopup() const { return m_meter || m_immuneLabel; }
	// A text over immune land, of that template.
	engine::Ref<engine::SceneObject> ShowImmuneText(const char *prefabName, float above);

	void ReturnToLife();
	void GiveRevivalPoints();
	void CreateRestoredParticles();
	void CreateLifeParticlesIfOverhealed();
	// The strongest kind of life particle up to that strength. None when even the weakest is too strong.
	static engine::Def<MatchObjectDefinition> GetLargestLifeParticleForStrength(float strength);

	std::vector<Part> m_parts;
	float m_HPOverheal = 0;
	float m_HP_DeltaPerSec = 0;
	int m_currentFlashDeadLevel = 0;
	Timer m_flashFrameTimer;
	engine::Ref<Component_ProgressMeter> m_meter;
	engine::Ref<Component_Detachable> m_immuneLabel;
	// Runs while the meter or the label is about to close.
	std::optional<Timer> m_meterTimeoutTimer;
};
