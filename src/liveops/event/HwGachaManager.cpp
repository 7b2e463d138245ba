/*
 * Prices, draws and delivers the chests that the current live event sells. TryPurchaseGacha finds
 * the tier for a size, copies it into a Pull and either completes it at once, when it is free, or
 * asks the player first. Completing checks the conditions again, then gives the loot and takes the
 * payment in one write. The loot lands on the board as a chest when there is time to open it, and
 * otherwise goes to the event's points and the bring-home rewards. The time of the last free pull
 * lives in the event's save record, so without that record no pull is free.
 */
#include "liveops/event/HwGachaManager.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "liveops/SpareOrb.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Retention.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Ref;
namespace Script = ScriptLocalization::Script;

namespace HwGachaManager {

namespace {

// In the order of GachaLevel.
constexpr const char *SIZES[] = {"small", "medium", "large", "extra_large"};
constexpr float PARTICLE_Z_PUSH = -0.5f;

// Below zero once the free pull is due. With a period of 24 hours and a pull 20 hours ago, 4 hours
// remain.
engine::TimeSpan TimeUntilFree() {
	return gachaUnlockPeriod - (HwServices::GetTimerService()->UtcNow() - GetTimeOfLastFreeGacha());
}

// Both ends are included, and a range that is upside down gives its minimum.
int64_t Between(int64_t min, int64_t max) {
	// The + 1 makes the maximum reachable. Between(2, 3) spans 2 values: a random 0.4 gives 2, and
	// 0.5 gives 3.
	return min >= max ? min : min + int64_t(engine::Random::Next() * double(max - min + 1));
}

// One pull that the player has asked for, as it was priced then.
struct Pull {
	bool IsFree() const { return level == GachaLevel::Small && IsGachaFree(); }
	// Relies on FindTier, which lets through only tiers whose chest is a known kind.
	engine::Def<MatchObjectDefinition> Chest() const { return MatchObjectDefinition::Definitions[tier.PrefabName]; }

	// Not a plain query: when the player has too little, it also shows the message about it.
	bool IsAffordable() const {
		if (IsFree() || Currencies::CanAfford(CurrencyID::Premium, tier.Cost))
			return true;
		Currencies::ShowNotEnoughPremiumCurrency(false);
		return false;
	}

	int DrawPoints() const { return int(Between(tier.MinResource, tier.MaxResource)); }

	std::vector<std::string> DrawThings() const {
		std::vector<std::string> kinds;
		// The number of draws isn't the number of things. Two draws with quantities 3 and 1 give
		// four names, and the same kind may come up in both.
		for (int64_t draws = Between(tier.MinRewards, tier.MaxRewards); draws > 0; draws--) {
			std::string kind;
			int quantity = 0;
			GetRewardsFromGachaEntries(tier.Items, kind, quantity);
			// A quantity below 0 is raised to 0, because the cast to size_t would make it
			// enormous.
			kinds.insert(kinds.end(), size_t(std::max(quantity, 0)), kind);
		}
		return kinds;
	}

	LootBundle DrawLoot() const {
		LootBundle loot;
		// In a chest the points take the form of currency objects, which the event's own
		// dictionary names.
		for (const std::string &kind : Currencies::GetCurrencyRewards(
				 HwEventManager::eventDefinition->GetCurrencyToPrefabNameDict(), DrawPoints()))
			loot.AddLoot(kind);
		for (const std::string &kind : DrawThings())
			loot.AddLoot(kind);
		return loot;
	}

	// Gives the loot without its chest, which nobody could open in time.
	void SendLootHome() const {
		// Here the points are credited directly and not turned into currency objects. They may win
		// tiers on the way.
		HwEventManager::GrantEventCurrency(*HwEventManager::eventDefinition, DrawPoints());
		SaveLoad::AddItemsToSavedBringHomeRewards(DrawThings());
	}

	std::shared_ptr<SaveData_DrawnObject> RecordOfChest(const LootBundle &loot) const {
		std::shared_ptr<SaveData_DrawnObject> chest = DrawnObject::Create_SaveData(Chest());
		// The loot is written into the chest's own record, so it survives while the chest lies
		// inside an orb.
		chest->m_exists_customLootBundle = true;
		chest->m_customLootData = loot.GetSaveDataObject();
		return chest;
	}

