/*
 * Shows a single notice through static calls, which reach the component that woke last. Nothing is
 * queued: a new Show overwrites the texts and the callback of the one before. Both buttons hide
 * the notice, but only the confirm button runs the callback.
 */
#include "ui/dialogs/MyModalDialog.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "engine/widgets/Label.h"

#include <utility>

namespace {

void WarnOfNone() {
	// The text says that the current scene has no MyModalDialog, or that its node isn't active.
	engine::Log::Warning("当前场景不存在MyModalDialog，或者该节点未激活!");
}

} // namespace

void MyModalDialog::Awake() {
	s_instance = this;
}

void MyModalDialog::Show(const std::string &title, const std::string &body, const std::string &confirmTxt,
						 engine::Callback<> onConfirm) {
	if (!s_instance) {
		WarnOfNone();
		return;
	}
	s_instance->uiHolder->SetActive(true);
	s_instance->m_title->SetText(title);
	s_instance->m_body->SetText(body);
	s_instance->m_confirmText->SetText(confirmTxt);
	s_instance->m_onConfirm = std::move(onConfirm);
}

void MyModalDialog::Hide() {
	if (s_instance)
		s_instance->uiHolder->SetActive(false);
	else
		WarnOfNone();
}

void MyModalDialog::OnBtnConfirm() {
	// Hiding comes before the callback, so that a callback which calls Show again leaves the new
	// notice standing.
	Hide();
	// A second press in the same frame finds nothing more to do.
	std::exchange(m_onConfirm, nullptr)();
}

void MyModalDialog::OnBtnClose() {
	Hide();
}

void MyModalDialog::Describe(engine::Description<MyModalDialog> &d) {
	d.Field("uiHolder", &MyModalDialog::uiHolder);
	d.Field("title", &MyModalDialog::m_title);
	d.Field("body", &MyModalDialog::m_body);
	d.Field("confirmText", &MyModalDialog::m_confirmText);
	d.Operation("OnBtnConfirm", &MyModalDialog::OnBtnConfirm);
	d.Operation("OnBtnClose", &MyModalDialog::OnBtnClose);
}
REGISTER_COMPONENT(MyModalDialog)
