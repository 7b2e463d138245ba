// Where the buttons of the settings lead, and what follows the answers to their questions.

#include "ads_crm/crm/HwHelpshiftUtils.h"
#include "app/Game.h"
#include "compliance/data_policy/IGDPRClientService.h"
#include "economy/billing/Billing.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/Globals.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/settings/Modal_Settings.h"
#include "ui/settings/ToggleButton.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/TomeTip.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace Script = ScriptLocalization::Script;
using Question = ModalGeneric2ButtonDefinition::Presets;

namespace {

// Stacks the message, so a dialog that still shows underneath comes back after it.
void Tell(const std::string &header, const std::string &body) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body), PopupAdditionMode::STACK);
}

// The message takes the place of the question whose green button leads to it. Stacked on it, it would bring the
// question back.
void Answer(const std::string &header, const std::string &body) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body), PopupAdditionMode::REPLACE);
}

} // namespace

// ---- Other dialogs ----

void Modal_Settings::Open(ModalDialogDefinition::Shared dialog) {
	// A tap that arrives when the settings are no longer showing opens nothing.
	if (!m_transitioner->IsShowing())
		return;
	// Has to be read before Show, because the stacked dialog destroys this one. The value is
	// static, so ScrollBack can apply it in the dialog that is made afterwards.
	s_scrolled = m_scrollArea->GetBelow<engine::ScrollView>()->DragAmount().y;
	PopupManager::Show(std::move(dialog), PopupAdditionMode::STACK);
}

void Modal_Settings::Event_BatterySettingsTapped() {
	SendUIEvent("BatterySettings");
	Open(ModalDialogDefinition::Create("ModalBattery")->SetExternalTapClose(false));
}

void Modal_Settings::Event_LanguageTapped() {
	Open(ModalDialogDefinition::Create("ModalLanguageChooser")->SetExternalTapClose(false));
}

// Switches at once, without a dialog in between or a confirm button.
void Modal_Settings::Event_LanguageValueChanged(const std::string &languageName) {
	SendUIEvent("LanguageValueChanged");
	LanguageManager::PlayerSelectedNewLanguage(languageName);
	AudioManager::Play(&AudioManager::SFX_OtherSettingTriggered);
}

// Only opens the dialog and leaves the setting alone. The toggle gets its position from
// Game::NoPurchaseModeOn when ShowSettings runs.
void Modal_Settings::Event_NoPurchaseModeToggled() {
	SendUIEvent("ChildMode");
	Open(ModalDialogDefinition::Create("ModalChildMode"));
}

// ---- The tutorial ----

void Modal_Settings::Event_ResetTutorialTapped() {
	// The two callbacks follow the order of the two labels: Cancel has none, and the reset button
	// leads to ResetTutorial_Confirmed.
	Open(Question::Simple2Button(Script::Button_ResetTutorialQuestion(), Script::Dialog_ResetTutorial_Body(),
								 Script::Button_Cancel(), Script::Button_ResetTutorial(), nullptr,
								 ResetTutorial_Confirmed, nullptr, true, true));
}

// Runs when the settings dialog that asked is already gone, so it may use only static and global
// state.
void Modal_Settings::ResetTutorial_Confirmed() {
	SendUIEvent("ResetTutorial");
	Game::TutorialOn = true;
	TomeTip::ResetAllProgress();
	HwSaveLoad::ClearTutorialData();
	// Comes after the tutorial is switched on and its progress cleared, so that the save finds the
	// new state. SaveSettings itself skips the save while no game is loaded or scenes are
	// changing.
	SaveSettings();
	Tell(Script::SuccessExclamation(), Script::Dialog_ResetTutorialSuccess_Body());
	Track::ResetTutorial();
	AudioManager::Play(&AudioManager::SFX_OtherSettingTriggered);
}

// ---- Purchases ----

void Modal_Settings::Event_RestorePurchasesButtonPressed() {
	Open(Question::Simple2Button(Script::Dialog_RestorePurchases_Header(), Script::Dialog_RestorePurchases_Body(),
								 Script::Dialog_RestorePurchases_ConfirmButton(), true,
								 Callback_RestorePurchases_RequestedByPlayer));
}

void Modal_Settings::Callback_RestorePurchases_RequestedByPlayer() {
	// Without billing the confirmed request ends here, with no message.
	if (!Billing::Instance)
		return;
	// The callback captures nothing, so it doesn't matter to it whether the dialog that asked
	// still exists when the result arrives.
	Billing::Instance->RestorePurchases([](bool areRestored) {
		if (areRestored)
			Tell(Script::Dialog_PurchasesRestored_Header(), Script::Dialog_PurchasesRestored_Body());
		else
			Tell(Script::Dialog_PurchasesRestoreFailed_Header(), Script::Dialog_PurchasesRestoreFailed_Body());
	});
}

// ---- The data switch ----

void Modal_Settings::Event_DataButtonPressed() {
	SendUIEvent("Data");
	// The labels depend on the present state, but the first button means on and the second means
	// off either way. When tracking is on they read KeepOn and TurnOff; when it is off, TurnOn and
	// KeepOff.
	bool isOn = Track::Enabled();
	std::string body = Script::Setting_DataBody() + "\n" + Script::Setting_YourCurrent() + " " +
					   (isOn ? Script::OnCaps() : Script::OffCaps());
	Open(Question::Simple2Button(Script::Label_Metrics(), body, isOn ? Script::KeepOn() : Script::TurnOn(),
								 isOn ? Script::TurnOff() : Script::KeepOff(), Analytics_GreenButtonPressed,
								 Analytics_RedButtonPressed, nullptr, true, false));
}

