#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <string>
#include <vector>

// Knows the segments that the makers have put the player in. The teaser goes by them.
class ICRMUserSegmentationService : public virtual IService {
public:
	virtual void FetchUserSegments(engine::Callback<> onSuccess, engine::Callback<> onError) = 0;
	virtual std::vector<std::string> GetUserSegments() = 0;
};
