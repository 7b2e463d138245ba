/*
 * Decides whether the player gets to see the teaser, fills its labels and counts the showing. The
 * count and its limit both lie in the key-value store, so the check holds across runs. Opening and
 * closing each send an analytics event.
 */
#include "ads_crm/crm/Modal_Hype.h"

#include "ads_crm/crm/HypeConstants.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "foundation/text/LanguageManager.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"

#include <algorithm>

using namespace HypeConstants;

namespace {

// The font's curly apostrophe is as wide as a Chinese character, and would tear a word apart.
std::string ForTheFont(const std::string &text) {
	return engine::Replace(text, "’", "'");
}

} // namespace

void Modal_Hype::Show(const std::vector<std::string> &segments) {
	IPersistencyService *store = HwServices::GetDB();
	int shown = store->GetInt(HYPE_POPUP_SHOWN);
	// With a limit of 3 the teaser passes at counts 0, 1 and 2, and stops at 3. A limit of 0 keeps
	// it from everyone. The segment must match exactly, and listing it twice changes nothing.
	if (shown >= store->GetInt(HYPE_POPUP_MAX_SHOW_COUNT) || std::ranges::count(segments, HYPE_SEGMENT) == 0)
		return;
	const std::string &language = LanguageManager::CurrentLangaugeCode();
	SetTitle(GetTitle(language));
	SetDesc(GetDesc(language));
	SetConfirm(GetConfirm(language));
	// GetOrAdd reuses the closer of an earlier showing, so the back button doesn't end up with two
	// of them. It leads to the same Hide as the dialog's own operation, and so sends the same
	// event.
	Object()->GetOrAdd<Component_Lumo_CloseWithBackButton>()->HideCallback = {this, &Modal_Hype::Hide};
	transition->Show();
	store->SetInt(HYPE_POPUP_SHOWN, shown + 1, true);
	HwAnalyticsHelper::SendHypeEvent("hype", "visible");
}

void Modal_Hype::Hide() {
	transition->Hide();
	HwAnalyticsHelper::SendHypeEvent("hype", "close");
}

void Modal_Hype::SetTitle(const std::string &text) {
	titleLabel->SetText(ForTheFont(text));
}

void Modal_Hype::SetDesc(const std::string &text) {
	descLabel->SetText(ForTheFont(text));
}

// This text goes to its label unchanged, unlike the title and description, which pass through
// ForTheFont.
void Modal_Hype::SetConfirm(const std::string &text) {
	confirmLabel->SetText(text);
}

void Modal_Hype::Describe(engine::Description<Modal_Hype> &d) {
	d.Field("transition", &Modal_Hype::transition);
	d.Field("titleLabel", &Modal_Hype::titleLabel);
	d.Field("descLabel", &Modal_Hype::descLabel);
	d.Field("confirmLabel", &Modal_Hype::confirmLabel);
	d.Operation("Hide", &Modal_Hype::Hide);
}
REGISTER_COMPONENT(Modal_Hype)
