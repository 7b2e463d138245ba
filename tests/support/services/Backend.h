#pragma once

#include "platform/local/LoopbackServer.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

// The local game backend as a test sees it. A request is named by its event key, or as "ping" and "sign-in".
namespace Backend {

// Its name for LoopbackServer::SetMode.
inline constexpr const char *SERVICE = "game_backend";

struct Request {
	std::string name;
	std::map<std::string, std::string> attributes;
};
// What the journal holds: all requests by name, or those of one name whole.
std::vector<std::string> Names();
std::vector<Request> Requests(std::string_view name);

// Each of these meddles with the next request of that name. One that gets a fixed answer isn't carried out.
void FixAnswer(std::string_view name, std::string_view json);
// The data is a JSON text, and the type that of an error, such as "ERROR_PLAYER_NOT_FOUND".
void FixData(std::string_view name, std::string_view data);
void FixError(std::string_view name, std::string_view type);
// These two let it be carried out. LoopbackServer::HeldAnswers and ReleaseAnswers go with the second.
void LoseAnswer(std::string_view name);
void HoldAnswer(std::string_view name);

// What is stored under a data key: for an account of the social network, or without one for this device's own copy.
std::string Stored(const std::string &account = "", const std::string &dataKey = "save_data");
// Puts a value there, as a device would that has taken the account's copy over.
void StoreAsOtherDevice(const std::string &account, const std::string &value, const std::string &dataKey = "save_data");

} // namespace Backend
