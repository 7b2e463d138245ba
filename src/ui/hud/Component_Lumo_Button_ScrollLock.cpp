/*
 * Switches the scroll lock and shows its state on the button. A press inverts the saved state and
 * hands the result to SetScrollLockState, which leads through one of two methods to ShowState.
 * There the locked and unlocked objects change places, and Game and the camera are told. The
 * button keeps no flag of its own: both the press and the start of a level read Game's
 * ScrollLock_SavedState.
 */
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/BouncingArrow.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

void Component_Lumo_Button_ScrollLock::Init_LevelLoaded() {
	// The saved state is applied before the button may be hidden, so the lock holds in a score
	// puzzle area too, where there is no button to change it.
	SetScrollLockState(Game::Instance->ScrollLock_SavedState);
	if (Game::InAnEventArea_Type2_ScorePuzzle())
		Object()->SetActive(false);
}

void Component_Lumo_Button_ScrollLock::SetScrollLockState(bool setScrollLockActive) {
	if (setScrollLockActive)
		ActivateScrollLock();
	else
		DeactivateScrollLock();
}

void Component_Lumo_Button_ScrollLock::ActivateScrollLock() {
	ShowState(true);
	// ShowState has made this label active by now, and the other one inactive, so the punch plays
	// on the label in sight.
	Tween::PunchScale(Obj_LabelLocked, "ScrollLock_Active", 0.65f);
}

void Component_Lumo_Button_ScrollLock::DeactivateScrollLock() {
	ShowState(false);
	Tween::PunchScale(Obj_LabelUnlocked, "ScrollLock_DeActive", 0.65f);
}

void Component_Lumo_Button_ScrollLock::ShowState(bool isLocked) {
	Obj_ArrowsDark->SetActive(isLocked);
	Obj_LockBright->SetActive(isLocked);
	Obj_BorderLocked->SetActive(isLocked);
	Obj_LabelLocked->SetActive(isLocked);
	Obj_ArrowsLight->SetActive(!isLocked);
	Obj_LockDark->SetActive(!isLocked);
	Obj_BorderUnlocked->SetActive(!isLocked);
	Obj_LabelUnlocked->SetActive(!isLocked);
	Game::Instance->SetScrollLockActive(isLocked);
	// Without a camera manager only Game learns of the change.
	if (CameraManager::Instance)
		CameraManager::Instance->isLocked = isLocked;
}

void Component_Lumo_Button_ScrollLock::Event_ButtonPressed() {
	HwAnalyticsHelper::SendUIEvent("HUD", "ScrollLockButton");
	// Worked out once, before the switch, so that the sound below goes with the new state whatever
	// the switch does to the saved one.
	bool isLocked = !Game::Instance->ScrollLock_SavedState;
	SetScrollLockState(isLocked);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_ScreenDragLock);
	BouncingArrow::Disable(HelpArrowTypeID::ScrollLock);
	// The sound tells of scrolling, not of the lock: a press that locks plays the one for off.
	AudioManager::Play(isLocked ? &AudioManager::SFX_OptionToggleOff : &AudioManager::SFX_OptionToggleOn);
}

void Component_Lumo_Button_ScrollLock::Describe(engine::Description<Component_Lumo_Button_ScrollLock> &d) {
	d.Field("Obj_LockBright", &Component_Lumo_Button_ScrollLock::Obj_LockBright);
	d.Field("Obj_LockDark", &Component_Lumo_Button_ScrollLock::Obj_LockDark);
	d.Field("Obj_ArrowsLight", &Component_Lumo_Button_ScrollLock::Obj_ArrowsLight);
	d.Field("Obj_ArrowsDark", &Component_Lumo_Button_ScrollLock::Obj_ArrowsDark);
	d.Field("Obj_BorderLocked", &Component_Lumo_Button_ScrollLock::Obj_BorderLocked);
	d.Field("Obj_BorderUnlocked", &Component_Lumo_Button_ScrollLock::Obj_BorderUnlocked);
	d.Field("Obj_LabelLocked", &Component_Lumo_Button_ScrollLock::Obj_LabelLocked);
	d.Field("Obj_LabelUnlocked", &Component_Lumo_Button_ScrollLock::Obj_LabelUnlocked);
	d.Operation("Event_ButtonPressed", &Component_Lumo_Button_ScrollLock::Event_ButtonPressed);
}
REGISTER_COMPONENT(Component_Lumo_Button_ScrollLock)
