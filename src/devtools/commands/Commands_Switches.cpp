// Commands that turn switches and test flags, and that change what is seen.

#include "app/Game.h"
#include "devtools/commands/Subjects.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/DEBUG.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Tween.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <cmath>

namespace ConsoleCommandsNew {
namespace {

void ToggleCameraDebug() {
	// Both switches take the opposite of the coordinates switch, so they end up equal even if they
	// differed before: state on with coordinates off gives both on.
	DEBUG::CameraDebugStateEnabled = DEBUG::CameraDebugCoordsEnabled = !DEBUG::CameraDebugCoordsEnabled;
	// On a board the two labels are set here, and on the world map its handler brings itself up to
	// date. Anywhere else only the switches change.
	if (HasBoard()) {
		engine::Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
		SetShown(hud->Label_Debug_CameraText, DEBUG::CameraDebugCoordsEnabled);
		SetShown(hud->Label_Debug_CameraState, DEBUG::CameraDebugStateEnabled);
	} else if (Game::InWorld()) {
		WorldMap_UIEventHandler::Instance()->UpdateDebugState();
	}
}

// Particles catch up with all of a frame's time, so a frame of years would never end.
void TimeScale(float timeScale) {
	constexpr float FASTEST = 100;
	// A scale of 5000 becomes 100, while 0.5 stays as it is. With a value that is not a number,
	// fmin gives the other operand, so the scale is 100.
	engine::Clock::SetTimeScale(std::fmin(timeScale, FASTEST));
}

void ToggleUI() {
	// Without a root there is nothing to hide, and the command does nothing.
	if (engine::Ref<engine::SceneObject> root = GuiManager::UIRoot())
		root->SetActive(!root->IsActiveSelf());
}

} // namespace

void AddSwitchCommands(CommandTable &table) {
	// These stand under no condition, so whatever depends on a scene must look for it, as
	// ToggleCameraDebug and ToggleUI do.
	table.Always()
		.Add("ToggleMatching", Flip<DEBUG::DisableMatching>)
		.Add("WorldMapFreePan", Flip<DEBUG::CameraBoundsUnlocked>)
		.Add("ToggleCameraDebug", ToggleCameraDebug)
		.Add("ToggleUI", ToggleUI)
		.Add(
			"ShakeCamera", +[](float amount, float seconds) { Tween::ShakeCamera(amount, seconds); })
		.Add("TimeScale", TimeScale)
		.Add(
			"SetQualityLow", +[](bool val) { Game::IsOnLowQuality = val; })
		.Add(
			"SimulateAndroidBackButtonPress", +[] { TEST_SimulateAndroidBackButtonPress = true; })
		.Add("ToggleChallengesTestMode", Flip<TEST_CHALLENGES_MODE_ENABLED>)
		.Add("ToggleAlwaysProgressionDupe", Flip<TEST_ALWAYS_PROGRESSION_DUPE>);
	// The map's handler is used without a check, so the player must be in the world.
	table.OnlyWhen(Game::InWorld)
		.Add("ToggleLevelUnlocks", +[] { WorldMap_UIEventHandler::Instance()->UnlockAllLevelsButtonClicked(); });
}

} // namespace ConsoleCommandsNew
