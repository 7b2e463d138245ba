/*
 * Hooks three handlers into the help desk as the component awakes, and turns the reported number
 * of unread messages into an event for the subscribers. The end of a session asks for a new count,
 * since the player may have read messages in it.
 */
#include "ads_crm/crm/HwHelpshiftDelegate.h"

#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "framework/HwServices.h"
#include "framework/IPushNotification.h"
#include "platform/HelpDesk.h"

void HwHelpshiftDelegate::Awake() {
	HelpDesk::Start({.conversationStarted = {this, &HwHelpshiftDelegate::newConversationStarted},
					 .unreadMessagesCounted = {this, &HwHelpshiftDelegate::didReceiveUnreadMessagesCount},
					 .sessionEnded = {this, &HwHelpshiftDelegate::helpshiftSessionEnded}});
}

// The answer may come as a push message.
void HwHelpshiftDelegate::newConversationStarted(const std::string &) {
	HwServices::GetPushNotification()->Register();
}

void HwHelpshiftDelegate::didReceiveUnreadMessagesCount(const std::string &count) {
	// The -1 keeps a count that can't be read apart from a true 0.
	onNotificationCountChanged.Fire(engine::ParseInt(count).value_or(-1));
}

void HwHelpshiftDelegate::helpshiftSessionEnded() {
	engine::Log::Info("The help desk's session has ended.");
	HelpDesk::RequestUnreadMessagesCount();
}

// A template has nothing to set in it.
void HwHelpshiftDelegate::Describe(engine::Description<HwHelpshiftDelegate> &) {}
REGISTER_COMPONENT(HwHelpshiftDelegate)
