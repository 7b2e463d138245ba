// The HUD's celebrations: of a rare merge, of the guide, and of the first dragon.

#include "app/Game.h"
#include "creatures/book/Modal_SetDragonName.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_VictoryPopup.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "world/cinematics/Component_FirstDragonAnimation.h"

namespace {

// PlayFirstDragonAnimation hands this over as a callback, so the list of monsters is read when the
// callback runs and not when the animation starts. The test for an empty list must stay, because
// front() needs at least one element.
void AskForTheFirstDragonsName() {
	if (!Monster::Monsters.empty())
		PopupManager::Show(std::make_shared<SetDragonNamePopupDefinition>(true, Monster::Monsters.front(), nullptr),
						   PopupAdditionMode::STACK);
}

} // namespace

void InLevel_UIEventHandler::ShowVictoryAnimation(const std::string &victoryText) {
	if (victoryPopup)
		victoryPopup->Show(victoryText, "", nullptr);
	AudioManager::Play(&AudioManager::SFX_MediumCelebration_7);
	Globals::PlayFireworks(2);
}

void InLevel_UIEventHandler::PlayIvroFireworks() {
	StartRoutine(IvroFireworks());
}

// One burst comes at once in the centre, then two more, each 0.2 to 0.4 seconds after the one
// before, so the whole show takes 0.4 to 0.8 seconds.
engine::Routine InLevel_UIEventHandler::IvroFireworks() {
	PlaySingleFirework(false);
	for (int i = 0; i < 2; i++) {
		co_await engine::Seconds{Globals::Random(0.2f, 0.4f)};
		// The player may have left during the wait, and the remaining bursts are then dropped.
		if (!Game::InLevelOrHome())
			co_return;
		PlaySingleFirework(true);
	}
}

void InLevel_UIEventHandler::PlaySingleFirework(bool offset) {
	engine::Ref<engine::SceneObject> firework =
		Globals::CreateFromPrefabAt("FireworksFX", engine::Vec3(Globals::GetScreenCenter_WorldSpace().XY()));
	// The shift runs from -2 to 2 sideways but from -1 to 3 in height, so the later bursts tend to
	// sit above the centre.
	if (firework && offset)
		firework->SetPosition(firework->Position() + engine::Vec3{Globals::Random(-2, 2), Globals::Random(-1, 3), 0});
	AudioManager::Play(&AudioManager::SFX_Bundle_IvroAppear_Fireworks);
}

void InLevel_UIEventHandler::PlayFirstDragonAnimation() {
	if (Game::InAHomeArea() && firstDragonAnim)
		firstDragonAnim->Show(AskForTheFirstDragonsName);
}
