// Chests that are for sale on the board, and the starter's gold chest.

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/ProgressMeter_TimeDown.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/BundleData.h"
#include "economy/Currencies.h"
#include "economy/IBundleService.h"
#include "economy/ModalTimedBundleDefinition.h"
#include "economy/ShopSaveManager.h"
#include "engine/widgets/Slider.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "liveops/ITimerService.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr const char *ID = "timedbundlechest_1";

class OfferChest : public testing::Test {
protected:
	OfferChest() {
		ClearBoard();
		AddBundle(ID, {{"Plum"}, {"Gems", BundleItemType::GEM, 250}, {"Glint_1"}});
		AddBundle("starter_pack_expired_bundle", {{"River_Stone_1"}, {"Coins", BundleItemType::COIN, 9}});
		Currencies::SetPremium(0);
	}

	static void AddBundle(const std::string &id, std::vector<BundleItem> items) {
		HwServices::GetBundleService()->AddBundle(
			std::make_shared<BundleData>(BundleData{.ID = id, .BundleItems = std::move(items)}));
	}
	static std::vector<std::string> InTheOnlyOrb() {
		Journey::Run(2);
		std::vector<Ref<DrawnObject>> orbs = ThingsOf("Loot_Orb_1_Root");
		return orbs.size() == 1 ? orbs[0]->CustomLootBundle()->PrefabLoot : std::vector<std::string>();
	}

	Journey journey{{.place = "Level_Home", .tips = false}};
};

TEST_F(OfferChest, ShowsItsTimeAndItsOfferWhileThatRuns) {
	auto timer = std::make_shared<TimerData>(ID, HwDate::UtcNow() - engine::TimeSpan::FromSeconds(300), 1200);
	timer->Status = EnumTimerStatus::STARTED;
	timer->RemainingTime = 900;
	HwServices::GetTimerService()->AddTimer(timer, true);
	Ref<DrawnObject> chest = PutAtRest("TimedBundleChest_1");
	TakePicture("offer-chest");
	EXPECT_TRUE(chest->m_lock);
	EXPECT_NEAR(chest->GetProgressBar()->ProgressBarSlider->Value(), 0.75, 0.01);

	chest->ConfirmedTap();
	ASSERT_THAT(PopupManager::ModalDialogs, SizeIs(1));
	EXPECT_EQ(dynamic_cast<ModalTimedBundleDefinition &>(*PopupManager::ModalDialogs.front()).bundleData->ID, ID);
	EXPECT_TRUE(chest->Idle());
	PopupManager::RemoveFromQueue("ModalDialog_TimedBundle");

	timer->RemainingTime = -1;
	timer->Status = EnumTimerStatus::EXPIRED;
	journey.Run(0.2f);
	TakePicture("offer-chest-expired");
	EXPECT_TRUE(chest->GetProgressBar()->ProgressBar->Get<ProgressMeter_TimeDown>()->m_expired);
	TapThing(chest);
	EXPECT_THAT(InTheOnlyOrb(), ElementsAre("River_Stone_1"));
	EXPECT_FALSE(chest);
	EXPECT_EQ(Currencies::Premium(), 0);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(OfferChest, GivesItsBundleOnceWhenItIsBought) {
	ShopSaveManager::PurchasedTimedBundleChests.push_back(ID);
	Ref<DrawnObject> chest = PutAtRest("TimedBundleChest_1");
	chest->ConfirmedTap();
	chest->ConfirmedTap();
	EXPECT_THAT(InTheOnlyOrb(), ElementsAre("Plum", "Glint_1"));
	EXPECT_FALSE(chest);
	EXPECT_EQ(Currencies::Premium(), 250);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(OfferChest, StaysWhenItIsBoughtAndItsBundleIsUnknown) {
	ShopSaveManager::PurchasedTimedBundleChests.push_back("unheard_of");
	Ref<DrawnObject> chest = PutAtRest("TimedBundleChest_1");
	chest->Definition->PrefabName = "Unheard_Of";
	TapThing(chest);
	journey.Run(2);
	EXPECT_TRUE(chest);
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("unheard_of")));
}

TEST_F(OfferChest, TheGoldChestDropsItsGiftsAndBeginsTheStarterPack) {
	AddBundle("starter_pack_goldchest_bundle", {{"Plum"}, {"Gems", BundleItemType::GEM, 5}, {"Gold_Vault_1"}});
	Ref<DrawnObject> chest = PutAtRest("Starter_Gold_Chest");
	TapThing(chest);
	journey.Run(2);
	EXPECT_FALSE(chest);
	EXPECT_THAT(ThingsOf("Plum"), SizeIs(1));
	EXPECT_TRUE(ThingsOf("Gold_Vault_1").at(0)->m_lock);
	EXPECT_EQ(HwServices::GetDB()->GetInt("starter_pack_bundle"), int(BundleStatus::ACTIVE));
	EXPECT_EQ(Currencies::Premium(), 0);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
