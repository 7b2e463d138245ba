/*
 * Turns a tap on a link in a rich text into a call on the dialog's controller. OnClick finds the
 * dialog object, reads the id of the link under the touch and looks it up in a table of member
 * functions. The controller also gets the type of the dialog in which the link was tapped.
 */
#include "compliance/data_policy/TextClickHandler.h"

#include "compliance/data_policy/GDPRDialogView.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/UITouch.h"

using engine::Ref;

namespace {

constexpr int OBJECTS_SEARCHED = 5;

constexpr std::pair<std::string_view, void (GDPRDialogController::*)(DialogType)> LINKS[] = {
	{"tosLink", &GDPRDialogController::HandleTermsOfServiceOpenRequest},
	{"privacyPolicyLink", &GDPRDialogController::HandlePrivacyPolicyOpenRequest},
	{"veskPrivacyPolicyLink", &GDPRDialogController::HandleVeskPrivacyPolicyOpenRequest},
	{"legalAds", &GDPRDialogController::HandleLegalAdsOpenRequest}};

} // namespace

Ref<engine::SceneObject> TextClickHandler::FindDialogRoot() const {
	Ref<engine::SceneObject> object = Object();
	// A null parent ends the walk before the limit is reached.
	for (int i = 0; object && i < OBJECTS_SEARCHED; i++, object = object->Parent())
		if (object->Name().ends_with("Dialog"))
			return object;
	return nullptr;
}

void TextClickHandler::OnClick() {
	// A root that is found is kept, so later taps skip the search; after a failed search the next
	// tap tries again.
	if (!m_dialogRoot)
		m_dialogRoot = FindDialogRoot();
	Ref<GDPRDialogView> view = m_dialogRoot ? m_dialogRoot->Get<GDPRDialogView>() : nullptr;
	if (!view) {
		engine::Log::Error("TextClickHandler should be used with IGDPRControllerAware.");
		return;
	}
	Ref<engine::RichText> text = Get<engine::RichText>();
	if (!text) {
		engine::Log::Error("TextClickHandler should be used on a RichText.");
		return;
	}
	std::string link = text->LinkAt(engine::UITouch::WorldPoint());
	// An id without a row in the table calls nothing and logs nothing.
	for (const auto &[id, request] : LINKS)
		if (link == id)
			(*view->GetGDPRDialogController().*request)(view->GetDialogType());
}

void TextClickHandler::Describe(engine::Description<TextClickHandler> &d) {
	d.Field("dialogRoot", &TextClickHandler::m_dialogRoot);
}
REGISTER_COMPONENT(TextClickHandler)
