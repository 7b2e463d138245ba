// While a dialog shows, a finger beside it reaches nothing of what lies behind.

#include "support/Journey.h"

#include "economy/bundles/Modal_ProgressionDupeOffer.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UITouch.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using engine::SceneObject;

namespace {

// The names of what can be touched beside the dialog.
std::set<std::string> Reachable(const Ref<SceneObject> &dialog) {
	std::set<std::string> names;
	// The screen is probed on a grid, at 10, 30, 50 and so on in both directions. Something
	// narrower than 20 can slip between the points.
	constexpr int STEP = 20;
	for (int x = STEP / 2; x < engine::Screen::Width(); x += STEP)
		for (int y = STEP / 2; y < engine::Screen::Height(); y += STEP)
			if (Ref<SceneObject> touched = engine::UITouch::ObjectAt({float(x), float(y)});
				touched && !(dialog && (touched == dialog || touched->IsBelow(*dialog))))
				names.insert(touched->Name());
	// Being a set, the result is sorted and holds a name once, however many points hit it. With a
	// null dialog nothing is left out.
	return names;
}

void TapBeside() {
	TapAt({10, 10});
}

void ClickBeside() {
	// The pointer has to be in place before the button goes down. Time runs after each change, so
	// that press and release are not handled in one frame.
	engine::Input::FeedMouseMove({10, 10});
	for (bool isDown : {true, false}) {
		engine::Input::FeedMouseButton(engine::MouseButton::Left, isDown);
		Journey::Run(0.1f);
	}
}

} // namespace

TEST(Backdrops, OfAllDialogsThatAHudHoldsKeepTouchesFromTheHud) {
	Journey journey({.place = "Level_Home", .tips = false});
	for (const char *place : {"Level_Home", "map"}) {
		if (Journey::Place() != place)
			journey.LeaveForMap();
		journey.Run(1);
		// Proves that the probe finds the interface when no dialog is open. Otherwise the empty
		// results below would mean nothing.
		EXPECT_GT(Reachable(nullptr).size(), 4u);
		for (const Ref<ModalDialogCounter> &counter : engine::Scenes::FindAll<ModalDialogCounter>(true)) {
			Ref<SceneObject> dialog = counter->Object();
			SCOPED_TRACE(place + (" " + dialog->Name()));
			// There is no glass case, so the offer of its goods would close.
			if (auto offer = dialog->Get<Modal_ProgressionDupeOffer>())
				offer->SetEnabled(false);
			// The dialogs are switched on directly, so no game state is needed that would normally
			// open them.
			dialog->SetActive(true);
			if (Ref<Component_Lumo_UITransition> transition = dialog->Get<Component_Lumo_UITransition>())
				transition->Show(false);
			journey.Run(0.4f);
			// A backdrop that belongs to the dialog lies below it in the tree and is not listed,
			// so nothing at all may remain.
			EXPECT_THAT(Reachable(dialog), testing::IsEmpty());
			// Switched off before the next one, whose own backdrop could otherwise go untested
			// behind this one.
			dialog->SetActive(false);
			journey.Run(0.1f);
		}
		SCOPED_TRACE("the queue");
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Header", "Body"),
						   PopupAdditionMode::STACK);
		journey.Run(0.4f);
		// Here the backdrop is no part of the dialog, so it is listed, and it has to be the only
		// name.
		EXPECT_THAT(Reachable(engine::Scenes::FindFirst<ModalDialogCounter>()->Object()),
					testing::ElementsAre("ScreenBackdrop"));
		PressBack();
		journey.Run(0.4f);
	}
}

TEST(Backdrops, CloseTheirDialogByATapAndNothingElse) {
	Journey journey({.place = "Level_Home", .tips = false});
	HwEggBankManager::LoadEggsFromSaveData({"Dragon_Ice_0"});
	HwEggBankManager::ConfirmUpdate();
	journey.Run(0.5f);
	// Noted before the dialog opens, while the button still shows. The later tap at this spot lies
	// beside the dialog but right over the button.
	engine::Vec2 exit = OnScreen(Shown("ExitToWorld"));
	Tap("Place_EggBank/EggBank");
	journey.Run(0.5f);
	// This tap lands on the dialog itself and must not close it.
	TapAt({640, 360});
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("EggBankDialog"));
	TapAt(exit);
	journey.Run(0.5f);
	// The dialog has closed, and the same tap has not opened the options through it.
	EXPECT_FALSE(IsShown("EggBankDialog") || IsShown("LevelOptions"));
	EXPECT_EQ(Journey::Place(), "Level_Home");
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

TEST(Backdrops, OfAMessageCoverTheDialogsThatAHudHolds) {
	Journey journey({.place = "Level_Home", .tips = false});
	for (const char *name : {"DailyQuest", "CloudLock", "Showcase", "LevelOptions"}) {
		Ref<SceneObject> dialog = UIPanelManager::Instance()->ModalPanel->Object()->Find(name);
		dialog->SetActive(true);
		if (Ref<Component_Lumo_UITransition> transition = dialog->Get<Component_Lumo_UITransition>())
			transition->Show(false);
		// Each way has to close the message alone. They run one after the other over the same open
		// dialog.
		struct {
			const char *name;
			void (*close)();
		} ways[] = {{", Escape", PressBack}, {", a tap beside it", TapBeside}, {", a click beside it", ClickBeside}};
		for (const auto &way : ways) {
			SCOPED_TRACE(name + std::string(way.name));
			PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Header", "Body"),
							   PopupAdditionMode::ENQUEUE);
			journey.Run(1);
			// The dialog beneath is open too, but no part of it may be touchable while the message
			// shows.
			EXPECT_THAT(Reachable(Shown("ModalDialogGeneric1Button")), testing::ElementsAre("ScreenBackdrop"));
			way.close();
			journey.Run(0.5f);
			EXPECT_FALSE(IsShown("ModalDialogGeneric1Button"));
			// Had the key, tap or click gone on to the dialog beneath, that would be closed as
			// well.
			EXPECT_TRUE(dialog->IsActive());
		}
		dialog->SetActive(false);
	}
}
