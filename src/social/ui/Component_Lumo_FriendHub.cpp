/*
 * Runs the friends dialog from opening to closing. Each opening goes through InitFromDefinition,
 * which picks the offline or the online half and, when online, brings the tabs up to date. Tab
 * clicks pass through Select, the one place that changes _tabIndex, and that value outlives a
 * closing because the dialog is kept. Invitations leave either through the device's share function
 * or through Facebook. Only the first kind is reported to the friend service, after a wait, and
 * refreshes the dragon's panel.
 */
#include "social/ui/Component_Lumo_FriendHub.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "play_events/HwAnalyticsHelper.h"
#include "social/HwFriendUtils.h"
#include "social/HwNativeShare.h"
#include "social/IFacebook.h"
#include "social/ui/Component_Lumo_FindFriendsTab.h"
#include "social/ui/Component_Lumo_FriendsTab.h"
#include "social/ui/Component_Lumo_InboxTab.h"
#include "social/ui/Component_Lumo_SocialDragonProgress.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"
#include "world/camera/CameraManager.h"

using engine::Ref;
using FriendScreens::Service;
using Hub = Component_Lumo_FriendHub;

namespace {

// Nobody learns whether an invitation was really sent. It counts when the hub has stayed open this long after it.
constexpr float INVITE_SECONDS = 5;

} // namespace

// Asks anew on each call and keeps no result. Being signed in is not enough, since the user model
// must be there as well.
bool Hub::IsOnline() {
	return HwFriendUtils::IsConnectionActive() && Service()->IsAuthenticated() && Service()->GetMyUserModel();
}

// The definition is not used, so what an opening shows depends only on the connection and on the
// tab left open last time.
void Hub::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	// The dialog may be opened many times, so GetOrAdd reuses the component of an earlier opening.
	// The callback ends edit mode when the back button closes the hub, as OnCloseClicked does for
	// the close button.
	Object()->GetOrAdd<Component_Lumo_CloseWithBackButton>()->HideCallback = {
		FriendsTab, &Component_Lumo_FriendsTab::TurnEditModeOff};
	CopiedNote->HideImmediate();
	bool online = IsOnline();
	OfflineMode->SetActive(!online);
	OnlineMode->SetActive(online);
	if (!online) {
		// Sign-in is started without a callback, so this opening stays in offline mode and the
		// next one asks IsOnline again.
		if (!Service()->IsAuthenticated())
			Service()->Authenticate(nullptr);
		return;
	}
	// On the first online opening _tabIndex is None, so the click handler selects the tab and
	// loads it. When Friends is already selected that handler would return at once, so the tab is
	// refreshed directly.
	if (_tabIndex != Tab::Friends)
		OnFriendsTabClicked();
	else
		FriendsTab->Refresh();
	FindFriendsTab->Refresh();
}

// The dragon's panel is filled in the first frame that shows it. That is a later opening when the first was offline.
void Hub::Update() {
	// While OnlineMode is inactive the exchange is not reached, so an offline opening does not use
	// up the single fill.
	if (OnlineMode->IsActiveSelf() && !std::exchange(m_hasBeenOnline, true) && IsOnline())
		UpdateSocialInvitesUI();
}

void Hub::UpdateSocialInvitesUI() {
	SocialDragonProgress->UpdateUI();
}

void Hub::OnCloseClicked() {
	Get<Component_Lumo_UITransition>()->HideWithParams(false);
	FriendsTab->TurnEditModeOff();
	AudioManager::PlayDialogClosedSound();
}

// A null object only closes the hub. Otherwise the camera follows the collected gift, which the
// open dialog would cover.
void Hub::OnInboxTabGiftCollected(Ref<DrawnObject> giftObj) {
	OnCloseClicked();
	if (CameraManager::Instance && giftObj)
		CameraManager::Instance->SetFollowTarget(giftObj, true);
}

// ---- Tabs ----

void Hub::Select(Tab tab) {
	// Does not test for the current tab and loads nothing; both are left to the click handlers.
	// The page sound is also heard at the first online opening, which comes through here too.
	SetShown(FriendsTab, tab == Tab::Friends);
	SetShown(InboxTab, tab == Tab::Inbox);
	SetShown(FindFriendsTab, tab == Tab::FindFriends);
	FriendTabSelected->SetActive(tab == Tab::Friends);
	InboxTabSelected->SetActive(tab == Tab::Inbox);
	FindFriendsSelected->SetActive(tab == Tab::FindFriends);
	LowerPanelContainer->SetActive(tab == Tab::Friends);
	AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
	_tabIndex = tab;
}

