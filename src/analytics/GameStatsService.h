#pragma once

#include "analytics/IGameStatsService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// Takes values; nobody follows them yet.
class GameStatsService final : public AbstractService, public IGameStatsService {
public:
	void TrackStat(const std::string &, engine::Callback<const std::string &, const std::any &>) override {
		NotBuilt("analytics");
	}
	void Update(const std::string &, const std::any &) override { NotBuilt("analytics"); }
	void Increment(const std::string &, int) override { NotBuilt("analytics"); }
	void Awake() override { NotBuilt("analytics"); }
	void Start() override { NotBuilt("analytics"); }
	void Destroy() override { NotBuilt("analytics"); }
};
