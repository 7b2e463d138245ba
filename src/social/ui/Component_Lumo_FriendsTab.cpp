/*
 * Loads the NPCs and then the friend lists from the service, merges them into one sorted list and
 * builds a row for each user, whose buttons call back into the tab. Refresh starts that chain, and
 * LayoutScrollItems decides from _inEditMode which rows appear and where. A gift or a visit holds
 * a flag while it is under way, so that a second press is ignored. While the tab is enabled, a
 * routine keeps the gift count, the cooldown and the gift buttons current.
 */
#include "social/ui/Component_Lumo_FriendsTab.h"

#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "social/HwFriendUtils.h"
#include "social/HwGiftManager.h"
#include "social/ui/Component_Lumo_FriendScrollItem.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/menus/Lists.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Ref;
using FriendScreens::SendEvent;
using FriendScreens::Service;
using Tab = Component_Lumo_FriendsTab;
using namespace ScriptLocalization;

namespace {

constexpr float FIRST_ROW = 245;

// The reason goes to the log only; the player sees the generic error.
void RefuseGift(const std::string &reason) {
	engine::Log::Error(reason);
	HwFriendUtils::ShowGenericError();
}

} // namespace

void Tab::Awake() {
	RefreshIconStatus();
	GiftsLeftLabel->SetText("");
	GiftsCooldownLabel->SetText("");
	// There are no rows yet, so this mainly sets the friend count to zero before the first reply.
	LayoutScrollItems();
}

void Tab::OnEnable() {
	// OnDisable stops all routines, so the countdown has to start again each time the tab is
	// enabled.
	StartRoutine(CountGiftsDown());
}

// ---- The list ----

void Tab::Refresh() {
	ShowSpinner();
	// The two requests run one after the other: OnNPCLoaded asks for the friends, and a failure of
	// either ends in ShowErrorMessage.
	Service()->GetNPCs({this, &Tab::OnNPCLoaded}, {this, &Tab::ShowErrorMessage});
}

void Tab::OnNPCLoaded(const ISocialModuleFriendService::Friends &npcs) {
	// Kept until the second reply, which brings the friends alone.
	_npcs = npcs;
	Service()->GetFriendLists({this, &Tab::OnFriendsLoaded}, {this, &Tab::ShowErrorMessage});
}

void Tab::OnFriendsLoaded(const ISocialModuleFriendService::Friends &friends) {
	_friends.assign(_npcs.begin(), _npcs.end());
	_friends.insert(_friends.end(), friends.begin(), friends.end());
	// The strongest come first, and the stable sort keeps equals in the order they were joined. An
	// NPC with 50, a friend with 50 and a friend with 80 become the friend with 80, the NPC, then
	// the friend with 50.
	std::ranges::stable_sort(_friends, std::greater(), &HwUserModel::DragonPower);
	// Inserted after the sort, so the player stays on top whatever their power. Without a player
	// model the list holds only the others.
	if (User me = Service()->GetMyUserModel())
		_friends.insert(_friends.begin(), me);
	Spinner->SetActive(false);
	// The old rows stay up until the new list has arrived, and go before the new ones are made so
	// that rows and _friends keep matching.
	DestroyRows(_friendScrollItems);
	if (!FriendScrollItemPrefab)
		return;
	for (const User &user : _friends) {
		Row row = FriendScreens::MakeRow(FriendScrollItemPrefab, ScrollViewParent);
		row->Init(user, {this, &Tab::OnGiftClicked}, {this, &Tab::OnVisitClicked}, {this, &Tab::OnShowHideClicked},
				  {this, &Tab::OnBlockFriendClicked}, {this, &Tab::OnReportFriendClicked});
		_friendScrollItems.push_back(row);
	}
	LayoutScrollItems();
}

void Tab::ShowSpinner() {
	ErrorMessage->SetActive(false);
	Spinner->SetActive(true);
}

void Tab::ShowErrorMessage() {
	DestroyRows(_friendScrollItems);
	ErrorMessage->SetActive(true);
	Spinner->SetActive(false);
}

