#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <string>

// The player's id at the parent firm.
class IRUVService : public virtual IService {
public:
	// Calls one of the two: at once when the id is known, else when the id mapping has answered or failed to.
	virtual void GetRUV(engine::Callback<const std::string &> success, engine::Callback<> fail) = 0;
};
