/*
 * Drives one list row that can stand for a friend, a search result, the player, a received gift or
 * a friend request. An Init overload picks the mode: it stores the user, the callbacks for that
 * mode and any request, then ShowGroups reveals the matching parts. Presses are handed to those
 * callbacks along with the stored data, so the owning tab does the real work. What the row can do
 * is read from the dynamic type of _user, so SetUserInfo has to run before anything that depends
 * on it.
 */
#include "social/ui/Component_Lumo_FriendScrollItem.h"

#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/log/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/SceneAttachment.h"
#include "social/HwRequestModels.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/Component_Lumo_CampProfilePic.h"
#include "social/ui/FriendScreens.h"
#include "ui/motion/RenderQueues.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"

#include <algorithm>

using engine::Ref;
using FriendScreens::Service;
using Item = Component_Lumo_FriendScrollItem;
using namespace ScriptLocalization;

namespace {

// The name of a player whose picture comes from the web.
constexpr engine::Color WEB_NAME_COLOR{0, 0, 1, 1};
constexpr float GIFT_FX_SECONDS = 2;
constexpr float SENT_TEXT_RISE = 0.2f;

// Gives null both for no user and for a user of another kind, such as the player, so callers need
// only one test.
HwUserModel::Friend *AsFriend(const Item::SharedUser &user) {
	return dynamic_cast<HwUserModel::Friend *>(user.get());
}

void ShowToggle(Ref<engine::UISprite> sprite, const char *spriteName, Ref<engine::Label> label,
				const std::string &text) {
	sprite->SetSpriteName(spriteName);
	// The button holds a normal sprite of its own, so it gets the same name to keep both in
	// agreement.
	sprite->Get<engine::Button>()->SetNormalSprite(spriteName);
	label->SetText(text);
}

engine::Routine ShowNextFrame(Ref<engine::SceneObject> group) {
	co_await engine::NextFrame{};
	// The row may have been destroyed during the wait.
	if (group)
		group->SetActive(true);
}

} // namespace

// ---- The five modes ----

void Item::Init(SharedUser user, engine::Callback<SharedUser, Row> onSendGift, OnUser onVisit, OnToggle onShowHide,
				OnToggle onBlock, OnUser onReport) {
	// The friend list's mode, also used for the player's own entry. The user comes first because
	// the three updates below read _user.
	SetUserInfo(user);
	UpdateShowHideButtonState();
	UpdateBlockButtonState();
	UpdateGiftButtonState();
	// Built-in friends cannot be sent gifts.
	GiftButtonContainer->SetActive(!IsBuiltInFriend());
	_onSendGiftClicked = onSendGift;
	_onVisitClicked = onVisit;
	_onShowHideStatusChanged = onShowHide;
	_onBlockFriendClicked = onBlock;
	_onReportFriendClicked = onReport;
	// A null entry matches no group, so the profile part appears only for the player. The gift and
	// visit buttons stay hidden here until SetShowHideUIActive or EnableGiftVisitContainer shows
	// them.
	ShowGroups({PlayerStatsContainer, IsOwnProfile() ? PlayerProfileContainer : nullptr});
	if (IsOwnProfile())
		TintAsOwn();
}

// The mode for a player who may be befriended. If the user turns out to be a friend already, the
// whole add part is left out, whatever hasFriendRequestBeenSent says.
void Item::Init(SharedUser user, bool hasFriendRequestBeenSent, OnUser onVisit, OnUser onAdd, OnUser onReport) {
	SetUserInfo(user);
	_onVisitClicked = onVisit;
	_onAddFriendClicked = onAdd;
	_onReportFriendClicked = onReport;
	FriendAddedGraphic->SetActive(hasFriendRequestBeenSent);
	AddButton->SetActive(!hasFriendRequestBeenSent);
	ShowGroups({PlayerStatsContainer, AsFriend(user) ? nullptr : AddFriendContainer});
}

// Shows the player's own stats and sets no callbacks.
void Item::Init(SharedUser user) {
	SetUserInfo(user);
	TintAsOwn();
	ShowGroups({PlayerStatsContainer});
}

void Item::Init(GiftRequest giftRequest, SharedGift gift, OnGift onCollect, OnGift onDecline,
				engine::Callback<GiftRequest, Row> onBlockOrReport) {
	// The sender inside the request becomes the row's user. The gift and its request are kept
	// separately, because collecting and declining need the gift while reporting needs the
	// request.
	SetUserInfo(giftRequest->From);
	_gift = gift;
	_giftRequest = giftRequest;
	_onCollectGiftClicked = onCollect;
	_onGiftDeclined = onDecline;
	_onBlockOrReportGiftRequestClicked = onBlockOrReport;
	ShowGroups({InboxGiftContainer});
}