void Tab::LayoutScrollItems() {
	// Counts only the rows that appear, so a hidden one leaves no gap: if the second of three is
	// hidden, the third is placed at index 1.
	int shown = 0;
	for (Row row : _friendScrollItems) {
		bool appears = row->User()->ShouldAppear(_inEditMode);
		row->Object()->SetActive(appears);
		if (appears) {
			FriendScreens::PlaceRow(row, FIRST_ROW, shown++);
			row->SetShowHideUIActive(_inEditMode);
		}
	}
	// A list that has become shorter may lie outside of its window.
	ScrollView->RestrictWithinBounds(true);
	// The cast leaves out entries that are not friends, and blocked friends don't count either, so
	// the number can be lower than that of the rows.
	auto counts = [](const User &user) {
		auto *asFriend = dynamic_cast<HwUserModel::Friend *>(user.get());
		return asFriend && !asFriend->IsBlocked;
	};
	FriendCountLabel->SetText(engine::Format(Script::Friend_Count(), std::ranges::count_if(_friends, counts)));
}

// ---- Edit mode ----

void Tab::RefreshIconStatus() {
	GiftContainer->SetActive(!_inEditMode);
	LowerPanel->SetActive(!_inEditMode);
	EditLabel->SetActive(_inEditMode);
	SaveButton->SetActive(_inEditMode);
}

void Tab::OnEditClicked() {
	// Flipped first, because the layout, the sound and the icons below all read the new value.
	// Entering the mode only lays out the rows at hand, while leaving it loads the list anew.
	_inEditMode = !_inEditMode;
	AudioManager::Play(_inEditMode ? &AudioManager::SFX_Friend_List_EditOn : &AudioManager::SFX_Friend_List_EditOff);
	if (_inEditMode)
		LayoutScrollItems();
	else
		Refresh();
	RefreshIconStatus();
}

// Nothing is collected for sending here: the show and block handlers pass their changes on
// themselves.
void Tab::OnSaveClicked() {
	OnEditClicked();
	AudioManager::Play(&AudioManager::SFX_Friend_ListEditSave);
	Refresh();
}

void Tab::TurnEditModeOff() {
	// OnEditClicked is a toggle, so without this test a call outside of edit mode would turn the
	// mode on.
	if (_inEditMode)
		OnEditClicked();
}

void Tab::OnShowHideClicked(User user, bool isHidden) {
	auto asFriend = std::dynamic_pointer_cast<HwUserModel::Friend>(user);
	if (!asFriend)
		return;
	// The model changes at once, while the event waits for the service to succeed. The callback
	// holds copies of the user and the flag and doesn't need the tab.
	asFriend->IsHidden = isHidden;
	Service()->SetUserShowHideStatus(
		user, isHidden, [=] { SendEvent(isHidden ? "hide_friend" : "show_friend", user); },
		HwFriendUtils::ShowGenericError);
}

void Tab::OnBlockFriendClicked(User user, bool isBlocked) {
	auto asFriend = std::dynamic_pointer_cast<HwUserModel::Friend>(user);
	if (!asFriend)
		return;
	// Holds the friend's model and not the tab, because a popup may keep the action for later.
	engine::Callback<> unblock = [asFriend] {
		asFriend->IsBlocked = false;
		Service()->UnblockPlayer(
			asFriend, [asFriend] { SendEvent("unblock_friend", asFriend); }, HwFriendUtils::ShowGenericError);
	};
	engine::Callback<> action = isBlocked ? HwFriendUtils::GetDefaultBlockAction(user) : unblock;
	// With reporting enabled the action is handed to the popup; otherwise it runs right here.
	if (BrightmarrowAppConfig::FRIEND_REPORTING_ENABLED())
		PopupManager::Show(std::make_shared<ModalBlockUnBlockDefinition>(isBlocked, user, action),
						   PopupAdditionMode::STACK);
	else
		action();
}

// ---- Gifts and visits ----

engine::Routine Tab::CountGiftsDown() {
	// The loop has no end of its own and relies on StopAllRoutines in OnDisable. The first pass
	// comes before the first wait, so the labels are filled without a second's delay.
	for (;;) {
		RefreshGiftsLeftLabel();
		co_await engine::Seconds{1};
	}
}

