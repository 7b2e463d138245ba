#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <string>

// The player's id at the parent firm.
class IRUVService : public virtual IService {
public:
	virtual void GetRUV(engine::Callback<const std::string &> success, engine::Callback<> fail) = 0;
};
