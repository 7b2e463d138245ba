// Gifts from the maker's CRM, from their arrival to the camp.

#include "CRMServer.h"
#include "ads_crm/crm/CRMRedeemItemModal.h"
#include "ads_crm/crm/CRMRedeemPopupQueue.h"
#include "ads_crm/crm/CRMServiceConsts.h"
#include "ads_crm/crm/ICRMService.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/billing/DailyPass.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/widgets/Label.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "save/HwSaveLoad.h"
#include "support/DatabaseWrites.h"
#include "support/Owned.h"
#include "support/Shops.h"
#include "support/players/Merger.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

using namespace CRMServer;
using namespace testing;

namespace {

constexpr const char *DIALOG = "ModalCRMRedeemItems";
constexpr const char *LANTERN = "Sun_Lantern_3";
constexpr const char *CHEST = "Treasure_Chest_Royal";

Json Gift(const std::string &product, int amount, const char *status = "WAITING") {
	return {{"id", product}, {"amount", amount}, {"product", "bright_marrow_" + product}, {"status", status}};
}

// One gift of the product item, whose payload lists the objects. Without things the payload is
// left out altogether.
Json Objects(const std::vector<std::pair<std::string, int>> &things) {
	Json gift = Gift("item", 1);
	for (const auto &[kind, amount] : things)
		gift["payload"].push_back({{"id", kind}, {"amount", amount}});
	return gift;
}

// The CRM answers one request with these gifts.
std::string Receive(const std::vector<Json> &gifts) {
	// Requests under way must end first, or one of them could take the fixed answer.
	Journey::AwaitReplies();
	LoopbackServer::FixAnswer("crm", "/gift", Reply("gifts", gifts, std::to_string(gifts.size())).dump());
	return OutcomeOf([](auto success, auto error) { HwServices::GetCRMService()->RedeemGift(success, error); });
}

// The same in this very frame.
void ReceiveNow(const std::vector<Json> &gifts) {
	// Skips the network and the signature and calls the implementer directly. The list must parse,
	// as the result is dereferenced.
	CRMServiceConsts::Config::REDEEM_GIFT_IMPL()->CompleteRedeem(*HwJson::Deserialize<RedeemGifts>(Json(gifts).dump()));
}

engine::Ref<CRMRedeemItemModal> Dialog() {
	EXPECT_TRUE(Journey::Wait([] { return IsShown(DIALOG); }, 5));
	return Shown(DIALOG)->Get<CRMRedeemItemModal>();
}

// The count and the name on each tile that shows.
std::vector<std::string> Tiles() {
	Journey::Run(0.6f);
	std::vector<std::string> tiles;
	for (auto tile : Dialog()->Object()->GetAllBelow<CRMRedeemItemModalElement>()) {
		auto labels = tile->Object()->GetAllBelow<engine::Label>();
		tiles.push_back(labels.at(0)->Text() + " " + labels.at(1)->Text());
	}
	return tiles;
}

std::string Tile(int count, const char *kind) {
	return std::to_string(count) + " " + MatchObjectDefinition::TryGetDef(kind)->Name();
}

// Takes the award dialogs off the queue, and gives the gems that each names, in the order of their gifts.
std::string Awards() {
	std::string gems;
	// Other kinds of dialog are skipped. The queue holds the latest award first, so each number
	// goes to the front. An award's text must contain a digit, since strpbrk gives null without
	// one.
	for (const auto &queued : PopupManager::ModalDialogs)
		if (auto award = std::dynamic_pointer_cast<ModalGeneric1ButtonDefinition>(queued))
			gems.insert(0, std::to_string(std::atoi(std::strpbrk(award->BodyText.c_str(), "0123456789"))) + " ");
	PopupManager::ModalDialogs.clear();
	PopupManager::SceneExitCleanup();
	return gems;
}

void SetPurse(int gems, int coins) {
	// The cap is set before the coins, so that a purse of up to 500 fits under it.
	Currencies::CurrencyCaps.Set(CurrencyID::Emblems, 500);
	Currencies::SetPremium(gems);
	Currencies::SetEmblems(coins);
	Currencies::SetStone(0);
}

// What the coins on the board and in its orbs are worth.
int CoinsLyingAbout() {
	// Adds up strength times the number owned, so the sum measures worth, whichever kinds of coin
	// make it up.
	int coins = 0;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (kind->HasCategory(CategoryID::Coins))
			coins += int(kind->Strength) * Owned(name);
	return coins;
}

} // namespace

