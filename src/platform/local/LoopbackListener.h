#pragma once

#include "platform/local/LoopbackRequest.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

// The loopback server's door: it speaks HTTP on a free port of this machine, and lets in only whole requests of a
// bounded size that no web page has made. Each connection has a thread of its own, which ends with the listener.
class LoopbackListener {
public:
	static constexpr size_t MAX_BODY = 16 << 20;

	struct Response {
		int status = 200;
		std::string body;
		std::string contentType;
		engine::WebFields headers;
	};
	// With no response the connection breaks.
	using Handler = std::function<std::optional<Response>(const LoopbackServer::Request &)>;

	// Throws an engine::Exception when there is no free port.
	explicit LoopbackListener(Handler handler);
	// Waits for the handlers that are running, but for no client.
	~LoopbackListener();

	int Port() const;

private:
	class Server;
	std::unique_ptr<Server> m_server;
};
