#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <string>

// Knows the player's id at the parent firm, the RUV.
class IRUVService : public virtual IService {
public:
	// Calls one of the two callbacks: at once when the id is known, else when the id mapping has answered or failed to.
	virtual void GetRUV(engine::Callback<const std::string &> success, engine::Callback<> fail) = 0;
};