// Goes through three lives: the gift arrives outside the camp and is kept in the database, is
// shown and redeemed in the camp, and is not repeated a day later.
TEST(Gifts, TheNewPlayersObjectsOutlastARestartAndShowInTheCamp) {
	Live([] {
		Journey journey({.tips = false, .gifts = true});
		Journey::AwaitReplies();
		EXPECT_FALSE(IsShown(DIALOG));
		EXPECT_THAT(HwServices::GetDB()->GetString(CRMRedeemPopupQueue::KEY), HasSubstr("welcome"));
	});
	Live([] {
		Spy &spy = Spy::Hire();
		Journey journey({.place = CAMP, .tips = false, .gifts = true});
		EXPECT_THAT(Tiles(), ElementsAre(Tile(1, "Treasure_Chest"), Tile(1, "Life_Orb_2_Root")));
		int orbs = Owned("Life_Orb_2_Root"), chests = Owned("Treasure_Chest");
		Tap("Redeem");
		journey.Run(1.5f);
		TakePicture("gift-landed");
		EXPECT_EQ(Owned("Life_Orb_2_Root"), orbs + 1);
		EXPECT_EQ(Owned("Treasure_Chest"), chests + 1);
		EXPECT_THAT(spy.Values("redeem_rewards", "type payload"),
					ElementsAre(R"(visible {"welcome":1})", R"(redeemed {"welcome":1})"));

		Journey::AwaitReplies();
		LoopbackServer::ClearJournal();
		// Entering again at once asks for no gifts and reopens no dialog.
		journey.Enter(CAMP);
		EXPECT_THAT(Requests("/v1/redeem/gift"), IsEmpty());
		EXPECT_FALSE(IsShown(DIALOG));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});

	Journey journey({.place = CAMP, .tips = false, .later = 24 * 3600, .gifts = true});
	Journey::AwaitReplies();
	int gems = Currencies::Premium();
	// A day of 24 * 3600 seconds later, 10 gems are due on top of the starting amount. They go to
	// the purse without the dialog.
	EXPECT_EQ(gems, Currencies::CurrencyNewGameAmounts[CurrencyID::Premium] + 10);
	EXPECT_FALSE(IsShown(DIALOG));
	journey.Enter(CAMP);
	Journey::AwaitReplies();
	EXPECT_EQ(Currencies::Premium(), gems);
}

TEST(Gifts, OfWhichAKillTookTheAnswerComeOnceWithTheNextStart) {
	std::string gems;
	// Two lives end while the answer is held back, the third receives the 7 gems, and the fourth
	// finds them without getting more.
	for (bool isCutOff : {true, true, false, false})
		gems += Live([isCutOff] {
			LoopbackServer::SetOffers("crm_gift", R"([{"name": "g", "Product": "gem", "Amount": 7}])");
			if (isCutOff)
				LoopbackServer::HoldAnswer("crm", "/gift");
			Journey journey({.place = CAMP, .tips = false, .gifts = true});
			journey.Run(1);
			Tell(std::to_string(Currencies::Premium() - Currencies::CurrencyNewGameAmounts[CurrencyID::Premium]) + " ");
		});
	EXPECT_EQ(gems, "0 0 7 7 ");
}

TEST(Gifts, ComeOnceThoughTheNextLevelIsEnteredBeforeTheirAnswer) {
	Journey journey({.place = CAMP, .tips = false});
	Journey::AwaitReplies();
	LoopbackServer::SetOffers("crm_gift", R"([{"name": "g", "Product": "gem", "Amount": 7}])");
	LoopbackServer::HoldAnswer("crm", "/gift");
	int gems = Currencies::Premium();
	// The scene changes twice while the answer is held, and its gems must still count a single
	// time.
	journey.Enter("Level_Start_1");
	journey.Enter(CAMP);
	journey.Run(0.5f);
	LoopbackServer::ReleaseAnswers();
	Journey::AwaitReplies();
	EXPECT_EQ(Currencies::Premium(), gems + 7);
}

