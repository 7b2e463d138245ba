#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

// Codes and gifts that the makers have for the player.
class ICRMService : public virtual IService {
public:
	virtual void RedeemGift(engine::Callback<> onSuccess, engine::Callback<> onError) = 0;
};
