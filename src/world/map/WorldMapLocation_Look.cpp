// How a place looks, and what a tap on it does.
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "level/LevelData.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Tween.h"
#include "world/input/GameObjectTouchScale.h"
#include "world/map/Component_MapStarSet.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

using engine::Ref;

void WorldMapLocation::UpdateElementVisibility() {
	UpdateDeadState();
	if (m_starSet)
		m_starSet->UpdateVisibility();
}

void WorldMapLocation::UpdateDeadState() {
	if (ImmuneToDeath)
		return;
	int deadLevel = ActiveLevelData()->GetMapLocationDeadLevel();
	// Nothing is rebuilt while the level stays the same. A fall from 3 to 1 takes the old death
	// off and puts a new one on, a fall from 3 to 0 only takes it off, and a place without death
	// needs nothing at 0 or below.
	if (m_death ? m_death->m_startingDeadLevel == deadLevel : deadLevel <= 0)
		return;
	RemoveDeathIfPresent();
	if (deadLevel >= 1)
		TryMakeDead(deadLevel);
}

void WorldMapLocation::TryMakeDead(int deadLevel) {
	if (!MainIcon)
		return;
	auto makeDead = [deadLevel](Ref<engine::SceneObject> part) {
		Ref<Component_FilledWithDeath> death = part->Add<Component_FilledWithDeath>();
		death->InitDeadLevel(deadLevel, part, false);
		return death;
	};
	// Icon and island each carry a component of their own, so RemoveDeathIfPresent has to clear
	// both. UpdateDeadState compares only the icon's, as the two are made with the same level.
	m_death = makeDead(MainIcon);
	if (Island)
		m_islandDeath = makeDead(Island);
	TryAddDeathParticles(deadLevel);
}

void WorldMapLocation::RemoveDeathIfPresent() {
	for (const Ref<Component_FilledWithDeath> &death : {m_death, m_islandDeath})
		if (death)
			death->RemoveAllDeathComponents();
	// UpdateDeadState takes a null m_death to mean that the place is alive, so the references must
	// not outlast the removal.
	m_death = m_islandDeath = nullptr;
}

void WorldMapLocation::TryAddDeathParticles(int deadLevel) {
	// Only the highest level has particles, and that level equals the length of the list: with
	// four entries it is 4.
	if (deadLevel != int(Component_FilledWithDeath::LowToHighDeadLevels.size()) || IsSecret())
		return;
	if (Ref<engine::SceneObject> particles = Globals::CreateFromPrefabAt("Particles_DeadLevel", Object()->Position()))
		particles->SetParent(Object());
}

void WorldMapLocation::AddNewlyCompletedParticles() {
	engine::Vec3 nearer = Object()->Position() - engine::Vec3(0, 0, 1);
	if (Ref<engine::SceneObject> particles = Globals::CreateFromPrefabAt("ParticleRoot_MapLoc_Unlocked", nearer))
		particles->SetParent(Object());
}

void WorldMapLocation::ToggleLockedState(bool isLocked) {
	SetShown(Sprite_NotComplete, isLocked);
	SetShown(Sprite_Complete, !isLocked);
	SetShown(LivingIcon, !isLocked);
}

// ---- Touches ----

void WorldMapLocation::SwellUnderTouch(bool isPressed) {
	// SwellTouchedPlace calls this in every frame of a touch or hover. Nothing is called when it
	// ends; the calls just stop.
	for (const Ref<GameObjectTouchScale> &scaler : m_touchScalers)
		isPressed ? scaler->Pressed() : scaler->Hovered();
}

void WorldMapLocation::OnClick() {
	// MapPlaceTouch calls this for a first and a second tap alike, and telling them apart is left
	// to the manager.
	WorldMapManager::Instance()->LevelClicked(this);
	Tween::PunchScale(Object(), "LevelTapped", 1.5f, 0.3f);
}
