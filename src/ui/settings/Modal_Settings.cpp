#include "ui/settings/Modal_Settings.h"

#include "app/Game.h"
#include "compliance/identity/IRUVService.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/text/LanguageManager.h"
#include "framework/HwApp.h"
#include "framework/HwNotifications.h"
#include "framework/HwServices.h"
#include "framework/bundles/AssetMap.h"
#include "framework/user/IUserService.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "social/HwUserModel.h"
#include "social/ISocialModuleFriendService.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/settings/ToggleButton.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"

using engine::Ref;

namespace {

constexpr const char *NO_ID = "--";

// In the gallery of dialogs there is no game, and there are no services.
HwNotifications *Notifications() {
	return Game::Instance ? Game::Instance->Notifications.get() : nullptr;
}

bool NotificationsWork() {
	return Notifications() && Notifications()->isLocalNotificationsOn() && Notifications()->isPermissionGranted();
}

void Switch(bool &setting, const char *trackedName, bool isOn) {
	setting = isOn;
	Track::SettingChanged(trackedName, isOn);
	ToggleButton::PlayToggleSound(isOn);
}

} // namespace

void Modal_Settings::Show() {
	s_scrolled = 0;
	PopupManager::Show(ModalDialogDefinition::Create(k_templateName)->SetExternalTapClose(false),
					   PopupAdditionMode::STACK);
}

void Modal_Settings::SendUIEvent(const char *button) {
	HwAnalyticsHelper::SendUIEvent(k_templateName, button);
}

// ---- What it shows ----

void Modal_Settings::OnEnable() {
	ShowSettings();
	ShowAccount();
}

// The list of languages lacks English, and asking it for that name would be reported.
void Modal_Settings::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	m_languageButtonLabel->SetText(
		LanguageManager::CurrentLanguageIsEnglish() ? "English" : LanguageManager::GetCurrentLanguageName());
	ShowSettings();
}

void Modal_Settings::Start() {
	StartRoutine(ScrollBack(), "ScrollBack");
}

// The list goes to its start by itself late in its first frame, while the dialog is still all but invisible.
engine::Routine Modal_Settings::ScrollBack() {
	co_await engine::NextFrame{};
	m_scrollArea->GetBelow<engine::ScrollView>()->SetDragAmount(0, s_scrolled);
}

void Modal_Settings::ShowSettings() {
#define SHOW(toggle, handler, setting, button, tracked) toggle->Turn(setting);
	SETTINGS_SWITCHES(SHOW)
#undef SHOW
	m_musicToggle->Turn(MusicManager::IsMusicOn);
	m_notificationsToggle->Turn(NotificationsWork());
	m_dataToggle->Turn(Track::Enabled());
	m_tutorialToggle->Turn(Game::TutorialOn);
	m_noPurchaseModeToggle->Turn(Game::NoPurchaseModeOn);

	bool hasNotifications = HwNotifications().isFeatureEnabled();
	dataToggleContainer->SetActive(!hasNotifications);
	notificationsToggleContainer->SetActive(hasNotifications);
}

void Modal_Settings::ShowAccount() {
	// Restoring never gets an answer on this platform.
	m_RestorePurchaseContainer->SetActive(false);
	if (!HwServices::isReady())
		return;
	ISocialModuleFriendService *friends = HwServices::GetFriendService();
	std::shared_ptr<HwUserModel> user = friends->GetMyUserModel();
	// All that the profile's button can do is to sign in a player who isn't.
	EditProfileContainer->SetActive(friends->IsSocialModuleEnabled() && !user);
	m_versionLabel->SetText("v" + HwApp::AppVersion() + " b" + engine::ToText(HwApp::AppBuildNumber()) + " " +
							AssetMap::VersionSource() + "_" + engine::ToText(AssetMap::GetVersion()));
	m_userID->SetText(HwServices::GetUserService()->GetUserID());
	m_NakamaId->SetText(user ? user->Id : NO_ID);
	m_Ruv->SetText("");
	HwServices::GetRUVService()->GetRUV({m_Ruv, [label = m_Ruv](const std::string &id) { label->SetText(id); }},
										{m_Ruv, [label = m_Ruv] { label->SetText(NO_ID); }});
}

// The system's answer to the question for its permission may come at any time.
void Modal_Settings::Update() {
	if (m_notificationsToggle->isOn() != NotificationsWork())
		m_notificationsToggle->Turn(NotificationsWork());
}

void Modal_Settings::OnDisable() {
	SaveSettings();
}

// The save of a pause or of a closed window holds only the map, so the open dialog sees to its own.
void Modal_Settings::OnApplicationPause(bool paused) {
	if (paused)
		SaveSettings();
}

// Two of the camp's switches lie in the player's data, so the settings' own file is not enough.
void Modal_Settings::SaveSettings() {
	if (Game::IsLoaded() && !Game::IsChangingScenes)
		HwSaveLoad::SaveEssentials();
}

// ---- Switches ----

#define SET(toggle, handler, setting, button, tracked)                                                                 \
	void Modal_Settings::handler() {                                                                                   \
		SendUIEvent(button);                                                                                           \
		Switch(setting, tracked, toggle->isOn());                                                                      \
	}
SETTINGS_SWITCHES(SET)
#undef SET

void Modal_Settings::Event_MusicToggled() {
	SendUIEvent("Music");
	if (MusicManager::Exists())
		MusicManager::Instance()->MusicToggled(m_musicToggle->isOn());
	Switch(MusicManager::IsMusicOn, "Music", m_musicToggle->isOn());
}

void Modal_Settings::Event_TutorialToggled() {
	SendUIEvent("Tutorial");
	Game::TutorialOn = m_tutorialToggle->isOn();
	Track::TutorialSettingChanged(Game::TutorialOn);
	ToggleButton::PlayToggleSound(Game::TutorialOn);
}

void Modal_Settings::Event_NotificationsTogglePressed() {
	if (Notifications())
		Notifications()->ToggleLocalNotifications();
}
