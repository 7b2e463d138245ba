// The hooks of what fills the purse, and of the stores that make it larger.
#include "app/Game.h"
#include "board/behaviours/Component_MagicEmblem.h"
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/Component_Stone.h"
#include "board/behaviours/CustomCalls.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/Pickups.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/Component_CurrencyBar.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/text/FloatingText.h"
#include "ui/text/FloatingTextManager.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;
using Hud = InLevel_UIEventHandler;

namespace {

// None in a scene whose HUD lacks it.
template <class T>
Ref<T> HudPart(Ref<T> Hud::*part) {
	// The pointer to member lets one helper read whichever HUD field the caller names. Without a
	// HUD instance the result is null, so callers must allow for that.
	return Hud::Exists() ? (*Hud::Instance()).*part : nullptr;
}

// Finds where a collected object flies to. Null means that the HUD or the bar is missing; the tap
// handlers hand it on to TryFlyTo and go by that call's result.
Ref<engine::SceneObject> IconOf(Ref<Component_CurrencyBar> Hud::*which) {
	Ref<Component_CurrencyBar> bar = HudPart(which);
	return bar ? bar->m_iconSprite->Object() : nullptr;
}

// The cast drops any fraction, so a strength of 7.9 would read "7".
std::string Worth(Ref<DrawnObject> object) {
	return engine::ToText(int(object->Strength()));
}

// Does nothing in a scene without a FloatingTextManager, so callers needn't check for one.
void ShowAmount(const std::string &text, CurrencyID currency, Ref<DrawnObject> at) {
	if (FloatingTextManager::Exists())
		FloatingText::CreateCurrencyFloatingText(text, currency, at->DrawnObjectPosition(), at->Definition->ItemLevel);
}

// The banner points at the shop where some can be spent.
void Refuse(Ref<DrawnObject> pickup, const std::string &why, Ref<Component_Lumo_UITransition> banner,
			GameTipTypeID tip) {
	// The red text and the tip come with every refusal. The banner is optional, and a null one is
	// passed over.
	FloatingText::CreateInfoText(why, InfoTextColorID::Red, pickup);
	if (banner)
		banner->Show();
	TomeTip::ShowGameTip(tip);
}

} // namespace

// ---- Pickups ----

bool Component_OnTapBehavior::TryFlyToPurseAsCoins(int shownAmount) {
	// The cap is checked before the flight starts, so a full purse leaves the object where it is.
	// The parameter serves only the text: 50 shows "+$50". Acting on the arrival is left to the
	// caller, which must do so only on true.
	if (Currencies::IsFull(CurrencyID::Emblems)) {
		m_tapBehaviorSuccess = false;
		// Outside a home area the banner is null, and the refusal is just the text and the tip.
		Refuse(m_owner, ScriptLocalization::Script::Storage_CoinsFull(),
			   Game::InAHomeArea() ? HudPart(&Hud::Obj_EggButtonSpendBannerTransitioner) : nullptr,
			   GameTipTypeID::Tip_CoinsFull);
		return false;
	}
	if (!TryFlyTo(IconOf(&Hud::Bar_Coins)))
		return false;
	ShowAmount("+$" + engine::ToText(shownAmount), CurrencyID::Emblems, m_owner);
	return true;
}

// The order inside the condition matters: without a Component_MagicEmblem no flight is tried, and
// Event_EmblemHitUI runs only after a flight was accepted.
void Component_OnTapBehavior::CustomCall_EmblemTapped() {
	Ref<Component_MagicEmblem> coins = Get<Component_MagicEmblem>();
	if (coins && TryFlyToPurseAsCoins(int(m_owner->Strength())))
		coins->Event_EmblemHitUI();
}

void Component_OnTapBehavior::CustomCall_StoneTapped() {
	Ref<Component_Stone> stone = Get<Component_Stone>();
	if (!stone)
		return;
	// Same order as for coins: cap first, then flight, then the hit event and the text. The banner
	// here isn't limited to home areas.
	if (Currencies::IsFull(CurrencyID::Stone)) {
		m_tapBehaviorSuccess = false;
		return Refuse(m_owner, ScriptLocalization::Script::Storage_StoneFull(),
					  HudPart(&Hud::Obj_BuildButtonSpendBannerTransitioner), GameTipTypeID::Tip_StoneFull);
	}
	if (!TryFlyTo(IconOf(&Hud::Bar_Stone)))
		return;
	stone->Event_StoneHitUI();
	ShowAmount("+" + Worth(m_owner), CurrencyID::Stone, m_owner);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_StoneCollected);
}

