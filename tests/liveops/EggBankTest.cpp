// The egg bank as a player meets it, from the first jeweled egg to the unpacked bag.
#include "app/Game.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/widgets/Button.h"
#include "foundation/Globals.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "liveops/egg_bank/HwDecisionEggManager.h"
#include "liveops/egg_bank/Modal_EggBank.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwSaveLoad.h"
#include "support/DatabaseWrites.h"
#include "support/Journey.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/players/Moves.h"
#include "support/services/Arrivals.h"
#include "support/services/Spy.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>

#include <set>

using namespace testing;
namespace Bank = HwEggBankManager;
namespace Drops = HwEggBankItemDropManager;
using Names = std::vector<std::string>;

namespace {

// In these tests an egg named EGG still has to be revealed and one named DECISION still has to be
// decided. Any other name in the bank is what the egg will give.
const std::string EGG = "JeweledEggNormal", DECISION = "JeweledEggDecision";
const std::string BUTTON = "Place_EggBank/EggBank", DIALOG = "EggBankDialog";
// No three of them are alike, so nothing merges as they land.
const Names SIX{"Dragon_Ice_0",  "Dragon_Ice_0",      "Dragon_Sun_0",
				"Dragon_Life_0", "Dragon_Grass_Nest", "Life_Orb_4_Root"};
const Departure CAMP{.place = "Level_Home", .tips = false};

// Replaces what the bank holds rather than adding to it: Fill(SIX) over two eggs leaves just the
// six.
void Fill(const Names &eggs) {
	Bank::LoadEggsFromSaveData(eggs);
	Bank::ConfirmUpdate();
}

// Goes through the button in the world, so the bank must hold an egg first; without one there is
// no button to tap.
void ShowBank() {
	Tap(BUTTON);
	Journey::Run(0.5f);
}

// Places count from zero in the order of the bank's eggs, so TapPlace(1) taps what
// Bank::GetEggAt(1) returns. The dialog must be showing.
void TapPlace(size_t index) {
	Tap(Shown(DIALOG + "/Eggs")->Child(index));
	Journey::Run(0.4f);
}

bool CanOpen() {
	return Shown(DIALOG + "/Open")->Get<engine::Button>()->Enabled();
}

Names Offers() {
	return {TextOf("Choice1/Name"), TextOf("Choice2/Name"), TextOf("Choice3/Name")};
}

std::string NameOf(const std::string &kind) {
	return MatchObjectDefinition::TryGetDef(kind)->Name();
}

// Gives one entry for each thing, so two ice dragons are two equal names. The order is that of the
// definitions, which is why callers compare without order. Bags count too, so one left unopened
// shows up as a surplus; kinds outside the filter are passed over.
Names OnTheBoard() {
	Names found;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (name.starts_with("EggBank") || name == "Dreamflower_4" || std::ranges::count(SIX, name))
			found.insert(found.end(), ThingsOf(name).size(), name);
	return found;
}

// The first wait lets the bag land. A failed ASSERT leaves only this helper, and the calling test
// runs on with the failure noted.
void Unpack(const std::string &bag) {
	Journey::Run(4);
	ASSERT_THAT(ThingsOf(bag), SizeIs(1));
	// What came out of the first bag may stand before the middle of the second.
	ASSERT_TRUE(Moves::Tap(ThingsOf(bag).front()));
	Journey::Run(2);
}

// Counts every EGG on the board, not just those that came with the chest, so none may lie there
// beforehand.
size_t EggsOfThePlinth() {
	Journey::Run(0.1f);
	TapThing(ThingsOf("Daily_Chest_Plinth").at(0));
	Journey::Run(0.1f);
	EXPECT_THAT(ThingsOf("Daily_Chest_1"), SizeIs(1));
	return ThingsOf(EGG).size();
}

// The loot bundle is looked at only after HasCustomLoot has said that there is one.
bool HoldsTheBag(engine::Ref<DrawnObject> thing) {
	return thing->HasCustomLoot() &&
		   std::ranges::count(thing->CustomLootBundle()->Kinds(), MatchObjectDefinition::TryGetDef("EggBank"));
}

std::string AnOrb() {
	for (const char *orb : PrefabDB::kPrefabNames_LootOrbs)
		if (!ThingsOf(orb).empty())
			return orb;
	return "no orb";
}

// The steps of the bank's own event, and the gems that were spent on it.
Names Told(const Spy &spy) {
	// Steps and amounts go into one list in the order they were heard, so "get_eggs", "150" also
	// proves that the step came before the payment.
	Names told;
	for (const auto &[name, report] : spy.heard)
		if (name == "royal_egg_bank")
			told.push_back(report["step"]);
		else if (report["type"] == "buy_royal_egg")
			told.push_back(report["amount"]);
	return told;
}

// Must come before the Journey is made, as in both tests that use it. The json becomes the value
// of "egg_bank", and the two braces after it close "variantData" and the whole answer.
void GiveVariant(const std::string &json) {
	LoopbackServer::SetMode("abtests", R"({"testKey":"t","variantKey":"v","testSlug":"s",)"
									   R"("testInstanceStatus":"ACCEPTED","variantData":{"egg_bank":)" +
										   json + "}}");
}

TEST(EggBank, TheButtonComesWithTheFirstEggAndTurnsTheSeventhAway) {
	Journey journey(CAMP);
	// The button is checked right after the tap, while the egg is still on its way. The returned
	// Ref turns empty once the egg is gone, which the first wait below relies on.
	auto bankOne = [&](bool isShownMeanwhile) {
		ClearBoard();
		engine::Ref<DrawnObject> egg = PutAtRest(EGG);
		// An empty camp can't be stored.
		PutAtRest("Green_Tree_1");
		TapThing(egg);
		EXPECT_EQ(IsShown(BUTTON), isShownMeanwhile);
		return egg;
	};
	engine::Ref<DrawnObject> first = bankOne(false);
	ASSERT_TRUE(journey.Wait([&] { return !first; }, 5));
	EXPECT_EQ(TextOf(BUTTON + "/Status"), "1/6");
	EXPECT_TRUE(IsShown(BUTTON + "/Unopened"));
	journey.Run(0.3f);
	TakePicture("bank-button");

	// Five are in the bank, so the next one is the sixth: it fills the bank and brings up the
	// dialog by itself.
	Fill(Names(5, EGG));
	bankOne(true);
	ASSERT_TRUE(journey.Wait([] { return IsShown(DIALOG); }, 5));
	EXPECT_EQ(TextOf(BUTTON + "/Status"), "Ready!");
	EXPECT_THAT(Journey::Record(), Not(HasSubstr(EGG)));
	journey.Run(1);
	TakePicture("bank-sixth");
	Tap(DIALOG + "/Close");
	journey.Run(0.5f);

	// A seventh egg finds no place. It gets a bubble and a passing "Full!" instead of the dialog.
	bankOne(true);
	ASSERT_TRUE(journey.Wait([] { return IsShown("OpenBubble"); }, 5));
	journey.Run(0.4f);
	TakePicture("bank-button-full");
	// With the 0.4 seconds above this makes 2.8 seconds since the bubble was seen, and "Full!"
	// must still stand. At 3.1 seconds the status must be "Ready!" again.
	journey.Run(2.4f);
	EXPECT_EQ(TextOf(BUTTON + "/Status"), "Full!");
	journey.Run(0.3f);
	EXPECT_EQ(TextOf(BUTTON + "/Status"), "Ready!");
	EXPECT_FALSE(IsShown("OpenBubble") || IsShown(DIALOG));

	journey.Enter("Level_Start_2");
	EXPECT_FALSE(IsShown(BUTTON));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EggBank, TwoEggsInTheAirOpenTheDialogOnce) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	ClearBoard();
	// Four and the two in the air make six. The second tap follows 0.2 seconds after the first, so
	// both eggs are under way together.
	Fill(Names(4, EGG));
	engine::Ref<DrawnObject> fifth = PutAtRest(EGG), sixth = PutAtRest(EGG);
	TapThing(fifth);
	journey.Run(0.2f);
	sixth->TriggerTapBehavior();
	ASSERT_TRUE(journey.Wait([] { return IsShown(DIALOG); }, 5));
	Tap(DIALOG + "/Close");
	// Leaves time for a late arrival to open the dialog again, which must not happen.
	journey.Run(3);
	EXPECT_FALSE(IsShown(DIALOG));
	EXPECT_EQ(TextOf(BUTTON + "/Status"), "Ready!");
	EXPECT_THAT(Told(spy), ElementsAre("collect", "collect"));
}

