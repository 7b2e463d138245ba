#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

#include <initializer_list>
#include <memory>
#include <vector>

class Component_Lumo_CampProfilePic;
class HwFriendRequestModel;
class HwGiftRequestModel;
class HwUserModel;
struct HwGiftModel;
namespace engine {
class Button;
class Label;
class Template;
class UISprite;
} // namespace engine

// One row in any list of the friend hub. It shows a user and the buttons of its mode, and hands each press on to the
// tab that made it.
class Component_Lumo_FriendScrollItem : public engine::Component {
public:
	using Row = engine::Ref<Component_Lumo_FriendScrollItem>;
	using SharedUser = std::shared_ptr<HwUserModel>;
	using SharedGift = std::shared_ptr<HwGiftModel>;
	using GiftRequest = std::shared_ptr<HwGiftRequestModel>;
	using FriendRequest = std::shared_ptr<HwFriendRequestModel>;
	using OnUser = engine::Callback<SharedUser>;
	using OnToggle = engine::Callback<SharedUser, bool>;
	using OnGift = engine::Callback<SharedGift, Row>;
	using OnRequest = engine::Callback<FriendRequest, Row>;

	// A friend, or the player at the head of the friends.
	void Init(SharedUser user, engine::Callback<SharedUser, Row> onSendGift, OnUser onVisit, OnToggle onShowHide,
			  OnToggle onBlock, OnUser onReport);
	// Somebody who was suggested or found.
	void Init(SharedUser user, bool hasFriendRequestBeenSent, OnUser onVisit, OnUser onAdd, OnUser onReport);
	// The player, found by their own tag.
	void Init(SharedUser user);
	// A gift in the inbox.
	void Init(GiftRequest giftRequest, SharedGift gift, OnGift onCollect, OnGift onDecline,
			  engine::Callback<GiftRequest, Row> onBlockOrReport);
	// A friend request in the inbox.
	void Init(SharedUser user, FriendRequest friendRequest, OnRequest onAccept, OnRequest onDecline, OnRequest onBlock,
			  OnRequest onBlockOrReport);

	const SharedUser &User() const { return _user; }
	const SharedGift &Gift() const { return _gift; }
	bool IsGift() const { return _gift != nullptr; }
	bool IsOwnProfile() const;
	// Only a friend can be blocked.
	bool IsFriendBlocked() const;
	void SetIsFriendBlocked(bool isBlocked);

	void SetUserInfo(SharedUser user);
	void UpdateShowHideButtonState();
	void UpdateBlockButtonState();
	void UpdateGiftButtonState();
	// In edit mode a friend's toggles take the place of the gift and visit buttons.
	void SetShowHideUIActive(bool isActive);
	// The group is hidden at once either way, and comes back a frame later.
	void EnableGiftVisitContainer(bool enable);
	void ShowGiftSentFX();

	void OnSendGiftClicked();
	void OnVisitClicked();
	void OnAddFriendClicked();
	void OnCollectGiftClicked(bool forceCollect);
	void OnGiftDeclined();
	void OnAcceptFriendClicked();
	void OnDeclineFriendClicked();
	void OnBlockFriendClicked();
	void OnToggleBlockFriendClicked();
	void OnReportClicked();
	// Hiding friends, their profiles and a report button that folds away are not part of this edition.
	void OnToggleShowHideClicked() {}
	void OnProfileClicked() {}
	void ToggleReportButton(bool) {}

	static void Describe(engine::Description<Component_Lumo_FriendScrollItem> &d);

private:
	using Part = engine::Ref<engine::SceneObject>;

	bool IsBuiltInFriend() const;
	// Shows these of the groups that the modes switch, and hides the others.
	void ShowGroups(std::initializer_list<Part> shown);
	void TintAsOwn();

	engine::Ref<engine::Label> PlayerName;
	engine::Ref<engine::Label> DragonPower;
	engine::Ref<engine::Label> StarCount;
	engine::Ref<Component_Lumo_CampProfilePic> ProfilePic;
	engine::Ref<engine::Label> ShowHideLabel;
	engine::Ref<engine::UISprite> ShowHideButtonSprite;
	engine::Ref<engine::Label> BlockLabel;
	engine::Ref<engine::UISprite> BlockButtonSprite;
	Part GiftButtonContainer;
	Part GiftAvailableContainer;
	Part GiftSentContainer;
	Part GiftDisabledContainer;
	Part PlayerStatsContainer;
	Part GiftVisitFriendContainer;
	Part ShowHideFriendContainer;
	Part AddFriendContainer;
	Part InboxGiftContainer;
	Part InboxFriendContainer;
	Part PlayerProfileContainer;
	Part FriendAddedGraphic;
	Part AddButton;
	// They show only for those who can be reported.
	std::vector<Part> ReportButtons;
	engine::Ref<engine::Button> GiftingButton;
	engine::Ref<engine::UISprite> GiftingIcon;
	engine::Ref<engine::Template> GiftFX;
	Part TextEffectContainer;

	SharedUser _user;
	SharedGift _gift;
	GiftRequest _giftRequest;
	FriendRequest _friendRequestModel;
	engine::Callback<SharedUser, Row> _onSendGiftClicked;
	OnGift _onCollectGiftClicked;
	OnGift _onGiftDeclined;
	engine::Callback<GiftRequest, Row> _onBlockOrReportGiftRequestClicked;
	OnUser _onVisitClicked;
	OnUser _onAddFriendClicked;
	OnRequest _onAcceptRequestClicked;
	OnRequest _onDeclineRequestClicked;
	OnRequest _onBlockRequestClicked;
	OnRequest _onBlockOrReportFriendRequestClicked;
	OnToggle _onShowHideStatusChanged;
	OnToggle _onBlockFriendClicked;
	OnUser _onReportFriendClicked;
	bool _isFriendHidden = false;
	engine::RoutineHandle m_showingGiftVisit;
};
