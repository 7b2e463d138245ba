/*
 * Lists the privacy dialogs by name and shows one of them with sample options. Names walks the
 * DialogType values from Notice to Error, and Show turns a place in that list back into a value,
 * so both rely on the same order. One dialog controller is made when first needed and kept for
 * later calls, and Close does nothing before that.
 */
#include "devtools/PrivacyGallery.h"

#include "compliance/data_policy/GDPRDialogController.h"
#include "compliance/data_policy/Translator.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"

#include <algorithm>

namespace {
engine::Ref<GDPRDialogController> s_dialogs;
} // namespace

std::vector<std::string> PrivacyGallery::Names() {
	std::vector<std::string> names;
	for (int type = int(DialogType::Notice); type <= int(DialogType::Error); type++)
		names.push_back("GDPR " + std::string(engine::EnumName(DialogType(type))));
	return names;
}

void PrivacyGallery::Show(const std::string &name, bool isLong) {
	std::vector<std::string> names = Names();
	auto found = std::ranges::find(names, name);
	if (found == names.end())
		return;
	if (!s_dialogs) {
		Translator::SwitchTranslationViaSystemLanguage(engine::NamedLanguage::OfSystem());
		s_dialogs = engine::Instantiate(GDPRDialogController::CANVAS)->Get<GDPRDialogController>();
	}
	using enum DialogOptions;
	// The place in the list is the distance from Notice: the third name has place 2 and gives
	// Notice + 2.
	s_dialogs->ShowDialog(DialogType(int(DialogType::Notice) + (found - names.begin())),
						  {{SHOW_WITH_ALLOW_DENY, isLong},
						   {EXISTING_PLAYER_FIRST_TIME_AFTER_OLVET, isLong},
						   {SKIP_CONSENT, !isLong},
						   {CONFIRMATION_EMAIL, std::string("wren@wyrmhold.example")},
						   {SHOW_ENTER_EMAIL_ERROR, isLong},
						   {CONNECTION_ERROR, isLong}});
}

void PrivacyGallery::Close() {
	if (s_dialogs)
		s_dialogs->HideDialog(false);
}