TEST(Gifts, AListOfCurrenciesIsTakenOneByOne) {
	Spy &spy = Spy::Hire();
	Journey journey({.place = CAMP, .tips = false});
	struct Case {
		std::vector<Json> gifts;
		const char *outcome;
		// Gems, coins and stone, from 200, 95 and 0.
		std::vector<int> purse;
		const char *awards;
	};
	// The gems that an award names are a running total: a coin gift followed by 10 gems reads 0
	// 10, and 10 gems followed by the moonbeam read 10 10. A return that exceeds the purse fails
	// without undoing what came before, so 7 stone less 2 stay 5 when 6 more are asked back.
	// Negative or zero amounts bring nothing, nor does a status of "waiting" in small letters or
	// an empty one.
	const Case cases[] = {
		{{}, "error", {200, 95, 0}, ""},
		{{Gift("gem", 100)}, "success", {300, 95, 0}, "100 "},
		{{Gift("gem", 100, "waiting"), Gift("gem", 100, ""), nullptr}, "error", {200, 95, 0}, ""},
		{{Gift("gem_return", 500)}, "error", {200, 95, 0}, ""},
		{{Gift("gem_return", 50), Gift("coin_return", 5)}, "success", {150, 90, 0}, "50 50 "},
		{{Gift("gem_return", -50), Gift("coin", -5), Gift("gem", 0)}, "error", {200, 95, 0}, ""},
		{{Gift("coin", 50), Gift("gem", 10)}, "success", {210, 145, 0}, "0 10 "},
		{{Gift("stone", 7), Gift("stone_return", 2), Gift("stone_return", 6)}, "error", {200, 95, 5}, "0 0 "},
		{{Gift("gem", 10), Gift("moonbeam", 3)}, "success", {210, 95, 0}, "10 10 "},
		{{Gift("item_return", 1), Gift("gem", 10)}, "success", {210, 95, 0}, ""},
	};
	for (const Case &c : cases) {
		SCOPED_TRACE(Json(c.gifts).dump());
		SetPurse(200, 95);
		EXPECT_EQ(Receive(c.gifts), c.outcome);
		EXPECT_THAT(c.purse, ElementsAre(Currencies::Premium(), Currencies::Emblems(), Currencies::Stone()));
		EXPECT_EQ(Awards(), c.awards);
	}

	spy.heard.clear();
	SetPurse(200, 95);
	int lying = CoinsLyingAbout();
	Receive({Gift("coin", 450), Gift("gem_return", 20)});
	EXPECT_EQ(Currencies::Emblems(), 500);
	// 95 and 450 make 545, which is 45 above the cap of 500. The excess is laid down in the camp
	// as coins.
	EXPECT_EQ(CoinsLyingAbout(), lying + 45);
	// The full 450 are reported, not just the 405 that fit into the purse.
	EXPECT_THAT(spy.Values("econ_earn", "redeemed_gift_id amount"), ElementsAre("coin 450"));
	// The return shows up in two events, one without a code and one under the gift's id.
	EXPECT_THAT(spy.Values("econ_spend", "redeemed_code amount"), ElementsAre("(none) 20", "gem_return 20"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gifts, CoinsAboveTheCapFindRoomInACampThatStaysFull) {
	Journey journey({.place = CAMP, .tips = false});
	journey.Run(3);
	FillTheBoard();
	SetPurse(200, 500);
	int lying = CoinsLyingAbout();
	// The purse is at its cap and the board is full, yet all of the 12 * 10 coins must find a
	// place and still be there after entering again.
	Receive(std::vector(12, Gift("coin", 10)));
	Awards();
	journey.Run(2);
	EXPECT_EQ(CoinsLyingAbout(), lying + 120);
	journey.Enter(CAMP);
	EXPECT_EQ(CoinsLyingAbout(), lying + 120);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gifts, TheThirtyDayPackStartsAPass) {
	Journey journey({.place = CAMP, .tips = false});
	Receive({Gift("gem", 10)});
	journey.Run(0.5f);
	TakePicture("gift-gems");
	PressBack();
	journey.Run(0.5f);
	EXPECT_FALSE(DailyPass::Instance);

	EXPECT_EQ(Receive({Gift("gempack30day", 1)}), "success");
	ASSERT_TRUE(DailyPass::Instance);
	EXPECT_EQ(DailyPass::Instance->TotalDaysStartedWith, 30);
	journey.Run(0.5f);
	TakePicture("gift-pass");
	EXPECT_THAT(TextOnScreen(), HasSubstr("30 days"));
	Tap("Confirm");
	journey.Run(0.5f);
	EXPECT_EQ(TextOf("PassCollect/Plus"), "+25");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gifts, OfMoreThanThreeKindsTakeAnotherPage) {
	Journey journey({.tips = false});
	// Arrives outside the camp with five kinds, which makes a page of three and a page of two.
	Receive({Objects({{"Dreamflower_2", 3},
					  {"Life_Orb_2_Root", 2},
					  {"Treasure_Chest", 1},
					  {"Green_Tree_2", 1},
					  {"Magic_Coin_2_Root", 1}})});
	journey.Enter(CAMP);
	auto firstPage = ElementsAre(Tile(3, "Dreamflower_2"), Tile(2, "Life_Orb_2_Root"), Tile(1, "Treasure_Chest"));
	EXPECT_THAT(Tiles(), firstPage);
	TakePicture("gift-dialog");
	// There is no page to the left of the first, and a call while the page is still turning is
	// ignored as well. Neither may disturb the tap on Right.
	Dialog()->NavigateItem(CRMRedeemItemModal::Direction::Left);
	Tap("Tiles/Right");
	TakePicture("gift-dialog-turning");
	Dialog()->NavigateItem(CRMRedeemItemModal::Direction::Left);
	EXPECT_THAT(Tiles(), ElementsAre(Tile(1, "Green_Tree_2"), Tile(1, "Magic_Coin_2_Root")));
	TakePicture("gift-dialog-second-page");
	Dialog()->NavigateItem(CRMRedeemItemModal::Direction::Right);
	EXPECT_THAT(Tiles(), SizeIs(2));
	Tap("Tiles/Left");
	EXPECT_THAT(Tiles(), firstPage);
}

TEST(Gifts, ObjectsAreMergedForShowAndGrantedOnceHoweverTheDialogEnds) {
	Journey journey({.tips = false});
	// Two separate gifts hold the lantern, 2 in each, and the dialog shows them as one tile of 4.
	EXPECT_EQ(Receive({Objects({{LANTERN, 2}, {"A_Name_Of_22_Letters__", 1}}), Gift("gem", 10),
					   Objects({{LANTERN, 2}, {"A_Name_Of_21_Letters_", 0}})}),
			  "success");
	EXPECT_EQ(Awards(), "");
	journey.Enter(CAMP);
	EXPECT_THAT(Tiles(), ElementsAre(Tile(4, LANTERN), "1 A_Name_Of_22_Letters__", "0 A_Name_Of_21_Letters_"));
	auto labels = Shown("Tiles")->GetAllBelow<engine::Label>();
	// Each tile has a count and a name, so 1, 3 and 5 are the names. The name of 22 letters is set
	// in size 35, while that of 21 keeps the size of the first.
	EXPECT_EQ(labels.at(3)->FontSize(), 35);
	EXPECT_EQ(labels.at(5)->FontSize(), labels.at(1)->FontSize());
	Tap("Tiles/Right");
	EXPECT_THAT(Tiles(), IsEmpty());

	// A tap beside it, another dialog over it and a scene change leave the gift as it is.
	TapAt({20, 360});
	journey.Run(0.3f);
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A", "B"), PopupAdditionMode::STACK);
	Tap("Confirm");
	EXPECT_THAT(Tiles(), SizeIs(3));
	journey.LeaveForMap();
	journey.Enter(CAMP);
	EXPECT_THAT(Tiles(), SizeIs(3));
	EXPECT_EQ(Owned(LANTERN), 0);

	// Going back ends the dialog and grants the four lanterns just as Redeem would. The close
	// button below does the same with the fifth, and the next entry brings no second grant.
	PressBack();
	journey.Run(1);
	EXPECT_EQ(Owned(LANTERN), 4);
	Receive({Objects({{LANTERN, 1}})});
	EXPECT_THAT(Tiles(), ElementsAre(Tile(1, LANTERN)));
	TakePicture("gift-one-tile");
	Tap(std::string(DIALOG) + "/Close");
	journey.Enter(CAMP);
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown(DIALOG));
	EXPECT_EQ(Owned(LANTERN), 5);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// Whoever leaves the camp, or the game, before its welcome has been read finds them there the next time.
TEST(Gifts, LetTheWelcomeBeReadFirst) {
	auto expectOnlyTheTip = [](Journey &journey) {
		journey.Enter(CAMP);
		journey.Run(1);
		EXPECT_TRUE(IsShown("TomeTipContainer"));
		EXPECT_FALSE(IsShown(DIALOG));
	};
	// The dialog waits behind an unread tip on two entries in this life and again after a restart.
	Live([&] {
		Journey journey;
		Receive({Objects({{LANTERN, 1}})});
		expectOnlyTheTip(journey);
		journey.LeaveForMap();
		expectOnlyTheTip(journey);
	});
	Journey journey({.place = "map"});
	expectOnlyTheTip(journey);
	Merger::ReadTips();
	EXPECT_THAT(Tiles(), ElementsAre(Tile(1, LANTERN)));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gifts, AreGrantedThoughTheAnalyticsThrowAndAStoreRaisesItsCapOnce) {
	std::string cap = Live([] {
		Spy &spy = Spy::Hire();
		Journey journey({.place = CAMP, .tips = false});
		// The new camp's own stores count from its first frames.
		journey.Run(0.5f);
		Currencies::SetPremium(200);
		// The store is to raise the cap by 100. The expected cap is passed to the next life, where
		// a lost or doubled raise would show.
		Tell(std::to_string(Currencies::CurrencyCaps[CurrencyID::Emblems] + 100));
		spy.isBroken = true;
		EXPECT_EQ(Receive({Gift("gem_return", 3), Objects({{"GoldStorage_1", 1}, {LANTERN, 2}}), Gift("gem", 10)}),
				  "success");
		Tap("Redeem");
		// The reports may come from the analytics alone, so the granting itself must raise none.
		EXPECT_THAT(journey.Reports(), AllOf(Not(IsEmpty()), Each(HasSubstr("The analytics are broken."))));
	});
	Journey journey({.place = CAMP, .tips = false});
	journey.Run(0.5f);
	EXPECT_EQ(Currencies::Premium(), 207);
	EXPECT_EQ(Owned(LANTERN), 2);
	EXPECT_EQ(Currencies::CurrencyCaps[CurrencyID::Emblems], std::stoi(cap));
	EXPECT_FALSE(IsShown(DIALOG));
}

TEST(Gifts, ABrokenOneTakesNoOtherOfItsReplyWithIt) {
	Live([] {
		Journey journey({.place = CAMP, .tips = false});
		// The new camp's own stores raise the caps in its first frames.
		journey.Run(0.5f);
		SetPurse(200, 500);
		// Coins above the cap lie in an orb, which a damaged sheet may lack.
		MatchObjectDefinition::Definitions.Remove(PrefabDB::kPrefabName_LootOrb1);
		// The purse is at its cap, so the 10 coins need the orb that is gone. This gift fails with
		// one report, and the gems and the lantern after it still arrive.
		Receive({Gift("coin", 10), Gift("gem", 10), Objects({{LANTERN, 1}})});
		EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("MissingObject")));
	});
	Journey journey({.place = CAMP, .tips = false});
	EXPECT_EQ(Currencies::Premium(), 210);
	EXPECT_THAT(Tiles(), ElementsAre(Tile(1, LANTERN)));
}

