/*
 * Polls the service for waiting gifts and friend requests, shows them as rows and sends the
 * player's answers back. A reply rebuilds the rows only when its length differs from the list, and
 * Update then shows just those on the screen. Claims go through _processedGifts, which keeps one
 * gift from being claimed twice, and a successful claim drops an orb even if the tab has gone.
 * Rows leave through RemoveItem, which slides them out and then closes the gap.
 */
#include "social/ui/Component_Lumo_InboxTab.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/Camera.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UIRoot.h"
#include "engine/widgets/lists/ScrollView.h"
#include "social/HwFriendUtils.h"
#include "social/HwGiftManager.h"
#include "social/HwRequestModels.h"
#include "social/gamebackend/QDSocialRecords.h"
#include "social/ui/Component_Lumo_FriendRequestCountPip.h"
#include "social/ui/Component_Lumo_FriendScrollItem.h"
#include "social/ui/Component_Lumo_SocialDragonProgress.h"
#include "ui/menus/Lists.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using FriendScreens::SendEvent;
using FriendScreens::Service;
using namespace QDSocialGBSModuleConsts;
using Tab = Component_Lumo_InboxTab;

namespace {

// Kept in the preferences, so another name here would make every player count as one who has never
// received a gift.
constexpr const char *GIFT_EVER_KEY = "QD_FRIEND_GIFT_EVER";
// This takes the place of the first gift that a player claims.
constexpr const char *FIRST_GIFT = Component_Lumo_SocialDragonProgress::REWARD;
constexpr float FIRST_ROW = 245;
constexpr float REFRESH_SECONDS = 60;

} // namespace

bool Tab::HasEverReceivedGift() {
	return engine::Preferences::Has(GIFT_EVER_KEY);
}

void Tab::SetEverReceivedGift() {
	// Only the presence of the key matters, as HasEverReceivedGift never reads the value.
	engine::Preferences::SetInt(GIFT_EVER_KEY, 1);
	engine::Preferences::Save();
}

void Tab::SetGiftCollectedCallback(engine::Callback<Ref<DrawnObject>> callback) {
	_onGiftCollectedCallback = std::move(callback);
}

// ---- The list ----

void Tab::OnEnable() {
	StartRoutine(KeepFresh());
}

engine::Routine Tab::KeepFresh() {
	for (;;) {
		// Asks at once and then every 60 seconds, counted from the request and not from its reply.
		// OnDisable ends the loop.
		ShowSpinner();
		Service()->GetRequestsList({this, &Tab::OnResponse}, {this, &Tab::ShowErrorMessage});
		co_await engine::Seconds{REFRESH_SECONDS};
	}
}

void Tab::ShowSpinner() {
	ErrorMessage->SetActive(false);
	Spinner->SetActive(true);
}

void Tab::ShowErrorMessage() {
	ErrorMessage->SetActive(true);
	Spinner->SetActive(false);
	// A failed request says nothing about whether the inbox is empty, so that message must not
	// stay up. The rows already loaded are kept.
	NoNewMessagesContainer->SetActive(false);
}

void Tab::OnResponse(const ISocialModuleFriendService::Requests &requests) {
	ErrorMessage->SetActive(false);
	Spinner->SetActive(false);
	// An inbox that was empty and stays so is not laid out below.
	NoNewMessagesContainer->SetActive(_inboxScrollItems.empty());
	// RemoveItem takes the row out of the list at once, so the front moves on and the loop ends.
	// The sizes are then both zero and the method returns below, leaving the rows to slide out
	// instead of being destroyed.
	while (requests.empty() && !_inboxScrollItems.empty())
		RemoveItem(_inboxScrollItems.front());
	// A reply that is as long as the list counts as the same list.
	if (requests.size() == _inboxScrollItems.size())
		return;
	// Reached only when the lengths differ: three requests against two rows rebuild all three.
	DestroyRows(_inboxScrollItems);
	for (const auto &request : requests)
		AddRow(request);
	LayoutScrollItems(false);
	UpdatePips();
}

void Tab::AddRow(const std::shared_ptr<HwBaseRequestModel> &request) {
	Row row = FriendScreens::MakeRow(InboxScrollItemPrefab, ScrollView->Object());
	// Starts hidden; Update shows it once it is found to lie on the screen.
	row->Object()->SetActive(false);
	_inboxScrollItems.push_back(row);
	if (auto gift = std::dynamic_pointer_cast<HwGiftRequestModel>(request)) {
		std::string giver = gift->From && !gift->From->Name.empty() ? gift->From->Name : "??";
		// The request key goes into the gift model, because claims and RemoveGifts find the gift
		// by it.
		row->Init(gift, std::make_shared<HwGiftModel>(giver, gift->GiftID, gift->RequestKey),
				  {this, &Tab::OnAcceptGiftClicked}, {this, &Tab::OnGiftDeclined},
				  {this, &Tab::OnGiftRequestBlockOrReportClicked});
	} else if (auto wish = std::dynamic_pointer_cast<HwFriendRequestModel>(request)) {
		row->Init(wish->From, wish, {this, &Tab::OnFriendAccepted}, {this, &Tab::OnFriendDeclined},
				  {this, &Tab::OnFriendBlocked}, {this, &Tab::OnFriendRequestBlockOrReportClicked});
	}
}

