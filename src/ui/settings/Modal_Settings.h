#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <string>

class Component_Lumo_UITransition;
class ToggleButton;
namespace engine {
class Label;
}

// The switches that do nothing but set a value. Each row names the toggle, what its button calls, the value, and the
// button and the setting as the makers hear of them. The template has a row for each toggle.
#define SETTINGS_SWITCHES(SWITCH)                                                                                      \
	SWITCH(m_soundToggle, Event_SoundToggled, AudioManager::IsSoundOn, "Sound", "Sounds")                              \
	SWITCH(m_tapConfirmToggle, Event_TapConfirmToggled, Game::TapConfirmSettingOn, "TapConfirm", "TapConfirm")         \
	SWITCH(m_preferMerge5, Event_PreferMerge5Toggled, Game::PreferDragonMerge5, "PreferMerge5", "PreferMerge5")        \
	SWITCH(m_campAutonomyToggle, Event_CampAutonomyToggled, Game::CampAutonomyOn, "AutonomyToggle", "CampAutonomy")    \
	SWITCH(m_campMergeRequiresOverlapToggle, Event_CampMergeOverlapToggled, Game::CampMergeRequiresOverlapToInitiate,  \
		   "CampMergeOverlapToggle", "CampMergeOverlapToggle")                                                         \
	SWITCH(m_campAllowChainReactionsToggle, Event_CampAllowChainReactionsToggled, Game::CampAllowChainReactions,       \
		   "CampAllowChainReactionsToggle", "CampAllowChainReactionsToggle")

// The settings. The dialog holds no state: it shows the live values, changes them at once, and stores them when it
// goes. A dialog that is stacked on it destroys it, so the answers to its questions are static, and it is made anew
// afterwards.
class Modal_Settings : public engine::Component, public IModalDialog {
public:
	static constexpr const char *k_templateName = "ModalSettings";

	// Opens the settings over whatever shows.
	static void Show();
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	// Each switch calls one of these once it has flipped.
#define HANDLER(toggle, handler, setting, button, tracked) void handler();
	SETTINGS_SWITCHES(HANDLER)
#undef HANDLER
	void Event_MusicToggled();
	void Event_TutorialToggled();
	// Switches that only follow their setting.
	void Event_NotificationsTogglePressed();
	void Event_DataButtonPressed();
	void Event_NoPurchaseModeToggled();

	// Buttons
	void Event_ResetTutorialTapped();
	void Event_BatterySettingsTapped();
	void Event_LanguageTapped();
	// Serves a template that offers the languages in a list of its own.
	void Event_LanguageValueChanged(const std::string &languageName);
	void Event_RestorePurchasesButtonPressed();
	void Event_EmailDeveloperTapped();
	void Event_OpenHintsPageTapped();
	void Event_ContactUsTapped();
	void OnShowEditProfileClicked();
	void OnClick_CRMRedeemCode();
	void OnClick_GDRPPrivacyPolicyButton();
	void Event_Done();
	// The game has neither a switch for invitations nor a second help desk, and the template shows no button for them.
	void Event_ReceiveInviteToggled() {}
	void OnClick_KeFu() {}

	// Answers
	static void ResetTutorial_Confirmed();
	static void Callback_RestorePurchases_RequestedByPlayer();
	static void Analytics_GreenButtonPressed();
	static void Analytics_RedButtonPressed();
	static void EmailDeveloper_Confirmed();

	static void Describe(engine::Description<Modal_Settings> &d);

private:
	using Toggle = engine::Ref<ToggleButton>;
	using Label = engine::Ref<engine::Label>;
	using Part = engine::Ref<engine::SceneObject>;

	void OnEnable() override;
	void Start() override;
	void Update() override;
	void OnDisable() override;
	void OnApplicationPause(bool paused) override;
	void OnApplicationQuit() override { SaveSettings(); }
	static void SaveSettings();
	engine::Routine ScrollBack();
	// Shows the dialog over the settings, which remember how far they were scrolled.
	void Open(ModalDialogDefinition::Shared dialog);
	void ShowSettings();
	void ShowAccount();
	static void SendUIEvent(const char *button);

	engine::Ref<Component_Lumo_UITransition> m_transitioner;
#define TOGGLE(toggle, handler, setting, button, tracked) Toggle toggle;
	SETTINGS_SWITCHES(TOGGLE)
#undef TOGGLE
	Toggle m_musicToggle;
	Toggle m_dataToggle;
	Toggle m_tutorialToggle;
	Toggle m_noPurchaseModeToggle;
	Toggle m_notificationsToggle;
	Part m_scrollArea;
	Part dataToggleContainer;
	Part notificationsToggleContainer;
	Label m_languageButtonLabel;
	Label m_versionLabel;
	Label m_userID;
	Label m_NakamaId;
	Label m_Ruv;
	Part EditProfileContainer;
	Part m_RestorePurchaseContainer;

	// How far the list was scrolled, so that it is there again after a question.
	static inline float s_scrolled = 0;
};