// A hundred thousand things would stop the game for minutes, at each entry into the camp.
TEST(Gifts, AMistypedNumberRefusesTheWholeGift) {
	Journey journey({.tips = false});
	SetPurse(200, 95);
	// One lantern and 100000 chests make 100001 things. The gift is refused as a whole, its
	// lantern included.
	EXPECT_EQ(Receive({Objects({{LANTERN, 1}, {CHEST, 100'000}})}), "error");
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("refused, for it would bring 100001 things")));
	EXPECT_EQ(Receive({Gift("stone", 2'000'000'000)}), "error");
	EXPECT_EQ(Currencies::Stone(), 0);
	EXPECT_THAT(journey.Reports(), SizeIs(1));
	// One that an earlier version has kept.
	HwServices::GetDB()->SetString(CRMRedeemPopupQueue::KEY, Json::array({Objects({{CHEST, 100'000}})}).dump());
	journey.Enter(CAMP);
	// The oversized entry from the store is dropped without a report, while 500 lanterns are few
	// enough to pass.
	EXPECT_EQ(Receive({Objects({{LANTERN, 500}})}), "success");
	Tap("Redeem");
	journey.Run(1);
	EXPECT_EQ(Owned(LANTERN), 500);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gifts, ADamagedListStartsEmpty) {
	Journey journey({.tips = false});
	// The text breaks off in the middle of a gift, so it cannot be parsed. It counts as an empty
	// list, to which new gifts can be added.
	HwServices::GetDB()->SetString(CRMRedeemPopupQueue::KEY, R"([{"id": "a", "payload": [{"id")");
	journey.Enter(CAMP);
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown(DIALOG));
	Receive({Objects({{LANTERN, 1}})});
	EXPECT_THAT(Tiles(), SizeIs(1));
}

// Where the player is as a gift changes hands: "Camp", "FullCamp", "Leaving" the camp, "Level" or "Map".
class GiftsOnce : public TestWithParam<std::string> {
protected:
	// For "Camp" nothing happens. "Leaving" merely asks for the map, so the gift comes while the
	// change is still under way.
	static void GoOn(Journey &journey) {
		if (GetParam() == "FullCamp")
			FillTheBoard();
		else if (GetParam() == "Leaving")
			Game::Instance->Request_LoadWorldMap();
		else if (GetParam() == "Level")
			journey.Enter("Level_Start_2");
		else if (GetParam() == "Map")
			journey.LeaveForMap();
	}
};

class CurrencyGiftsOnce : public GiftsOnce {};

TEST_P(CurrencyGiftsOnce, OutlastAKillInTheirFrame) {
	std::string lying = Live([] {
		DatabaseWrites::Watch();
		Journey journey({.place = CAMP, .tips = false});
		Journey::AwaitReplies();
		Tell(std::to_string(CoinsLyingAbout()));
		GoOn(journey);
		SetPurse(200, 95);
		// The three gifts must reach the database in a single write, since a kill between two
		// writes would keep some and lose others.
		EXPECT_EQ(
			DatabaseWrites::During([] { ReceiveNow({Gift("coin", 450), Gift("gem", 10), Gift("gem_return", 3)}); }), 1);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey({.place = CAMP, .tips = false});
	journey.Run(3);
	// 200 and 10 less 3 make 207; 95 and 450 fill the purse to 500 and leave 45 lying.
	EXPECT_EQ(Currencies::Premium(), 207);
	EXPECT_EQ(Currencies::Emblems(), 500);
	EXPECT_EQ(CoinsLyingAbout(), std::stoi(lying) + 45);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, CurrencyGiftsOnce, Values("Camp", "FullCamp", "Leaving", "Level", "Map"),
						 [](const auto &info) { return info.param; });

class ObjectGiftsOnce : public GiftsOnce {};

TEST_P(ObjectGiftsOnce, OutlastAKillInTheirFrame) {
	Live([] {
		DatabaseWrites::Watch();
		Journey journey({.place = CAMP, .tips = false});
		Receive({Objects({{LANTERN, 2}, {CHEST, 1}, {"Dragon_Rock_1_Root", 1}})});
		// The dialog is fetched before the player goes on, as RedeemItems is called on it even
		// while the camp is being left.
		engine::Ref<CRMRedeemItemModal> dialog = Dialog();
		GoOn(journey);
		EXPECT_EQ(DatabaseWrites::During([&] { dialog->RedeemItems(); }), 1);
		// A second call must change nothing, which the exact counts after the restart show.
		dialog->RedeemItems();
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey({.place = CAMP, .tips = false});
	journey.Run(3);
	EXPECT_FALSE(IsShown(DIALOG));
	EXPECT_EQ(Owned(LANTERN), 2);
	EXPECT_EQ(Owned(CHEST), 1);
	EXPECT_EQ(Owned("Dragon_Rock_1_Root"), 1);
	// A chest that was given must open without a payment, also after the restart.
	for (engine::Ref<DrawnObject> chest : Living(CHEST))
		EXPECT_FALSE(chest->OnTapRequiresPayment());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, ObjectGiftsOnce, Values("Camp", "FullCamp", "Leaving"),
						 [](const auto &info) { return info.param; });

// How a life ends in which the database has refused what a gift brings.
struct Ending {
	const char *name;
	// Runs as the last step of the life. An empty function lets the end follow at once.
	void (*come)();
	// Whether the database accepts writes again before that step.
	bool hasRoom;
};

class RefusedGifts : public TestWithParam<Ending> {};

TEST_P(RefusedGifts, AreSettledOnceWhatTheyBringIsStored) {
	constexpr const char *NOTE = "Note";
	std::string gems = Live([] {
		DatabaseWrites::Watch();
		Journey journey({.place = CAMP, .tips = false});
		Receive({Objects({{LANTERN, 2}})});
		Dialog();
		Tell(std::to_string(Currencies::Premium()));
		// From here on the gifts' writes are refused, so what is redeemed counts in the running
		// game but is not stored.
		DatabaseWrites::Refuse(true);
		Tap("Redeem");
		// What arrives now is owed as well.
		ReceiveNow({Objects({{CHEST, 1}}), Gift("gem", 10)});
		Tap("Redeem");
		ReceiveNow({Gift("gem", 5), Gift("gem_return", 1)});
		journey.Run(0.5f);
		EXPECT_EQ(Owned(LANTERN), 2);
		EXPECT_EQ(Owned(CHEST), 1);
		// Everything else in that store is written as ever.
		if (!GetParam().hasRoom)
			HwServices::GetDB()->SetString(NOTE, "kept", true);
		DatabaseWrites::Refuse(!GetParam().hasRoom);
		GetParam().come();
	});
	Journey journey({.place = CAMP, .tips = false});
	EXPECT_EQ(HwServices::GetDB()->HasKey(NOTE), !GetParam().hasRoom);
	Journey::AwaitReplies();
	journey.Run(1);
	// Where nothing could be stored, the gifts are still owed and the dialog returns. Otherwise
	// they are settled and stay away.
	EXPECT_EQ(IsShown(DIALOG), !GetParam().hasRoom);
	// Several dialogs may follow one another, so Redeem is tapped until none is left.
	for (; IsShown(DIALOG); journey.Run(1))
		Tap("Redeem");
	EXPECT_EQ(Owned(LANTERN), 2);
	EXPECT_EQ(Owned(CHEST), 1);
	// The gem gifts add 10 and 5. The return of 1 lasts only if it could be stored, and hasRoom
	// counts as 1 in the sum, which gives 14 with room and 15 without.
	EXPECT_EQ(Currencies::Premium(), std::stoi(gems) + 15 - GetParam().hasRoom);
}

const Ending ENDINGS[] = {
	{"Killed", [] {}, false},
	{"KilledLater", [] { Journey::Run(4); }, false},
	{"KilledOnceThereWasRoom", [] { Journey::Run(4); }, true},
	{"KilledAfterTheNextSave",
	 [] {
		 // The settings are saved unchanged, to show that what is owed is stored along with the
		 // next save. Only 0.1 passes here instead of the 4 in the endings above.
		 HwSaveLoad::SaveSettings(HwSaveLoad::LoadSettings());
		 Journey::Run(0.1f);
	 },
	 true},
	{"Closed", [] { engine::Engine::Quit(); }, false},
	{"ClosedOnceThereWasRoom", [] { engine::Engine::Quit(); }, true},
};
INSTANTIATE_TEST_SUITE_P(, RefusedGifts, ValuesIn(ENDINGS), [](const auto &info) { return info.param.name; });

// The makers send a gift only once.
TEST(Gifts, AreAskedForOnlyWhileTheDiskHasRoom) {
	Journey journey({.place = "map", .tips = false});
	auto requests = [] {
		Journey::AwaitReplies();
		int count = 0;
		for (const LoopbackServer::Request &request : LoopbackServer::Journal())
			count += request.path.ends_with("/gift");
		return count;
	};
	int before = requests();
	std::string folder = engine::Files::DataFolder();
	// This folder never has room for a file.
	engine::Files::SetDataFolder("/proc");
	journey.Enter(CAMP);
	engine::Files::SetDataFolder(folder);
	EXPECT_EQ(requests(), before);
	journey.LeaveForMap();
	journey.Enter(CAMP);
	// The entry without room used up nothing: with room again, the next one asks exactly once.
	EXPECT_EQ(requests(), before + 1);
}
