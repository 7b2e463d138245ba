// New kinds, the menu of their chain, and the helpers of lists.

#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/CampDelivery.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/assets/PrefabDB.h"
#include "level/Level.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/players/Wayfarer.h"
#include "support/services/Spy.h"
#include "ui/IListData.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/DiscoveryMenuDefinition.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/menus/Lists.h"
#include "ui/menus/ScrollItem_ItemDiscovered.h"
#include "ui/sound/Component_PlayingAudio.h"
#include "ui/text/FloatingText.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Menu = Menu_ItemsDiscovered;
using State = DiscoveryItemStateID;

namespace {

constexpr const char *BUTTON = "Place_SharedSpot/Discovery";

// The definition is shared with the board and the menu, so a discovery state that a test sets
// through it is the one they read.
Menu::Kind Kind(const std::string &name) {
	return MatchObjectDefinition::Definitions[name];
}

// Places count from 1, as ChainPosition does, so Row(3) is the third of the chain. The menu must
// be open. Zero would wrap round to a huge index, on which at() throws.
Ref<ScrollItem_ItemDiscovered> Row(size_t place) {
	return engine::Scenes::FindFirst<Menu>()->GridChildren.at(place - 1);
}

// The second that runs afterwards lets the menu come up before a test looks at its rows or taps on
// them.
void Open(const std::string &kind, DiscoveryMenuTypeID type = DiscoveryMenuTypeID::Discovery) {
	PopupManager::Show(std::make_shared<DiscoveryMenuDefinition>(Kind(kind), type), PopupAdditionMode::STACK);
	Journey::Run(1);
}

void Close() {
	Tap("ModalDiscovery/Close");
	Journey::Run(0.5f);
}

// A letter for each row: D with a description, a dash without.
std::string Described() {
	std::string letters;
	for (Ref<ScrollItem_ItemDiscovered> row : engine::Scenes::FindFirst<Menu>()->GridChildren)
		letters += row->m_itemDesc->Object()->IsActive() ? 'D' : '-';
	return letters;
}

} // namespace

