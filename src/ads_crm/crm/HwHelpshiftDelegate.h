#pragma once

#include "engine/core/Callback.h"
#include "foundation/Singleton.h"

// Hears from the help desk, and passes the number of unread messages on.
class HwHelpshiftDelegate : public Singleton<HwHelpshiftDelegate> {
public:
	void SubscribeToNotificationCountChange(engine::Callback<int> callback) {
		onNotificationCountChanged.Add(std::move(callback));
	}
	void UnsubscribeToNotificationCountChange(const engine::Callback<int> &callback) {
		onNotificationCountChanged.Remove(callback);
	}

	static void Describe(engine::Description<HwHelpshiftDelegate> &d);

	engine::Event<int> onNotificationCountChanged;
};
