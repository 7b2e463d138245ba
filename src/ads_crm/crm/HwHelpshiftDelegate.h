#pragma once

#include "engine/core/Callback.h"
#include "foundation/Singleton.h"

// Hears from the help desk, and passes the number of unread messages on. It sits on the game's own object, for the help
// desk's window stays when the scene changes.
class HwHelpshiftDelegate : public Singleton<HwHelpshiftDelegate> {
public:
	void SubscribeToNotificationCountChange(engine::Callback<int> callback) {
		onNotificationCountChanged.Add(std::move(callback));
	}
	void UnsubscribeToNotificationCountChange(const engine::Callback<int> &callback) {
		onNotificationCountChanged.Remove(callback);
	}

	void newConversationStarted(const std::string &message);
	// Subscribers get -1 for a text that is no number.
	void didReceiveUnreadMessagesCount(const std::string &count);
	void helpshiftSessionEnded();

	static void Describe(engine::Description<HwHelpshiftDelegate> &d);

	engine::Event<int> onNotificationCountChanged;

private:
	void Awake() override;
};
