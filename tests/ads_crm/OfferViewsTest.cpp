// What shows offers: the menu, the pictures, the game's own offers, and the two widgets that nothing uses yet.

#include "ads_crm/offers/CRMImageDownloader.h"
#include "ads_crm/offers/Component_Lumo_RewardScrollItem.h"
#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/Modal_CRMOffer.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/bundles/BundleData.h"
#include "economy/bundles/Component_Lumo_ManualTimedOffer.h"
#include "economy/bundles/IBundleService.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/files/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/TextureView.h"
#include "engine/widgets/UISprite.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "platform/Deployment.h"
#include "platform/local/LoopbackServer.h"
#include "support/Built.h"
#include "support/Journey.h"
#include "support/Shops.h"
#include "support/services/Offers.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace testing;
namespace Files = engine::Files;

namespace {

// The tests that begin in the camp share this departure. Those that need the map, a later start or
// the game's own offers spell out their own.
const Departure CAMP{.place = "Level_Home", .tips = false};
// An offer names its picture without the ending, while the downloader's folder holds it as
// Offer_Garden.png.
constexpr const char *WITH_PICTURE = R"({"Picture": "Offer_Garden"})";

// Counts what the local server was asked for, not what the game has loaded. A picture read from
// disk leaves no request in the journal, so 0 beside a visible picture proves that the stored file
// was used.
size_t Downloads() {
	return size_t(std::ranges::count_if(LoopbackServer::Journal(),
										[](const auto &request) { return request.path.starts_with("/pictures/"); }));
}

// The name must belong to an object that is on screen and carries a UISprite, since neither lookup
// is checked here.
std::string SpriteOf(const char *name) {
	return Shown(name)->Get<engine::UISprite>()->SpriteName();
}

// Walks through no offer, one offer and several offers. With none the shop shows a note, with one
// it opens that offer's dialog at once, and just with several does the menu take the shop's place.
TEST(OfferMenu, OpensForSeveralOffersAndBringsTheShopBack) {
	Journey journey(CAMP);
	OpenShop("Offers");
	EXPECT_THAT(TextOf("UberShop/Note"), HasSubstr("no special offers"));
	CloseShop();

	// The saving is a fraction that the menu rounds to whole percent: 0.333 is expected as "-33%"
	// further down.
	AssignOffer("flowers", R"({"Gems": 120, "Saving": 0.333})");
	// A new offer pops up by itself. Its dialog is closed first, so that the one seen after
	// OpenShop can have come from the shop alone.
	CloseOfferDialogs();
	OpenShop("Offers");
	journey.Run(0.3f);
	EXPECT_TRUE(IsOfferDialogShown());
	EXPECT_FALSE(IsShown("OfferMenu") || IsShown("UberShop/Note"));
	PressBack();
	journey.Run(0.3f);
	CloseShop();

	// A null for Gems makes the offer cost money, which the menu shows as ￥6. With the en and
	// zh-CN names set to null too, one of the other languages has to serve, and Gemmes is the one
	// expected.
	AssignOffer(
		"gems",
		R"({"Gems": null, "Saving": 0, "Seconds": 600, "Name": {"en": null, "zh-CN": null, "fr": "Gemmes", "de": "Steine"},
		"Items": [{"ItemId": "Premium_1_Root", "Type": "GEM", "Amount": 100}]})");
	// This offer lasts 1200 seconds against the 600 of "gems", so that the loop below can end them
	// one at a time.
	AssignOffer("land", R"({"Gems": null, "Seconds": 1200, "Pack": "crm_premium_land_offer_1_one"})");
	CloseOfferDialogs();
	journey.Enter("Level_Home");
	OpenShop("Offers");
	journey.Run(1.3f);
	TakePicture("offer-menu");
	EXPECT_FALSE(IsShown("UberShop"));
	// The three labels are joined into one text: "120", then "-33%", then "￥6".
	EXPECT_EQ(TextOf("flowers/Price") + TextOf("flowers/Saving") + TextOf("gems/Price"), "120-33%￥6");
	EXPECT_EQ(TextOf("gems/Name"), "Gemmes");
	// A saving of 0 hides its label instead of showing "-0%", and a price in money hides the gem
	// beside it.
	EXPECT_FALSE(IsShown("gems/Saving") || IsShown("gems/Gem"));
	// Each offer gets an icon that suits its contents: "flowers" has the plain one, "gems" brings
	// a GEM item, and "land" names a land pack.
	EXPECT_EQ(SpriteOf("flowers/Icon") + " " + SpriteOf("gems/Icon") + " " + SpriteOf("land/Icon"),
			  "NewCrmOffer_icon camp_entry_offer_icon New_Premium_Land_icon");

