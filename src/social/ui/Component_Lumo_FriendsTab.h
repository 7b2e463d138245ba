#pragma once

#include "engine/core/Component.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/FriendScreens.h"

namespace engine {
class Label;
class ScrollView;
} // namespace engine

// The hub's first tab: the player and their friends by dragon power, with a gift and a visit for each. In its edit mode
// friends are blocked and unblocked.
class Component_Lumo_FriendsTab : public engine::Component {
public:
	using Row = FriendScreens::Row;
	using User = FriendScreens::User;

	void Refresh();
	bool IsInEditMode() const { return _inEditMode; }
	void OnEditClicked();
	void OnSaveClicked();
	void TurnEditModeOff();

	void OnGiftClicked(User user, Row row);
	void OnVisitClicked(User user);
	void OnShowHideClicked(User user, bool isHidden);
	void OnBlockFriendClicked(User user, bool isBlocked);
	void OnReportFriendClicked(User user) { FriendScreens::Report(user); }

	static void Describe(engine::Description<Component_Lumo_FriendsTab> &d);

private:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override { StopAllRoutines(); }

	void OnNPCLoaded(const ISocialModuleFriendService::Friends &npcs);
	void OnFriendsLoaded(const ISocialModuleFriendService::Friends &friends);
	void ShowSpinner();
	void ShowErrorMessage();
	void LayoutScrollItems();
	void RefreshIconStatus();
	engine::Routine CountGiftsDown();
	void RefreshGiftsLeftLabel();
	void OnGiftFailed(int code);

	engine::Ref<engine::SceneObject> ScrollViewParent;
	engine::Ref<engine::Label> FriendCountLabel;
	engine::Ref<engine::Label> GiftsLeftLabel;
	engine::Ref<engine::Label> GiftsCooldownLabel;
	engine::Ref<engine::ScrollView> ScrollView;
	engine::Ref<engine::SceneObject> GiftContainer;
	engine::Ref<engine::SceneObject> EditLabel;
	engine::Ref<engine::SceneObject> LowerPanel;
	engine::Ref<engine::SceneObject> SaveButton;
	engine::Ref<engine::Template> FriendScrollItemPrefab;
	engine::Ref<engine::SceneObject> Spinner;
	engine::Ref<engine::SceneObject> ErrorMessage;

	// One for each of _friends, in their order.
	std::vector<Row> _friendScrollItems;
	bool _inEditMode = false;
	// The player, and then the friends by their power.
	std::vector<User> _friends;
	ISocialModuleFriendService::Friends _npcs;
	bool _campVisitPending = false;
	bool _isSendingGift = false;
};
