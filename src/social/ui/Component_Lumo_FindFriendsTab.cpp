/*
 * Offers suggested friends in a scrolling list and looks up a single user by tag. Enabling the tab
 * requests suggestions and starts two endless routines, one for the countdown and renewal, one
 * that notices when no row is visible any more. Replies build the rows, and a separate row holds
 * the result of a search. What is visible at a time is decided in one place by a state, so the
 * methods switch the state and don't show or hide parts themselves. An accepted invitation takes a
 * suggestion out of both the rows and the list of users behind them.
 */
#include "social/ui/Component_Lumo_FindFriendsTab.h"

#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/text/ScriptLocalization.h"
#include "social/HwFriendUtils.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/Component_Lumo_FriendScrollItem.h"
#include "ui/hud/HudParts.h"
#include "ui/menus/Lists.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Ref;
using FriendScreens::Service;
using Tab = Component_Lumo_FindFriendsTab;
using State = Tab::ScrollViewState;

namespace {

constexpr int SUGGESTIONS = 5;
constexpr int LONGEST_TAG = 16;
constexpr float FIRST_ROW = 160;
constexpr float RESULT_ROW = 155;
constexpr float DEPLETION_SECONDS = 60;

// Sends a friend request, and calls back when the service has taken it.
void Invite(const Tab::User &user, engine::Callback<> invited) {
	// User and callback are captured by value because the answer may arrive after Invite has
	// returned.
	auto answered = [user, invited](std::shared_ptr<HwFriendRequestModel>) {
		AudioManager::Play(&AudioManager::SFX_Friend_AddFriend);
		invited();
		FriendScreens::SendEvent("add_friend", user);
	};
	Service()->InviteFriend(user, "INGAME", answered, HwFriendUtils::ShowGenericError);
}

} // namespace

void Tab::Awake() {
	// Hides the parts that belong to a state before the first request is made.
	SetScrollViewState(State::None);
	FriendTagInput->SetLimit(LONGEST_TAG);
}

void Tab::OnEnable() {
	FriendTagInput->SetPlaceholder(ScriptLocalization::Get("Friends/Search_Hint"));
	// Each enabling asks for the suggestions again, so the rows of an earlier visit don't linger.
	Refresh();
	StartRoutine(KeepRefreshTime());
	StartRoutine(WatchForDepletion());
}

engine::Routine Tab::KeepRefreshTime() {
	for (;;) {
		// Looked at once a second. An expired cache renews the whole list, otherwise just the
		// countdown text is written anew.
		if (Service()->IsSuggestionsCacheExpired())
			Refresh();
		else
			SetRefreshTime();
		co_await engine::Seconds{1};
	}
}

engine::Routine Tab::WatchForDepletion() {
	for (;;) {
		CheckForFindFriendListDepleted();
		co_await engine::Seconds{DEPLETION_SECONDS};
	}
}

void Tab::CheckForFindFriendListDepleted() {
	// none_of is true for an empty list, so emptiness is ruled out first. A tab without rows keeps
	// its present state.
	if (!_friendScrollItems.empty() &&
		std::ranges::none_of(_friendScrollItems, [](Row row) { return row->Object()->IsActiveSelf(); }))
		SetScrollViewState(State::ComeBackSoon);
}

void Tab::SetScrollViewState(State state) {
	// Every part is set on every call, so nothing of the former state stays visible. Rows have to
	// exist before State::Normal is set, or they miss the switch.
	for (Row row : _friendScrollItems)
		SetShown(row, state == State::Normal);
	SetShown(InvitedFriendScrollItem, state == State::InvitedFriend);
	SetShown(SuggestedFriendsLabel, state == State::Normal);
	SetShown(RefreshLabel, state == State::Normal || state == State::ComeBackSoon);
	// Belongs to every state except the suggestions, the spinner and the error included.
	SetShown(SearchResultsLabel, state != State::Normal);
	SetShown(Spinner, state == State::Spinner);
	SetShown(FriendNotFoundLabel, state == State::FriendNotFound);
	SetShown(ComebackSoonContainer, state == State::ComeBackSoon);
	SetShown(ErrorMessage, state == State::Error);
	ScrollView->ResetPosition();
}

