#pragma once

#include "engine/web/Web.h"

#include <string>
#include <string_view>
#include <vector>

namespace LoopbackServer {

// What somebody has asked one of the services.
struct Request {
	// Each of these is empty when the request has none. A header's name may be in any case.
	std::string Header(std::string_view name) const;
	std::string Query(std::string_view name) const;
	// All values of a name that the query repeats.
	std::vector<std::string> QueryAll(std::string_view name) const;
	// A field of a form, whether that came as one text or in parts.
	std::string Form(std::string_view name) const;

	std::string service;
	std::string method;
	// The path below the service's address, and the query, both escaped as they came.
	std::string path;
	std::string query;
	engine::WebFields headers;
	// The body is unpacked. A multipart request has parts in its place.
	std::string body;
	std::vector<engine::WebPart> parts;
};

} // namespace LoopbackServer
