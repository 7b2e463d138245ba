/*
 * Gives the views of the privacy dialogs their common behaviour: switching on and off, translated
 * texts and captions, and the back key. Showing and hiding report success here, which lets the
 * controller go on with its own steps.
 */
#include "compliance/data_policy/GDPRDialogView.h"

#include "app/Game.h"
#include "compliance/data_policy/Translator.h"
#include "engine/graphics/Sprite.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/UISprite.h"
#include "foundation/ConsoleCommandsNew.h"

using engine::Ref;

bool GDPRDialogView::RequestShow(const DialogOptionMap &) {
	Object()->SetActive(true);
	return true;
}

bool GDPRDialogView::RequestHide() {
	Object()->SetActive(false);
	return true;
}

void GDPRDialogView::LateUpdate() {
	if (!Game::AndroidBackButtonOrESCPressed())
		return;
	// Clears the simulated press, so that it counts for one frame only.
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	OnBackKey();
}

std::string GDPRDialogView::Phrase(const std::string &key, const std::vector<std::string> &parameters) {
	return Translator::Instance()->GetPhrase(key, parameters);
}

void GDPRDialogView::Fill(Ref<engine::RichText> field, const std::string &text) {
	std::shared_ptr<Translator> translator = Translator::Instance();
	if (translator->NeedsCustomFont())
		if (Ref<engine::TextResource> font = translator->GetCustomFontAsset())
			field->SetFont(engine::Trim(font->text));
	field->SetText(text);
}

void GDPRDialogView::Caption(Ref<engine::Button> button, const std::string &key) {
	button->Object()->GetBelow<engine::Label>(true)->SetText(Phrase(key));
}

// A sprite's name can't hold a slash, so this is how "GDPRAssets/logo" is called in the atlas.
void GDPRDialogView::ShowLogo(Ref<engine::UISprite> logo) {
	constexpr const char *LOGO = "GDPRAssets_logo";
	// Without the sprite the logo keeps the picture it has.
	if (logo && engine::Resources::Has(engine::Sprite::KIND, LOGO))
		logo->SetSpriteName(LOGO);
}
