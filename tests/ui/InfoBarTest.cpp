// The bar that tells what is selected.

#include "support/Journey.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/MakeDef.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "ui/hud/Component_ObjectInfoBar.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// With nothing selected the name label isn't blank but carries a text of its own, so only the
// description is tested for being empty.
bool IsEmptyBar() {
	return TextOf("InfoBar/Name") == ScriptLocalization::Script::Selection_Nothing() &&
		   TextOf("InfoBar/Description").empty();
}

// Notes a win by hand instead of playing for one, since the bar and its toggle stay hidden until
// there is one. The second at the end lets the level settle before anything is looked up on
// screen.
void EnterAfterAWin(Journey &journey, const std::string &level) {
	LevelDataManager::LevelData["Level_Start_1"]->TimesWon = 1;
	journey.Enter(level);
	journey.Run(1);
}

// Selects a new thing without tapping it.
Ref<DrawnObject> SelectNew(const std::string &kind) {
	// The thing gets a second to settle before it is selected, and the bar a tenth to take the
	// selection up. The returned Ref turns false once the thing is destroyed, which the selling
	// test relies on.
	Ref<DrawnObject> thing = Journey::Put(kind);
	Journey::Run(1);
	thing->Select();
	Journey::Run(0.1f);
	return thing;
}

Ref<Component_ObjectInfoBar> Bar() {
	return InLevel_UIEventHandler::Instance()->ObjectInfoBar;
}

