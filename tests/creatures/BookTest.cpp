// The dragon book: its button, its tabs and cards, merging from it, and the naming of dragons.

#include "Homes.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "compliance/ProfanityCheck.h"
#include "creatures/book/DragonBookItemView.h"
#include "creatures/book/DragonBookTabView.h"
#include "creatures/book/DragonBookView.h"
#include "creatures/book/Modal_SetDragonName.h"
#include "engine/core/Engine.h"
#include "engine/input/Input.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextInput.h"
#include "foundation/DEBUG.h"
#include "foundation/text/ScriptLocalization.h"
#include "support/services/Arrivals.h"
#include "ui/dialogs/PopupManager.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Plays through the dragon book as a player would, with taps and drags on a camp whose dragons and
// eggs each test lays out first. Helpers find the button, the tabs by breed and the cards by the
// GUID of what they show, and read the labels there. Cards and tabs are looked up afresh for each
// check, since merging, opening and new breeds change what the book holds. The last tests turn to
// the naming dialog, reached from a card or put up directly.
constexpr const char *BOOK = DragonBookView::k_templateName;
constexpr const char *BUTTON = "HUD/DragonBook";

// A camp with a home, whose dragons stay where they are.
class QuietCamp : public EmptyCamp {
public:
	// The flag is static and so holds for every dragon; a test that needs one to walk to bed must
	// turn it on for that while.
	QuietCamp() { Monster::Cheat_AllAutonomyOn = false; }

	Ref<Component_MonsterHome> home = OnlyHome();
};

Ref<DragonBookView> Book() {
	return Shown(BOOK)->Get<DragonBookView>();
}

void OpenBook() {
	Tap(BUTTON);
	Journey::Run(0.5f);
}

// The part of a card or a tab.
Ref<engine::SceneObject> On(Ref<DrawnObject> thing, const char *part) {
	// The book must be open and its present tab must hold the thing, or there is no card to look
	// in.
	return Book()->GetItem(thing->GUID())->Object()->Find(part);
}
Ref<engine::SceneObject> OnTab(const std::string &breed, const char *part) {
	return Book()->GetTab("Chain/Dragon_" + breed)->Object()->Find(part);
}

// Empty while it is hidden.
std::string Says(Ref<engine::SceneObject> part) {
	// A hidden part and an empty label both read as "", so a check that a part is hidden can
	// compare with that.
	return part->IsActive() ? part->GetBelow<engine::Label>()->PlainText() : "";
}

// Into the open naming dialog, in place of what stood there.
void EnterName(const std::string &name) {
	// The dialog may still be on its way in, hence the wait. The field is emptied first because
	// typed text is fed into it as from a keyboard, beside what it already holds.
	ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalSetDragonName"); }));
	Shown("ModalSetDragonName/Name")->Get<engine::TextInput>()->SetValue("");
	engine::Input::FeedText(name);
	Tap("ModalSetDragonName/Confirm");
	Journey::Run(0.5f);
}

} // namespace