void Tab::LayoutScrollItems(bool tweenIntoPosition) {
	int rows = 0, gifts = 0;
	for (Row row : _inboxScrollItems) {
		FriendScreens::PlaceRow(row, FIRST_ROW, rows++, tweenIntoPosition);
		// The bool adds one for a gift and zero for a friend request. Three gifts and two requests
		// give an extent of five rows and the label "3/10".
		gifts += row->IsGift();
	}
	// An empty list still gets the height of one row.
	Extent->SetHeight(FriendScreens::ROW_STEP * float(std::max(rows, 1)));
	m_scrollsToTop = true;
	NoNewMessagesContainer->SetActive(rows == 0);
	CollectAllButton->SetEnabled(gifts > 0);
	GiftLeft->SetText(engine::Format("{0}/10", gifts));
}

// Only the rows that lie on the screen are shown.
void Tab::Update() {
	// The flag is read and cleared in one step, so a layout scrolls to the top once and the player
	// can scroll freely afterwards.
	if (std::exchange(m_scrollsToTop, false))
		ScrollView->ResetPosition();
	if (_inboxScrollItems.empty())
		return;
	float halfScreen = engine::UIRoot::Current()->Camera_()->orthographicSize;
	// The row's position is measured from the middle of the screen: with a half height of 320, a
	// row at -300 is shown and one at -330 is not.
	for (Row row : _inboxScrollItems)
		row->Object()->SetActive(std::abs(row->Object()->Position().y) < halfScreen);
}

void Tab::RemoveItem(Row row) {
	// Erasing finds nothing if the row has already left, so a second call for it does nothing. The
	// row leaves the list before it slides, and the others move up only when the slide has ended.
	if (std::erase(_inboxScrollItems, row) > 0)
		FriendScreens::SlideOut(row, {Ref(this), [this] { LayoutScrollItems(true); }});
}

void Tab::RemoveGifts(const Keys &keys) {
	// Walks over a copy, since RemoveItem erases from the list itself. Matching by key also finds
	// the row that a reload has made for the same gift.
	for (Row row : std::vector(_inboxScrollItems))
		if (row->IsGift() && std::ranges::count(keys, row->Gift()->GiftRequestKey) > 0)
			RemoveItem(row);
}

void Tab::UpdatePips() {
	for (Ref<Component_Lumo_FriendRequestCountPip> pip : Pips)
		pip->UpdateUI();
}

// ---- Gifts ----

// The server has let go of a gift when it answers, so the answer needs neither the row nor the tab to hand it over.
void Tab::OnAcceptGiftClicked(Gift gift, Row row) {
	// Comes before the key is recorded, so a press without a connection doesn't use up the gift.
	if (!HwFriendUtils::IsConnectionActive())
		return HwFriendUtils::ShowGenericError();
	std::string key = gift->GiftRequestKey;
	// The insert fails if the key is already there, which drops a second press while the claim
	// runs. After a success the key stays, so a gift that an older reply still lists isn't claimed
	// again.
	if (!_processedGifts.insert(key).second)
		return;
	auto claimed = [tab = Ref(this), gift, sender = row->User()](const Keys &applied) {
		// No key was applied, so there is no orb and no event.
		if (applied.empty())
			return;
		SendEvent("accept_gift", sender);
		// Read before SetEverReceivedGift changes the answer; it picks the orb and then decides
		// whether the mark must be set.
		bool isFirst = !HasEverReceivedGift();
		Ref<DrawnObject> orb = FriendScreens::Receive({isFirst ? FIRST_GIFT : gift->GiftId});
		if (isFirst)
			SetEverReceivedGift();
		if (!tab)
			return;
		tab->RemoveGifts({gift->GiftRequestKey});
		tab->UpdatePips();
		tab->_onGiftCollectedCallback(orb);
	};
	Service()->RespondGiftRequest(key, GiftRequestStatus::CONSUMED, claimed,
								  {Ref(this), [this, key] { OnClaimFailed({key}); }});
}

void Tab::OnCollectAllClicked() {
	if (_inboxScrollItems.empty())
		return;
	if (!HwFriendUtils::IsConnectionActive())
		return HwFriendUtils::ShowGenericError();
	// The gift's kind is swapped before the kinds are gathered below, so the orb is made from the
	// new one. IsGift is needed because a friend request has no gift model.
	if (Row top = _inboxScrollItems.front(); !HasEverReceivedGift() && top->IsGift()) {
		top->Gift()->GiftId = FIRST_GIFT;
		SetEverReceivedGift();
	}
	Keys keys, kinds;
	std::vector<User> senders;
	// The three lists stay parallel, one entry for each gift. If a, b and c wait and a was already
	// pressed, only b and c are gathered. A friend request fails the first test and never reaches
	// Gift().
	for (Row row : _inboxScrollItems)
		if (row->IsGift() && _processedGifts.insert(row->Gift()->GiftRequestKey).second) {
			keys.push_back(row->Gift()->GiftRequestKey);
			kinds.push_back(row->Gift()->GiftId);
			senders.push_back(row->User());
		}
	if (keys.empty())
		return;
	// Holds copies of all it needs, so neither rows nor tab must outlive the request. One orb
	// carries the whole batch, while each sender gets an event.
	auto claimed = [tab = Ref(this), keys, kinds, senders](const Keys &) {
		Ref<DrawnObject> orb = FriendScreens::Receive(kinds);
		for (const User &sender : senders)
			SendEvent("accept_gift", sender);
		if (!tab)
			return;
		tab->RemoveGifts(keys);
		AudioManager::Play(&AudioManager::SFX_Friend_CollectGift);
		tab->_onGiftCollectedCallback(orb);
		tab->UpdatePips();
	};
	Service()->RespondGiftRequestBulk(keys, GiftRequestStatus::CONSUMED, claimed,
									  {Ref(this), [this, keys] { OnClaimFailed(keys); }});
}

