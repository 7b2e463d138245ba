#pragma once

#include "engine/core/Component.h"
#include "social/ui/FriendScreens.h"

namespace engine {
class Label;
class ScrollView;
class TextInput;
} // namespace engine

// The hub's third tab: the player's own tag, a search for another player's, and up to five players to befriend.
class Component_Lumo_FindFriendsTab : public engine::Component {
public:
	using Row = FriendScreens::Row;
	using User = FriendScreens::User;

	enum class ScrollViewState { None, Normal, Spinner, FriendNotFound, InvitedFriend, ComeBackSoon, Error };

	// Asks for the suggestions anew.
	void Refresh();
	void Init(const std::vector<User> &users);

	void OnSearchFieldChanged();
	void OnSearchClicked();
	void OnClearClicked();

	static void Describe(engine::Description<Component_Lumo_FindFriendsTab> &d);

private:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override { StopAllRoutines(); }

	engine::Routine KeepRefreshTime();
	engine::Routine WatchForDepletion();
	void CheckForFindFriendListDepleted();
	void SetScrollViewState(ScrollViewState state);
	// Shows the suggestions, or the notice that there are no more.
	void ShowSuggestions();
	void ShowErrorMessage() { SetScrollViewState(ScrollViewState::Error); }
	void LayoutScrollItems(bool tweenIntoPosition);
	void SetRefreshTime();
	void DestroyAllScrollItems();
	void RemoveItem(Row row);
	void RemovePotentialFriend(const User &user);

	void OnFound(User user);
	void OnAddClicked(User user, Row row);
	void OnFriendAdded(User user);
	void OnVisitClicked(User user);
	void OnReportClicked(User user) { FriendScreens::Report(user); }

	engine::Ref<engine::TextInput> FriendTagInput;
	engine::Ref<engine::Label> MyTagLabel;
	engine::Ref<engine::ScrollView> ScrollView;
	engine::Ref<engine::Label> RefreshLabel;
	engine::Ref<engine::SceneObject> SuggestedFriendsLabel;
	engine::Ref<engine::SceneObject> SearchResultsLabel;
	engine::Ref<engine::SceneObject> FriendNotFoundLabel;
	engine::Ref<engine::SceneObject> ComebackSoonContainer;
	engine::Ref<engine::SceneObject> Spinner;
	engine::Ref<engine::SceneObject> ErrorMessage;
	// The row of the search's result.
	Row InvitedFriendScrollItem;
	engine::Ref<engine::Template> FriendScrollItemPrefab;

	std::vector<Row> _friendScrollItems;
	bool _campVisitPending = false;
	// The last suggestions, less those who were added since. One whose camp has no name has no row.
	std::vector<User> _potentialFriends;
};
