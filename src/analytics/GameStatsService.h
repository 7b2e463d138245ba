#pragma once

#include "analytics/IGameStatsService.h"
#include "framework/AbstractService.h"

#include <map>
#include <vector>

// Keeps named values for as long as the game runs, and tells their subscribers of every change.
class GameStatsService final : public AbstractService, public IGameStatsService {
public:
	using Subscriber = engine::Callback<const std::string &, const std::any &>;

	// Who subscribes twice is called twice. Who subscribes during a change hears of the next one.
	void TrackStat(const std::string &key, Subscriber callback) override;
	void Update(const std::string &key, const std::any &value) override;
	// Throws when the key holds something other than an int.
	void Increment(const std::string &key, int amount) override;
	// The service holds nothing to set up or to free.
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

private:
	std::map<std::string, std::any> m_statMap;
	std::map<std::string, std::vector<Subscriber>> m_callbackMap;
};