TEST(InfoBar, ComesWithTheFirstWinAndTellsWhatAFingerSelects) {
	Journey journey({.tips = false});
	journey.Run(1);
	EXPECT_FALSE(IsShown("InfoBar/Bar"));
	EXPECT_FALSE(IsShown("InfoBar/Toggle"));

	EnterAfterAWin(journey, "Level_Home");
	EXPECT_TRUE(IsEmptyBar());
	TakePicture("info-bar-empty");

	Ref<DrawnObject> statue = journey.Put("Wyrm_Statue_3");
	journey.Run(3);
	// This goes through a real tap, while the tests below call Select() and so wouldn't notice a
	// finger that selects nothing.
	TapAt(OnScreen(statue->Object()));
	journey.Run(0.3f);
	TakePicture("info-bar-statue");
	EXPECT_EQ(TextOf("InfoBar/Name"), statue->Definition->Name() + " - Level 3");
	EXPECT_EQ(Bar()->ObjectName->Color_(), Rarity::Color_RareBlue);
	EXPECT_EQ(TextOf("InfoBar/Description"), statue->Definition->DescriptionShort_Base());
	EXPECT_FALSE(IsShown("InfoBar/Action"));
	EXPECT_FALSE(IsShown("InfoBar/Power"));

	Tap("InfoBar/Chain");
	journey.Run(0.5f);
	TakePicture("info-bar-chain");
	EXPECT_THAT(TextOnScreen(), HasSubstr(statue->Definition->ChainName()));
	// Back must close the chain window alone. If it reached the board as well, the statue would
	// lose its selection.
	PressBack();
	journey.Run(0.5f);
	EXPECT_TRUE(statue->Selected());

	// The statue goes while it is selected, so the bar has to let go of it by itself, chain button
	// included.
	statue->DestroyDrawnObject_Immediate();
	journey.Run(0.2f);
	EXPECT_TRUE(IsEmptyBar());
	EXPECT_FALSE(IsShown("InfoBar/Chain"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(InfoBar, ADragonShowsItsPowerAndAnEggDoesNot) {
	Journey journey({.tips = false});
	EnterAfterAWin(journey, "Level_Home");
	SelectNew("Dragon_Crimson_0");
	EXPECT_TRUE(IsShown("InfoBar/Chain"));
	EXPECT_FALSE(IsShown("InfoBar/DragonChain") || IsShown("InfoBar/Power"));

	// The expected power comes from the definition, so a change of balance doesn't break the test.
	// The egg still stands on the board, and the bar has to move on from it to the dragon.
	std::string power = std::to_string(SelectNew("Dragon_Crimson_3_Root")->Definition->DragonPower);
	TakePicture("info-bar-dragon");
	EXPECT_TRUE(IsShown("InfoBar/DragonChain"));
	EXPECT_FALSE(IsShown("InfoBar/Chain") || IsShown("InfoBar/Action"));
	EXPECT_EQ(TextOf("InfoBar/Power"), power);
	Tap("InfoBar/Power");
	journey.Run(0.5f);
	EXPECT_EQ(TextOf("Modals/Header"), ScriptLocalization::Script::DragonPower() + ": " + power);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(InfoBar, SellsInTheCampAndThrowsAwayInALevel) {
	Journey journey({.tips = false});
	// The value is what the definition asks for a seed, paid is what the player really gets and
	// what the button offers.
	struct Case {
		const char *level;
		int value, paid;
	};
	// In the camp a value of 1 pays 1 and a value of 0 turns selling into trashing. In a level
	// even 120 pays nothing. The two camp rows stand together, so the camp is entered once for
	// both.
	for (auto [level, value, paid] : {Case{"Level_Home", 1, 1}, {"Level_Home", 0, 0}, {"Level_Start_2", 120, 0}}) {
		SCOPED_TRACE(std::string(level) + " " + std::to_string(value));
		if (journey.Place() != level)
			EnterAfterAWin(journey, level);
		// The definition is shared by all seeds, so the value is set before the new one is made
		// and shown.
		MatchObjectDefinition::Definitions["Wild_Seed"]->m_baseSellValue = value;
		Ref<DrawnObject> seed = SelectNew("Wild_Seed");
		TakePicture(paid ? "info-bar-sell" : "info-bar-trash");
		EXPECT_EQ(IsShown("Sell/Trash"), paid == 0);
		// A hidden amount counts as an empty text, so one comparison checks both cases: "1" in the
		// first row, nothing in the other two.
		EXPECT_EQ(IsShown("Sell/Amount") ? TextOf("Sell/Amount") : "", paid ? std::to_string(paid) : "");
		EXPECT_FALSE(IsShown("InfoBar/Chain"));

		int coins = Currencies::Emblems();
		Tap("InfoBar/Sell");
		// A second press right after the first must not pay again. In the first row a double sale
		// would raise the coins by 2 instead of 1.
		Bar()->TrashSellButtonClicked();
		journey.Run(1);
		EXPECT_FALSE(seed);
		EXPECT_EQ(Currencies::Emblems() - coins, paid);
		EXPECT_TRUE(IsEmptyBar());
	}

	// A level may be won with a lantern.
	Ref<DrawnObject> lantern = SelectNew("Sun_Lantern_1");
	// The place is noted before the tap, because the question may cover the button afterwards.
	engine::Vec2 button = OnScreen(Shown("InfoBar/Sell"));
	Tap("InfoBar/Sell");
	// The second click of a double click falls beside the question.
	journey.Run(0.1f);
	// This tap must neither answer the question nor close it, or there would be no red button left
	// to tap below. Red then keeps the lantern.
	TapAt(button);
	journey.Run(0.5f);
	TakePicture("info-bar-trash-question");
	Tap("Red");
	journey.Run(1);
	EXPECT_TRUE(lantern);

	Ref<DrawnObject> dragon = SelectNew("Dragon_Crimson_3_Root");
	EXPECT_FALSE(IsShown("InfoBar/Sell"));
	// Hiding the button isn't enough: the handler itself has to refuse a dragon, so it is called
	// directly.
	Bar()->TrashSellButtonClicked();
	journey.Run(1);
	EXPECT_TRUE(dragon);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(InfoBar, ActsWhileTapsAreLeftButNotOnDeadLand) {
	Journey journey({.tips = false});
	EnterAfterAWin(journey, "Level_Home");
	// Turns the plain seed into a thing with exactly two taps, by changing its definition before
	// one is made.
	auto seed = MatchObjectDefinition::Definitions["Wild_Seed"];
	seed->TapBehavior = MakeDef<OnTapBehaviorDefinition>();
	seed->InfiniteTaps = false;
	seed->NumTaps = {2, 2};
	seed->m_locKey_Action = "Action/Collect";
	seed->m_baseSellValue = 1250;

	Ref<DrawnObject> thing = SelectNew("Wild_Seed");
	TakePicture("info-bar-action");
	EXPECT_EQ(TextOf("InfoBar/Action"), "Collect  ");

	engine::Vec2 home = thing->Position2D();
	// The action is called directly with the thing on a dead cell and then at -50, -50. Neither
	// call may use up a tap, so the count stays at 2.
	for (engine::Vec2 away : {Board::Instance()->DeadCells.front()->Object()->Position().XY(), {-50, -50}}) {
		thing->SetRootPosition(away);
		Bar()->TryTriggerObjectAction();
		EXPECT_EQ(thing->m_tapsLeft, 2);
	}
	thing->SetRootPosition(home);

	// From two taps the first leaves 1 and the button stays on. The second leaves 0 and must
	// switch it off.
	for (int left : {1, 0}) {
		Tap("InfoBar/Action");
		EXPECT_EQ(thing->m_tapsLeft, left);
		EXPECT_EQ(Bar()->Button_Action->Enabled(), left > 0);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(InfoBar, StaysAwayAfterARestartAndTellsHowToComeBack) {
	// Live plays an earlier run of the game, and the journey after it starts from what that run
	// has stored.
	Live([] {
		Journey journey({.tips = false});
		EnterAfterAWin(journey, "Level_Start_2");
		// The journey began without tips. They are switched on just before the tap, as hiding the
		// bar is what brings this one up.
		Game::TutorialOn = true;
		Tap("InfoBar/Toggle");
		journey.Run(1);
		TakePicture("info-bar-tip");
		EXPECT_FALSE(IsShown("InfoBar/Bar"));
		EXPECT_THAT(TextOnScreen(), HasSubstr("Tap the arrow to bring it back."));
		// A paused app on a phone can be ended without further notice, so the choice has to be
		// stored by now.
		engine::Engine::Pause(true);
	});
	Journey journey({.tips = false});
	// The bar was put away in another level, so this also shows that the choice holds for the
	// whole game.
	EnterAfterAWin(journey, "Level_Home");
	EXPECT_FALSE(IsShown("InfoBar/Bar"));
	EXPECT_TRUE(IsShown("Toggle/Right"));
	Tap("InfoBar/Toggle");
	journey.Run(1);
	EXPECT_TRUE(IsShown("InfoBar/Bar"));
	EXPECT_TRUE(IsShown("Toggle/Left"));
	EXPECT_FALSE(IsShown("Toggle/Right"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The player must be able to clear the camp of whatever grows there. Gems are only ever collected, and dragons and
// their monuments stay, as do the alarm clocks that were paid for.
TEST(InfoBar, WhateverMergesCanBeSold) {
	Journey journey({.place = "map", .tips = false});
	// Kinds that don't merge or aren't saved are left out too, and so are eggs. A new kind that
	// passes this filter must be sellable, or be excluded here on purpose.
	for (auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (kind->Matchable() && kind->Saves && !kind->IsAMonsterDef() && !kind->IsEgg &&
			!name.starts_with("Premium_") && !name.starts_with("Monument_") &&
			!kind->HasCategory(CategoryID::AlarmBonuses))
			EXPECT_TRUE(kind->GetIsSellable(false)) << name;
}

// The bar is small, and a long text shrinks in it.
TEST(InfoBar, TheNameOfEveryRarityStandsOutFromItsPlate) {
	Journey journey({.tips = false});
	EnterAfterAWin(journey, "Level_Home");
	// Squaring each channel roughly turns the stored colour into light, and green weighs most.
	// White gives 1.05 and black 0.05, a ratio of 21. The 0.05 also keeps the division below from
	// ever meeting zero.
	auto lightOf = [](engine::Color c) { return 0.21f * c.r * c.r + 0.72f * c.g * c.g + 0.07f * c.b * c.b + 0.05f; };
	std::set<RarityID> seen;
	for (auto &[name, kind] : MatchObjectDefinition::Definitions) {
		// The insert comes last, so a kind that can't be selected doesn't use up its rarity. One
		// fitting kind is shown for each rarity.
		if (!kind->Rarity_ || !kind->Selectable || !seen.insert(kind->Rarity_->Rareness).second)
			continue;
		Bar()->ShowForDefinition(kind);
		TakePicture("info-bar-" + kind->Rarity_->Name());
		float text = lightOf(Bar()->ObjectName->Color_());
		float plate = lightOf(Bar()->NamePlate->Get<engine::UISprite>()->Color_());
		// Either side may be the lighter one. A plate of 0.1 needs a text of at least 0.35.
		EXPECT_GE(std::max(text, plate) / std::min(text, plate), 3.5f) << name;
	}
}

TEST(InfoBar, EveryKindCanBeReadInEveryLanguage) {
	Journey journey({.tips = false});
	EnterAfterAWin(journey, "Level_Home");
	for (const char *language : {"en", "zh-CN", "zh-TW"}) {
		// The language changes before the bar is filled, so the texts are fetched and measured in
		// it.
		LanguageManager::SetCurrentLangaugeCode(language);
		for (auto &[name, kind] : MatchObjectDefinition::Definitions) {
			if (!kind->Selectable || kind->HideInfoAndHighlight)
				continue;
			Bar()->ShowForDefinition(kind);
			// What counts is the size after shrinking to fit, so a failure here means that a text
			// is too long for the bar.
			for (Ref<engine::Label> label : {Bar()->ObjectName, Bar()->ObjectDesc})
				EXPECT_GE(label->FinalFontSize(), 32) << name << ": " << label->Text();
		}
	}
}

} // namespace
