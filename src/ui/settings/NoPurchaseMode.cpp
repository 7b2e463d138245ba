/*
 * Runs the two dialogs around Game::NoPurchaseModeOn: one shows the setting and opens the other,
 * which changes it once a code shown in words is typed back in digits. Enabling the second dialog
 * fills the digit words, sets its texts and draws a code. A matching entry leads to
 * SetNoPurchaseMode, which stores, reports, announces and saves the change, while a wrong one
 * draws a new code. The digit words are static, so they have to be filled before a code is drawn.
 */
#include "ui/settings/NoPurchaseMode.h"

#include "app/Game.h"
#include "economy/billing/GemStoreDoors.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TextInput.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/settings/ToggleButton.h"

namespace Script = ScriptLocalization::Script;

// ---- The entry ----

void Modal_NoPurchaseModeEntry::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	bool isOn = Game::NoPurchaseModeOn;
	// The state goes where the translated text holds {0}: a state worded "On" appears there as "-
	// On -".
	m_currentSettingLabel->SetText(engine::Replace(Script::NoPurchaseMode_CurrentSetting(), "{0}",
												   "- " + (isOn ? Script::On() : Script::Off()) + " -"));
	// The button names what a press leads to, not the present state, so it offers Disable while
	// the mode is on.
	m_toggleButtonText->SetText(isOn ? Script::Button_Disable() : Script::Button_Enable());
}

void Modal_NoPurchaseModeEntry::TogglePressed() {
	if (m_transitioner->IsShowing())
		PopupManager::Show("ModalChildModeToggle", PopupAdditionMode::REPLACE);
}

void Modal_NoPurchaseModeEntry::ClosePressed() {
	m_transitioner->Hide();
}

// The strings stand apart from the C++ names, so renaming a member here doesn't change the name it
// is described by.
void Modal_NoPurchaseModeEntry::Describe(engine::Description<Modal_NoPurchaseModeEntry> &d) {
	using View = Modal_NoPurchaseModeEntry;
	d.Field("m_transitioner", &View::m_transitioner);
	d.Field("m_currentSettingLabel", &View::m_currentSettingLabel);
	d.Field("m_toggleButtonText", &View::m_toggleButtonText);
	d.Operation("TogglePressed", &View::TogglePressed);
	d.Operation("ClosePressed", &View::ClosePressed);
}
REGISTER_COMPONENT(Modal_NoPurchaseModeEntry)

// ---- The code ----

void Modal_NoPurchaseModeToggle::InitDigits() {
	// The list is static and outlives a dialog. Without clearing it, a second opening would leave
	// twenty words, and GenerateNewCode could draw 13 and add two characters to the code.
	Digits.clear();
	for (int digit = 0; digit <= 9; digit++)
		Digits.push_back(ScriptLocalization::Get("Script/Number_" + engine::ToText(digit)));
}

void Modal_NoPurchaseModeToggle::OnEnable() {
	// The player may have chosen another language since the last time.
	InitDigits();
	// Comes after InitDigits, because SetInfo ends by drawing a code and looks up its words in
	// Digits.
	SetInfo();
}

// The player can type at once.
void Modal_NoPurchaseModeToggle::Start() {
	m_input->Select();
}

void Modal_NoPurchaseModeToggle::SetInfo() {
	bool enables = Game::CanMakePurchase();
	m_bodyLabel->SetText(enables ? Script::Dialog_NoPurchaseMode_Directions_Enable()
								 : Script::Dialog_NoPurchaseMode_Directions_Disable());
	m_headerLabel->SetText(enables ? Script::NoPurchaseMode_Enable() : Script::NoPurchaseMode_Disable());
	GenerateNewCode();
}

// Builds the code in two forms at once: digits to compare with, and words to show. Drawing 4, 0, 7
// and 7 gives "4077" and the four words with single spaces between them. A digit may come more
// than once.
void Modal_NoPurchaseModeToggle::GenerateNewCode() {
	// The digits are appended below, so what is left of the last code has to go first.
	m_code.clear();
	std::string words;
	for (int place = 0; place < k_codeLength; place++) {
		int digit = Globals::RandomInt(0, int(Digits.size()) - 1);
		m_code += engine::ToText(digit);
		words += (place ? " " : "") + Digits.at(size_t(digit));
	}
	m_codeLabel->SetText(words);
}

// Enter and the button in one frame would switch the mode there and back.
void Modal_NoPurchaseModeToggle::TryEnterValidCode() {
	if (!m_transitioner->IsShowing())
		return;
	// Compared as text, so a zero in front counts. Spaces are dropped from the entry, and "4 0 7
	// 7" matches "4077".
	if (engine::Replace(m_input->Value(), " ", "") == m_code)
		ValidCodeEntered();
	else
		InvalidCodeEntered();
}

void Modal_NoPurchaseModeToggle::ValidCodeEntered() {
	if (Game::CanMakePurchase())
		EnableNoPurchaseMode();
	else
		DisableNoPurchaseMode();
}

// Each miss costs the code: a new one is drawn and the field emptied, so the next try starts
// afresh. The message takes the place of the directions, while the header stays.
void Modal_NoPurchaseModeToggle::InvalidCodeEntered() {
	GenerateNewCode();
	m_input->SetValue("");
	m_input->Select();
	m_bodyLabel->SetText(Script::NoPurchaseMode_IncorrectCode());
}

void Modal_NoPurchaseModeToggle::SetNoPurchaseMode(bool isOn) {
	using Message = ModalGeneric1ButtonDefinition::Presets;
	// Set before the purchase button is told to update and before the save at the end, so that
	// both come after the change.
	Game::NoPurchaseModeOn = isOn;
	HwAnalyticsHelper::SendNoPurchaseModeEvent(isOn);
	if (Component_Lumo_PremiumPurchaseButton::Exists())
		Component_Lumo_PremiumPurchaseButton::Instance()->UpdateStatusForCurrentNoPurchaseMode();
	PopupManager::Show(isOn ? Message::Simple1Button(Script::Dialog_EnableNoPurchaseMode_Title(),
													 Script::Dialog_EnableNoPurchaseMode_Body())
							: Message::Simple1Button(Script::Dialog_DisableNoPurchaseMode_Title(),
													 Script::Dialog_DisableNoPurchaseMode_Body()),
					   PopupAdditionMode::REPLACE);
	Track::SettingChanged("Child Mode", isOn);
	// The sound is that of the purchases, which go off when the mode comes on.
	ToggleButton::PlayToggleSound(!isOn);
	HwSaveLoad::SaveEssentials();
}

void Modal_NoPurchaseModeToggle::ClosePressed() {
	m_transitioner->Hide();
}

void Modal_NoPurchaseModeToggle::Describe(engine::Description<Modal_NoPurchaseModeToggle> &d) {
	using View = Modal_NoPurchaseModeToggle;
	d.Field("m_transitioner", &View::m_transitioner);
	d.Field("m_headerLabel", &View::m_headerLabel);
	d.Field("m_bodyLabel", &View::m_bodyLabel);
	d.Field("m_codeLabel", &View::m_codeLabel);
	d.Field("m_input", &View::m_input);
	d.Operation("TryEnterValidCode", &View::TryEnterValidCode);
	d.Operation("ClosePressed", &View::ClosePressed);
}
REGISTER_COMPONENT(Modal_NoPurchaseModeToggle)