TEST(BookButton, ComesAboveAPowerOfFourAndCountsTheMerges) {
	QuietCamp camp;
	// Four hatchlings and an egg aren't enough. The fifth hatchling and the flower don't bring up
	// the button either; it appears with the Grass egg, and its pip counts the five hatchlings as
	// one merge.
	HatchMany(4);
	PutAtRest("Dragon_Rock_0");
	EXPECT_FALSE(IsShown(BUTTON));
	Hatch();
	PutAtRest("Dreamflower_1");
	EXPECT_FALSE(IsShown(BUTTON)) << "the fifth asks before its own power counts";
	PutAtRest("Dragon_Grass_0");
	EXPECT_EQ(TextOf("DragonBook/Pip"), "1");

	// Now there are five Crimson and three Rock hatchlings. Preferring merges of five leaves just
	// the Crimson ones, so 1; otherwise both breeds can merge, so 2.
	HatchMany(3, "Dragon_Rock_1_Root");
	// Six dragons would be enough in the camp, but in this level the button stays away.
	camp.Enter("Level_Start_2");
	HatchMany(6);
	EXPECT_FALSE(IsShown(BUTTON));
	for (bool prefersFive : {false, true}) {
		Game::PreferDragonMerge5 = prefersFive;
		// The pip is read after coming back to the camp, so that it is counted under the new
		// preference.
		camp.LeaveForMap();
		camp.Enter("Level_Home");
		EXPECT_EQ(TextOf("DragonBook/Pip"), prefersFive ? "1" : "2");
	}
	camp.Run(3);
	TakePicture("book-button");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Book, ShowsEachBreedWithItsEggsAndDragons) {
	QuietCamp camp;
	Ref<Monster> grand = Hatch("Dragon_Crimson_4_Root"), flyer = Hatch("Dragon_Crimson_3_Root");
	// Square brackets and braces could be taken for markup or a placeholder; the card and the info
	// dialog must show them as they stand.
	grand->FirstName = "\"[ff0000]{0}\"";
	flyer->FirstName = "\"Marigold\"";
	Monster::Dragons four = HatchMany(4);
	four[0]->FirstName = "";
	for (const char *kind : {"Crimson_2", "Crimson_2", "Sharp_1", "Sharp_3", "Moon_2", "Moon_4", "Rock_1", "Rock_1",
							 "Rock_1", "Pegasus_4"})
		Hatch("Dragon_" + std::string(kind) + "_Root");
	Ref<DrawnObject> egg = PutAtRest("Dragon_Crimson_0");
	Game::PreferDragonMerge5 = false;
	OpenBook();
	TakePicture("book");
	std::vector<Report> told = ArrivedReports();
	// Other reports carry no Moon dragons. The one that is left lists level and number: "2:1,4:1"
	// is one Moon dragon of level 2 and one of level 4, "1:3" three Rock hatchlings.
	std::erase_if(told, [](const Report &report) { return report["Dragon_Moon"] == "(none)"; });
	ASSERT_THAT(told, SizeIs(1));
	EXPECT_EQ(told[0].Values("Dragon_Moon Dragon_Rock Dragon_Sharp"), "2:1,4:1 1:3 1:1,3:1");

	// Half a tab in view says that there are more.
	EXPECT_NEAR(OnScreen(Book()->GetTabs().at(7)->Object()).x, OnScreen(Shown("Tabs")).x + 1652 / 4, 8);

	std::vector<std::string> breeds;
	for (DragonBookView::Tab tab : Book()->GetTabs())
		breeds.push_back(Says(tab->Object()->Find("Breed")));
	// Those that the player hasn't met come last, without their names.
	std::vector<std::string> expected = {"Crimson", "Rock", "Sharp", "Pegasus", "Moon"};
	ASSERT_GT(breeds.size(), expected.size());
	// Growing the list fills it with empty strings, which is what Says gives for the hidden names
	// of unknown breeds.
	expected.resize(breeds.size());
	EXPECT_EQ(breeds, expected);
	// The level 4 dragon has 48 of this; the other seven Crimson dragons make up the remaining 26,
	// and the egg adds nothing that its card would show.
	EXPECT_EQ(Says(OnTab("Crimson", "Power")), "74");
	EXPECT_EQ(Says(OnTab("Rock", "Count")), "x3");
	EXPECT_TRUE(OnTab("Rock", "Mergeable")->IsActive());
	EXPECT_FALSE(OnTab("Sharp", "Mergeable")->IsActive());
	// Eight dragons and the egg, sorted from the egg up to the highest level.
	ASSERT_THAT(Book()->GetItems(), SizeIs(9));
	EXPECT_EQ(Book()->GetItems().front()->id(), egg->GUID());
	EXPECT_EQ(Book()->GetItems().back()->id(), grand->GUID());
	// Joining the two texts checks both parts at once: the merge button is there, and the power,
	// whose text would follow it, is hidden.
	EXPECT_EQ(Says(On(four[0], "Merge")) + Says(On(four[0], "Power")), "Merge 3!");
	EXPECT_EQ(Says(On(four[0], "Name")), Modal_SetDragonName::k_NO_NAME_FLAG());
	EXPECT_EQ(Says(On(grand, "Name")), grand->FirstName);
	EXPECT_EQ(Says(On(egg, "Level")) + Says(On(egg, "Power")), "");

	Tap(On(grand, "Info"));
	camp.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), AllOf(HasSubstr(grand->FirstName), HasSubstr("Level 4 (Crimson Dragons)"),
									  HasSubstr("Dragon Power: 48\nCamp actions: 12")));
	TakePicture("book-info");
	PressBack();
	camp.Run(0.5f);

	// The nine Crimson cards are still there after this tap, whereas Moon, with two dragons,
	// opens.
	Tap(Book()->GetTab("Chain/Dragon_Grass")->Object());
	EXPECT_THAT(Book()->GetItems(), SizeIs(9)) << "an unknown breed stays shut";
	Tap(Book()->GetTab("Chain/Dragon_Moon")->Object());
	camp.Run(0.5f);
	EXPECT_THAT(Book()->GetItems(), SizeIs(2));
	TakePicture("book-moon");

	TapAt({2, 700});
	camp.Run(0.5f);
	Tap(std::string(BOOK) + "/Close");
	EXPECT_TRUE(camp.Wait([] { return !IsShown(BOOK); }));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Book, DrawsTheCardsThatAreScrolledTo) {
	QuietCamp camp;
	Monster::Dragons dragons = HatchMany(40);
	OpenBook();
	// A card exists for each dragon from the start, but its picture holds a drawn object only
	// while the card is in or near view.
	auto isDrawn = [](Ref<Monster> dragon) { return bool(On(dragon, "Picture")->GetBelow<DrawnObject>()); };
	EXPECT_TRUE(isDrawn(dragons.front()));
	EXPECT_FALSE(isDrawn(dragons.back()));
	DragFromTo({1000, 300}, {330, 300});
	TakePicture("book-scrolled");
	for (int i = 0; i < 3; i++)
		DragFromTo({1000, 300}, {300, 300});
	EXPECT_FALSE(isDrawn(dragons.front()));
	EXPECT_TRUE(isDrawn(dragons.back()));
}