void Component_OnTapBehavior::CustomCall_PremiumTapped() {
	Ref<Component_PremiumCurrency> gems = Get<Component_PremiumCurrency>();
	// Gems have no cap check here, unlike coins, stone and energy. A missing component or a flight
	// that isn't accepted ends the tap without text.
	if (!gems || !TryFlyTo(IconOf(&Hud::Bar_Premium)))
		return;
	gems->Event_PremiumCurrencyHitUI();
	ShowAmount("+" + Worth(m_owner) + "!", CurrencyID::Premium, m_owner);
}

void Component_OnTapBehavior::CustomCall_EnergyTapped() {
	Ref<Component_Energy> energy = Get<Component_Energy>();
	if (!energy)
		return;
	// A full purse would drop the energy.
	if (Currencies::IsFull(CurrencyID::Energy)) {
		// Marks the tap as failed, as the other full-purse cases do, but shows only the red text,
		// with neither banner nor tip.
		m_tapBehaviorSuccess = false;
		FloatingText::CreateInfoText(ScriptLocalization::Get("Purse/EnergyFull"), InfoTextColorID::Red, m_owner);
		return;
	}
	if (!TryFlyTo(IconOf(&Hud::Bar_Energy)))
		return;
	energy->Event_EnergyHitUI();
	ShowAmount("+" + Worth(m_owner), CurrencyID::Energy, m_owner);
}

void Component_OnTapBehavior::CustomCall_PointsTapped() {
	Ref<Component_PointsObject> points = Get<Component_PointsObject>();
	// Points fly to a plain widget and not to a currency bar, so IconOf can't find the target.
	Ref<engine::Widget> score = HudPart(&Hud::ScorePointsFlyTarget);
	if (!points || !TryFlyTo(score ? score->Object() : nullptr))
		return;
	points->Event_PointsHitUI();
	// The list is checked because front() on an empty vector is undefined. Without a prefab the
	// points still count as hit, and only the text is left out.
	if (FloatingTextManager::Exists() && !FloatingTextManager::Instance()->PointsAmountPrefabs.empty())
		FloatingText::CreateBonusPointsText("+" + Worth(m_owner), int(m_owner->Strength()),
											FloatingTextManager::Instance()->PointsAmountPrefabs.front(),
											m_owner->DrawnObjectPosition(), m_owner->Definition->ItemLevel);
}

// ---- Stores ----

// The saved cap holds the stores of the saved board already. One that lay in an orb was taken off it.
void CustomCalls::Created_CurrencyStorage(Ref<DrawnObject> obj) {
	// Lets through just the stores whose strength the cap lacks: new ones, and loaded ones that
	// dropped from an orb. Counting any other loaded store would raise the cap twice.
	if (obj->Strength() == 0 || obj->IsIcon || (obj->LoadedFromSave && !obj->DroppedFromInstanceLoot))
		return;
	CurrencyID currency = obj->Definition->CurrencyTypeStored;
	// Only a store that was merged or just built announces itself; others raise the cap without
	// text.
	if (obj->CreatedByMatch || obj->m_justBuilt)
		ShowAmount(obj->Definition->Text2(), currency, obj);
	Currencies::UpdateCurrencyCap(currency, int(obj->Strength()), false);
}

void CustomCalls::Destroyed_CurrencyStorage(Ref<DrawnObject> obj, DeathReasonID reason) {
	// A store that goes before it ever stood on a board has added nothing.
	if (obj->IsIcon || !(obj->LoadedFromSave || obj->isOriginalObjectInitialized))
		return;
	CurrencyID currency = obj->Definition->CurrencyTypeStored;
	// What comes of a merge is about to hold the coins.
	bool isMerged = reason == DeathReasonID::MasterMatched || reason == DeathReasonID::SlaveMatched;
	// Takes off what Created_CurrencyStorage added, so a store of strength 100 changes the cap by
	// -100. In a merge each matched store takes off its own share, and the last argument is false
	// as it is on creation.
	Currencies::UpdateCurrencyCap(currency, -int(obj->Strength()), !isMerged);
	// Other reasons, merges among them, lower the cap without text. Every currency but Emblems is
	// labelled as stone storage.
	if (reason == DeathReasonID::SoldOrTrashed || reason == DeathReasonID::Sold || reason == DeathReasonID::NoHPLeft)
		ShowAmount("- " + Worth(obj) + " " +
					   (currency == CurrencyID::Emblems ? ScriptLocalization::Script::CoinStorage()
														: ScriptLocalization::Script::StoneStorage()),
				   currency, obj);
}