// The user is passed beside the request and only fills the row; the answers send back the request.
void Item::Init(SharedUser user, FriendRequest friendRequest, OnRequest onAccept, OnRequest onDecline,
				OnRequest onBlock, OnRequest onBlockOrReport) {
	SetUserInfo(user);
	_friendRequestModel = friendRequest;
	_onAcceptRequestClicked = onAccept;
	_onDeclineRequestClicked = onDecline;
	_onBlockRequestClicked = onBlock;
	_onBlockOrReportFriendRequestClicked = onBlockOrReport;
	ShowGroups({InboxFriendContainer});
}

// Sets every one of the seven groups, so none stays visible from an earlier mode.
void Item::ShowGroups(std::initializer_list<Part> shown) {
	for (Part group : {PlayerStatsContainer, GiftVisitFriendContainer, ShowHideFriendContainer, AddFriendContainer,
					   InboxGiftContainer, InboxFriendContainer, PlayerProfileContainer})
		group->SetActive(std::ranges::count(shown, group) > 0);
	// Reporting is offered only for a friend who is neither built in nor already blocked. This
	// reads _user and the blocked flag as they are now and does not follow later changes by
	// itself.
	for (Part button : ReportButtons)
		button->SetActive(BrightmarrowAppConfig::FRIEND_REPORTING_ENABLED() && AsFriend(_user) && !IsBuiltInFriend() &&
						  !IsFriendBlocked());
}

void Item::TintAsOwn() {
	Get<engine::UISprite>()->SetSpriteName("YourProfileTint");
}

// ---- The user ----

bool Item::IsOwnProfile() const {
	// The player's own model has its own type, so no ids are compared. A null user counts as not
	// the player.
	return dynamic_cast<HwUserModel::Player *>(_user.get()) != nullptr;
}

bool Item::IsBuiltInFriend() const {
	return AsFriend(_user) && AsFriend(_user)->ProfileType == HwUserModel::Friend::BUILT_IN;
}

bool Item::IsFriendBlocked() const {
	return AsFriend(_user) && AsFriend(_user)->IsBlocked;
}

// Writes to the shared model, so everyone holding the same user sees the change. For a user who is
// not a friend it does nothing.
void Item::SetIsFriendBlocked(bool isBlocked) {
	if (AsFriend(_user))
		AsFriend(_user)->IsBlocked = isBlocked;
}

void Item::SetUserInfo(SharedUser user) {
	_user = user;
	// _user is already null at this point, and the labels and the picture keep what they showed
	// before.
	if (!user) {
		engine::Log::Error("[Nakama] Scroll item set user info to null");
		return;
	}
	// A name may hold brackets.
	PlayerName->SetUsesMarks(false);
	PlayerName->SetText(user->Name);
	DragonPower->SetText(engine::ToText(user->DragonPower, "N0"));
	StarCount->SetText(engine::ToText(user->StarCount));
	ProfilePic->Init(user->ProfilePicUrl);
	// Done before the frame is tested below, so a built-in friend's name keeps its normal colour.
	if (IsBuiltInFriend())
		ProfilePic->FbFrame->SetActive(false);
	if (ProfilePic->FbFrame->IsActiveSelf())
		PlayerName->SetColor(WEB_NAME_COLOR);
}

// ---- The looks of the buttons ----

void Item::UpdateShowHideButtonState() {
	// The button names what a press will do, not the present state: a hidden friend gets a green
	// button that says show.
	ShowToggle(ShowHideButtonSprite, _isFriendHidden ? "SimpleButtonGreen" : "SimpleButtonRed", ShowHideLabel,
			   _isFriendHidden ? Script::Friend_Show() : Script::Friend_Hide());
}

void Item::UpdateBlockButtonState() {
	ShowToggle(BlockButtonSprite, IsFriendBlocked() ? "SimpleButtonGreen" : "SimpleButtonOrange", BlockLabel,
			   IsFriendBlocked() ? Dialogs::Friend_Unblock_Button() : Dialogs::Friend_Block_Button());
}

