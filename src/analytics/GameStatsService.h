#pragma once

#include "analytics/IGameStatsService.h"
#include "framework/AbstractService.h"

// Takes values; nobody follows them yet.
class GameStatsService final : public AbstractService, public IGameStatsService {
public:
	void TrackStat(const std::string &, engine::Callback<const std::string &, const std::any &>) override {}
	void Update(const std::string &, const std::any &) override {}
	void Increment(const std::string &, int) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