	// Gives the chest, or on a full board the orb that holds it.
	Ref<DrawnObject> DropChest(const LootBundle &loot) const {
		if (Ref<LootOrb> spare = SpareOrbNear({})) {
			spare->AddTreasure(RecordOfChest(loot));
			return spare->Get<DrawnObject>();
		}
		Ref<DrawnObject> dropped = DrawnObject::CreateInFreeCell(
			tier.PrefabName, PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact), true, true, true, {},
			PARTICLE_Z_PUSH);
		// What comes back is either the chest itself or, without a free cell, an orb around it.
		// Only the chest can take the loot directly.
		if (dropped->Definition == Chest()) {
			dropped->SetCustomLootBundle(std::make_shared<LootBundle>(loot));
			return dropped;
		}
		// The orb knows the chest only by name, and such a chest would come out empty.
		dropped->CustomLootBundle()->Clear();
		// The record brings the drawn loot along. The orb's first content has to be cleared
		// before, or the player would get a second chest.
		dropped->CustomLootBundle()->AddLoot(RecordOfChest(loot));
		return dropped;
	}

	void Celebrate(Ref<DrawnObject> chest, int price) const {
		HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::BUY_GACHA,
											  Game::Instance->CurrentLevel->ID, Chest(),
											  chest ? int64_t(chest->GUID()) : -1, price, "", "");
		// After this, the sound is all that a pull sent home gets, as it has no chest to name or
		// to follow with the camera.
		AudioManager::Play(&AudioManager::SFX_Moon_GachaHit);
		if (!chest)
			return;
		FloatingText::CreateInfoText("+" + Chest()->Name() + "!", InfoTextColorID::Green, chest,
									 TextAppearLocationID::Right);
		CameraManager::Instance->SetFollowTarget(chest, true);
	}

	// The event may have ended while the question stood.
	void Complete() const {
		// Both conditions are checked again, because time and currency may have changed since the
		// player was asked.
		bool isPulled = HwEventManager::IsBeingPlayed() && IsAffordable();
		if (isPulled)
			Handover::InOneWrite([&] {
				// Read once, before the timer is reset. Afterwards IsFree would say no, and the
				// price reported would be wrong.
				bool isFree = IsFree();
				Ref<DrawnObject> chest;
				if (Game::InAHomeArea() || HwEventManager::IsIslandAtHand(*HwEventManager::eventDefinition))
					chest = DropChest(DrawLoot());
				else
					SendLootHome();
				// A free pull costs only the timer, and a paid one leaves the timer as it is.
				// Either happens in the same write as the loot.
				if (isFree)
					ResetGachaTimer();
				else
					Currencies::Charge(CurrencyID::Premium, tier.Cost);
				Handover::Garnish([&] { Celebrate(chest, isFree ? 0 : tier.Cost); });
			});
		onComplete(isPulled);
	}

	GachaLevel level;
	// A copy, so the price and the contents stay those the player confirmed, even if
	// gachaDefinition is replaced in the meantime.
	LiveEventGachaTierRO tier;
	engine::Callback<bool> onComplete;
};

} // namespace

const LiveEventGachaTierRO *FindTier(GachaLevel level) {
	// The cast also turns away negative values, since they become very large. This keeps the index
	// within SIZES.
	if (!gachaDefinition || size_t(level) >= std::size(SIZES))
		return nullptr;
	const LiveEventGachaTierRO *tier = gachaDefinition->GachaTierMap.TryGetValue(SIZES[size_t(level)]);
	return tier && MatchObjectDefinition::Definitions.ContainsKey(tier->PrefabName) ? tier : nullptr;
}

// ---- The free pull ----

engine::DateTime GetTimeOfLastFreeGacha() {
	std::shared_ptr<SaveData_Event> saved = HwEventManager::GetEventSaveDataForCurrentEvent();
	return HwDate::FromSavedFileTime(saved ? saved->m_timeOfLastFreeGacha : 0);
}

