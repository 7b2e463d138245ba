/*
 * Accepts the request to save a push contact and drops it, keeping no state.
 */
#pragma once

#include "ads_crm/IMessagingService.h"
#include "framework/AbstractService.h"

// Tells nobody yet.
class MessagingService final : public AbstractService, public IMessagingService {
public:
	void SavePushNotificationContact() override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