// Exactly one of the three containers is shown. A gift already sent wins over the count, so with
// none left a friend who got one shows as sent and the others as disabled.
void Item::UpdateGiftButtonState() {
	bool sent = Service()->HasUserBeenSentGift(_user);
	bool available = !sent && _user && Service()->GetNumberOfGiftsLeftToSend() > 0;
	GiftAvailableContainer->SetActive(available);
	GiftSentContainer->SetActive(sent);
	GiftDisabledContainer->SetActive(!sent && !available);
	GiftingButton->SetEnabled(available);
}

// Swaps the gift and visit buttons for the hide and block buttons, or back. The player's own row
// has neither set and is left alone.
void Item::SetShowHideUIActive(bool isActive) {
	if (IsOwnProfile())
		return;
	EnableGiftVisitContainer(!isActive);
	ShowHideFriendContainer->SetActive(isActive);
	// Each switch starts from not hidden, so the label is refreshed right after.
	_isFriendHidden = false;
	UpdateShowHideButtonState();
	UpdateBlockButtonState();
}

// A pending show is stopped first. Otherwise turning the group on and off within a frame would let
// the older routine show it after all.
void Item::EnableGiftVisitContainer(bool enable) {
	m_showingGiftVisit.Stop();
	GiftVisitFriendContainer->SetActive(false);
	// The routine is attached through SceneAttachment and not started on this row, which is why
	// ShowNextFrame checks that the group still exists.
	if (enable)
		m_showingGiftVisit = SceneAttachment::AttachCoroutine(ShowNextFrame(GiftVisitFriendContainer));
}

void Item::ShowGiftSentFX() {
	// In a hidden row the effect would wait, and play when it no longer means anything.
	if (!Object()->IsActive())
		return;
	// The effect is a child of the row, so it moves along when the list scrolls, but it is placed
	// over the sent mark.
	Ref<engine::SceneObject> effect = engine::Instantiate(GiftFX, Object());
	effect->SetPosition(GiftSentContainer->Position());
	// Ordered relative to the gift icon, so that the effect is drawn in front of it.
	effect->Add<Component_RenderQueueModifier>()->Init(GiftingIcon, RenderQueueModifierID::FRONT);
	engine::Destroy(effect, GIFT_FX_SECONDS);
	// The text is attached only if FinishCreation returns one.
	if (FloatingText::Text text = FloatingText::FinishCreation(
			FloatingText::CreateTextObject(InfoTextColorID::Green), Dialogs::Friend_Sent_Button(), TextTypeID::Text,
			TextEffectContainer->Position(), SENT_TEXT_RISE, 0, 0, 1, false))
		text->OverUI(GiftingIcon)->Reparent(TextEffectContainer);
}

// ---- Presses ----

void Item::OnSendGiftClicked() {
	// The visible sent mark serves as the record of a gift already given, so UpdateGiftButtonState
	// must keep it current. The row does not change its own look here.
	if (Service()->GetNumberOfGiftsLeftToSend() > 0 && !GiftSentContainer->IsActiveSelf())
		_onSendGiftClicked(_user, this);
}

void Item::OnVisitClicked() {
	_onVisitClicked(_user);
}

// The row switches to added at once, before the callback runs and without waiting for an answer.
void Item::OnAddFriendClicked() {
	FriendAddedGraphic->SetActive(true);
	AddButton->SetActive(false);
	_onAddFriendClicked(_user);
}

// A forced collection does the same work but stays silent.
void Item::OnCollectGiftClicked(bool forceCollect) {
	_onCollectGiftClicked(_gift, this);
	if (!forceCollect)
		AudioManager::Play(&AudioManager::SFX_Friend_CollectGift);
}

// After the callback nothing of the row is read, here and in the three handlers below. Keep it so,
// because the callback is handed the row and is free to remove it.
void Item::OnGiftDeclined() {
	_onGiftDeclined(_gift, this);
	AudioManager::Play(&AudioManager::SFX_Friend_ShowHideFriend);
}

void Item::OnAcceptFriendClicked() {
	_onAcceptRequestClicked(_friendRequestModel, this);
	AudioManager::Play(&AudioManager::SFX_Friend_AcceptFriend);
}

void Item::OnDeclineFriendClicked() {
	_onDeclineRequestClicked(_friendRequestModel, this);
	AudioManager::Play(&AudioManager::SFX_Friend_ShowHideFriend);
}

void Item::OnBlockFriendClicked() {
	_onBlockRequestClicked(_friendRequestModel, this);
	AudioManager::Play(&AudioManager::SFX_Friend_ShowHideFriend);
}

