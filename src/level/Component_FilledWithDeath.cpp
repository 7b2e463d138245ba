/*
 * Gives the sprites below a root object the material of a dead level, and gives them their own
 * back when the object is healed. Each way of starting, from a template level or from a save, ends
 * in the longer InitDeadLevel, which needs the level to be in DeadLevels already. Healing only
 * lowers the hit points; Update notices when none are left and calls ReturnToLife.
 */
#include "level/Component_FilledWithDeath.h"

#include "app/foundation/MakeDef.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/Numbers.h"
#include "save/SaveData_Board.h"
#include "ui/GuiManager.h"

#include <algorithm>

DeadLevel::DeadLevel(int level, int hp, float saturation, float brightness, int revivalScore)
	: Level_(level), HP(hp), DeadSaturation(saturation), DeadBrightness(brightness), RevivalScore(revivalScore) {
	// Taking the larger value lets levels be created in any order.
	s_MaxDeadLevel = std::max(s_MaxDeadLevel, level);
	// The settings go on a copy, so that whatever else uses the default material keeps its look.
	m_material = engine::Material::Default()->Copy();
	m_material->Set("_Saturation", saturation);
	m_material->Set("_Value", brightness);
}

void Component_FilledWithDeath::AddDeadLevel(int value, int hp, float saturation, float brightness, int revivalScore) {
	engine::Def<DeadLevel> level = MakeDef<DeadLevel>(value, hp, saturation, brightness, revivalScore);
	// The list takes a level only when Add succeeds, so a refused one doesn't appear in it.
	if (DeadLevels.Add(value, level))
		LowToHighDeadLevels.push_back(level);
}

void Component_FilledWithDeath::InitDeadLevel(int level, Object root, bool giveRevivalScore) {
	engine::Def<DeadLevel> dead = DeadLevels[level];
	// The 1 for an unknown level is never used: the call below finds no level either, reports it
	// and returns before it stores anything.
	float hp = dead ? float(dead->HP) : 1;
	InitDeadLevel(level, root, hp, hp, dead && giveRevivalScore ? dead->RevivalScore : 0, 1);
}

void Component_FilledWithDeath::InitDeadLevel(int level, Object root, float startingHP, float maxHP, int revivalPoints,
	float revivalPointsMultiplier) {
	engine::Def<DeadLevel> dead = DeadLevels[level];
	if (!dead) {
		GuiManager::ErrorMessage(
			"DeadLevels dictionary doesn't yet have any notion of a dead level value of " + engine::ToText(level));
		return;
	}
	m_root = root;
	m_deadLevel = dead;
	m_startingDeadLevel = level;
	m_maxHP = maxHP;
	m_HP = m_HP_Target = startingHP;
	m_revivalPoints = revivalPoints;
	m_revivalPointsMultiplier = revivalPointsMultiplier;
	UpdateRendererSetAndAlignVisuals();
}

void Component_FilledWithDeath::UpdateRendererSetAndAlignVisuals() {
	if (!m_root || !m_deadLevel)
		return;
	for (engine::Ref<engine::SpriteRenderer> renderer : m_root->GetAllBelow<engine::SpriteRenderer>(true)) {
		// A renderer that already has this material is left out. Recording it would make the dead
		// look the one that ReturnToLife restores.
		if (renderer->SharedMaterial() == m_deadLevel->SharedDefaultMaterial())
			continue;
		// The old material must be noted before the next line replaces it.
		m_renderers.emplace_back(renderer, renderer->SharedMaterial());
		renderer->SetSharedMaterial(m_deadLevel->SharedDefaultMaterial());
	}
}

void Component_FilledWithDeath::InitFromSave(const SaveData_DeathComponent &data, Object root) {
	InitDeadLevel(data.m_deadLevel, root, float(data.m_HP_Target), float(data.m_maxHP), data.m_revivalPoints,
		data.m_revivalPointsMultiplier);
}

// Needs an earlier InitDeadLevel that found its level, as m_deadLevel is read without a test. Hit
// points lose their fraction here: 2.7 is saved as 2.
SaveData_DeathComponent Component_FilledWithDeath::GetSaveDataObject() const {
	return {m_deadLevel->Level_, int(m_HP_Target), int(m_maxHP), m_revivalPoints, m_revivalPointsMultiplier};
}

void Component_FilledWithDeath::HitByLifeParticle(float strength, int particleItemLevel) {
	// Hit points stop at 0: with 3 left, a strength of 5 leaves 0, and the next Update revives the
	// object.
	m_HP = m_HP_Target = std::max(m_HP_Target - strength, 0.0f);
}

void Component_FilledWithDeath::InstantHeal(float pointsMultiplier) {
	m_HP = m_HP_Target = 0;
	m_revivalPointsMultiplier = pointsMultiplier;
}

void Component_FilledWithDeath::Update() {
	// Destroyed prevents a second revival if Update should run again after ReturnToLife.
	if (m_deadLevel && m_HP <= 0 && !Destroyed)
		ReturnToLife();
}

void Component_FilledWithDeath::ReturnToLife() {
	for (auto &[renderer, material] : m_renderers)
		if (renderer)
			renderer->SetSharedMaterial(material);
	m_renderers.clear();
	Destroyed = true;
	engine::Destroy(this);
	// Listeners are told last, so they find the materials restored and Destroyed set.
	Event_OnRevived.Fire();
}

void Component_FilledWithDeath::Describe(engine::Description<Component_FilledWithDeath> &d) {}
REGISTER_COMPONENT(Component_FilledWithDeath)
