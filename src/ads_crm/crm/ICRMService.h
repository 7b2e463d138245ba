#pragma once

#include "engine/core/Callback.h"
#include "engine/text/Json.h"
#include "framework/IService.h"

#include <string>

// Codes, gifts and attributes that the makers have for the player. A request calls at most one of its callbacks, and
// needs both: without the first it fails at once, and without the second it throws an HwException.
class ICRMService : public virtual IService {
public:
	virtual void RedeemPromoCode(const std::string &code, engine::Callback<> onSuccess, engine::Callback<> onError) = 0;
	virtual void RedeemGift(engine::Callback<> onSuccess, engine::Callback<> onError) = 0;
	// The attributes come as a JSON object, with their values as the server has sent them.
	virtual void GetServerUserAttributes(engine::Callback<const engine::Json &> onSuccess,
										 engine::Callback<> onError) = 0;
	// The switch says whether requests for offers carry those attributes. The service itself never reads it.
	virtual void SetUserAttributesEnabled(bool enabled) = 0;
	virtual bool IsUserAttributesEnabled() = 0;
};
