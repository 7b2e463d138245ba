// The camp's three lands under golden fog.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/object/DrawnObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/text/TextMesh.h"
#include "engine/widgets/Button.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "support/services/Payments.h"
#include "support/services/Spy.h"
#include "sync/backend/IGameBackendService.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// The test of the second land spells out the same place in its first life, because it has to add a
// later time to it.
const Departure CAMP = {.place = "Level_Home", .tips = false};

FogMap &Fog() {
	return *Board::Instance()->m_fogMap;
}

// The half second gives the panel time to open, or the fog time to react, before the caller looks
// at the screen.
void TapFog(Ref<Component_FogArea> area) {
	TapThing(area->m_drawnObject);
	Journey::Run(0.5f);
}

// The words over the fog change with its state: "Tap to buy this land" once the dragon power
// suffices, "Tap to clear the fog" once the land is paid for.
std::string SaysWhenItCanBeOpened(Ref<Component_FogArea> area) {
	return area->TapToUnlockToggler->GetText();
}

// The button is looked up in the panel, so LandPanel must be open when this is asked.
bool CanBuy() {
	return Shown("LandPanel/Buy")->Get<engine::Button>()->IsActiveAndEnabled();
}

// Puts one dragon after another and reads the total anew each time, so nothing is put if the power
// is already there. The kind must add power, or the loop would not end. One that adds more than a
// point can overshoot the number asked for.
void RaiseDragonPowerTo(int power, const char *dragon) {
	while (DrawnObject::TotalDragonPower < power) {
		Journey::Put(dragon);
		Journey::Run(0.1f);
	}
}

// Takes the first land through its states in order: too little power, enough power with purchases
// switched off, bought, cleared. The third land then appears only once the camp is entered again.
TEST(GoldenLand, IsBoughtAtItsDragonPowerAndBringsTheThird) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	EXPECT_FALSE(Fog().GetPremiumFogArea3());
	// Each land is as large as the panel promises.
	EXPECT_THAT(Fog().GetPremiumFogArea()->Fog, SizeIs(33));
	EXPECT_THAT(Fog().GetPremiumFogArea2()->Fog, SizeIs(17));
	// Below the needed power the tap still opens the panel, with its price and size, but Buy is
	// disabled.
	TapFog(Fog().GetPremiumFogArea());
	TakePicture("land-locked");
	// Two texts are joined for one comparison: "￥28.8" from the button and "-58%" from the
	// discount.
	EXPECT_EQ(TextOf("LandPanel/Buy") + TextOf("LandPanel/Discount"), "￥28.8-58%");
	EXPECT_THAT(TextOf("LandPanel/Text"), AllOf(HasSubstr("33 squares"), HasSubstr("Dragon Power")));
	EXPECT_FALSE(CanBuy());
	Tap("LandPanel/Close");

	// The threshold is read from the fog's own goal, so the test follows a change of the land's
	// price in dragon power.
	RaiseDragonPowerTo(Fog().GetPremiumFogArea()->m_fogGoal->TimesToComplete, "Dragon_Moon_4_Root");
	journey.Run(2);
	EXPECT_EQ(SaysWhenItCanBeOpened(Fog().GetPremiumFogArea()), "Tap to buy this land");
	// In this mode Buy closes the panel and no order leaves the game, which the empty list of
	// requests shows.
	Game::NoPurchaseModeOn = true;
	TapFog(Fog().GetPremiumFogArea());
	Tap("LandPanel/Buy");
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("LandPanel"));
	EXPECT_THAT(OrderRequests(), IsEmpty());
	PressBack();

	Game::NoPurchaseModeOn = false;
	// The panel has been opened before. Forgetting those reports leaves the events of one purchase
	// to compare.
	spy.heard.clear();
	TapFog(Fog().GetPremiumFogArea());
	TakePicture("land-panel");
	Tap("LandPanel/Buy");
	PayInWindow();
	EXPECT_THAT(OrderRequests(), ElementsAre(EndsWith("price=28.8&rid=2084&saveid=premium_land")));
	// Two kinds of event are kept in the order they came, each cut down to the values named for
	// it. That order is part of what is checked: the claim comes after storeOpen and before
	// success.
	std::vector<std::string> told;
	for (const auto &[name, report] : spy.heard)
		if (name == "store_funnel" || name == "claim_iap")
			told.push_back(report.Values(name == "claim_iap" ? "sku payload" : "store_type type item"));
	EXPECT_THAT(told, ElementsAre("premium_land itemClicked GoldenLand1", "premium_land storeOpen GoldenLand1",
								  R"(premium_land {"rewards":"premium_land"})", "premium_land success GoldenLand1"));
	// The fog goes by itself after the payment, without another tap. Its reference turns null when
	// it is gone.
	EXPECT_TRUE(journey.Wait([] { return !Fog().GetPremiumFogArea(); }, 15));
	TakePicture("land-cleared");

	journey.LeaveForMap();
	journey.Enter("Level_Home");
	// An ASSERT, because the next lines reach through this reference.
	ASSERT_TRUE(Fog().GetPremiumFogArea3());
	EXPECT_THAT(Fog().GetPremiumFogArea3()->Fog, SizeIs(33));
	TapFog(Fog().GetPremiumFogArea3());
	TakePicture("land-third");
	EXPECT_EQ(TextOf("LandPanel/Buy"), "￥28.8");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// From near and from afar, where the words are as large on the screen, and so cover more of the land.
