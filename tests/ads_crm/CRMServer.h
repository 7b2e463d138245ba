#pragma once

// What the tests of the maker's CRM share.

#include "engine/bytes/Base64.h"
#include "engine/text/Json.h"
#include "framework/web/HwREST.h"
#include "platform/Deployment.h"
#include "platform/local/LoopbackServer.h"
#include "support/Journey.h"
#include "support/services/Offers.h"
#include "support/services/Spy.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace CRMServer {

using engine::Json;

inline constexpr const char *CAMP = "Level_Home";

// A reply of the time 1 with one member, whose signature covers that text.
inline Json Reply(const char *member, const Json &value, const std::string &covered) {
	std::string digest = MD5Tool::CalculateMD5Hash("1-" + covered + "-" + Deployment::Get().rest.shared_secret);
	return {{"responseTimestamp", 1}, {"header", engine::ToBase64(digest)}, {"status", "ok"}, {member, value}};
}

// The requests that have come to that path, once all that are under way have ended.
inline std::vector<LoopbackServer::Request> Requests(const std::string &pathBegin) {
	Journey::Wait([] { return engine::Web::Running() == 0; });
	std::vector<LoopbackServer::Request> requests = LoopbackServer::Journal();
	std::erase_if(requests, [&](const auto &request) { return !request.path.starts_with(pathBegin); });
	return requests;
}

// Makes a request with two callbacks, and gives "success" or "error" in the frame in which one of them is called.
template <class Request>
std::string OutcomeOf(Request request) {
	auto outcome = std::make_shared<std::string>();
	request([=](auto &&...) { *outcome += "success"; }, [=] { *outcome += "error"; });
	Journey::Wait([&] { return !outcome->empty(); }, 20);
	return *outcome;
}

} // namespace CRMServer
