#pragma once

#include "ads_crm/crm/IMessagingService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// Tells nobody yet.
class MessagingService final : public AbstractService, public IMessagingService {
public:
	void SavePushNotificationContact() override { NotBuilt("offers"); }
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }
};