void Modal_Settings::Analytics_GreenButtonPressed() {
	SendUIEvent("AnalyticsGreen");
	// The button was "keep on" in this case, so nothing changes and no message follows.
	if (Track::Enabled())
		return;
	// Enabled before the change is reported, so that the report is made with tracking on. The red
	// button reports first and disables afterwards for the same reason.
	Track::Enable();
	Track::SettingChanged("Metrics", true);
	SaveSettings();
	Answer(Script::Setting_Changed(), Script::Setting_Data_NowOn_Part1() + "\n" + Script::Setting_Data_NowOn_Part2());
	ToggleButton::PlayToggleSound(true);
}

void Modal_Settings::Analytics_RedButtonPressed() {
	SendUIEvent("AnalyticsRed");
	// Tracking was off already, so "keep off" has nothing to do.
	if (!Track::Enabled())
		return;
	// Has to stay ahead of Disable, or the report of switching off would be made with tracking
	// already off.
	Track::SettingChanged("Metrics", false);
	Track::Disable();
	SaveSettings();
	Tell(Script::Setting_Changed(), Script::Setting_Data_NowOff_Part1() + "\n" + Script::Setting_Data_NowOff_Part2());
	ToggleButton::PlayToggleSound(false);
}

// ---- Help ----

void Modal_Settings::Event_EmailDeveloperTapped() {
	SendUIEvent("EmailDeveloper");
	std::string body = Script::Dialog_EmailTheDev_Body();
	// With no support mailbox configured, the question gets an extra line about it. The button to
	// send is offered all the same.
	if (Deployment::Get().support_mailbox.empty())
		body += "\n" + ScriptLocalization::Get("Settings/NoMailbox");
	Open(Question::Simple2Button(Script::Dialog_EmailTheDev_Title(), body, Script::Button_EmailDev(),
								 Script::Button_NoThanks(), EmailDeveloper_Confirmed, nullptr, nullptr, true, true));
}

void Modal_Settings::EmailDeveloper_Confirmed() {
	Globals::SendFeedbackEmail_General("About Wyrmhold!");
}

void Modal_Settings::Event_OpenHintsPageTapped() {
	SendUIEvent("OpenHints");
	// Hides the dialog directly and not through Event_Done, so the analytics get "OpenHints"
	// without a "Done".
	m_transitioner->Hide();
	Links::Open(Deployment::Get().hints_page);
}

// Leaves the settings open, unlike the ways out below.
void Modal_Settings::Event_ContactUsTapped() {
	HwHelpshiftUtils::ShowHelpshift();
}

// ---- Ways out ----

// These close first: a dialog that still shows when another is stacked on it comes back afterwards.
void Modal_Settings::OnShowEditProfileClicked() {
	Event_Done();
	WorldMap_UIEventHandler::Instance()->ShowEditCampPopup();
}

void Modal_Settings::OnClick_CRMRedeemCode() {
	Event_Done();
	WorldMap_UIEventHandler::Instance()->ShowCRMCodeRedeemPopup();
}

void Modal_Settings::OnClick_GDRPPrivacyPolicyButton() {
	Event_Done();
	HwServices::GetGDPRService()->ShowPrivacyPolicySettings();
}

// Also the first step of the three ways out above, so each of those sends "Done" as well. Nothing
// is saved here: OnDisable does that when the dialog goes.
void Modal_Settings::Event_Done() {
	SendUIEvent("Done");
	m_transitioner->Hide();
}

// Registers each member under its own spelling, so renaming a member also changes the name it is
// registered by.
void Modal_Settings::Describe(engine::Description<Modal_Settings> &d) {
#define FIELD(name) d.Field(#name, &Modal_Settings::name)
#define OPERATION(name) d.Operation(#name, &Modal_Settings::name)
// A row added to SETTINGS_SWITCHES registers its toggle and its handler through this. A member
// outside that table needs its own line below.
#define SWITCH(toggle, handler, setting, button, tracked) FIELD(toggle), OPERATION(handler);
	SETTINGS_SWITCHES(SWITCH)
#undef SWITCH
	FIELD(m_transitioner);
	FIELD(m_musicToggle);
	FIELD(m_dataToggle);
	FIELD(m_tutorialToggle);
	FIELD(m_noPurchaseModeToggle);
	FIELD(m_notificationsToggle);
	FIELD(m_scrollArea);
	FIELD(dataToggleContainer);
	FIELD(notificationsToggleContainer);
	FIELD(m_languageButtonLabel);
	FIELD(m_versionLabel);
	FIELD(m_userID);
	FIELD(m_NakamaId);
	FIELD(m_Ruv);
	FIELD(EditProfileContainer);
	FIELD(m_RestorePurchaseContainer);
	OPERATION(Event_MusicToggled);
	OPERATION(Event_TutorialToggled);
	OPERATION(Event_NotificationsTogglePressed);
	OPERATION(Event_DataButtonPressed);
	OPERATION(Event_NoPurchaseModeToggled);
	OPERATION(Event_ResetTutorialTapped);
	OPERATION(Event_BatterySettingsTapped);
	OPERATION(Event_LanguageTapped);
	OPERATION(Event_RestorePurchasesButtonPressed);
	OPERATION(Event_EmailDeveloperTapped);
	OPERATION(Event_OpenHintsPageTapped);
	OPERATION(Event_ContactUsTapped);
	OPERATION(OnShowEditProfileClicked);
	OPERATION(OnClick_CRMRedeemCode);
	OPERATION(OnClick_GDRPPrivacyPolicyButton);
	OPERATION(Event_Done);
	// This handler and the next have empty bodies, but their names are registered like the others.
	OPERATION(Event_ReceiveInviteToggled);
	OPERATION(OnClick_KeFu);
#undef FIELD
#undef OPERATION
}
REGISTER_COMPONENT(Modal_Settings)
