#pragma once

#include <string>

namespace LoopbackServer {

// What the game has asked one of the services.
struct Request {
	std::string service;
	std::string method;
	std::string path;
	std::string query;
	std::string body;
};

} // namespace LoopbackServer
