// What is dead, how it looks, and what is saved of it. Healing is in Component_FilledWithDeath_Heal.cpp.

#include "level/land/Component_FilledWithDeath.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/Numbers.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "save/records/SaveData_Board.h"

#include <algorithm>

UberDictionary<int, engine::Def<DeadLevel>> Component_FilledWithDeath::DeadLevels{"DeadLevels",
																				  "ComponentFilledWithDeath"};
// Holds the same levels as the dictionary, in the order in which they were added.
// TrySetNewDeadLevel searches it from the back, so AddDeadLevel has to be called from the lowest
// hit points to the highest.
std::vector<engine::Def<DeadLevel>> Component_FilledWithDeath::LowToHighDeadLevels;

using engine::Ref;

namespace {

constexpr float SECONDS_PER_FLASH_STEP = 0.25f;

// Hit points are floats that are shown and saved as whole numbers, and the highest of those round up out of range.
float SoundHitPoints(int saved) {
	// As a float, 2147483647 becomes 2147483648, which no longer fits an int. 1 << 30 is a power
	// of two, so it survives the trip both ways exactly.
	constexpr int MOST = 1 << 30;
	return float(std::clamp(saved, 0, MOST));
}

} // namespace

void Component_FilledWithDeath::AddDeadLevel(int value, int hp, float saturation, float brightness, int revivalScore) {
	engine::Def<DeadLevel> level = MakeDef<DeadLevel>(value, hp, saturation, brightness, revivalScore);
	if (DeadLevels.Add(value, level))
		LowToHighDeadLevels.push_back(level);
}

void Component_FilledWithDeath::InitDeadLevel(int level, Object root, bool giveRevivalScore) {
	engine::Def<DeadLevel> dead = DeadLevels[level];
	// A level that isn't known gets 1 hit point and no points; the overload below then reports it
	// and falls back to level 1.
	float hp = dead ? float(dead->HP) : 1;
	InitDeadLevel(level, root, hp, hp, dead && giveRevivalScore ? dead->RevivalScore : 0, 1);
}

void Component_FilledWithDeath::InitDeadLevel(int level, Object root, float startingHP, float maxHP, int revivalPoints,
											  float revivalPointsMultiplier) {
	engine::Def<DeadLevel> dead = DeadLevels[level];
	if (!dead) {
		Globals::ReportError("DeadLevels dictionary doesn't yet have any notion of a dead level value of " +
							 engine::ToText(level));
		// The sheet may have dropped it since the land was saved. Without any, what stands on the land would be lost.
		level = 1;
		dead = DeadLevels[level];
		if (!dead)
			return;
	}
	m_root = root;
	m_deadLevel = dead;
	// Stays as it is while m_deadLevel sinks with healing. Immunity and the width of the meter go
	// by this one.
	m_startingDeadLevel = level;
	m_maxHP = maxHP;
	m_HP = m_HP_Target = startingHP;
	m_revivalPoints = revivalPoints;
	m_revivalPointsMultiplier = revivalPointsMultiplier;
	// One past the level means that no flash is running, see IsFlashing.
	m_currentFlashDeadLevel = level + 1;
	UpdateRendererSetAndAlignVisuals();
}

void Component_FilledWithDeath::InitFromSave(const SaveData_DeathComponent &data, Object root) {
	InitDeadLevel(data.m_deadLevel, root, SoundHitPoints(data.m_HP_Target), SoundHitPoints(data.m_maxHP),
				  data.m_revivalPoints, data.m_revivalPointsMultiplier);
}

// Saves the target and not the hit points on show, so a heal that is still being animated counts
// as done. The fraction is cut off: 0.5 is saved as 0, which is why DeadEnoughToSave makes the
// same cast. Needs a successful InitDeadLevel before it.
SaveData_DeathComponent Component_FilledWithDeath::GetSaveDataObject() const {
	return {m_deadLevel->Level_, int(m_HP_Target), int(m_maxHP), m_revivalPoints, m_revivalPointsMultiplier};
}

// The look

void Component_FilledWithDeath::UpdateRendererSetAndAlignVisuals() {
	if (!m_root || !m_deadLevel)
		return;
	// Sprites that are gone are dropped and new ones added. Known ones keep the material that was
	// noted first: by now they may wear a dead one, which would otherwise be taken for the living
	// look.
	std::erase_if(m_parts, [](const Part &part) { return !part.renderer; });
	for (Ref<engine::SpriteRenderer> renderer : m_root->GetAllBelow<engine::SpriteRenderer>(true))
		if (std::ranges::none_of(m_parts, [&](const Part &part) { return part.renderer == renderer; }))
			m_parts.push_back({renderer, renderer->SharedMaterial()});
	AlignVisualsWithDeadLevel(m_deadLevel);
}

void Component_FilledWithDeath::AlignVisualsWithDeadLevel(engine::Def<DeadLevel> level) {
	for (const Part &part : m_parts) {
		if (!part.renderer)
			continue;
		// The living material goes on first, so the lookup below sees the sprite as it is when
		// alive and not in the shade of the step before.
		part.renderer->SetSharedMaterial(part.alive);
		if (level)
			part.renderer->SetSharedMaterial(DeadLevel::GetSharedMaterialForSpriteAtDeadLevel(part.renderer, level));
	}
}

void Component_FilledWithDeath::Flash() {
	// Step 0 stands for the living colours, as UpdateFlash passes no level for it.
	m_currentFlashDeadLevel = 0;
	m_flashFrameTimer.TimeTravelTo(0);
}

void Component_FilledWithDeath::UpdateFlash(float delta) {
	if (!IsFlashing())
		return;
	if (m_flashFrameTimer.Done()) {
		// At level 3 the steps show the living colours, then levels 1, 2 and 3, a quarter of a
		// second apart. The counter then stands at 4, beyond the level, and the flash is over.
		AlignVisualsWithDeadLevel(m_currentFlashDeadLevel ? DeadLevels[m_currentFlashDeadLevel] : nullptr);
		m_currentFlashDeadLevel++;
		m_flashFrameTimer.Set(SECONDS_PER_FLASH_STEP);
	}
	m_flashFrameTimer.Update(delta);
}

// A template has nothing to set in it.
void Component_FilledWithDeath::Describe(engine::Description<Component_FilledWithDeath> &d) {}
REGISTER_COMPONENT(Component_FilledWithDeath)