void Hub::OnFriendsTabClicked() {
	// A click on the open tab must not load the list again or play the sound.
	if (_tabIndex == Tab::Friends)
		return;
	FriendsTab->TurnEditModeOff();
	Select(Tab::Friends);
	// Comes after Select, so the tab is already shown when it starts loading.
	FriendsTab->Refresh();
}

void Hub::OnInboxTabClicked() {
	if (_tabIndex == Tab::Inbox)
		return;
	Select(Tab::Inbox);
	// Set at each switch to the inbox, so that a collected gift closes this hub and moves the
	// camera.
	InboxTab->SetGiftCollectedCallback({this, &Hub::OnInboxTabGiftCollected});
}

void Hub::OnFindFriendsTabClicked() {
	if (_tabIndex != Tab::FindFriends)
		Select(Tab::FindFriends);
}

// ---- Invitations ----

void Hub::OnSendInviteClicked() {
	AudioManager::Play(&AudioManager::SFX_Friend_TapInvite);
	// The player may have been signed out since the hub was opened.
	std::shared_ptr<HwUserModel> me = Service()->GetMyUserModel();
	// Without a user model there is no tag to put into the text, so nothing is shared and no count
	// is started.
	if (!me)
		return HwFriendUtils::ShowGenericError();
	HwNativeShare::Share(engine::Format(ScriptLocalization::Script::Friend_Email_Body(), me->Tag,
										BrightmarrowAppConfig::FRIENDS_INVITE_URL()));
	// The text only goes to the clipboard, which nobody would notice.
	CopiedNote->Show(false);
	StartRoutine(CountInvite());
}

// Each press starts its own routine, so two presses within five seconds are both reported.
engine::Routine Hub::CountInvite() {
	co_await engine::Seconds{INVITE_SECONDS};
	HwAnalyticsHelper::SendFriendInviteEvent("native_message", {});
	// The panel is updated once right after the report and again if the service answers that the
	// invitation counted.
	Service()->SocialInviteSent({Ref(this), [this](bool counted) {
									 if (counted)
										 UpdateSocialInvitesUI();
								 }});
	UpdateSocialInvitesUI();
}

void Hub::OnFacebookClicked() {
	AudioManager::Play(&AudioManager::SFX_Friend_TapInvite);
	// Here the analytics event waits for the adapter's callback and carries the ids it hands over,
	// so no timed guess is needed.
	auto sent = [](const std::vector<std::string> &ids) { HwAnalyticsHelper::SendFriendInviteEvent("facebook", ids); };
	HwServices::GetFacebookAdapter()->SendAppRequest(ScriptLocalization::Script::Friend_Email_Subject(), {}, "", {}, {},
													 sent, nullptr);
}

void Hub::OnFacebookInfoClicked() {
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(ScriptLocalization::Get("Dialogs/Facebook_Info_Title"),
															  ScriptLocalization::Get("Dialogs/Facebook_Info_Desc")),
		PopupAdditionMode::STACK);
}

void Hub::Describe(engine::Description<Hub> &d) {
	d.Field("SocialDragonProgress", &Hub::SocialDragonProgress);
	d.Field("OfflineMode", &Hub::OfflineMode);
	d.Field("OnlineMode", &Hub::OnlineMode);
	d.Field("FriendTabSelected", &Hub::FriendTabSelected);
	d.Field("InboxTabSelected", &Hub::InboxTabSelected);
	d.Field("FindFriendsSelected", &Hub::FindFriendsSelected);
	d.Field("FriendsTab", &Hub::FriendsTab);
	d.Field("InboxTab", &Hub::InboxTab);
	d.Field("FindFriendsTab", &Hub::FindFriendsTab);
	d.Field("LowerPanelContainer", &Hub::LowerPanelContainer);
	d.Field("CopiedNote", &Hub::CopiedNote);
	// OnInboxTabGiftCollected is not listed among the operations, because the inbox tab reaches it
	// through the callback set in OnInboxTabClicked.
	d.Operation("UpdateSocialInvitesUI", &Hub::UpdateSocialInvitesUI);
	d.Operation("OnFriendsTabClicked", &Hub::OnFriendsTabClicked);
	d.Operation("OnInboxTabClicked", &Hub::OnInboxTabClicked);
	d.Operation("OnFindFriendsTabClicked", &Hub::OnFindFriendsTabClicked);
	d.Operation("OnSendInviteClicked", &Hub::OnSendInviteClicked);
	d.Operation("OnFacebookClicked", &Hub::OnFacebookClicked);
	d.Operation("OnFacebookInfoClicked", &Hub::OnFacebookInfoClicked);
	d.Operation("OnCloseClicked", &Hub::OnCloseClicked);
}
REGISTER_COMPONENT(Component_Lumo_FriendHub)