// Five hatchlings, two of them asleep, become two dragons of level 2. The merge must take the
// sleepers out of the home along with their progress meter, shut the book, and bring the place of
// the merge into view.
TEST(Book, MergesFiveOfWhichSomeSleepAndStaysShut) {
	QuietCamp camp;
	Monster::Dragons dragons = HatchMany(5);
	// Dragons go to bed only with autonomy on. It goes off again at once, so that nothing else
	// moves before the merge.
	Monster::Cheat_AllAutonomyOn = true;
	ASSERT_TRUE(SendToBed({dragons[0], dragons[3]}));
	Monster::Cheat_AllAutonomyOn = false;
	camp.LeaveForMap();
	camp.Enter("Level_Home");
	// The level has been left and entered since the camp was made, so the home is looked up anew
	// instead of being taken from the camp.
	Ref<Component_MonsterHome> home = Component_MonsterHome::GetAllMonsterHomes().at(0);
	Ref<Monster> leader = home->Sleepers.at(0);
	// Under the scroll lock the camera follows nothing.
	CameraManager::Instance->isLocked = false;
	// The camera starts out beside the home, so that finding the home near the middle of the
	// screen afterwards shows that the camera went there.
	CameraManager::Instance->CenterAt(leader->X() + 6, leader->Y() + 3);
	OpenBook();
	EXPECT_EQ(Says(On(leader, "Merge")), "Merge 5!");
	Tap(On(leader, "Merge"));
	camp.Run(0.5f);
	TakePicture("book-merge");
	Tap("Buttons/Green");
	ASSERT_TRUE(camp.Wait([] { return ThingsOf("Dragon_Crimson_2_Root").size() == 2; }, 5));
	camp.Run(0.5f);
	EXPECT_THAT(Monster::Monsters, SizeIs(2));
	EXPECT_THAT(home->Sleepers, IsEmpty());
	EXPECT_FALSE(home->HomeObject()->HasProgressMeter());
	EXPECT_FALSE(IsShown(BOOK));
	EXPECT_LT((OnScreen(home->Object()) - engine::Vec2(640, 360)).Length(), 200);

	// Two dragons are too few for another merge.
	EXPECT_FALSE(IsShown("DragonBook/Pip"));
	OpenBook();
	EXPECT_THAT(Book()->GetItems(), SizeIs(2));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Book, MergesEggsWhereverTheyLie) {
	QuietCamp camp;
	// Eggs alone wouldn't bring up the book's button, which asks for power; this dragon does.
	Hatch("Dragon_Rock_3_Root");
	Ref<DrawnObject> egg;
	for (int i = 0; i < 3; i++)
		egg = PutAtRest("Dragon_Crimson_0");
	OpenBook();
	// A hasty second tap asks nothing more.
	Ref<engine::Button> merge = On(egg, "Merge")->Get<engine::Button>();
	// Clicking the button itself twice leaves no time for a dialog to come between. One tap on
	// green then has to empty the list of dialogs, which it couldn't if the second click had put
	// up another.
	merge->Click();
	merge->Click();
	Tap("Buttons/Green");
	EXPECT_TRUE(camp.Wait([] { return PopupManager::ModalDialogs.empty(); }, 5));
	EXPECT_TRUE(camp.Wait([] { return ThingsOf(HATCHLING).size() == 1 && ThingsOf("Dragon_Crimson_0").empty(); }, 5));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Book, LeavesAllAsItWasWhenAMergeFails) {
	QuietCamp camp;
	Hatch("Dragon_Rock_3_Root");
	Monster::Dragons dragons = HatchMany(3);
	// Something changes between the question and the answer: the merge is offered for three
	// dragons, the callback spoils it, and only then is it confirmed. Afterwards there must be no
	// dragon of level 2, and no dragon may still be tied to partners, or the next attempt would
	// start from a half-made match.
	auto tryMerge = [&](auto &&underTheDialog) {
		OpenBook();
		ASSERT_THAT(Book()->GetItems(), SizeIs(3));
		Tap(On(dragons[0], "Merge"));
		underTheDialog();
		Tap("Buttons/Green");
		camp.Run(1);
		EXPECT_THAT(ThingsOf("Dragon_Crimson_2_Root"), IsEmpty());
		for (Ref<Monster> dragon : Monster::Monsters)
			EXPECT_THAT(dragon->MatchPartners(), IsEmpty());
	};
	// A dragon reserved by an enemy can't take part, so two of three are left, and that is
	// reported.
	tryMerge([&] { dragons[2]->SetMatchState(MatchStateID::ReservedByEnemy); });
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("not the right size: 2 of expected 3")));
	dragons[2]->SetMatchState(MatchStateID::Idle);
	tryMerge([] { DEBUG::DisableMatching = true; });
	DEBUG::DisableMatching = false;
	// A partner that is gone altogether ends the merge without a report, and the book then has two
	// cards.
	tryMerge([&] { dragons[0]->DestroyDrawnObject(); });
	OpenBook();
	EXPECT_THAT(Book()->GetItems(), SizeIs(2));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

