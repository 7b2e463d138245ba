#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

class Component_Lumo_FindFriendsTab;
class Component_Lumo_FriendsTab;
class Component_Lumo_InboxTab;
class Component_Lumo_SocialDragonProgress;
class Component_Lumo_UITransition;
class DrawnObject;

// The one dialog about friends. It decides whether it can work online, switches between its three tabs, which load
// what they show themselves, and sends invitations. Once made, it is kept as long as its scene.
class Component_Lumo_FriendHub : public engine::Component, public IModalDialog {
public:
	static constexpr const char *TEMPLATE = "FriendHub";

	static bool IsOnline();
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void UpdateSocialInvitesUI();

	void OnFriendsTabClicked();
	void OnInboxTabClicked();
	void OnFindFriendsTabClicked();
	void OnSendInviteClicked();
	void OnFacebookClicked();
	void OnFacebookInfoClicked();
	void OnCloseClicked();
	void OnInboxTabGiftCollected(engine::Ref<DrawnObject> giftObj);

	static void Describe(engine::Description<Component_Lumo_FriendHub> &d);

private:
	enum class Tab { None = -1, Friends, Inbox, FindFriends };

	void Update() override;
	void Select(Tab tab);
	engine::Routine CountInvite();

	engine::Ref<Component_Lumo_SocialDragonProgress> SocialDragonProgress;
	engine::Ref<engine::SceneObject> OfflineMode;
	engine::Ref<engine::SceneObject> OnlineMode;
	engine::Ref<engine::SceneObject> FriendTabSelected;
	engine::Ref<engine::SceneObject> InboxTabSelected;
	engine::Ref<engine::SceneObject> FindFriendsSelected;
	engine::Ref<Component_Lumo_FriendsTab> FriendsTab;
	engine::Ref<Component_Lumo_InboxTab> InboxTab;
	engine::Ref<Component_Lumo_FindFriendsTab> FindFriendsTab;
	engine::Ref<engine::SceneObject> LowerPanelContainer;
	engine::Ref<Component_Lumo_UITransition> CopiedNote;
	Tab _tabIndex = Tab::None;
	bool m_hasBeenOnline = false;
};
