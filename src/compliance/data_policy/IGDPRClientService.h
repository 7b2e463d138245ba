#pragma once

#include "engine/text/EnumNames.h"
#include "framework/IService.h"

// The player's answer to the use of their data.
enum class ConsentStatus { NO_RESPONSE, ACCEPT, DENY };
ENUM_NAMES(ConsentStatus, NO_RESPONSE, ACCEPT, DENY)

// What the player allows to be done with their data.
class IGDPRClientService : public virtual IService {
public:
	// Opens the privacy menu. It answers false when the menu can't open.
	virtual bool ShowPrivacyPolicySettings() = 0;
	virtual void OverrideRollbackTimeScaleValue(float value) = 0;
	virtual ConsentStatus GetConsentStatus() = 0;
	virtual bool IsEEAUser() = 0;
};