// Three runs follow each other on one camp. The first two end with a pause, and the next goes on
// from what was saved then, so the marks have to outlast a restart.
TEST(Book, MarksANewBreedUntilItsTabWasOpened) {
	auto isNew = [](const char *breed) { return OnTab(breed, "New")->IsActive(); };
	Live([&] {
		QuietCamp camp;
		HatchMany(6);
		Hatch("Dragon_Rock_1_Root");
		OpenBook();
		EXPECT_FALSE(isNew("Rock")) << "it was known before the first opening";
		PressBack();
		camp.Run(0.5f);

		// What is made only for its record, or has gone into an orb, has no card.
		for (const char *kind : {"Dragon_Moon_1_Root", "Dragon_Moon_0"})
			DrawnObject::Create_SaveData(MatchObjectDefinition::Definitions[kind]);
		// The egg in the orb would have been a seventh Crimson card; the count below stays at the
		// six hatchlings.
		PutAtRest("Dragon_Crimson_0")->GoIntoLootOrb();
		PutAtRest("Dragon_Sharp_0");
		OpenBook();
		EXPECT_TRUE(isNew("Sharp"));
		EXPECT_TRUE(OnTab("Moon", "Unknown")->IsActive());
		EXPECT_THAT(Book()->GetItems(), SizeIs(6));
		TakePicture("book-new");
		engine::Engine::Pause(true);
	});
	Live([&] {
		Journey journey({.place = "Level_Home", .tips = false});
		OpenBook();
		EXPECT_TRUE(isNew("Sharp"));
		Tap(Book()->GetTab("Chain/Dragon_Sharp")->Object());
		EXPECT_FALSE(isNew("Sharp"));

		// The tab that lies open comes to stand for a new breed, behind the shut book and under the player's eyes.
		PressBack();
		journey.Run(0.5f);
		// The open tab keeps its place, the third. Crimson, Rock, Sharp becomes Crimson, Rock,
		// Spotted with this egg, and Crimson, Grass, Rock with the Grass egg further down.
		// Whatever breed comes to lie there counts as seen.
		PutAtRest("Dragon_Spotted_0");
		OpenBook();
		EXPECT_EQ(Book()->GetActiveTab()->id(), "Chain/Dragon_Spotted");
		EXPECT_FALSE(isNew("Spotted"));
		PutAtRest("Dragon_Grass_0");
		EXPECT_EQ(Book()->GetActiveTab()->id(), "Chain/Dragon_Rock");
		engine::Engine::Pause(true);
	});
	Journey journey({.place = "Level_Home", .tips = false});
	OpenBook();
	for (const char *breed : {"Sharp", "Spotted"})
		EXPECT_FALSE(isNew(breed)) << breed;
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Names, AreStoredInQuotationMarks) {
	QuietCamp camp;
	Ref<Monster> dragon = HatchMany(6).front();
	OpenBook();
	// What was typed, and what is stored. Quotation marks that the player typed are kept, and a
	// missing one is added, so „Funke gets only its closing mark. The name is cut after 20
	// letters, at "t". Emptying the field changes nothing, so the last row depends on the name
	// from the row before it.
	const char *cases[][2] = {
		{"Pip", "\"Pip\""},
		{"小火", "\"小火\""},
		{"“Émile II.”", "“Émile II.”"},
		{"„Funke“", "„Funke“"},
		{"„Funke", "„Funke\""},
		{"[ff0000]{0}_'-", "\"[ff0000]{0}_'-\""},
		{"abcdefghijklmnopqrstuvwxyz", "\"abcdefghijklmnopqrst\""},
		{"", "\"abcdefghijklmnopqrst\""},
	};
	for (const auto &[typed, stored] : cases) {
		Tap(On(dragon, "Rename/Pencil"));
		EnterName(typed);
		EXPECT_EQ(dragon->FirstName, stored);
		EXPECT_EQ(Says(On(dragon, "Name")), stored);
	}
	// A name that fills the field survives a second look.
	Tap(On(dragon, "Rename"));
	Tap("ModalSetDragonName/Confirm");
	// The number outlives leaving the camp and finds the same dragon there afterwards.
	uint64_t guid = dragon->GUID();
	camp.LeaveForMap();
	camp.Enter("Level_Home");
	EXPECT_EQ(DrawnObject::TryGetFromGuidMap(guid)->AsMonster()->FirstName, "\"abcdefghijklmnopqrst\"");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Names, WithSignsOrListedWordsAreRefused) {
	QuietCamp camp;
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(ProfanityCheck::k_badNamesFile, "toast"));
	Ref<Monster> dragon = Hatch();
	dragon->FirstName = "\"Old\"";
	// Each answer of the dialog lands here: a name, or nothing when the player closes it. A
	// refusal must leave the list empty.
	std::vector<std::optional<std::string>> heard;
	auto ask = [&] {
		auto hear = [&](std::optional<std::string> name) { heard.push_back(name); };
		PopupManager::Show(std::make_shared<SetDragonNamePopupDefinition>(true, dragon, hear),
						   PopupAdditionMode::STACK);
	};
	ask();
	// After a name with a sign that isn't allowed, going back leads to the dialog with the typed
	// text still in it.
	for (const char *name : {"Pip+", "€", "Pip🔥"}) {
		EnterName(name);
		EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Script::String_Not_Valid()));
		PressBack();
		camp.Run(0.5f);
		EXPECT_EQ(TextOf("ModalSetDragonName/Name"), name);
	}
	TakePicture("naming");
	// Digits are read as letters, so "T0457" is "toast". The message shows the name with its
	// brackets, and going back from it shuts the naming dialog as well.
	EnterName("[b]T0457");
	EXPECT_THAT(TextOnScreen(), HasSubstr("\"[b]T0457\"\n\n" + ScriptLocalization::Script::Dialog_ProfaneName_Body()));
	TakePicture("naming-refused");
	PressBack();
	camp.Run(0.5f);
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
	EXPECT_THAT(heard, IsEmpty());

	ask();
	Tap("ModalSetDragonName/Close");
	EXPECT_THAT(heard, ElementsAre(std::nullopt));
	EXPECT_EQ(dragon->FirstName, "\"Old\"");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}
