#pragma once

#include "engine/core/Component.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/FriendScreens.h"

#include <set>

class Component_Lumo_FriendRequestCountPip;
class HwGiftRequestModel;
namespace engine {
class Button;
class Label;
class ScrollView;
class Widget;
} // namespace engine

// The hub's second tab: the gifts and friend requests that wait for the player. A claimed gift drops into the camp as
// an orb.
class Component_Lumo_InboxTab : public engine::Component {
public:
	using Row = FriendScreens::Row;
	using User = FriendScreens::User;
	using Gift = std::shared_ptr<HwGiftModel>;
	using GiftRequest = std::shared_ptr<HwGiftRequestModel>;
	using FriendRequest = std::shared_ptr<HwFriendRequestModel>;

	// It hears of the orb that a claim has dropped, or of none.
	void SetGiftCollectedCallback(engine::Callback<engine::Ref<DrawnObject>> callback);
	void OnResponse(const ISocialModuleFriendService::Requests &requests);

	void OnAcceptGiftClicked(Gift gift, Row row);
	void OnGiftDeclined(Gift gift, Row row);
	void OnGiftRequestBlockOrReportClicked(GiftRequest request, Row row);
	void OnCollectAllClicked();
	void OnFriendAccepted(FriendRequest request, Row row);
	void OnFriendDeclined(FriendRequest request, Row row);
	void OnFriendBlocked(FriendRequest request, Row row);
	void OnFriendRequestBlockOrReportClicked(FriendRequest request, Row row);
	void OnFriendReportClicked(User user) { FriendScreens::Report(user); }

	static bool HasEverReceivedGift();
	static void SetEverReceivedGift();

	static void Describe(engine::Description<Component_Lumo_InboxTab> &d);

private:
	using Keys = ISocialModuleFriendService::Keys;

	void OnEnable() override;
	void OnDisable() override { StopAllRoutines(); }
	void Update() override;

	engine::Routine KeepFresh();
	void ShowSpinner();
	void ShowErrorMessage();
	void AddRow(const std::shared_ptr<HwBaseRequestModel> &request);
	void RemoveItem(Row row);
	// Removes the rows of these gifts, whichever reply has made them.
	void RemoveGifts(const Keys &keys);
	void LayoutScrollItems(bool tweenIntoPosition);
	void UpdatePips();
	// The gifts can be claimed again.
	void OnClaimFailed(const Keys &keys);
	void DeclineGift(const std::string &key, User sender);
	void AnswerRequest(FriendRequest request, Row row, int response, const std::string &event, bool blocks);

	engine::Ref<engine::SceneObject> Spinner;
	engine::Ref<engine::SceneObject> NoNewMessagesContainer;
	engine::Ref<engine::SceneObject> ErrorMessage;
	engine::Ref<engine::ScrollView> ScrollView;
	// Spans all rows, for the scroll view can't measure those that are hidden.
	engine::Ref<engine::Widget> Extent;
	engine::Ref<engine::Template> InboxScrollItemPrefab;
	engine::Ref<engine::Button> CollectAllButton;
	std::vector<engine::Ref<Component_Lumo_FriendRequestCountPip>> Pips;
	engine::Ref<engine::Label> GiftLeft;

	std::vector<Row> _inboxScrollItems;
	engine::Callback<engine::Ref<DrawnObject>> _onGiftCollectedCallback;
	// The keys of the gifts whose claim was sent and has not failed.
	std::set<std::string> _processedGifts;
	// This waits for a frame of the tab, for a hidden list can't be measured.
	bool m_scrollsToTop = false;
};
