#pragma once

// What the local services and the analytics have heard of the game.

#include "engine/files/Files.h"
#include "platform/local/LoopbackServer.h"
#include "support/Journey.h"
#include "support/services/Spy.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <filesystem>

namespace Heard {

using Texts = std::vector<std::string>;

// Runs frames until no request is under way, nor one that follows from an answer.
inline void Settle() {
	for (int quiet = 0; quiet < 2; quiet = engine::Web::Running() ? 0 : quiet + 1) {
		while (engine::Web::Running())
			engine::Web::Poll(20);
		Journey::Run(Journey::FRAME);
	}
}

inline std::vector<LoopbackServer::Request> At(std::string_view path) {
	Settle();
	std::vector<LoopbackServer::Request> requests = LoopbackServer::Journal();
	std::erase_if(requests, [&](const auto &request) { return request.path != path; });
	return requests;
}

// The values of these keys, for each event of that name.
inline Texts Events(const Spy &spy, std::string_view name, std::string_view keys) {
	Settle();
	Texts events;
	for (const auto &[heard, report] : spy.heard)
		if (heard == name)
			events.push_back(report.Values(keys));
	return events;
}

// The game's logs and the services' journal.
inline std::string Logs() {
	std::string all;
	for (const auto &file : std::filesystem::recursive_directory_iterator(engine::Files::DataFolder()))
		if (file.path().extension() == ".log")
			all += engine::Files::Read(file.path().string()).value_or("");
	return all;
}

} // namespace Heard
