// The hooks that the sheets name: each has a kind, and none ends the game.

#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/HookNames.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "foundation/text/ScriptLocalization.h"
#include "support/DrawnBoard.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "ui/dialogs/DialogClosers.h"

#include <gmock/gmock.h>

using engine::Def;
using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The lookups are tried in turn, and the first that knows the name decides which column counts. A
// created hook may stand in either of two columns, the one for creation or the one for a restored
// neighbour tile. A kind without a tap behaviour bears no tap hook.
bool Bears(const MatchObjectDefinition &kind, const std::string &hook) {
	if (CustomCalls::CreatedHook created = CustomCalls::FindCreated(hook))
		return kind.Event_CreatedFunction == created || kind.Event_AdjacentTileRestored == created;
	if (CustomCalls::DestroyedHook destroyed = CustomCalls::FindDestroyed(hook))
		return kind.Event_DestroyedFunction == destroyed;
	return kind.TapBehavior && kind.TapBehavior->Event_CustomTapFunction == Component_OnTapBehavior::FindHook(hook);
}

TEST(Hooks, EachIsBorneByAKind) {
	Journey journey;
// Each entry becomes a string literal with a comma behind it, so the three lists run together into
// one initializer.
#define NAME(hook) #hook,
	std::vector<std::string> idle = {CREATED_HOOKS(NAME) DESTROYED_HOOKS(NAME) TAP_HOOKS(NAME)};
#undef NAME
	// Each kind strikes out the hooks it bears. What is left at the end has no kind, and the
	// failure message names it.
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		std::erase_if(idle, [&, &kind = kind](const std::string &hook) { return Bears(*kind, hook); });
	EXPECT_THAT(idle, IsEmpty());
}

TEST(Hooks, AllThatCanBeTappedIsTappedWithoutAReport) {
	Journey journey({.place = "Level_Home", .tips = false});
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions) {
		if (!kind->TapBehavior || !kind->Saves)
			continue;
		SCOPED_TRACE(name);
		ClearBoard();
		Ref<DrawnObject> thing = Journey::Put(name);
		if (name.starts_with("ProgressionDupe_Case"))
			thing->CustomLootBundle()->AddLoot("Plum");
		journey.Run(0.1f);
		// Set before the tap, so that a kind with a price is tapped as if it had been paid.
		thing->m_onTapCostPaid = true;
		thing->ConfirmedTap();
		journey.Run(1.5f);
		// Reading the reports also empties them, so the check after this one holds for this kind
		// too.
		if (name == "ScorePuzzle_Generator")
			EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("deprecated")));
		EXPECT_THAT(journey.Reports(), IsEmpty());
		// A dialog left open would still be there when the next kind is tapped.
		if (ModalDialogCounter::AreAnyPopupsShowing()) {
			PressBack();
			journey.Run(1);
		}
	}
}

// A sheet that was downloaded has not been through the build's check.
TEST(Hooks, WithoutItsComponentOneDoesNoHarm) {
// Only the name of the hook is taken here; the component beside it is dropped.
#define NEEDS(hook, component) #hook,
	std::string objects =
		"Prefab | Strength | On Created: Custom Function | On Destroyed: Custom Function | On Tap: Custom Script\n";
	std::vector<std::string> hooks = {HOOK_COMPONENTS(NEEDS)};
#undef NEEDS
	// A name in a column where it doesn't fit means no hook.
	for (const std::string &hook : hooks)
		objects += hook + " | 5 | " + hook + " | " + hook + " | " + hook + "\n";
	DrawnBoard board(". . .\n", {.objects = objects});
	for (const std::string &hook : hooks) {
		SCOPED_TRACE(hook);
		Ref<DrawnObject> thing = board.Put(hook, 1, 0);
		board.Run(2);
		thing->ConfirmedTap();
		board.Run(60);
		ASSERT_TRUE(thing && thing->Idle());
		thing->DestroyDrawnObject();
		board.Run(1);
		// The first match wins, from top to bottom, and null stands for no report. The reports are
		// read only after the thing is destroyed, so the one that is expected covers creation, tap
		// and destruction together.
		const char *report = engine::Contains(hook, "Healer")  ? "didn't have a Component_NeighborHealer"
							 : engine::Contains(hook, "Nexus") ? "Enemy Spawn Nexus is null"
							 : hook.starts_with("Destroyed")   ? "Could not find Component_MonsterHome"
															   : nullptr;
		if (report)
			EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr(report)));
		else
			EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

TEST(Hooks, APortalCallsOnlyWhenAMergeOpenedItAndClosesAgain) {
	Journey journey({.place = "Level_Grasslands_1", .tips = false});
	ClearBoard();
	PutAtRest("DragonPortal_Random");
	EXPECT_THAT(RisingWords(), testing::Not(Contains(ScriptLocalization::Script::NoDragonsToSummon())));

	Ref<DrawnObject> portal = Journey::Put("DragonPortal_Harvester");
	// Set after the portal is put but before a frame runs. The hook has to read it no earlier than
	// that, or the words counted below would not rise.
	portal->CreatedByMatch = true;
	journey.Run(0.5f);
	TakePicture("portal");
	EXPECT_EQ(std::ranges::count(RisingWords(), ScriptLocalization::Script::NoDragonsToSummon()), 1);
	// The reference turns false once the portal is gone.
	EXPECT_TRUE(journey.Wait([&] { return !portal; }, 10));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Hooks, APlaceholderSaysWhatItWaitsFor) {
	Journey journey({.place = "Level_Home", .tips = false});
	Ref<DrawnObject> placeholder = PutAtRest("Temporary_Object_1x1");
	for (bool isOnline : {true, false}) {
		engine::Web::SetReachable(isOnline);
		placeholder->ConfirmedTap();
		journey.Run(1);
		EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Get(isOnline ? "Dialogs/Missing_Art_Title_Desc"
																			   : "Dialogs/Missing_Art_Offline_Desc")));
		// Closes the dialog, so that the next round reads the text of its own.
		PressBack();
		journey.Run(1);
	}
}

} // namespace