	// The first 600 seconds end "gems", the next 600 end "land" at 1200. Each row must read
	// Expired for a moment before it goes, so the two waits have to stay in this order. "flowers"
	// keeps its default two hours and outlasts both.
	for (std::string id : {"gems", "land"}) {
		journey.SkipTime(600);
		EXPECT_TRUE(journey.Wait([&] { return TextOf(id + "/Time") == "Expired"; }, 1.2f));
		EXPECT_TRUE(journey.Wait([&] { return !IsShown("OfferMenu/" + id); }, 1.2f));
	}
	EXPECT_TRUE(IsShown("OfferMenu/flowers"));
	PressBack();
	journey.Run(0.3f);
	EXPECT_TRUE(IsShown("UberShop") && !IsShown("OfferMenu"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The price of a default offer is 40 gems, just what the player has here. Buying "first" ends it,
// and the button then has to pass to "second" without the menu coming back.
TEST(OfferMenu, OnTheMapLeadsToADialogAndItsButtonGoesToTheNextOffer) {
	Journey journey({.place = "map", .tips = false});
	Currencies::SetPremium(40);
	AssignOffer("first");
	AssignOffer("second", R"({"Seconds": 600})");
	CloseOfferDialogs();
	Tap("OfferButton");
	Tap("OfferMenu/first");
	Tap("ModalDialog_CRMOffer/Buy");
	journey.Run(1.2f);
	EXPECT_THAT(RunningOffers(), ElementsAre("second"));
	// Of the 600 seconds more than one has passed by now, so the label has dropped below ten
	// minutes.
	EXPECT_THAT(TextOf("OfferButton"), StartsWith("9m"));
	EXPECT_FALSE(IsShown("OfferMenu"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The button belongs to the next offer by the time the first one comes again.
TEST(OfferButton, ShowsOnlyTheTimeOfItsOwnOffer) {
	Journey journey({.place = "map", .tips = false});
	AssignOffer("twice", R"({"Show Count": 2, "Seconds": 60})");
	AssignOffer("long");
	CloseOfferDialogs();
	// "twice" has 60 seconds and "long" the default two hours. A label that doesn't begin with 1h
	// therefore belongs to "twice", which came first.
	EXPECT_THAT(TextOf("OfferButton"), Not(StartsWith("1h")));
	journey.SkipTime(60);
	journey.Run(1.2f);
	// The same id returns with another running time, now behind "long". The button must stay with
	// "long" although a timer of the id it once showed is running again.
	AssignOffer("twice", R"({"Show Count": 2, "Seconds": 600})");
	CloseOfferDialogs();
	ASSERT_THAT(RunningOffers(), ElementsAre("long", "twice"));
	// A single look could miss a label that flickers between two timers. The set gathers the first
	// two characters from 66 frames, and one "9m" or "10" from the 600 seconds of "twice" would
	// add a second entry.
	std::set<std::string> hours;
	for (int frame = 0; frame < 66; frame++, journey.Run(Journey::FRAME))
		hours.insert(TextOf("OfferButton").substr(0, 2));
	EXPECT_THAT(hours, ElementsAre("1h"));
}

// Each Live block is a run of the game on what the one before it stored, and "later" counts from
// the end of that run. The offer ends in the second run, so the third looks at 95 hours after it
// and the last at 97, one on each side of the 96 hours that make four days.
TEST(OfferPictures, ComeBeforeTheirOfferAndStayOnDiskForFourDaysAfterIt) {
	auto isStored = [] { return Files::Exists(CRMImageDownloader::GetImagePath("Offer_Garden.png")); };
	auto showsPicture = [] { return Shown("Frame/Picture")->Get<engine::TextureView>()->Texture_()->Width() == 800; };
	Live([&] {
		Journey journey(CAMP);
		Journey::AwaitReplies();
		// Holding back the picture's answer freezes the moment between the arrival of the offer
		// and that of its picture. The offer must not count as running until the answer is
		// released.
		LoopbackServer::HoldAnswer("parent_firm", "Offer_Garden");
		LoopbackServer::SetOffers("offer", "[" + engine::PrintJson(AnOffer("garden", WITH_PICTURE)) + "]");
		HwCRMOfferHelper::RequestLevelCompletedOffer("any");
		ASSERT_TRUE(journey.Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
		EXPECT_THAT(RunningOffers(), IsEmpty());
		LoopbackServer::ReleaseAnswers();
		ASSERT_TRUE(journey.Wait(IsOfferDialogShown));
		journey.Run(0.3f);
		EXPECT_TRUE(showsPicture());
		// The picture replaces the written list of items, where a default offer would say
		// "Dreamflower x3".
		EXPECT_THAT(TextOnScreen(), Not(HasSubstr(" x3")));
	});
	Live([&] {
		Journey journey(CAMP);
		Tap("OfferButton");
		journey.Run(0.3f);
		EXPECT_TRUE(showsPicture());
		// The picture is on screen without a request in this run, so it came from the file of the
		// first.
		EXPECT_EQ(Downloads(), 0u);
		// The four days begin here, when the offer ends, and not with the download.
		HwServices::GetCRMOfferService()->ExpireOffer("garden");
		journey.Run(0.3f);
		EXPECT_FALSE(IsOfferDialogShown());
	});
	Live([&] {
		Journey journey({.later = 95 * 3600});
		EXPECT_TRUE(isStored());
	});
	Journey journey({.later = 2 * 3600});
	EXPECT_FALSE(isStored());
}

// The local service has another port at each start, and so the same file another address.
TEST(OfferPictures, StayForAnOfferThatHasComeAgain) {
	// The removal is asked for under one address and the picture is fetched 90 hours later under
	// another. After 10 more hours the removal is 100 hours old, past the four days, yet the file
	// must be there. So both addresses have to stand for the same file, and the later fetch has to
	// call off the removal.
	Journey journey({.tips = false});
	std::string address = Deployment::Get().parent_firm.api + "/pictures/Offer_Garden.png";
	CRMImageDownloader(*HwServices::GetDB()).RemoveFromCache("http://127.0.0.1:1/pictures/Offer_Garden.png");
	journey.SkipTime(90 * 3600);
	CRMImageDownloader store(*HwServices::GetDB());
	store.GetImage(address, [](engine::Ref<engine::Texture>) {});
	Journey::AwaitReplies();
	journey.SkipTime(10 * 3600);
	// This one is asked for nothing. The check is that merely building a downloader, as a start of
	// the game would, doesn't delete the file.
	CRMImageDownloader next(*HwServices::GetDB());
	EXPECT_TRUE(Files::Exists(CRMImageDownloader::GetImagePath("Offer_Garden.png")));
}

TEST(OfferPictures, AreTriedFourTimesAndThenLeaveNoOffer) {
	Journey journey(CAMP);
	// The server does answer, but with JSON in place of an image, so no try can succeed.
	LoopbackServer::FixAnswer("parent_firm", "/pictures/", R"({"no": "picture"})");
	AssignOffer("garden", R"({"Picture": "Unheard"})");
	// The minute goes by in steps of a quarter second, which leaves time for a fifth request if
	// the tries didn't stop at four.
	for (int second = 0; second < 60; second++)
		journey.Run(1, 0.25f);
	EXPECT_EQ(Downloads(), 4u);
	EXPECT_THAT(RunningOffers(), IsEmpty());
	// An answer that is no picture must not stay behind as a file either.
	EXPECT_THAT(Files::List(CRMImageDownloader::GetImageFolder()), IsEmpty());
}

TEST(OfferPictures, ReplaceADamagedFileShareOneTextureAndNeverLeaveTheirFolder) {
	Journey journey({.tips = false});
	CRMImageDownloader store(*HwServices::GetDB());
	std::string address = Deployment::Get().parent_firm.api + "/pictures/Offer_Garden.png";
	std::string path = CRMImageDownloader::GetImagePath("Offer_Garden.png");
	// The file exists under the right name but holds 7 bytes of text. The size above 1000
	// afterwards shows that it was fetched anew and overwritten.
	Files::Write(path, "damaged");
	std::vector<engine::Ref<engine::Texture>> got;
	// The second request is made before the first is answered. Both callbacks must be called, and
	// with the same texture.
	for (int i = 0; i < 2; i++)
		store.GetImage(address, [&](engine::Ref<engine::Texture> texture) { got.push_back(texture); });
	ASSERT_TRUE(journey.Wait([&] { return got.size() == 2; }));
	EXPECT_TRUE(got[0] && got[0] == got[1]);
	EXPECT_GT(Files::Size(path), 1000u);

	// The text after the last slash would become the file name. These are empty, point at the
	// folder or out of it, or have another ending, and none may create a file. The callback is
	// still owed for each: 2 textures from above and 5 calls here make the 7 expected.
	for (const char *name : {"", ".", "..", "..\\a.png", "a.jpeg"}) {
		store.GetImage(address + "?/" + name, [&](engine::Ref<engine::Texture> texture) { got.push_back(texture); });
		Journey::AwaitReplies();
		store.RemoveFromCache(address + "?/" + name);
	}
	EXPECT_THAT(got, SizeIs(7));
	store.RemoveFromCache("https://elsewhere.example/..");
	EXPECT_THAT(Files::List(CRMImageDownloader::GetImageFolder()), ElementsAre("Offer_Garden.png"));
	// Past the four days the removals asked for above fall due. An empty name or a dot would stand
	// for the folder itself, so the folder has to survive the building of a new downloader.
	journey.SkipTime(97 * 3600);
	CRMImageDownloader next(*HwServices::GetDB());
	EXPECT_TRUE(Files::Exists(CRMImageDownloader::GetImageFolder()));
}

// The first run asks for the offers of three finished levels and for a loyalty offer, and none may
// come. The second starts three days later on the map, where it must stay quiet too until the camp
// is entered.
TEST(ShippedOffers, LeaveANewPlayerAloneAndGreetOneWhoComesBackInTheCamp) {
	Live([] {
		Journey journey({.place = "map", .tips = false, .offers = true});
		for (const char *level : {"Level_Start_1", "Level_Start_2", "Level_Start_3"})
			HwCRMOfferHelper::RequestLevelCompletedOffer(level);
		HwCRMOfferHelper::RequestLoyaltyOffer("3");
		Journey::AwaitReplies();
		EXPECT_THAT(RunningOffers(), IsEmpty());
	});
	Journey journey({.place = "map", .tips = false, .offers = true, .later = 3 * 86400});
	Journey::AwaitReplies();
	EXPECT_THAT(RunningOffers(), IsEmpty());
	journey.Enter("Level_Home");
	EXPECT_THAT(RunningOffers(), ElementsAre("faithful_keeper", "welcome_home"));
}

// Whoever buys no land, and whoever buys the first when it is offered.
TEST(ShippedOffers, FollowEachOtherInTheCamp) {
	for (bool buys : {false, true})
		LiveOn(buys ? "buyer" : "saver", [=] {
			Journey journey({.place = "Level_Home", .tips = false, .offers = true});
			CloseOfferDialogs();
			Currencies::SetPremium(20);
			std::vector<std::string> shown;
			for (int day = 1; day < 40; day++) {
				journey.SkipTime(86400);
				// Running just over a second lets offers that ran out overnight end before the
				// day's new one is asked for.
				journey.Run(1.1f, 0.1f);
				HwCRMOfferHelper::RequestCampEntryOffer();
				Journey::AwaitReplies();
				// An offer may run for several days, so an id is noted just the first time. The
				// list thus keeps the order in which the offers first appeared.
				for (const std::string &id : RunningOffers())
					if (!std::ranges::count(shown, id))
						shown.push_back(id);
				CloseOfferDialogs();
				// No purchase is made; the flag alone tells the offers that the land is owned. It
				// is set from the day "golden_meadow" has been shown and stays set through the |=.
				// From then on the two lists may part: after "golden_pond" the buyer gets
				// "pond_and_grove", the saver "meadow_and_pond".
				ShopSaveManager::DidPurchasePremiumLand |= buys && std::ranges::count(shown, "golden_meadow");
			}
			if (buys)
				EXPECT_THAT(shown, ElementsAre("pouch_of_gems", "golden_meadow", "golden_pond", "pond_and_grove",
											   "golden_grove"));
			else
				EXPECT_THAT(shown, ElementsAre("pouch_of_gems", "golden_meadow", "golden_pond", "meadow_and_pond"));
		});
}

TEST(ShippedOffers, CanAllBeShown) {
	Journey journey(CAMP);
	Journey::AwaitReplies();
	for (engine::Json offer : engine::ReadJson(*Files::Read(BuiltData() + "/services/offer.json"))) {
		// The new name keeps an offer from being held back by its own earlier showing in this run.
		std::string id = offer["name"].get<std::string>() + "_again", pack = offer.value("Pack", "");
		// The third land waits for the first.
		if (offer["Items"].empty() || pack.find('3') != pack.npos)
			continue;
		// A null in a merge patch deletes the key, so the offer loses its condition. The
		// experiment is replaced so that the one loyalty request below brings every offer,
		// whatever would normally ask for it.
		offer.merge_patch({{"name", id}, {"When", nullptr}, {"Experiment", "qd_loyalty_offer"}});
		LoopbackServer::SetOffers("offer", "[" + engine::PrintJson(offer) + "]");
		HwCRMOfferHelper::RequestLoyaltyOffer("1");
		ASSERT_TRUE(journey.Wait(IsOfferDialogShown, 10)) << id;
		journey.Run(1.2f, 0.1f);
		TakePicture("offer-" + id);
		PressBack();
		journey.Run(0.2f);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(ManualTimedOffer, StaysHiddenUntilABundleIsBound) {
	using TimedOffer = Component_Lumo_ManualTimedOffer;
	Journey journey(CAMP);
	engine::Ref<TimedOffer> button = InLevel_UIEventHandler::Instance()->Component_Lumo_ManualTimedOffer_;
	// The wait is meant to fail: the button must not become active in any frame of 2.5 seconds.
	EXPECT_FALSE(journey.Wait([&] { return button->Object()->IsActiveSelf(); }, 2.5f));
	EXPECT_FALSE(TimedOffer::IsTimedBundleAvailable("timedbundlechest_1", "Level_Start_2"));
	// One win of the level is all that separates the two answers about the same bundle.
	LevelDataManager::LevelData["Level_Start_2"]->TimesWon = 1;
	EXPECT_TRUE(TimedOffer::IsTimedBundleAvailable("timedbundlechest_1", "Level_Start_2"));
	EXPECT_TRUE(TimedOffer::IsReadyToShowTimedBundlePopup());

	IBundleService &bundles = *HwServices::GetBundleService();
	// With no caller that binds a bundle, the test does it by hand. Bundle, stored status and
	// timer are in place before Init, and the listener is then fed directly instead of by the
	// timer.
	button->currentBundle = bundles.GetBundle("timedbundlechest_1");
	HwServices::GetDB()->SetInt("timedbundlechest_1", int(BundleStatus::ACTIVE));
	bundles.StartBundleTimer("timedbundlechest_1", false);
	button->_bundleActive = true;
	button->Init();
	// 65 seconds are 1 minute and 5 seconds, hence the 1 and the 5 looked for in the label.
	button->TimerListener("", 0, 65, EnumTimerStatus::STARTED);
	Tap("Place_TimedOffer/TimedOffer");
	EXPECT_THAT(TextOf("Place_TimedOffer/TimedOffer"), ContainsRegex("1.*5"));
	ASSERT_TRUE(journey.Wait([] { return IsShown("ModalDialog_TimedBundle"); }, 2));
	// An open popup must keep a second one from being announced.
	EXPECT_FALSE(TimedOffer::IsReadyToShowTimedBundlePopup());

	// The end is reported by hand too. It has to store the status 3, drop the timer and hide the
	// button.
	button->TimerListener("", 0, 0, EnumTimerStatus::EXPIRED);
	EXPECT_EQ(HwServices::GetDB()->GetInt("timedbundlechest_1"), 3);
	EXPECT_FALSE(HwServices::GetTimerService()->GetTimer("timedbundlechest_1"));
	journey.Run(1);
	EXPECT_FALSE(button->Object()->IsActiveSelf());
}

TEST(RewardRow, ShowsItsTierAndWhetherItCanBeHad) {
	Journey journey({.tips = false});
	// The tier picks the stars, none for 0. The "Only" label joins them just where the reward
	// can't be had, as the two rows of tier 1 show.
	const std::tuple<int, bool, const char *> cases[] = {{0, true, "Check "},
														 {1, true, "Check EliteStars "},
														 {1, false, "Cross EliteStars EliteOnly "},
														 {2, false, "Cross ExaltedStars ExaltedOnly "}};
	float y = 420;
	for (auto [tier, isEnabled, expected] : cases) {
		auto row = engine::Instantiate(PrefabDB::GetPrefab("Lumo_Reward_Scroll_Item"),
									   engine::Scenes::Find("Interface/Modals"));
		// The exchange hands out the old height and stores the next, so the rows stand at 420,
		// 140, -140 and -420 and don't overlap in the picture.
		row->SetLocalPosition({0, std::exchange(y, y - 280), 0});
		row->Get<Component_Lumo_RewardScrollItem>()->SetInfo(MatchObjectDefinition::Definitions["Dreamflower_3"], tier,
															 isEnabled);
		// All six parts are asked in a fixed order and the visible ones joined. A part that is
		// wrongly shown thus fails the comparison just like one that is missing.
		std::string shown;
		for (std::string part : {"Check", "Cross", "EliteStars", "EliteOnly", "ExaltedStars", "ExaltedOnly"})
			shown += row->Find(part)->IsActive() ? part + " " : "";
		EXPECT_EQ(shown, expected);
	}
	journey.Run(0.2f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("Level 3"));
	TakePicture("reward-rows");
}

} // namespace