void Tab::RefreshGiftsLeftLabel() {
	GiftsLeftLabel->SetText(engine::ToText(Service()->GetNumberOfGiftsLeftToSend()));
	GiftsCooldownLabel->SetText(Service()->IsGiftingInCooldown() ? Service()->GetFormattedGiftCooldown() : "");
	// The rows are brought up to date along with the labels, since what they offer can change as
	// the cooldown runs out.
	for (Row row : _friendScrollItems)
		row->UpdateGiftButtonState();
}

void Tab::OnGiftClicked(User user, Row row) {
	// Set from the request until its answer, so only one gift is on its way at a time. Both sent
	// and OnGiftFailed must clear it, or no more gifts could be sent.
	if (_isSendingGift)
		return;
	if (Service()->GetNumberOfGiftsLeftToSend() < 1)
		return RefuseGift("No gifts left to send!");
	if (Service()->HasUserBeenSentGift(user))
		return RefuseGift("Already sent a gift to this user!");
	_isSendingGift = true;
	// The tab may be gone when the answer comes, but the event is still sent. The row is tested on
	// its own, because a reload can destroy it while the tab lives on.
	auto sent = [tab = Ref(this), user, row] {
		SendEvent("send_gift", user);
		if (!tab)
			return;
		tab->_isSendingGift = false;
		tab->RefreshGiftsLeftLabel();
		if (row)
			row->ShowGiftSentFX();
	};
	Service()->SendGiftToUser(user, HwGiftModel(user->Id, HwGiftManager::GetRandomGift().rewardId), sent,
							  {this, &Tab::OnGiftFailed});
	AudioManager::Play(&AudioManager::SFX_Friend_SendGift);
}

void Tab::OnGiftFailed(int code) {
	// Cleared before the cases part, so that the player can try again after any failure. A full
	// inbox gets its own message; other codes are logged and shown as the generic error.
	_isSendingGift = false;
	if (GiftErrorCode(code) == GiftErrorCode::RecipientInboxFull)
		FriendScreens::Tell(Dialogs::Friend_Cant_Send_Gift_Title(), Dialogs::Friend_Cant_Send_Gift_Desc());
	else
		RefuseGift("Failed to send gift, result=" + engine::ToText(GiftErrorCode(code)));
}

void Tab::OnVisitClicked(User user) {
	if (_campVisitPending)
		return;
	// Tested before the flag is set, so a refused visit doesn't block the next press.
	if (!HwFriendUtils::IsConnectionActive())
		return HwFriendUtils::ShowGenericError();
	_campVisitPending = true;
	FriendScreens::Visit(user, {Ref(this), [this] { _campVisitPending = false; }});
}

void Tab::Describe(engine::Description<Tab> &d) {
	d.Field("ScrollViewParent", &Tab::ScrollViewParent);
	d.Field("FriendCountLabel", &Tab::FriendCountLabel);
	d.Field("GiftsLeftLabel", &Tab::GiftsLeftLabel);
	d.Field("GiftsCooldownLabel", &Tab::GiftsCooldownLabel);
	d.Field("ScrollView", &Tab::ScrollView);
	d.Field("GiftContainer", &Tab::GiftContainer);
	d.Field("EditLabel", &Tab::EditLabel);
	d.Field("LowerPanel", &Tab::LowerPanel);
	d.Field("SaveButton", &Tab::SaveButton);
	d.Field("FriendScrollItemPrefab", &Tab::FriendScrollItemPrefab);
	d.Field("Spinner", &Tab::Spinner);
	d.Field("ErrorMessage", &Tab::ErrorMessage);
	// The row handlers are not listed here, as OnFriendsLoaded hands them to each row directly.
	d.Operation("OnEditClicked", &Tab::OnEditClicked);
	d.Operation("OnSaveClicked", &Tab::OnSaveClicked);
	d.Operation("TurnEditModeOff", &Tab::TurnEditModeOff);
}
REGISTER_COMPONENT(Component_Lumo_FriendsTab)