void ResetGachaTimer() {
	std::shared_ptr<SaveData_Event> saved = HwEventManager::GetEventSaveDataForCurrentEvent();
	if (!saved)
		return;
	// The new time has to be in the record before the player's data is gathered for saving.
	saved->m_timeOfLastFreeGacha = HwServices::GetTimerService()->UtcNow().FileTime();
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

// Without a record nothing would remember the pull, and every pull would be free.
bool IsGachaFree() {
	return HwEventManager::GetEventSaveDataForCurrentEvent() &&
		   GetTimeOfLastFreeGacha() <= HwEventManager::eventDefinition->eventEnd &&
		   TimeUntilFree() < engine::TimeSpan();
}

std::string GetGachaCountdownText() {
	engine::TimeSpan remaining = TimeUntilFree();
	if (remaining < engine::TimeSpan())
		return Script::Event_Gacha_Free_Label();
	return engine::Format(Script::Event_Gacha_Free_In(), HwEventDefinition::FormatTimeSpan(remaining));
}

// ---- Pulling ----

void TryPurchaseGacha(GachaLevel level, engine::Callback<bool> onComplete) {
	// The dummy is kept in gachaDefinition, so later pulls draw from the same one. It has no extra
	// large size, and a request for that ends in the error below.
	if (!gachaDefinition)
		gachaDefinition = std::make_shared<LiveEventGachaRO>(GenerateDummyGachaDefinition());
	const LiveEventGachaTierRO *tier = FindTier(level);
	if (!tier) {
		Globals::ReportError("The gacha has no pull of the size " + engine::ToText(int(level)) +
							 ", or no chest for it.");
		return onComplete(false);
	}
	Pull pull{level, *tier, onComplete};
	if (pull.IsFree())
		return pull.Complete();
	// Checked before the question, so nobody is asked to confirm a pull they can't pay for.
	if (!pull.IsAffordable())
		return onComplete(false);
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   Script::Dialog_ConfirmPurchase_Header(),
						   engine::Replace(Script::Dialog_ConfirmPurchase_Body(), "{NAME}", pull.Chest()->Name()),
						   CurrencyID::Premium, tier->Cost, true, pull.Chest(), true, [pull] { pull.Complete(); },
						   nullptr),
					   PopupAdditionMode::STACK);
}

void GetRewardsFromGachaEntries(const std::vector<LiveEventGachaEntryRO> &entries, std::string &rewardId,
								int &quantity) {
	rewardId.clear();
	quantity = 0;
	int64_t total = 0;
	for (const LiveEventGachaEntryRO &entry : entries)
		total += entry.Weight;
	// Weights 5, 10 and 5 give rolls from 0 to 19. A roll of 5 isn't below the first sum of 5, but
	// it is below 15, so the second entry wins. An entry with weight 0 adds nothing to the sum and
	// is never chosen.
	int64_t roll = Between(0, total - 1);
	int64_t sum = 0;
	for (const LiveEventGachaEntryRO &entry : entries) {
		sum += entry.Weight;
		if (sum > roll) {
			rewardId = entry.RewardId;
			quantity = entry.Quantity;
			return;
		}
	}
}

// ---- The dummy gacha ----

LiveEventGachaRO GenerateDummyGachaDefinition() {
	// The minimum of 15 lies above the maximum of 0, so Between gives exactly 15 points. The items
	// are drawn once, and the three sizes share them along with the price.
	LiveEventGachaTierRO tier{
		.Items = GenerateDummyItems(
			{"Dreamflower_2", "Magic_Coin_1_Root", "Dragon_Tribal_0", "Life_Orb_3_Root", "RainbowFlower_Seeds"}, 5),
		.PrefabName = "Event_Space_Chest_1",
		.Cost = 5,
		.MinResource = 15,
		.MaxResource = 0,
		.MinRewards = 2,
		.MaxRewards = 3};
	LiveEventGachaRO gacha;
	for (GachaLevel level : {GachaLevel::Small, GachaLevel::Medium, GachaLevel::Large})
		gacha.GachaTierMap.Set(SIZES[size_t(level)], tier);
	return gacha;
}

std::vector<LiveEventGachaEntryRO> GenerateDummyItems(const std::vector<std::string> &names, int count) {
	std::vector<LiveEventGachaEntryRO> items;
	for (int i = 0; i < count; i++)
		items.push_back(
			{.RewardId = Globals::RandomElement(names), .Weight = int(Between(5, 19)), .Quantity = int(Between(1, 3))});
	return items;
}

} // namespace HwGachaManager