TEST(Discovery, AFirstMergeIsAnnouncedOnceAndItsButtonOutlastsARestart) {
	Live([] {
		Lawn lawn;
		// The lawn's goals have dropped the first star, which the player has looked at.
		Kind("Fallen_Star_1")->m_discoveryState = Kind("Green_Tree_1")->m_discoveryState = State::Discovered;
		// The list is emptied behind the button's back, so the button has to be told to look
		// again. Otherwise it might still show what the goals had dropped.
		Menu::NewDiscoveryList.clear();
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
		Lawn::PutAt("Green_Tree_1", 3, 3);
		Lawn::PutAt("Green_Tree_1", 4, 3);
		Lawn::PutAt("Green_Tree_1", 7, 3);
		lawn.Run(1);
		// Three trees of a kind that is already discovered have come down, and none of them may
		// bring the button up.
		EXPECT_FALSE(IsShown(BUTTON));
		Merger().Play();
		// A second tree of the kind that the merge has just made. The text must still rise only
		// once.
		Lawn::PutAt("Green_Tree_2", 1, 2);
		lawn.Run(0.1f);
		TakePicture("discovery-text");
		EXPECT_EQ(std::ranges::count(RisingWords(), "Discovered: " + Kind("Green_Tree_2")->Name() + "!"), 1);
		EXPECT_TRUE(IsShown(BUTTON));
		engine::Engine::Quit();
	});
	Journey journey({.place = Lawn::LEVEL, .tips = false});
	journey.Run(1);
	// The kind is already in the list, kept from the session above. Adding it again must not make
	// a second entry.
	Menu::AddToNewDiscoveryList(Kind("Green_Tree_2"));
	EXPECT_THAT(Menu::NewDiscoveryList, ElementsAre(Kind("Green_Tree_2")));
	Tap(BUTTON);
	journey.Run(1);
	// Green_Tree_2 is second in its chain. Tapping its row unlocks it, and as nothing else is new,
	// the button goes.
	Tap(Row(2)->Object());
	EXPECT_FALSE(IsShown(BUTTON));
	Close();

	// From here on the level is won, so a kind that arrives now stays undiscovered.
	Journey::Current()->SetState(LevelStateID::Complete);
	Journey::Put("Green_Tree_4");
	journey.Run(0.5f);
	EXPECT_EQ(Kind("Green_Tree_4")->m_discoveryState, State::Undiscovered) << "what a win brings is not discovered";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// What a map brings is no discovery, and yet no riddle to whoever has merged it.
TEST(Discovery, ANewPlayerSeesWhatTheyHaveMergedBesideWhatCameOfIt) {
	Journey journey({.tips = false});
	for (const char *level :
		 {"Level_Start_1", "Level_Start_2", "Level_Start_3", "Level_Start_4", "Level_Grasslands_1", "Level_Home"}) {
		// Entering levels costs energy, and the test isn't about running out of it.
		Currencies::Fill(CurrencyID::Energy);
		if (Journey::Place() != level)
			journey.Enter(level);
		Wayfarer(Wayfarer::Manner::Careful).Play(400);
		// Without a new kind the loop below would check nothing and pass.
		ASSERT_THAT(Menu::NewDiscoveryList, testing::Not(IsEmpty()));
		for (Menu::Kind kind : Menu::NewDiscoveryList)
			if (kind->ChainPosition > 1) {
				// One step back in the chain is the kind that was merged to get this one. The
				// first of a chain has none before it, hence the condition above.
				Menu::Kind merged = DiscoveryChain::GetChainSiblingAtIndex(kind, kind->ChainPosition - 1);
				EXPECT_NE(merged->m_discoveryState, State::Undiscovered) << merged->PrefabName << " of " << level;
			}
		journey.LeaveForMap();
	}
}

TEST(Discovery, IsToldWhereADeliveredThingComesDown) {
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(3);
	DeliverToCamp({Kind("Magic_Coin_3_Root")});
	journey.Run(0.5f);
	TakePicture("discovered-delivery");
	std::vector<Ref<FloatingText>> words = engine::Scenes::FindAll<FloatingText>();
	// Has to stop the test on failure, as the next line takes the first of the texts.
	ASSERT_THAT(RisingWords(), ElementsAre(HasSubstr("Discovered")));
	engine::Vec2 place = OnScreen(words.front()->Object());
	// Keeps 200 pixels from either side and 100 from top and bottom of a screen of 1280 by 720, so
	// the text is readable wherever the delivery lands.
	EXPECT_TRUE(place.x > 200 && place.x < 1080 && place.y > 100 && place.y < 620) << place.x << ", " << place.y;
}

TEST(Discovery, TheMenuCentresOnTheNewKindAndDescribesWhatIsNear) {
	Spy &spy = Spy::Hire();
	Lawn lawn;
	Kind("Fallen_Star_0")->m_discoveryState = Kind("Fallen_Star_1")->m_discoveryState = State::Discovered;
	// Setting up the lawn may already have sent reports. Only those of the two stars below are to
	// be counted.
	spy.heard.clear();
	PutAtRest("Fallen_Star_2");
	// The second star of the same kind must not be reported as a discovery again.
	PutAtRest("Fallen_Star_2");
	std::vector<std::string> told;
	for (const auto &[name, report] : spy.heard)
		if (name == "discover")
			told.push_back(report.Values("level item_id"));
	EXPECT_THAT(told, ElementsAre("Level_Start_2 Fallen_Star_2"));
	Open("Fallen_Star_2");
	TakePicture("discovery-new");
	EXPECT_TRUE(IsShown("DiscoveryHeader") && !IsShown("ChainHeader"));
	// The chain starts with Fallen_Star_0, so Fallen_Star_2 is in row 3, and 640 is the middle of
	// the screen.
	EXPECT_NEAR(OnScreen(Row(3)->Object()).x, 640, 3);
	// Described are the rows up to the new kind and the one after it: rows 1 to 4 of 6.
	EXPECT_EQ(Described(), "DDDD--");
	// The arrow leads to the next row, and the last row has none.
	EXPECT_TRUE(Row(5)->m_arrow->IsActive() && !Row(6)->m_arrow->IsActive());

	// Row 4 is described but hasn't been made yet, so a tap must not unlock it. Only the tap on
	// row 3 does something.
	Tap(Row(4)->Object());
	EXPECT_EQ(Kind("Fallen_Star_3")->m_discoveryState, State::Undiscovered);
	Tap(Row(3)->Object());
	lawn.Run(0.2f);
	TakePicture("discovery-unlocked");
	EXPECT_EQ(Kind("Fallen_Star_2")->m_discoveryState, State::Discovered);
	EXPECT_THAT(TextOnScreen(), HasSubstr(Kind("Fallen_Star_2")->Name()));
	EXPECT_THAT(Menu::NewDiscoveryList, testing::Not(testing::Contains(Kind("Fallen_Star_2"))));
	EXPECT_EQ(Described(), "DDDD--");

	PressBack();
	lawn.Run(0.5f);
	// The rows must really be gone before the menu is opened again, as Row and Described take the
	// first menu that they find.
	EXPECT_THAT(engine::Scenes::FindAll<ScrollItem_ItemDiscovered>(), IsEmpty());
	Open("Fallen_Star_0", DiscoveryMenuTypeID::ChainInfo);
	TakePicture("discovery-chain");
	EXPECT_TRUE(IsShown("ChainHeader") && !IsShown("DiscoveryHeader"));
	// As chain information the same chain shows one description more than it did for the
	// discovery, although it is opened on the first kind.
	EXPECT_EQ(Described(), "DDDDD-");
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Discovery, AWonderIsDescribedAsItIsUnlocked) {
	Lawn lawn;
	PutAtRest("Green_Tree_6");
	Open("Green_Tree_6");
	// The sixth kind is the new one, but its own description is held back until it is unlocked.
	// The tap adds just that one, and rows 4 and 5 stay without.
	EXPECT_EQ(Described(), "DDD---");
	Tap(Row(6)->Object());
	TakePicture("discovery-wonder");
	EXPECT_EQ(Described(), "DDD--D");
}

TEST(Discovery, TheRevealSoundsAtMostOnceInFiveMinutes) {
	Lawn lawn;
	// Returns how many sounds a click on the new kind's row starts. The count before is taken with
	// the menu already open, so the sounds of opening aren't included, and the test runs no frame
	// between the click and the second count.
	auto unlock = [&](const std::string &kind) {
		PutAtRest(kind);
		Open(kind);
		size_t before = engine::Scenes::FindAll<Component_PlayingAudio>().size();
		Row(size_t(Kind(kind)->ChainPosition))->Event_Clicked();
		size_t sounds = engine::Scenes::FindAll<Component_PlayingAudio>().size() - before;
		Close();
		return sounds;
	};
	EXPECT_EQ(unlock("Wyrm_Statue_2"), 2u);
	// With the time that opening and closing take, the second click comes about 282 seconds after
	// the first, still within 300. After 20 more the third is past them. The silent unlock in
	// between must not start the five minutes again.
	lawn.Run(280, 1);
	EXPECT_EQ(unlock("Wyrm_Statue_3"), 1u) << "only the lock is heard";
	lawn.Run(20, 1);
	EXPECT_EQ(unlock("Wyrm_Statue_4"), 2u);
}

TEST(Discovery, DragonsTellTheirFiguresAndAGapEndsTheChain) {
	Lawn lawn;
	Kind("Dragon_Crimson_0")->m_discoveryState = Kind("Dragon_Crimson_1_Root")->m_discoveryState = State::Discovered;
	Open("Dragon_Crimson_1_Root", DiscoveryMenuTypeID::ChainInfo);
	TakePicture("discovery-dragons");
	EXPECT_EQ(Row(1)->m_labelLevel->Text(), "Egg");
	EXPECT_EQ(Row(2)->m_itemDesc->PlainText(), "Dragon Power: 1\nCamp actions: 3");
	Close();

	// Index 2 is the third of five. The menu shows the two rows before the gap and reports it,
	// even though it is opened on a kind behind the gap.
	Kind("Dreamflower_1")->ChainObj->Chain[2] = nullptr;
	Open("Dreamflower_5");
	EXPECT_EQ(Described(), "DD");
	EXPECT_THAT(lawn.Reports(), ElementsAre(HasSubstr("thinks it has 5 items, but a null item was found")));
}

namespace {

// Stands in for a list's element that takes data. It starts at 0, so another number shows that the
// list has handed it something. any_cast throws if the value isn't an int.
struct ListedNumber : engine::Component, IListData {
	void SetData(const std::any &value) override { number = std::any_cast<int>(value); }
	static void Describe(engine::Description<ListedNumber> &) {}
	int number = 0;
};

} // namespace
REGISTER_COMPONENT(ListedNumber)

TEST(Lists, AHorizontalOneKeepsTheElementsThatItStillNeeds) {
	Journey journey;
	Ref<engine::SceneObject> object = engine::SceneObject::Create("List");
	Ref<UI_HorisontalList> list = object->Add<UI_HorisontalList>();
	list->Prefab = PrefabDB::GetPrefab("BodyText");
	list->SetData({1, 2, 3, 4, 5});
	ASSERT_EQ(object->ChildCount(), 5u);
	EXPECT_EQ(object->Child(2)->LocalPosition().x, 30);
	// Added by hand to an element that already exists. It can get the 7 only if the list fills
	// that same element again and doesn't make a new one.
	Ref<ListedNumber> second = object->Child(1)->Add<ListedNumber>();
	list->SetData({6, 7});
	// The surplus elements are gone only after frames have run, so the count waits for that.
	journey.Run(0.1f);
	EXPECT_EQ(object->ChildCount(), 2u);
	EXPECT_EQ(second->number, 7);
	list->SetData({});
	journey.Run(0.1f);
	EXPECT_EQ(object->ChildCount(), 0u);
}

TEST(Lists, AScrollViewIsHeldAtItsStartForFiveFrames) {
	Lawn lawn;
	Open("Fallen_Star_5");
	Ref<engine::ScrollView> view = Shown("ModalDiscovery/View")->Get<engine::ScrollView>();
	// Opened on a kind far along the chain, the view is scrolled almost to its end. Otherwise
	// there would be nothing for the holder to pull back.
	ASSERT_GT(view->DragAmount().x, 0.9f);
	Ref<engine::Component> holder = view->Object()->Add<ScrollView_StartItemsFlushAtOrigin>();
	engine::Engine::Steps(4);
	EXPECT_NEAR(view->DragAmount().x, 0, 0.001f);
	EXPECT_TRUE(holder);
	// Four frames have passed with the holder still there. The fifth is its last, so after six it
	// has removed itself.
	engine::Engine::Steps(2);
	EXPECT_FALSE(holder);

	// On an object without a view it gives up in the first frame and says so in a report.
	holder = engine::SceneObject::Create("Bare")->Add<ScrollView_StartItemsFlushAtOrigin>();
	engine::Engine::Steps(1);
	EXPECT_FALSE(holder);
	EXPECT_THAT(lawn.Reports(), ElementsAre(HasSubstr("could not find a ScrollView")));
}
