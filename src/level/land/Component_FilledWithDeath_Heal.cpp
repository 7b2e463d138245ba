// How dead land is healed: hits, the meter that shows it, and the return to life.

#include "app/Game.h"
#include "board/behaviours/Component_Detachable.h"
#include "board/behaviours/InWorldUI.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/collections/ObjectPool.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/land/Component_FilledWithDeath.h"
#include "play_events/LevelUtils.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/text/FloatingText.h"
#include "ui/text/FloatingTextManager.h"

#include <algorithm>
#include <cmath>

using engine::Ref;

// ---- Hits ----

void Component_FilledWithDeath::HitByLifeParticle(float strength, int particleItemLevel) {
	// Only the target drops at once; m_HP follows over the next frames. With a target of 5, a
	// strength of 8 gives -3, so 3 go to the overheal and the target is held at 0.
	m_HP_Target -= strength;
	if (m_HP_Target < 0) {
		m_HPOverheal -= m_HP_Target;
		m_HP_Target = 0;
	}
	if (m_HP_Target < 1)
		LevelUtils::Stats().noOfTilesHealedByHearts++;
	if (m_HP_Target == m_HP)
		return;
	// Sets the speed so that the gap closes in 0.75 seconds: from 10 to 4 it is 8 per second. A
	// further hit on the way works it out anew from where m_HP stands.
	m_HP_DeltaPerSec = (m_HP - m_HP_Target) / k_secondsForHPChange;
	TryShowMeter();
	Flash();
	DropParticles(particleItemLevel);
	Wake();
}

void Component_FilledWithDeath::HitByInfiniteHeal() {
	constexpr int AS_PARTICLE_OF_ITEM_LEVEL = 8;
	m_HP_Target = 0;
	// Comes before the return below, since a thing that is already at 0 still needs Update to
	// bring it back to life.
	Wake();
	if (m_HP == 0)
		return;
	m_HP_DeltaPerSec = m_HP / k_secondsForHPChange;
	// TryShowMeter would put the immune label over land that is being healed right now.
	if (!IsImmune())
		TryShowMeter();
	Flash();
	DropParticles(AS_PARTICLE_OF_ITEM_LEVEL);
}

void Component_FilledWithDeath::InstantHeal(float pointsMultiplier) {
	// With m_HP at 0 and no meter or label open, the next Update brings the thing to life. If one
	// is open, the timeout below closes it first.
	m_HP = m_HP_Target = 0;
	m_revivalPointsMultiplier = pointsMultiplier;
	StartMeterTimeout(k_METER_TIMEOUT_HEAL_SEQUENCE);
	Wake();
}

void Component_FilledWithDeath::DropParticles(int particleItemLevel) {
	Ref<engine::SceneObject> burst = engine::InstantiateAt(
		PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_HitByLifeParticle), Component::Object()->Position());
	if (!burst)
		return;
	// Level 1 keeps the rate of the prefab, level 2 triples it and level 8 gives 15 times as much.
	for (Ref<engine::ParticleSystem> particles : burst->GetAllBelow<engine::ParticleSystem>(true))
		particles->rateFactor *= float(2 * particleItemLevel - 1);
}

// ---- The frame ----

void Component_FilledWithDeath::Update() {
	// The component stays until the end of the frame after its return to life, and must not act
	// again.
	if (Destroyed)
		return;
	if (!m_deadLevel) {
		Globals::ReportError("m_deadLevel is null in Component_FilledWithDeath::UpdateFlash(). This should never be "
							 "possible. It's attached to: " +
							 Name());
		engine::Destroy(this);
		return;
	}
	float delta = engine::Clock::Delta();
	// The order counts: the hit points move first so that the meter shows this frame's value, and
	// the timeout runs before UpdateLife so that a meter that closes now doesn't hold up the
	// revival. UpdateLife comes last because it may destroy or disable the component.
	UpdateLifeGoingUp(delta);
	if (m_meterTimeoutTimer) {
		m_meterTimeoutTimer->Update(delta);
		if (m_meterTimeoutTimer->Done())
			TryDestroyMeter();
	}
	UpdateProgressMeter();
	UpdateFlash(delta);
	UpdateLife();
}

void Component_FilledWithDeath::UpdateLifeGoingUp(float delta) {
	if (m_HP == 0 || m_HP <= m_HP_Target)
		return;
	m_HP -= m_HP_DeltaPerSec * delta;
	// Lands exactly on the target instead of overshooting. UpdateLife compares with ==, and would
	// otherwise never find the two equal.
	if (m_HP <= m_HP_Target) {
		m_HP = m_HP_Target;
		TargetHPReached();
	}
	TrySetNewDeadLevel();
}

