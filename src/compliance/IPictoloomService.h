#pragma once

#include "compliance/UserStateData.h"
#include "framework/IService.h"

// What moderation says of the player.
class IPictoloomService : public virtual IService {
public:
	virtual UserStateData GetUserState() = 0;
};
