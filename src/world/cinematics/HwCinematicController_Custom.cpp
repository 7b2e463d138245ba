// What a cinematic sets off besides the camera, by the name in its "Custom Call".

#include "app/Game.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/WorldMapManager.h"

#include <map>

using engine::Ref;

namespace {

using Controller = Ref<HwCinematicController>;

void ShootPulse(const char *towerType) {
	// Without a world map the call does nothing, and the cinematic plays on.
	if (WorldMapManager::Exists())
		WorldMapManager::Instance()->ShootGrubbetTowerPulse(towerType);
}

void PlayFireworks(Controller) {
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->PlayIvroFireworks();
}

void IntroduceGrubbets(Controller) {
	HwAnalyticsHelper::SendFirstStepsEvent("Level_Start_4", "meet_grubbets", "4");
	Globals::CreateFromPrefab("Ombrels Garden Intro");
}

// Belongs to the controller's parent, so neither the StopAllRoutines at the cinematic's end nor
// switching off the controller's object cuts it short.
engine::Routine WelcomeFirstDragon(Controller controller) {
	AudioManager::Play(&AudioManager::SFX_Celebrate_FirstDragon_AnimationAudio);
	co_await engine::Seconds{1.5f};
	// With a delay of 0 the bars start to leave now. Their slide takes another 0.3 seconds, so the
	// row's callback comes after the lines below have begun their work.
	controller->EndCinematic(0);
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->PlayFirstDragonAnimation();
	// Takes the camera from the place of the cinematic back to the level's first view, if the
	// level has one.
	if (Ref<Level> level = Game::Instance->CurrentLevel; level && level->Data->HasStartCameraVars())
		CameraManager::Instance->SwoopTo(level->Data->StartCameraVars->x, level->Data->StartCameraVars->y);
	HwAnalyticsHelper::SendFirstStepsEvent("Level_Home", "first_dragon", "9");
}

// The keys are views of literals, which last as long as the program, so nothing has to own them.
const std::map<std::string_view, void (*)(Controller)> CUSTOM_ANIMATIONS = {
	{"tower_unlock_camp", [](Controller) { ShootPulse("camp"); }},
	{"tower_unlock_levelrewards", [](Controller) { ShootPulse("levelrewards"); }},
	{"tower_unlock_star", [](Controller) { ShootPulse("star"); }},
	{"tower_unlock_mirt", [](Controller) { ShootPulse("mirt"); }},
	{"ivro_return_to_life", PlayFireworks},
	{"ombrels_garden_animation", IntroduceGrubbets},
	// The controller's own object is still switched off, and would end the routine.
	{"first_dragon_merge", [](Controller c) { c->Object()->Parent()->StartRoutine(WelcomeFirstDragon(c)); }},
};

} // namespace

void HwCinematicController::StartCustomAnimation(const std::string &id) {
	// A name that isn't in the table sets off nothing and isn't reported.
	if (auto found = CUSTOM_ANIMATIONS.find(id); found != CUSTOM_ANIMATIONS.end())
		found->second(this);
}
