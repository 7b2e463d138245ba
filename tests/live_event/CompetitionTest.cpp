// What is left of the competitions.

#include "economy/Currencies.h"
#include "engine/core/Template.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/ScrollView.h"
#include "liveops/event/ui/retired/CompetitionWidgets.h"
#include "liveops/event/ui/retired/Component_Lumo_Modal_BoosterShop.h"
#include "support/Journey.h"
#include "ui/UIPanelManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::IsEmpty;

namespace {

// Hangs the new object below the modal panel, so the panel manager must exist, which is why the
// tests start a Journey first.
Ref<engine::SceneObject> Make(const char *name) {
	return engine::Instantiate(name, UIPanelManager::Instance()->ModalPanel->Object());
}

} // namespace

TEST(Competitions, EachOfTheElevenShellsWritesOneLine) {
	Journey journey({.place = "map", .tips = false});
	Make("Competition_Shells");
	journey.Run(0.5f);
	// Comparing with the whole vector checks the number of lines as well as their text: a twelfth
	// line or any other report fails.
	EXPECT_EQ(journey.Reports(), std::vector<std::string>(11, "Competition events are deprecated!"));
}

TEST(Competitions, TheBoosterShopSellsFiveShovelsForFortyGems) {
	Journey journey({.place = "map", .tips = false});
	Ref<Component_Lumo_Modal_BoosterShop> shop =
		Make("Competition_BoosterShop")->Get<Component_Lumo_Modal_BoosterShop>();
	// The cases build on each other, as gems and shovels carry over. From 60 gems five shovels
	// cost 40, one costs 10, and five cost just 5 when the shop is shown with the default type.
	// The last case asks 10 with 5 left, so nothing changes.
	const struct {
		HwBoosterType type;
		const char *button;
		int gemsLeft, shovels;
	} cases[] = {{HwBoosterType::ShovelSelected, "BuyFive", 20, 5},
				 {HwBoosterType::ShovelSelected, "BuyOne", 10, 6},
				 {HwBoosterType{}, "BuyFive", 5, 11},
				 {HwBoosterType::ShovelSelected, "BuyOne", 5, 11}};
	Currencies::SetPremium(60);
	Currencies::SetBooster_Shovel(0);
	for (const auto &[type, button, gemsLeft, shovels] : cases) {
		shop->Show(type);
		journey.Run(0.3f);
		EXPECT_EQ(IsShown("Shovel/Name"), type == HwBoosterType::ShovelSelected);
		EXPECT_FALSE(IsShown("Bomb/Name"));
		TakePicture("boosters");
		Tap(button);
		journey.Run(0.5f);
		// The shop closes after a refused purchase too, as the last case shows.
		EXPECT_FALSE(shop->Object()->IsActive());
		EXPECT_EQ(Currencies::Premium(), gemsLeft);
		EXPECT_EQ(Currencies::Booster_Shovel(), shovels);
	}
	EXPECT_TRUE(IsShown("ModalDialogGeneric1Button")) << "the gems didn't suffice";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Competitions, TheLeaderboardShowsAPrizeOnlyWithinItsBand) {
	Journey journey({.place = "map", .tips = false});
	Ref<engine::SceneObject> dialog = Make("Competition_Leaderboard");
	dialog->Get<HwCompetitionLeaderboardModal>()->Show("");
	for (const auto &row : dialog->GetAllBelow<HwCompetitionLeaderboardRewardItem_View>()) {
		row->Init();
		row->Get<Component_Lumo_CompetitionWelcomeRewardItem>()->InitForEventOver("Dreamflower_1", 3, 0,
																				  2 * row->tier - 1);
	}
	dialog->GetBelow<Component_Lumo_StickyRewards_Item>()->SetRewardIcon("Dreamflower_3");
	// The lives are set after Show, so a text filled once at opening with another number would
	// fail below.
	Currencies::SetLife(4);
	journey.Run(0.5f);
	TakePicture("leaderboard");
	EXPECT_EQ(TextOf("Diamond/Tier") + " " + TextOf("Bronze/Tier") + " " + TextOf("Bronze/Count"), "Diamond Bronze X3");
	EXPECT_EQ(Shown("Bronze/Arrow")->Get<engine::UISprite>()->SpriteName(), "LeaderboardTierLabelBronzePoint");
	EXPECT_EQ(TextOf("Lives"), "4");
	// At the top of the list the Diamond row has its picture and the Bronze row has none.
	// Scrolling to the end swaps the two, while texts such as Bronze/Count can be read before
	// that.
	EXPECT_TRUE(IsShown("Diamond/Picture"));
	EXPECT_FALSE(IsShown("Bronze/Picture"));

	dialog->GetBelow<engine::ScrollView>()->SetDragAmount(0, 1);
	journey.Run(0.2f);
	EXPECT_FALSE(IsShown("Diamond/Picture"));
	EXPECT_TRUE(IsShown("Bronze/Picture"));
	HwCompetitionLeaderboardModal::CloseWindow();
	journey.Run(0.5f);
	// Closing only deactivates the dialog. The reference stays valid, which this call relies on.
	EXPECT_FALSE(dialog->IsActive());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
