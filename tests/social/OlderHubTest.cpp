// The friend screens by play, where the deployment has chosen the older service.

#include "../world/OnTheMap.h"
#include "Hub.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/Sprite.h"
#include "social/ui/Component_Lumo_CampProfilePic.h"
#include "social/ui/Component_Lumo_FriendNode.h"
#include "support/services/Visits.h"

using namespace Hub;
using namespace testing;

namespace {

// In seconds, which is the unit SkipTime takes below.
constexpr double HOUR = 3600;
constexpr const char *ARROW = "Place_Friends/Shown";

// Hatches dragons until the total is met. A gap of 4 or more starts with one
// Dragon_Crimson_2_Root, so going to 7 from nothing takes that one and then plain hatches, while
// going from 7 to 8 skips it. Leaving for the map and returning makes the camp open anew with the
// new power.
void EnterCampWithPower(Journey &journey, int power) {
	OlderFriendService();
	if (power - DrawnObject::TotalDragonPower >= 4)
		Hatch("Dragon_Crimson_2_Root");
	while (DrawnObject::TotalDragonPower < power)
		Hatch();
	journey.LeaveForMap();
	journey.Enter("Level_Home");
	journey.Run(0.5f);
	// The loop stops at or above the goal, so this catches an overshoot. A failed ASSERT leaves
	// just this helper, and the calling test goes on.
	ASSERT_EQ(DrawnObject::TotalDragonPower, power);
}

void OpenSuggestions() {
	Tap("OpenHub");
	Tap("FindButton");
	ArrivedAt("game_backend");
	ASSERT_TRUE(Comes("Suggested"));
}

} // namespace

TEST(OlderHub, ItsButtonComesWithAPowerOfEightUnderAnArrowUntilTheFirstPress) {
	Live([] {
		ChooseOlderFriendService();
		EmptyCamp camp;
		EnterCampWithPower(camp, 7);
		EXPECT_FALSE(IsShown("OpenHub"));
		EXPECT_FALSE(IsShown(ARROW));
		EnterCampWithPower(camp, 8);
		EXPECT_TRUE(IsShown(ARROW));
		TakePicture("hub-button-arrow");
		Tap("OpenHub");
		EXPECT_TRUE(Comes("FriendsTab/Spinner"));
		EXPECT_FALSE(IsShown(ARROW));
		Close();
		camp.Enter("Level_Start_2");
		camp.Run(0.5f);
		EXPECT_FALSE(IsShown("OpenHub"));
	});
	Live([] {
		ChooseOlderFriendService();
		Journey journey({.place = "Level_Home", .tips = false});
		EXPECT_TRUE(Comes("OpenHub"));
		EXPECT_FALSE(IsShown(ARROW));
		// Saved as the last act of this run, so that the journey below starts with it set. The
		// same camp that has just shown the button must then lack it.
		engine::Preferences::SetInt("child_mode_on", 1);
		engine::Preferences::Save();
	});
	ChooseOlderFriendService();
	Journey child({.place = "Level_Home", .tips = false});
	child.Run(1);
	EXPECT_FALSE(IsShown("OpenHub"));
}

TEST(OlderHub, NeighboursAreFoundVisitedAndAddedAndThenStandOnTheMap) {
	ChooseOlderFriendService();
	EmptyCamp camp;
	EnterCampWithPower(camp, 8);
	OpenSuggestions();
	Tap(PartOf("Fern Hollow", "Stranger/Visit"));
	ASSERT_TRUE(ArriveAtFriend());
	camp.Run(1);
	PressBack();
	camp.Arrive();

	OpenSuggestions();
	camp.Run(0.2f);
	TakePicture("hub-find-neighbours");
	for (const char *name : {"Fern Hollow", "Ember Peak", "月溪小筑", "Otter's Cove"}) {
		// Adding takes a row out of the list. Waiting for the count to drop keeps the next name
		// from being looked up in a list that is still changing.
		const size_t before = Rows().size();
		Tap(PartOf(name, "Stranger/Add"));
		ASSERT_TRUE(Journey::Wait([&] { return Rows().size() < before; })) << name;
	}
	Close();

	OnTheMap::WinAllBefore("Level_Grasslands_5");
	camp.LeaveForMap();
	ASSERT_TRUE(Comes("Level_Grasslands_5/FriendNode"));
	OnTheMap::LookAt(OnTheMap::Place("Level_Grasslands_5")->m_originalPosition.x - 2);
	auto three = Shown("Level_Grasslands_5/FriendNode")->Get<Component_Lumo_FriendNode>();
	// Lets half a second pass, so that the pictures have stopped moving, and then reads how far
	// each stands from the node.
	auto places = [&] {
		Journey::Run(0.5f);
		std::vector<float> xs;
		for (auto picture : three->profilePics)
			xs.push_back(picture->Object()->LocalPosition().x);
		return xs;
	};
	// The four added neighbours are split over two nodes, one here and three on
	// Level_Grasslands_5.
	EXPECT_THAT(Shown("Level_Grasslands_3/FriendNode")->Get<Component_Lumo_FriendNode>()->profilePics, SizeIs(1));
	// Folded, the pictures overlap at steps of 8. A tap on the node spreads them to steps of 43,
	// and a tap on a picture folds them again.
	EXPECT_THAT(places(), ElementsAre(0, 8, 16));
	TakePicture("map-friends");
	TapAt(OnScreen(three->Object()));
	EXPECT_THAT(places(), ElementsAre(0, 43, 86));
	EXPECT_TRUE(Journey::Wait([&] {
		return std::ranges::any_of(three->profilePics, [](auto picture) {
			return picture->Shown() && picture->Shown()->Name().starts_with("http");
		});
	}));
	TakePicture("map-friends-fanned");
	TapAt(OnScreen(three->profilePics[2]->Object()));
	EXPECT_THAT(places(), ElementsAre(0, 8, 16));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

// The presses fall at hours 0, 23, 45, 46 and 69. The one at 45 comes 22 hours after the last that
// counted and is lost. The one at 46 counts, so a lost press does not restart the wait.
TEST(OlderHub, FourInvitationsThatAreADayApartGiveOneDragon) {
	ChooseOlderFriendService();
	EmptyCamp camp;
	EnterCampWithPower(camp, 8);
	Open();
	// The third comes too early.
	for (double hours : {0, 23, 22, 1, 23}) {
		// Looked at before each press, so the dragon may not appear before the fifth press, which
		// is the fourth that counts.
		EXPECT_THAT(Orbs(), IsEmpty());
		camp.SkipTime(hours * HOUR);
		Tap("Invite");
		camp.Run(5.5f, 0.1f);
	}
	EXPECT_THAT(Dismiss(std::string(MESSAGE) + "FocalObj"), HasSubstr("Friend Egg"));
	EXPECT_THAT(Orbs(), ElementsAre("Dragon_Friend_0"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}