// ---- Suggestions ----

void Tab::DestroyAllScrollItems() {
	DestroyRows(_friendScrollItems);
}

void Tab::Refresh() {
	DestroyAllScrollItems();
	SetScrollViewState(State::Spinner);
	if (User me = Service()->GetMyUserModel())
		MyTagLabel->SetText(me->Tag);
	Service()->GetFindFriendsList(SUGGESTIONS, {this, &Tab::Init}, {this, &Tab::ShowErrorMessage});
}

void Tab::Init(const std::vector<User> &users) {
	if (!FriendScrollItemPrefab)
		return;
	_potentialFriends = users;
	// Refresh has removed the rows already, but two requests can be open at once. Without this the
	// second reply would add its rows to those of the first.
	DestroyAllScrollItems();
	for (const User &user : _potentialFriends) {
		if (user->CampName.empty())
			continue;
		Row row = FriendScreens::MakeRow(FriendScrollItemPrefab, ScrollView->Object());
		// The row reports just the user, so the lambda adds the row itself, which OnAddClicked
		// needs to remove it.
		row->Init(user, Service()->HasInviteBeenSent(user), {this, &Tab::OnVisitClicked},
				  {Ref(this), [this, row](User added) { OnAddClicked(added, row); }}, {this, &Tab::OnReportClicked});
		_friendScrollItems.push_back(row);
	}
	DestroyRow(InvitedFriendScrollItem);
	// The row for a search result is made afresh with the list. The layout below then sets a state
	// in which it is hidden.
	InvitedFriendScrollItem = FriendScreens::MakeRow(FriendScrollItemPrefab, ScrollView->Object());
	FriendScreens::PlaceRow(InvitedFriendScrollItem, RESULT_ROW, 0);
	LayoutScrollItems(false);
	SetRefreshTime();
}

void Tab::LayoutScrollItems(bool tweenIntoPosition) {
	int index = 0;
	// The index counts the rows that are left: when the second of three goes, the third moves from
	// index 2 to 1 and closes the gap.
	for (Row row : _friendScrollItems)
		FriendScreens::PlaceRow(row, FIRST_ROW, index++, tweenIntoPosition);
	ShowSuggestions();
}

void Tab::ShowSuggestions() {
	// Decides by the list of users, not by the rows, so a user must be taken out of
	// _potentialFriends before this is called.
	SetScrollViewState(_potentialFriends.empty() ? State::ComeBackSoon : State::Normal);
}

void Tab::SetRefreshTime() {
	RefreshLabel->SetText(engine::Format(ScriptLocalization::Script::Friend_List_Refresh(),
										 Service()->GetFormattedFindFriendsCooldown()));
}

void Tab::OnAddClicked(User user, Row row) {
	// The row goes when the service has accepted the request, so a failed one leaves it there to
	// be tried again. With the last suggestion gone, the final step switches to
	// State::ComeBackSoon.
	Invite(user, {Ref(this), [this, user, row] {
					  RemoveItem(row);
					  RemovePotentialFriend(user);
					  ShowSuggestions();
				  }});
}

void Tab::RemoveItem(Row row) {
	// A row that is no longer in the list, after a second answer for the same user or a rebuilt
	// list, must not slide out again. The others move up when the slide has ended.
	if (std::erase(_friendScrollItems, row) > 0)
		FriendScreens::SlideOut(row, {Ref(this), [this] { LayoutScrollItems(true); }});
}

void Tab::RemovePotentialFriend(const User &user) {
	// Compared by id, since a newer reply may have replaced the user objects in the meantime.
	if (auto found = std::ranges::find(_potentialFriends, user->Id, &HwUserModel::Id); found != _potentialFriends.end())
		_potentialFriends.erase(found);
}

