/*
 * Runs the paid upgrade of a building, from a button over it to the new building in its place.
 * Start makes the button hidden, and ToggleButton shows it with the current price. A click works
 * out what comes next and asks the player, and the answer leads through Confirmed into a timed
 * routine. The price is charged only at the very end, in Upgrade, so each step before it can stop
 * without a refund. The flag _isTempleUpgrading keeps a second upgrade from starting during the
 * wait.
 */
#include "board/behaviours/DirectUpgradeObject.h"

#include "app/Game.h"
#include "board/behaviours/Component_Lumo_DirectUpgrade.h"
#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/values/Arithmetic.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

using engine::Def;
using engine::Ref;

// ---- The button ----

void DirectUpgradeObject::Start() {
	// Without a button the reference stays null, which is why the other methods test it first.
	if (Get<DrawnObject>()->IsIcon)
		return;
	Ref<engine::SceneObject> button = engine::Instantiate("Lumo_InWorld_DirectUpgrade");
	m_directUpgradeUI = button->Get<Component_Lumo_DirectUpgrade>();
	m_directUpgradeUI->Clicked = {this, &DirectUpgradeObject::OnUpgradeClicked};
	m_directUpgradeUI->SetTarget({0, 1, 0}, Object());
	HideButton();
}

void DirectUpgradeObject::OnDestroy() {
	// The button is an object of its own, so it has to be removed along with this component.
	if (m_directUpgradeUI)
		engine::Destroy(m_directUpgradeUI->Object());
}

int DirectUpgradeObject::Cost() const {
	// Worked out anew on each call, so the price follows the strength between the question and the
	// payment.
	return Globals::WholePart(Get<DrawnObject>()->Strength());
}

void DirectUpgradeObject::ToggleButton() {
	if (!m_directUpgradeUI)
		return;
	// Sets the price before the switch, so a button that appears never shows an old one.
	m_directUpgradeUI->Init(Cost());
	m_directUpgradeUI->Object()->SetActive(!m_directUpgradeUI->IsActiveAndEnabled());
}

void DirectUpgradeObject::HideButton() {
	if (m_directUpgradeUI)
		m_directUpgradeUI->Object()->SetActive(false);
}

// ---- The question ----

void DirectUpgradeObject::OnUpgradeClicked() {
	if (_isTempleUpgrading)
		return;
	Def<MatchObjectDefinition> kind = Get<DrawnObject>()->Definition;
	// Each step passes null on to the next. The last building of a chain, or a next one that
	// spawns nothing, therefore ends without a gift.
	Def<MatchObjectDefinition> next = kind->ChainObj ? kind->ChainObj->GetNextAfter(kind) : nullptr;
	Def<SpawnBehaviorDefinition> spawns = next ? next->SpawnDefinition : nullptr;
	Def<LootTable> loot = spawns ? spawns->SpawnNearby_LootTable() : nullptr;
	Def<MatchObjectDefinition> gift = loot ? MatchObjectDefinition::TryGetDef(loot->GetDefaultLootPrefab()) : nullptr;
	if (!gift) {
		Globals::ReportError(kind->PrefabName + " can't be upgraded: no kind that spawns comes next in its chain.");
		return;
	}
	// The number promised is the least that a full cycle gives: 3 charges with at least 2 per
	// pulse make 6.
	auto question = std::make_shared<UpgradeConfirmationDefinition>(
		kind, next, gift, spawns->SpawnCycleCharges * spawns->SpawnCountPerPulse.Min, Cost());
	// The kind is captured here, so the player gets the very upgrade that the question showed.
	question->SetCallbacks({Ref<DirectUpgradeObject>(this), [this, next] { Confirmed(next); }},
						   {this, &DirectUpgradeObject::HideButton});
	PopupManager::Show(question, PopupAdditionMode::STACK);
}

void DirectUpgradeObject::Confirmed(Def<MatchObjectDefinition> next) {
	Ref<DrawnObject> building = Get<DrawnObject>();
	// The board may have changed while the question was open, so the state is tested again.
	if (_isTempleUpgrading || building->IsDying())
		return;
	// Only a test, so that the light doesn't gather for a player who can't pay. Nothing is taken
	// yet.
	if (!Currencies::CanAfford(CurrencyID::Premium, Cost())) {
		Currencies::ShowNotEnoughPremiumCurrency(false);
		return;
	}
	StartRoutine(UpgradeTempleAfterDelay(building, next));
	// The light goes where the building goes, and ends with it.
	if (Ref<engine::SceneObject> light =
			Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_TempleUpgrade, Object()->Position()))
		light->SetParent(building->Root());
	AudioManager::Play(&AudioManager::SFX_TempleUpgrade, 1.3f);
	HideButton();
}

// ---- The upgrade ----

engine::Routine DirectUpgradeObject::UpgradeTempleAfterDelay(Ref<DrawnObject> current,
															 Def<MatchObjectDefinition> next) {
	_isTempleUpgrading = true;
	co_await engine::Seconds{k_secondsUntilUpgrade};
	// Cleared before the checks below, so an upgrade that they turn down can be tried again.
	_isTempleUpgrading = false;
	// The place that the player leaves has been saved already, so the new building would be paid for and lost.
	if (Game::IsChangingScenes)
		co_return;
	// During the five seconds the building may have begun to die or been taken up by something
	// else, and the gems may have been spent elsewhere.
	bool isSpokenFor = current->IsDying() || !current->IsInAKillableState();
	if (!isSpokenFor && Currencies::CanAfford(CurrencyID::Premium, Cost()))
		Upgrade(current, next);
}

void DirectUpgradeObject::Upgrade(Ref<DrawnObject> current, Def<MatchObjectDefinition> next) {
	// The replacement comes before the charge, so a building that can't be replaced costs nothing.
	Ref<DrawnObject> upgraded = current->DestroyAndReplaceWith(next, false);
	if (!upgraded)
		return;
	Currencies::Charge(CurrencyID::Premium, Cost(), EnumEconSpendType::UPGRADE_ZEN_TEMPLE, current->Definition);
	for (const char *effect :
		 {PrefabDB::kPrefabName_Particles_LightPillars, PrefabDB::kPrefabName_Particles_EarthImpact})
		Globals::CreateFromPrefabAt(effect, upgraded->Root()->Position());
	AudioManager::Play(&AudioManager::SFX_StarImpact);
	Tween::ShakeCamera_VerticalImpact();
}

// A template has nothing to set in it.
void DirectUpgradeObject::Describe(engine::Description<DirectUpgradeObject> &d) {}
REGISTER_COMPONENT(DirectUpgradeObject)