void Tab::OnClaimFailed(const Keys &keys) {
	HwFriendUtils::ShowGenericError();
	// Without this, both ways of claiming would go on skipping these gifts as if their claim were
	// still running.
	for (const std::string &key : keys)
		_processedGifts.erase(key);
}

void Tab::OnGiftDeclined(Gift gift, Row row) {
	DeclineGift(gift->GiftRequestKey, row->User());
}

void Tab::DeclineGift(const std::string &key, User sender) {
	// Works by key and sender and not by row, because the block popup also declines a gift and has
	// no row to give. The row goes only when the service has answered.
	auto declined = [this, key, sender](const Keys &) {
		SendEvent("reject_gift", sender);
		RemoveGifts({key});
		UpdatePips();
	};
	Service()->RespondGiftRequest(key, GiftRequestStatus::REJECTED, {Ref(this), declined},
								  HwFriendUtils::ShowGenericError);
}

void Tab::OnGiftRequestBlockOrReportClicked(GiftRequest request, Row) {
	auto block = [this, request] {
		DeclineGift(request->RequestKey, request->From);
		// Takes the row away without waiting for the answer to the decline; when that comes, its
		// own RemoveGifts finds nothing left.
		RemoveGifts({request->RequestKey});
		Service()->BlockPlayer(request->From, nullptr, nullptr);
		// Marks the model at hand as well, if the sender is a friend.
		if (auto asFriend = std::dynamic_pointer_cast<HwUserModel::Friend>(request->From))
			asFriend->IsBlocked = true;
		UpdatePips();
	};
	HwFriendUtils::ShowBlockOrReportUserPopup(request->From, {Ref(this), block});
}

// ---- Friend requests ----

void Tab::AnswerRequest(FriendRequest request, Row row, int response, const std::string &event, bool blocks) {
	// The event and the block don't depend on the tab, so they come before the test for it. If a
	// reload has replaced the row meanwhile, RemoveItem doesn't find it and does nothing.
	auto answered = [tab = Ref(this), request, row, event, blocks](const std::string &) {
		SendEvent(event, request->From);
		if (blocks)
			Service()->BlockPlayer(request->From, nullptr, nullptr);
		if (!tab)
			return;
		tab->RemoveItem(row);
		tab->UpdatePips();
	};
	Service()->RespondFriendRequest(request, response, answered, HwFriendUtils::ShowGenericError);
}

void Tab::OnFriendAccepted(FriendRequest request, Row row) {
	AnswerRequest(request, row, FriendRequestResponseType::ACCEPT, "accept_invitation", false);
}

void Tab::OnFriendDeclined(FriendRequest request, Row row) {
	AnswerRequest(request, row, FriendRequestResponseType::REJECT, "reject_invitation", false);
}

void Tab::OnFriendBlocked(FriendRequest request, Row row) {
	// To the service a block is a rejection, followed by BlockPlayer once that has been accepted;
	// only the event name tells it from a plain decline.
	AnswerRequest(request, row, FriendRequestResponseType::REJECT, "block_invitation", true);
}

void Tab::OnFriendRequestBlockOrReportClicked(FriendRequest request, Row row) {
	// The popup's action takes the same path as the row's own block button.
	HwFriendUtils::ShowBlockOrReportUserPopup(request->From,
											  {Ref(this), [this, request, row] { OnFriendBlocked(request, row); }});
}

void Tab::Describe(engine::Description<Tab> &d) {
	d.Field("Spinner", &Tab::Spinner);
	d.Field("NoNewMessagesContainer", &Tab::NoNewMessagesContainer);
	d.Field("ErrorMessage", &Tab::ErrorMessage);
	d.Field("ScrollView", &Tab::ScrollView);
	d.Field("Extent", &Tab::Extent);
	d.Field("InboxScrollItemPrefab", &Tab::InboxScrollItemPrefab);
	d.Field("CollectAllButton", &Tab::CollectAllButton);
	d.Field("Pips", &Tab::Pips);
	d.Field("GiftLeft", &Tab::GiftLeft);
	d.Operation("OnCollectAllClicked", &Tab::OnCollectAllClicked);
}
REGISTER_COMPONENT(Component_Lumo_InboxTab)
