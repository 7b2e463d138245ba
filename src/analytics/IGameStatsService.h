#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <any>
#include <string>

// Keeps values of play by name. A feature that wants to follow one subscribes to it.
class IGameStatsService : public virtual IService {
public:
	virtual void TrackStat(const std::string &key,
						   engine::Callback<const std::string &, const std::any &> callback) = 0;
	virtual void Update(const std::string &key, const std::any &value) = 0;
	virtual void Increment(const std::string &key, int amount) = 0;
};