// The wanted state is worked out before anything changes, since IsFriendBlocked would give the
// opposite answer after the update.
void Item::OnToggleBlockFriendClicked() {
	bool block = !IsFriendBlocked();
	// With reporting the tab asks the player first.
	if (!BrightmarrowAppConfig::FRIEND_REPORTING_ENABLED()) {
		// The model changes before the callback here. With reporting enabled this is skipped, and
		// the callback receives only the wish.
		SetIsFriendBlocked(block);
		UpdateBlockButtonState();
	}
	_onBlockFriendClicked(_user, block);
	AudioManager::Play(&AudioManager::SFX_Friend_ShowHideFriend);
}

// One handler serves the report buttons of all modes. Rows that cannot be reported return before
// the sound.
void Item::OnReportClicked() {
	if (!BrightmarrowAppConfig::FRIEND_REPORTING_ENABLED() || IsBuiltInFriend() || IsOwnProfile())
		return;
	// The mode shows in what Init stored: list rows have a report callback, friend requests have
	// their own callback and a request, and a gift row has neither and falls through to the last
	// case.
	if (_onReportFriendClicked && _user)
		_onReportFriendClicked(_user);
	else if (_onBlockOrReportFriendRequestClicked && _friendRequestModel)
		_onBlockOrReportFriendRequestClicked(_friendRequestModel, this);
	else if (_giftRequest)
		_onBlockOrReportGiftRequestClicked(_giftRequest, this);
	AudioManager::Play(&AudioManager::SFX_Friend_ShowHideFriend);
}

void Item::Describe(engine::Description<Item> &d) {
	d.Field("PlayerName", &Item::PlayerName);
	d.Field("DragonPower", &Item::DragonPower);
	d.Field("StarCount", &Item::StarCount);
	d.Field("ProfilePic", &Item::ProfilePic);
	d.Field("ShowHideLabel", &Item::ShowHideLabel);
	d.Field("ShowHideButtonSprite", &Item::ShowHideButtonSprite);
	d.Field("BlockLabel", &Item::BlockLabel);
	d.Field("BlockButtonSprite", &Item::BlockButtonSprite);
	d.Field("GiftButtonContainer", &Item::GiftButtonContainer);
	d.Field("GiftAvailableContainer", &Item::GiftAvailableContainer);
	d.Field("GiftSentContainer", &Item::GiftSentContainer);
	d.Field("GiftDisabledContainer", &Item::GiftDisabledContainer);
	d.Field("PlayerStatsContainer", &Item::PlayerStatsContainer);
	d.Field("GiftVisitFriendContainer", &Item::GiftVisitFriendContainer);
	d.Field("ShowHideFriendContainer", &Item::ShowHideFriendContainer);
	d.Field("AddFriendContainer", &Item::AddFriendContainer);
	d.Field("InboxGiftContainer", &Item::InboxGiftContainer);
	d.Field("InboxFriendContainer", &Item::InboxFriendContainer);
	d.Field("PlayerProfileContainer", &Item::PlayerProfileContainer);
	d.Field("FriendAddedGraphic", &Item::FriendAddedGraphic);
	d.Field("AddButton", &Item::AddButton);
	d.Field("ReportButtons", &Item::ReportButtons);
	d.Field("GiftingButton", &Item::GiftingButton);
	d.Field("GiftingIcon", &Item::GiftingIcon);
	d.Field("GiftFX", &Item::GiftFX);
	d.Field("TextEffectContainer", &Item::TextEffectContainer);
	d.Operation("OnSendGiftClicked", &Item::OnSendGiftClicked);
	d.Operation("OnVisitClicked", &Item::OnVisitClicked);
	d.Operation("OnAddFriendClicked", &Item::OnAddFriendClicked);
	d.Operation("OnCollectGiftClicked", &Item::OnCollectGiftClicked);
	d.Operation("OnGiftDeclined", &Item::OnGiftDeclined);
	d.Operation("OnAcceptFriendClicked", &Item::OnAcceptFriendClicked);
	d.Operation("OnDeclineFriendClicked", &Item::OnDeclineFriendClicked);
	d.Operation("OnBlockFriendClicked", &Item::OnBlockFriendClicked);
	d.Operation("OnToggleBlockFriendClicked", &Item::OnToggleBlockFriendClicked);
	d.Operation("OnReportClicked", &Item::OnReportClicked);
	d.Operation("OnToggleShowHideClicked", &Item::OnToggleShowHideClicked);
	d.Operation("OnProfileClicked", &Item::OnProfileClicked);
	d.Operation("ToggleReportButton", &Item::ToggleReportButton);
}
REGISTER_COMPONENT(Component_Lumo_FriendScrollItem)