// An open meter or label holds everything up. After that, 0 means life, and a thing that is partly
// healed and done flashing switches itself off until Wake is called.
void Component_FilledWithDeath::UpdateLife() {
	if (isShowingInfoPopup())
		return;
	if (m_HP == 0)
		ReturnToLife();
	else if (m_HP == m_HP_Target && !IsFlashing())
		SetEnabled(false);
}

// Takes the deepest level whose hit points lie below m_HP. With levels of 5, 10 and 20, a value of
// 12 gives the one of 10, and exactly 10 gives the one of 5. At 5 or less none matches and the
// current level stays. The flash climbs no further than the level set here.
void Component_FilledWithDeath::TrySetNewDeadLevel() {
	for (size_t i = LowToHighDeadLevels.size(); i-- > 0;) {
		if (float(LowToHighDeadLevels[i]->HP) < m_HP) {
			m_deadLevel = LowToHighDeadLevels[i];
			return;
		}
	}
}

// ---- The meter ----

void Component_FilledWithDeath::TryShowMeter() {
	// A meter that was about to close stays open for the new hit. Whoever calls this must have the
	// timeout started again later, or the popup would keep the thing from living.
	m_meterTimeoutTimer.reset();
	if (isShowingInfoPopup())
		return;
	if (IsImmune()) {
		if (Ref<engine::SceneObject> label = ShowImmuneText(PrefabDB::kPrefabName_ImmuneLand, 0))
			m_immuneLabel = label->GetOrAdd<Component_Detachable>();
		return;
	}
	Ref<InLevel_UIEventHandler> hud =
		InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance() : Ref<InLevel_UIEventHandler>();
	if (!hud || !hud->progressBarPool)
		return;

	constexpr float ABOVE = 0.3f;
	Ref<engine::SceneObject> bar = hud->progressBarPool->Request();
	m_meter = Component::Object()->Add<Component_ProgressMeter>();
	m_meter->Init(Component::Object(), bar, ABOVE, true);
	if (Ref<engine::Widget> widget = bar->Get<engine::Widget>()) {
		// Deeper land has a longer bar. Lent bars come back with their last width, so the first one's counts.
		static const int s_fullWidth = int(widget->Width());
		// With a full width of 300 and a deepest level of 5, each level adds 40 to the least width
		// of 100, so level 3 gets 220. The max keeps the division from being by 0.
		int perLevel = (s_fullWidth - int(k_minDynamicMeterWidth_healLand)) / std::max(DeadLevel::s_MaxDeadLevel, 1);
		widget->SetWidth(float(perLevel * m_startingDeadLevel) + k_minDynamicMeterWidth_healLand);
	}
	UpdateProgressMeter();
}

void Component_FilledWithDeath::UpdateProgressMeter() {
	if (!m_meter || !m_meter->ProgressBarSlider)
		return;
	// The bar fills as the death goes: with 15 of 20 left it stands at 0.25 and the label ends in
	// 5/20.
	m_meter->ProgressBarSlider->SetValue(1 - m_HP / m_maxHP);
	if (m_meter->OptionalLabel)
		m_meter->OptionalLabel->SetText(ScriptLocalization::Script::HealingLandLabel() + " " +
										engine::ToText(int(m_maxHP - m_HP)) + "/" + engine::ToText(int(m_maxHP)));
}

void Component_FilledWithDeath::TryDestroyMeter() {
	m_meterTimeoutTimer.reset();
	if (m_meter) {
		// The bar is only lent, so it goes back to the pool while m_meter still leads to it.
		if (InLevel_UIEventHandler::Exists() && InLevel_UIEventHandler::Instance()->progressBarPool)
			InLevel_UIEventHandler::Instance()->progressBarPool->Return(m_meter->ProgressBar);
		m_meter->Detach();
		m_meter = nullptr;
	}
	RemoveImmuneLabel();
}

void Component_FilledWithDeath::RemoveImmuneLabel() {
	if (m_immuneLabel)
		m_immuneLabel->Detach();
	m_immuneLabel = nullptr;
}

Ref<engine::SceneObject> Component_FilledWithDeath::ShowImmuneText(const char *prefabName, float above) {
	engine::Vec3 place = Component::Object()->Position();
	// The text stands over the top edge of all that is drawn, however tall the thing is.
	place.y = Globals::GetTotalBounds(Component::Object()).max.y + above;
	return InWorldUI::Create(prefabName, place);
}