TEST(GoldenLand, OpensItsPanelWhereverItsWordsAreTapped) {
	Journey journey(CAMP);
	// The land is made ready for sale first, so that the words tapped below are those that invite
	// the purchase.
	RaiseDragonPowerTo(Fog().GetPremiumFogArea()->m_fogGoal->TimesToComplete, "Dragon_Moon_4_Root");
	journey.Run(2);
	Ref<Component_FogArea> land = Fog().GetPremiumFogArea();
	for (float zoom : {3.0f, 9.0f}) {
		SCOPED_TRACE(zoom);
		CameraManager::Instance->SetZoom(zoom);
		// Centred on the land, both ends of its words can be tapped at either zoom.
		CameraManager::Instance->CenterAt(land->m_drawnObject->X(), land->m_drawnObject->Y());
		journey.Run(0.5f);
		TakePicture("land-words-" + std::to_string(int(zoom)));
		// Measured after the zoom has settled, since the words take up more of the world when seen
		// from afar.
		engine::Bounds words = land->TapToUnlockToggler->GetActiveTextObject()->Get<engine::TextMesh>()->WorldBounds();
		// Asks the game's own lookup of things under a point, at the middle height of the words,
		// whether the land is among them.
		auto isHit = [&](float x) {
			std::vector<Ref<DrawnObject>> hit = Globals::GetObjectsUnderWorldPoint(x, words.Center().y);
			return std::ranges::count(hit, land->m_drawnObject) > 0;
		};
		// Words from 1.00 to 5.00, for example, are tapped at 1.02 and 4.98, and must not be hit
		// at 0.98 and 5.02. So the area that takes taps has to match the words within this margin
		// at both ends.
		constexpr float HAIR = 0.02f;
		for (auto [end, beside] :
			 {std::pair(words.min.x + HAIR, words.min.x - HAIR), {words.max.x - HAIR, words.max.x + HAIR}}) {
			EXPECT_FALSE(isHit(beside));
			TapAt(CameraManager::Camera()->WorldToScreen({end, words.Center().y, 0}).XY());
			journey.Run(0.5f);
			ASSERT_TRUE(IsShown("LandPanel"));
			Tap("LandPanel/Close");
			journey.Run(0.5f);
		}
	}
}

// Says that it is signed in and available, but finds no module for anybody. Whoever asks it for
// one gets null.
class Backend final : public IGameBackendService {
public:
	bool IsAuthenticated() override { return true; }
	bool IsAvailable() override { return true; }
	void AddModule(const BackendModuleType &) override {}
	std::shared_ptr<IGameBackendServiceModule> FindModule(const std::type_info &) override { return nullptr; }
	void ForgetModule(const std::type_info &) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};

// Each round checks the panel that the tap before it opened, closes it, and taps again for the
// next round.
TEST(GoldenLand, ShowsItsPanelAtEveryTap) {
	Journey journey(CAMP);
	Ref<DrawnObject> fog = Fog().GetPremiumFogArea()->m_drawnObject;
	TapThing(fog);
	for (int time = 0; time < 3; time++) {
		journey.Run(1);
		ASSERT_TRUE(IsShown("LandPanel"));
		Tap("LandPanel/Close");
		journey.Run(1);
		ASSERT_FALSE(IsShown("LandPanel"));
		// The point is worked out anew each time, so it holds even if the view has moved since the
		// last tap.
		TapAt(CameraManager::Camera()->WorldToScreen(fog->DrawnCenter()).XY());
	}
}

// The first life buys the second land and ends with the fog still lying on it. The second life has
// to know of the payment, and clears the fog at a tap without showing the panel.
TEST(GoldenLand, TheSecondGoesCheapInItsWeekAndOpensAlsoAfterAKill) {
	Live([] {
		// Loaded before the journey begins, so that the start already finds this backend.
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IGameBackendService>(std::make_shared<Backend>()));
		// The difference is negative, 2793 days and 2 hours back, so "later" moves the clock into
		// the past here.
		double toThatWeek =
			(engine::DateTime(2018, 8, 1, 12, 0, 0) - engine::DateTime(2026, 3, 25, 14, 0, 0)).TotalSeconds();
		Journey journey({.place = "Level_Home", .tips = false, .later = toThatWeek});
		// Makes sure that the camp does not already have the power of five that the sale needs.
		// Otherwise the disabled button could not be seen at four.
		ASSERT_LT(DrawnObject::TotalDragonPower, 5);
		RaiseDragonPowerTo(4, "Dragon_Crimson_1_Root");
		Tap("LandOffer");
		journey.Run(0.5f);
		TakePicture("land-offer");
		EXPECT_EQ(TextOf("LandPanel/Buy") + TextOf("LandPanel/Discount"), "￥8.8-79%");
		EXPECT_FALSE(CanBuy());
		Tap("LandPanel/Close");

		RaiseDragonPowerTo(5, "Dragon_Crimson_1_Root");
		Tap("LandOffer");
		Tap("LandPanel/Buy");
		PayInWindow();
		EXPECT_THAT(OrderRequests(), ElementsAre(EndsWith("saveid=premium_land_2c")));
		journey.Run(1.05f);
		EXPECT_FALSE(IsShown("LandOffer"));
		// This backend has no modules, which the start's push registration remarks on.
		EXPECT_THAT(journey.Reports(), testing::Each(HasSubstr("no push module")));
	});
	Journey journey(CAMP);
	ASSERT_TRUE(Fog().GetPremiumFogArea2());
	// The land is paid for but still there, so its words speak of clearing and no longer of
	// buying.
	EXPECT_EQ(SaysWhenItCanBeOpened(Fog().GetPremiumFogArea2()), "Tap to clear the fog") << "it is paid for";
	TapFog(Fog().GetPremiumFogArea2());
	EXPECT_FALSE(IsShown("LandPanel"));
	EXPECT_TRUE(journey.Wait([] { return !Fog().GetPremiumFogArea2(); }, 15));
}

} // namespace
