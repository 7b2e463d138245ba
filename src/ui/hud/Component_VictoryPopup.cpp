/*
 * Shows a headline, with or without a description, and reports when it has gone. Show picks one of
 * two animations, and their events lead on: the end of the header closes a popup without a
 * description, while OnBulletsAnimOver lets a tap close the other kind.
 */
#include "ui/hud/Component_VictoryPopup.h"

#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Label.h"

#include <utility>

void Component_VictoryPopup::Show(const std::string &titleText, const std::string &descriptionText,
								  engine::Callback<> onPopupHidden) {
	bulletPanel->SetActive(false);
	showBulletPoints = !descriptionText.empty();
	// The popup is used again and again. Left over from the last time, this flag would let a tap
	// close the new one before its animation is over.
	inputEnabled = false;
	Object()->SetActive(true);
	animator->SetTrigger(showBulletPoints ? "Play_Bulletted" : "Play");
	title->SetText(titleText);
	description->SetText(descriptionText);
	_onPopupHidden = std::move(onPopupHidden);
}

void Component_VictoryPopup::Hide() {
	animator->SetTrigger("End");
	Object()->SetActive(false);
	// The callback may show the next popup.
	std::exchange(_onPopupHidden, nullptr)();
}

void Component_VictoryPopup::OnHeaderAnimOver() {
	if (!showBulletPoints)
		Hide();
}

void Component_VictoryPopup::Update() {
	const std::vector<engine::Touch> &touches = engine::Input::Touches();
	// Only a touch that begins in this frame counts, so a finger that was already down doesn't
	// close the popup.
	if (inputEnabled && !touches.empty() && touches.front().phase == engine::TouchPhase::Began)
		Hide();
}

void Component_VictoryPopup::Describe(engine::Description<Component_VictoryPopup> &d) {
	d.Field("title", &Component_VictoryPopup::title);
	d.Field("description", &Component_VictoryPopup::description);
	d.Field("bulletPanel", &Component_VictoryPopup::bulletPanel);
	d.Field("animator", &Component_VictoryPopup::animator);
	d.Operation("OnHeaderAnimOver", &Component_VictoryPopup::OnHeaderAnimOver);
	d.Operation("OnBulletsAnimOver", &Component_VictoryPopup::OnBulletsAnimOver);
}
REGISTER_COMPONENT(Component_VictoryPopup)