void Component_FilledWithDeath::TryShowMeterFromPlayerTouch() {
	constexpr float ABOVE = 0.4f;
	if (IsImmune()) {
		// Takes away the label of an earlier hit so that two texts don't overlap. The popup is not
		// kept in m_immuneLabel: it goes by its own delay and doesn't hold up UpdateLife.
		RemoveImmuneLabel();
		engine::Destroy(ShowImmuneText(PrefabDB::kPrefabName_ImmuneLand_Popup, ABOVE),
						k_METER_TIMEOUT_TAPPED_BY_PLAYER);
		return;
	}
	// The timeout has to be started after this call, which resets it. Wake then makes Update run,
	// without which the timer would stand still.
	TryShowMeter();
	StartMeterTimeout(k_METER_TIMEOUT_TAPPED_BY_PLAYER);
	Wake();
}

// ---- Life ----

void Component_FilledWithDeath::ReturnToLife() {
	// Lets the revival happen once only, so that points, particles and the event aren't given
	// twice when RemoveAllDeathComponents is called again.
	if (!m_deadLevel || Destroyed)
		return;
	AlignVisualsWithDeadLevel(nullptr);
	GiveRevivalPoints();
	TryDestroyMeter();
	CreateRestoredParticles();
	CreateLifeParticlesIfOverhealed();
	// Set before the event fires, so that listeners already find the thing alive.
	Destroyed = true;
	engine::Destroy(this);
	Event_OnRevived.Fire();
}

void Component_FilledWithDeath::GiveRevivalPoints() {
	Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : Ref<Level>();
	// The fraction is cut off: 5 points times 1.5 give 7. At 0 or less, neither the score nor a
	// text follows.
	int points = int(m_revivalPointsMultiplier * float(m_revivalPoints));
	if (!level || points <= 0)
		return;
	level->UpdatePointsCount(points);
	if (FloatingTextManager::Exists() && !FloatingTextManager::Instance()->PointsAmountPrefabs.empty())
		FloatingText::CreateDeathHealedPointsText(points, FloatingTextManager::Instance()->PointsAmountPrefabs.front(),
												  Component::Object()->Position());
}

void Component_FilledWithDeath::CreateRestoredParticles() {
	engine::InstantiateAt(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_TileRestored),
						  Component::Object()->Position());
}

// Stops at the first kind that is unknown or too strong, so the list of names has to run from
// weakest to strongest.
engine::Def<MatchObjectDefinition> Component_FilledWithDeath::GetLargestLifeParticleForStrength(float strength) {
	engine::Def<MatchObjectDefinition> strongest;
	for (const char *kind : PrefabDB::kPrefabNames_LifeParticles) {
		engine::Def<MatchObjectDefinition> definition = MatchObjectDefinition::Definitions[kind];
		if (!definition || definition->Strength > strength)
			break;
		strongest = definition;
	}
	return strongest;
}

// Healing beyond need flies on as life particles. When there are many already, one carries all of it.
void Component_FilledWithDeath::CreateLifeParticlesIfOverhealed() {
	// Outside a level or the home area, the surplus becomes particles only once the board has no
	// dead cells left.
	if (m_HPOverheal <= 0 || !Board::Exists() ||
		(!(Game::Instance && Game::Instance->InLevelOrHome()) && Board::Instance()->HasDeadCells()))
		return;
	const DrawnObject::DrawnObjects *living = DrawnObject::CategoryObjects.TryGetValue(CategoryID::LifeParticles);
	// With 38 particles about, 2 are free: one of a fixed kind, then the dynamic one with the
	// rest. From 39 on the value is 1, and the max keeps it there, so the loop starts with the
	// dynamic one.
	int free = std::max(k_maxLifeParticlesBeforeDynamicParticle - int(living ? living->size() : 0), 1);
	auto create = [&](const char *kind) {
		Ref<DrawnObject> particle = DrawnObject::Create(kind);
		if (particle)
			particle->Root()->SetPosition(Component::Object()->Position());
		return particle;
	};
	for (; m_HPOverheal > 0; free--) {
		if (free == 1) {
			if (Ref<DrawnObject> particle = create(PrefabDB::kPrefabName_DynamicLifeParticle)) {
				particle->SetStrength(m_HPOverheal);
				// Grows with the logarithm, so that great strengths stay in view: 10 gives a
				// factor of 4.5 and 100 one of 5.5.
				particle->m_restingScale = particle->m_restingScale * (std::log10(m_HPOverheal) + 1 + 2.5f);
			}
			return;
		}
		engine::Def<MatchObjectDefinition> strongest = GetLargestLifeParticleForStrength(m_HPOverheal);
		// A rest that is too weak for any particle is lost.
		if (!strongest || strongest->Strength <= 0)
			return;
		create(strongest->PrefabName.c_str());
		// Each round takes off what its particle carries, whether or not it could be created, so
		// the loop comes to an end.
		m_HPOverheal -= strongest->Strength;
	}
}