void Tab::OnVisitClicked(User user) {
	// One visit at a time: further taps are ignored until Visit calls back. The connection is
	// tested before the flag is set, so a failed test doesn't block later taps.
	if (_campVisitPending)
		return;
	if (!HwFriendUtils::IsConnectionActive())
		return ShowErrorMessage();
	_campVisitPending = true;
	FriendScreens::Visit(user, {Ref(this), [this] { _campVisitPending = false; }});
}

// ---- The search ----

void Tab::OnSearchFieldChanged() {
	AudioManager::Play(&AudioManager::SFX_Friend_TextEntryCharacter);
}

void Tab::OnSearchClicked() {
	std::string tag = engine::ToUpper(engine::Trim(FriendTagInput->Value()));
	// Trim deals with the ends and this with what lies between, so \" ab 12 \" is searched as
	// \"AB12\".
	std::erase_if(tag, [](char character) { return character == ' ' || character == '\n'; });
	if (tag.empty())
		return;
	SetScrollViewState(State::Spinner);
	// A failed request ends in the same place as an unknown tag, and both show that no friend was
	// found.
	Service()->GetUserByTag(tag, {this, &Tab::OnFound}, {Ref(this), [this] { OnFound(nullptr); }});
}

void Tab::OnFound(User user) {
	if (!user)
		return SetScrollViewState(State::FriendNotFound);
	if (Row row = InvitedFriendScrollItem) {
		// The player's own tag gives a row without the callbacks to visit, add or report.
		if (User me = Service()->GetMyUserModel(); me && me->Tag == user->Tag)
			row->Init(user);
		else
			row->Init(user, Service()->HasInviteBeenSent(user), {this, &Tab::OnVisitClicked},
					  {this, &Tab::OnFriendAdded}, {this, &Tab::OnReportClicked});
	}
	SetScrollViewState(State::InvitedFriend);
	AudioManager::Play(&AudioManager::SFX_Friend_SearchTriggered);
}

void Tab::OnFriendAdded(User user) {
	// The result stays visible after the invitation, and a suggestion of the same user keeps its
	// row.
	Invite(user, nullptr);
}

void Tab::OnClearClicked() {
	// Goes back to the suggestions already loaded, without a new request.
	ShowSuggestions();
	FriendTagInput->SetValue("");
	AudioManager::Play(&AudioManager::SFX_Friend_Search_X);
}

void Tab::Describe(engine::Description<Tab> &d) {
	d.Field("FriendTagInput", &Tab::FriendTagInput);
	d.Field("MyTagLabel", &Tab::MyTagLabel);
	d.Field("ScrollView", &Tab::ScrollView);
	d.Field("RefreshLabel", &Tab::RefreshLabel);
	d.Field("SuggestedFriendsLabel", &Tab::SuggestedFriendsLabel);
	d.Field("SearchResultsLabel", &Tab::SearchResultsLabel);
	d.Field("FriendNotFoundLabel", &Tab::FriendNotFoundLabel);
	d.Field("ComebackSoonContainer", &Tab::ComebackSoonContainer);
	d.Field("Spinner", &Tab::Spinner);
	d.Field("ErrorMessage", &Tab::ErrorMessage);
	// Listed although Init replaces it; the suggestion rows, the users and the visit flag are
	// run-time state and are not.
	d.Field("InvitedFriendScrollItem", &Tab::InvitedFriendScrollItem);
	d.Field("FriendScrollItemPrefab", &Tab::FriendScrollItemPrefab);
	d.Operation("OnSearchFieldChanged", &Tab::OnSearchFieldChanged);
	d.Operation("OnSearchClicked", &Tab::OnSearchClicked);
	d.Operation("OnClearClicked", &Tab::OnClearClicked);
}
REGISTER_COMPONENT(Component_Lumo_FindFriendsTab)