TEST(EggBank, OpensOnlyWhenEveryEggIsRevealedAndDecided) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	Fill({EGG, EGG, "Dragon_Grass_Nest"});
	ShowBank();
	EXPECT_FALSE(CanOpen());
	EXPECT_THAT(TextOf("MysteryText"), HasSubstr("3"));
	TakePicture("bank");
	// Only places 0 to 2 hold eggs, so this press lands on an empty one.
	TapPlace(5);

	// With a single entry in the table the draw can have only one result. The later changes to
	// EggContent fix the other reveals in the same way.
	Drops::EggContent[EggContentSlot::Unopened] = {{"Dragon_Ice_0", SpecialSelector::None, 1}};
	TapPlace(0);
	EXPECT_THAT(RisingWords(), Contains(NameOf("Dragon_Ice_0") + "!"));
	TakePicture("bank-reveal");
	Drops::EggContent[EggContentSlot::Unopened] = {{DECISION, SpecialSelector::None, 1}};
	TapPlace(1);
	EXPECT_THAT(Bank::GetEggNames(), ElementsAre("Dragon_Ice_0", DECISION, "Dragon_Grass_Nest"));
	// Nothing is left to reveal, so the button loses its mark, yet the undecided egg alone keeps
	// the bank from opening.
	EXPECT_FALSE(CanOpen() || IsShown(BUTTON + "/Unopened"));

	// The same tap now does something else: a revealed egg is explained, and the bank's dialog
	// makes way for that.
	TapPlace(0);
	EXPECT_FALSE(IsShown(DIALOG));
	EXPECT_THAT(TextOnScreen(),
				AllOf(HasSubstr(MatchObjectDefinition::TryGetDef("Dragon_Ice_0")->DescriptionShort_Base()),
					  HasSubstr("(Rare)")));
	TakePicture("bank-explains");
	PressBack();
	journey.Run(0.5f);

	TapPlace(1);
	// Kept to compare after the dialog has been left and entered again; going back must not draw
	// new offers.
	Names offers = Offers();
	EXPECT_THAT(std::set(offers.begin(), offers.end()), SizeIs(3));
	EXPECT_FALSE(IsShown(DIALOG) || IsShown("DecisionEgg/Okay"));
	PressBack();
	journey.Run(0.5f);
	// The egg that is being decided stays the same while the bank grows.
	TapPlace(1);
	// The new egg takes place 3, which is tapped further down. Until it is revealed there, the
	// bank can't open even though egg 1 is decided.
	Bank::AddEgg(true);
	EXPECT_EQ(Offers(), offers);
	Tap("Choice1/Touch");
	Tap("Choice3/Touch");
	// The wait is so short that the next tap meets the choice while it may still be moving.
	// Afterwards it must rest at its full size, with the first choice no longer selected.
	journey.Run(0.1f);
	TapAt(OnScreen(Shown("Choice3")));
	journey.Run(1.2f);
	EXPECT_NEAR(Shown("Choice3")->LocalScale().x, 1, 0.001);
	EXPECT_FALSE(IsShown("Choice1/Selected"));
	TakePicture("bank-decision");
	Tap("DecisionEgg/Okay");
	journey.Run(0.4f);
	TakePicture("bank-decided");
	EXPECT_EQ(NameOf(Bank::GetEggAt(1)->Name), offers[2]);
	EXPECT_FALSE(CanOpen());
	Drops::EggContent[EggContentSlot::Unopened] = {{"EggBankDropRare", SpecialSelector::None, 1}};
	TapPlace(3);
	EXPECT_TRUE(CanOpen());
	// Seven presses on places are told as six taps, five before the choices and one after them.
	// The three selects match the three touches on choices.
	EXPECT_THAT(Told(spy), ElementsAre("tap", "tap", "tap", "tap", "tap", "select", "select", "select", "tap"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EggBank, GivesItsEggsForGemsAndTheMysteryEggOnlyWhenFull) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	// The range from 2 to 2 makes the mystery egg give exactly two flowers, so the content of the
	// board can be foretold.
	Drops::MysteryEggLoots = {{"", "Dreamflower_4", 1, RangeI(2, 2)}};
	for (size_t count : {6, 5}) {
		SCOPED_TRACE(count);
		ClearBoard();
		Names eggs(SIX.begin(), SIX.begin() + ptrdiff_t(count));
		Fill(eggs);
		Currencies::SetPremium(400);
		ShowBank();
		TakePicture("bank-of-" + std::to_string(count));
		// Whoever thinks better of it is back at the bank.
		Tap(DIALOG + "/Open");
		journey.Run(0.5f);
		TakePicture("bank-asks");
		// Both ways out are tried: the back key in the round of six, a tap elsewhere on the screen
		// in the round of five.
		count == 6 ? PressBack() : TapAt({40, 300});
		journey.Run(0.5f);
		Tap(DIALOG + "/Open");
		Tap("Confirm");
		// Asks for the purchase once more after it has been confirmed. It must be paid only once:
		// 400 - 150 = 250, where a second payment would leave 100.
		InLevel_UIEventHandler::Instance()->Modal_EggBank_->CompletePurchase();
		journey.Run(1.3f);
		TakePicture("bank-bag");
		EXPECT_EQ(Currencies::Premium(), 250);
		EXPECT_FALSE(IsShown(DIALOG) || IsShown(BUTTON));

		Unpack("EggBank");
		// Five eggs cost the same 150 as six, but only the full bank adds the mystery bag with its
		// two flowers.
		if (count == 6) {
			Unpack("EggBankMystery");
			eggs.insert(eggs.end(), 2, "Dreamflower_4");
			journey.Run(3);
		}
		EXPECT_THAT(OnTheBoard(), UnorderedElementsAreArray(eggs));
		EXPECT_THAT(ThingsOf("Magic_Coin_1_Root"), IsEmpty());
	}
	EXPECT_THAT(Told(spy), ElementsAre("get_eggs", "150", "get_eggs", "150"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EggBank, StaysAsItIsWithoutGemsOrWithoutAnythingToDraw) {
	Journey journey(CAMP);
	Fill({EGG, DECISION});
	ShowBank();
	Drops::EggContent[EggContentSlot::Unopened] = {{"Ducks, NoSuchThing", SpecialSelector::None, 1}};
	// Without this category neither name in the slot leads to a kind, so the draw comes up empty
	// and the egg must stay unopened.
	MatchObjectDefinition::CategoryObjects.erase("Ducks");
	TapPlace(0);
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("nothing for the slot Unopened")));
	EXPECT_EQ(Bank::GetEggAt(0)->Name, EGG);

	Drops::EggContent.erase(EggContentSlot::Decision2);
	TapPlace(1);
	// Only the newer report is expected, as reading Reports above has already taken the first one
	// away.
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("nothing for the slot Decision2")));
	EXPECT_TRUE(IsShown("Choice1") && !IsShown("Choice2") && IsShown("Choice3"));
	Tap("DecisionEgg/Close");

	Fill(SIX);
	// One gem short of the price of 150.
	Currencies::SetPremium(149);
	Tap(DIALOG + "/Open");
	Tap("Confirm");
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), ContainsRegex("[Nn]ot [Ee]nough"));
	EXPECT_EQ(Currencies::Premium(), 149);
	EXPECT_EQ(Bank::GetEggNames(), SIX);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EggBank, ShowsTheMysteryEggsDropRatesWhereTheyAreSwitchedOn) {
	// Starts without a place, so that the switch is set before the camp is entered.
	Journey journey({.tips = false});
	HwServices::GetDB()->SetBool("lootBoxInfoEnabled", true);
	journey.Enter("Level_Home");
	Fill({EGG});
	ShowBank();
	TakePicture("bank-with-rates");
	Tap(DIALOG + "/Rates");
	journey.Run(0.5f);
	TakePicture("bank-rates");
	EXPECT_THAT(TextOnScreen(), AllOf(HasSubstr(NameOf("Dragon_Moon_0")), HasSubstr("50"), HasSubstr("20")));
	// The back key closes one dialog at a time.
	PressBack();
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown(DIALOG));
	PressBack();
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown(DIALOG));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EggBank, AVariantPricesEachEgg) {
	GiveVariant(R"({"isEnabled":true,"pricing":{"isFlat":false,"value":30}})");
	Journey journey(CAMP);
	Fill({SIX.begin(), SIX.begin() + 4});
	Currencies::SetPremium(121);
	ShowBank();
	// The price is per egg here: 4 * 30 = 120, which leaves 1 of the 121 gems.
	EXPECT_EQ(TextOf(DIALOG + "/Price"), "120");
	Tap(DIALOG + "/Open");
	Tap("Confirm");
	EXPECT_EQ(Currencies::Premium(), 1);
	journey.Run(4);
	EXPECT_THAT(EggsOfThePlinth(), AnyOf(1u, 2u));
}

