// The victory popup, fireworks, and the welcome for the first dragon.

#include "support/Lawn.h"

#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/book/Modal_SetDragonName.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Clock.h"
#include "engine/core/Scenes.h"
#include "foundation/text/ScriptLocalization.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_VictoryPopup.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>

#include <unordered_set>

using engine::Ref;
using engine::SceneObject;
using testing::IsEmpty;

namespace {

// Remembers every firework that it sees, for each goes when it has burnt out.
struct Fireworks {
	// Has to be called often while time runs: a firework that comes and goes between two calls is
	// missed. Seeing one again changes nothing, so the count never falls.
	size_t Count() {
		for (SceneObject *root : engine::Scenes::Roots())
			if (root->Name().starts_with("FireworksFX"))
				seen.insert(root);
		return seen.size();
	}
	std::unordered_set<Ref<SceneObject>> seen;
};

bool HasWonder() {
	return std::ranges::any_of(engine::Scenes::FindAll<DrawnObject>(), [](Ref<DrawnObject> thing) {
		return thing->Definition && thing->Definition->PrefabName == "Green_Tree_6";
	});
}

} // namespace

TEST(Celebration, OfAWonderComesWithTwoFireworksAndGoesByItself) {
	Lawn lawn;
	// Two lie at 0 and 2, the third waits at 6. Moving it to 4 completes the row.
	Lawn::PutAt("Green_Tree_5", 0, 2);
	Lawn::PutAt("Green_Tree_5", 2, 2);
	Ref<DrawnObject> third = Lawn::PutAt("Green_Tree_5", 6, 2);
	lawn.Run(4);
	engine::Vec2 from = OnScreen(third->Object());
	// The way between the two cells is added to the spot where the finger grips, so the finger
	// needn't start at the middle of the cell.
	DragFromTo(from, from + Merger::Over(Lawn::At(4, 2)->Center()) - Merger::Over(Lawn::At(6, 2)->Center()));
	ASSERT_TRUE(lawn.Wait(HasWonder, 3));
	double made = engine::Clock::Now();

	Fireworks fireworks;
	ASSERT_TRUE(lawn.Wait([] { return IsShown("Victory"); }, 4));
	EXPECT_NEAR(engine::Clock::Now() - made, 2.5, 0.3);
	// The result is left unchecked on purpose: this passes the time until the picture while the
	// fireworks are still being counted.
	lawn.Wait([&] { return fireworks.Count() > 2; }, 1.2f);
	TakePicture("victory-wonder");
	EXPECT_EQ(TextOf("Victory/Ribbon"), ScriptLocalization::Get("Script/MadeWonder"));
	EXPECT_FALSE(IsShown("Victory/Bullets"));
	// Ends at a third firework or when the popup goes by itself. The exact count that follows
	// tells which it was.
	EXPECT_TRUE(lawn.Wait([&] { return fireworks.Count() > 2 || !IsShown("Victory"); }, 3));
	EXPECT_EQ(fireworks.Count(), 2u);

	// Counted beforehand, so that only the coin from this tap makes the difference.
	size_t coins = ThingsOf("Magic_Coin_3_Root").size();
	TapThing(ThingsOf("Green_Tree_6").at(0));
	lawn.Run(1);
	EXPECT_EQ(ThingsOf("Magic_Coin_3_Root").size(), coins + 1);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Celebration, WithBulletsWaitsForATapAfterItsAnimation) {
	Journey journey({.place = "map", .tips = false});
	Ref<Component_VictoryPopup> popup = WorldMap_UIEventHandler::Instance()->victoryPopup;
	// Measured while the button is still uncovered. The taps below aim at it through the popup.
	engine::Vec2 stars = OnScreen(Shown("HUD/Stars"));
	int hidden = 0;
	popup->Show("The camp is yours!", "• Dragons rest here\n• Rewards wait for you\n• Build and grow",
				[&] { hidden++; });
	journey.Run(1);
	// This tap comes during the animation and must not close the popup.
	TapAt(stars);
	journey.Run(6);
	TakePicture("victory-bullets");
	// Seven seconds in, it is still open: with bullets it doesn't go by itself.
	EXPECT_TRUE(IsShown("Victory/Bullets"));
	EXPECT_EQ(hidden, 0);

	// The tap that closes it reaches no button below.
	TapAt(stars);
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("Victory"));
	// A tap that went through to the stars could have opened a dialog.
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
	EXPECT_EQ(hidden, 1);

	// Without bullets there is no cover and no wait for a tap. The callback of the first show must
	// not run again, so hidden stays at 1.
	popup->Show("Only a headline", "", nullptr);
	journey.Run(1);
	EXPECT_TRUE(IsShown("Victory/Ribbon"));
	EXPECT_FALSE(IsShown("Victory/Cover") || IsShown("Victory/Bullets"));
	EXPECT_TRUE(journey.Wait([] { return !IsShown("Victory"); }, 3));
	EXPECT_EQ(hidden, 1);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Celebration, OfTheGuideHasThreeFireworks) {
	Lawn lawn;
	Fireworks fireworks;
	InLevel_UIEventHandler::Instance()->PlayIvroFireworks();
	EXPECT_EQ(fireworks.Count(), 1u);
	// The first firework is there at once, so three in all leave two moments of growth, each about
	// 0.32 s after the one before.
	std::vector<float> times = Lawn::TimesOfGrowth([&] { return fireworks.Count(); }, 3);
	ASSERT_EQ(times.size(), 2u);
	EXPECT_NEAR(times[0], 0.32f, 0.13f);
	EXPECT_NEAR(times[1] - times[0], 0.32f, 0.13f);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Celebration, OfTheFirstDragonEndsInItsNamingAtHomeAlone) {
	// Starts the animation and answers the naming dialog, or null if no dialog comes within 8
	// seconds or if the front one is of another kind.
	auto naming = []() -> std::shared_ptr<SetDragonNamePopupDefinition> {
		Journey::Run(0.2f);
		InLevel_UIEventHandler::Instance()->PlayFirstDragonAnimation();
		if (PopupManager::ModalDialogs.empty())
			Journey::Wait([] { return !PopupManager::ModalDialogs.empty(); }, 8);
		if (PopupManager::ModalDialogs.empty())
			return nullptr;
		return std::dynamic_pointer_cast<SetDragonNamePopupDefinition>(PopupManager::ModalDialogs.front());
	};
	// Null is expected twice: with a dragon away from home, and at home without a dragon.
	Journey journey({.place = "Level_Start_2", .tips = false});
	journey.Put("Dragon_Crimson_1_Root");
	EXPECT_FALSE(naming());
	journey.Enter("Level_Home");
	// Makes sure that the missing dragon is the reason for the next null.
	ASSERT_THAT(Monster::Monsters, IsEmpty());
	EXPECT_FALSE(naming());

	// Two of the same kind are put down, so the last check can tell that the earlier one gets the
	// name.
	Ref<DrawnObject> first = journey.Put("Dragon_Crimson_1_Root");
	journey.Put("Dragon_Crimson_1_Root");
	std::shared_ptr<SetDragonNamePopupDefinition> dialog = naming();
	ASSERT_TRUE(dialog);
	EXPECT_TRUE(dialog->IsFirstDragon);
	EXPECT_EQ(dialog->Dragon->Object(), first->Object());
}