TEST(EggBank, AVariantTakesItAway) {
	GiveVariant(R"({"isEnabled":false})");
	Journey journey(CAMP);
	Fill({EGG});
	EXPECT_EQ(EggsOfThePlinth(), 0u);
	// There is no button to tap, so the dialog is asked for directly, and even then it must not
	// show.
	InLevel_UIEventHandler::Instance()->ShowEggBank();
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown(BUTTON) || IsShown(DIALOG));
}

TEST(EggBank, KeepsItsEggsOverARestartButForKindsThatAreGone) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		Fill({"Dragon_Ice_0", "Dragon_Sun_0", DECISION});
		// Gives the second egg a name that no kind has. The next start drops it, while the egg in
		// the air is counted as banked: 3 - 1 + 1 = 3.
		Bank::Open(Bank::GetEggAt(1), "Gone_Kind");
		// This one is still in the air.
		TapThing(PutAtRest(EGG));
		engine::Engine::Quit();
	});
	Journey journey(CAMP);
	EXPECT_THAT(Bank::GetEggNames(), ElementsAre("Dragon_Ice_0", DECISION, EGG));
	EXPECT_THAT(ThingsOf(EGG), IsEmpty());
	EXPECT_EQ(TextOf(BUTTON + "/Status"), "3/6");
	ShowBank();
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The order matters: the test compares with >=, so the two cases with a full camp must stay last.
// ENDS and the Values at the bottom follow the same order.
enum class End { After, Halfway, InAFullCamp, WithoutRoomForAnOrb };
const Names ENDS{"After", "Halfway", "InAFullCamp", "WithoutRoomForAnOrb"};

class EggBankAndKill : public TestWithParam<End> {};

TEST_P(EggBankAndKill, TheGemsAndTheBagChangeHandsInOneWrite) {
	End end = GetParam();
	Live([&] {
		DatabaseWrites::Watch();
		Journey journey(CAMP);
		end >= End::InAFullCamp ? FillTheBoard() : ClearBoard();
		if (end == End::WithoutRoomForAnOrb)
			for (int i = 0; i < Globals::k_minFreeLivingTiles; i++)
				DrawnObject::CreateAtPointAndSwoopToFreeCell("Old_Pillar", {});
		journey.Run(2);
		Drops::MysteryEggLoots = {{"", "Dreamflower_4", 1, RangeI(2, 2)}};
		Fill(SIX);
		Currencies::SetPremium(200);
		// Writes down six eggs and 200 gems, the state that the next life must find if the
		// purchase never reaches the database.
		HwSaveLoad::AutoSaveLevel();
		// The kill strikes just before the purchase is written, so neither half of it may survive.
		if (end == End::Halfway)
			DatabaseWrites::BeforeNext(Kill);
		// One write holds both the payment and the bag, so no end can fall between them.
		EXPECT_EQ(
			DatabaseWrites::During([] { InLevel_UIEventHandler::Instance()->Modal_EggBank_->CompletePurchase(); }), 1);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey(CAMP);
	// 200 - 150 = 50 once the write has gone through.
	EXPECT_EQ(Currencies::Premium(), end == End::Halfway ? 200 : 50);
	EXPECT_EQ(Bank::GetEggNames(), end == End::Halfway ? SIX : Names());
	if (end == End::Halfway) {
		EXPECT_THAT(OnTheBoard(), IsEmpty());
		return;
	}
	// In a full camp the bag comes inside an orb. All else that takes up a cell is cleared to make
	// room, and the orb is opened before the bag.
	if (end >= End::InAFullCamp) {
		journey.Run(0.1f);
		for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
			if (thing->RequiresCellPlacement() && !HoldsTheBag(thing))
				thing->DestroyDrawnObject();
		Unpack(AnOrb());
	}
	Unpack("EggBank");
	Unpack("EggBankMystery");
	Names expected = SIX;
	expected.insert(expected.end(), 2, "Dreamflower_4");
	EXPECT_THAT(OnTheBoard(), UnorderedElementsAreArray(expected));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The name of each case is looked up by its position in Values, not by its value.
INSTANTIATE_TEST_SUITE_P(EggBank, EggBankAndKill,
						 Values(End::After, End::Halfway, End::InAFullCamp, End::WithoutRoomForAnOrb),
						 [](const auto &info) { return ENDS.at(info.index); });

} // namespace
