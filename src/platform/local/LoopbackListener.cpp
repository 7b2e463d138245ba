#include "platform/local/LoopbackListener.h"

#include "engine/core/Exception.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

#include <httplib.h>
#include <poll.h>
#include <sys/eventfd.h>

namespace {

constexpr std::array VERBS = {"GET", "HEAD", "POST", "PUT", "PATCH", "DELETE"};
constexpr size_t MAX_HEAD = 64 << 10;
constexpr size_t MAX_PARTS = 1024;
// A client has this long to send its whole request, and as long again to take the answer.
constexpr std::chrono::seconds PATIENCE(30);

// A slow answer keeps its thread, so each connection has one of its own.
class ThreadPerConnection final : public httplib::TaskQueue {
public:
	// Newer versions of the library want to know whether the work is taken, and older ones want no answer.
	using Taken = decltype(std::declval<TaskQueue>().enqueue(nullptr));
	Taken enqueue(std::function<void()> work) override {
		std::lock_guard lock(m_mutex);
		m_running++;
		std::thread([this, work = std::move(work)] {
			work();
			std::lock_guard lock(m_mutex);
			m_running--;
			m_ended.notify_all();
		}).detach();
		return Taken(true);
	}
	void shutdown() override {
		std::unique_lock lock(m_mutex);
		m_ended.wait(lock, [this] { return m_running == 0; });
	}

private:
	std::mutex m_mutex;
	std::condition_variable m_ended;
	int m_running = 0;
};

// One client's socket. The library's own stream waits anew for each byte and takes any number of them; this one has a
// deadline and an allowance, and gives up as soon as the server ends.
class Connection final : public httplib::Stream {
public:
	Connection(int socket, int endSignal) : m_socket(socket), m_endSignal(endSignal) {}
	~Connection() override {
		// Closing on bytes that weren't read would throw away the answer that refuses them.
		::shutdown(m_socket, SHUT_WR);
		m_deadline = Clock::now() + std::chrono::seconds(2);
		while (Receive()) {
		}
		close(m_socket);
	}

	void Allow(size_t bytes) { m_allowance = bytes; }

	bool is_readable() const override { return !m_unread.empty() || WaitFor(POLLIN); }
	bool is_writable() const override { return true; }
	ssize_t read(char *bytes, size_t size) override {
		if (m_allowance == 0 || (m_unread.empty() && !Receive()))
			return -1;
		size = m_unread.copy(bytes, std::min(size, m_allowance));
		m_unread.remove_prefix(size);
		m_allowance -= size;
		return ssize_t(size);
	}
	ssize_t write(const char *bytes, size_t size) override {
		if (!std::exchange(m_isAnswering, true))
			m_deadline = Clock::now() + PATIENCE;
		for (size_t sent = 0; sent < size;) {
			ssize_t count =
				WaitFor(POLLOUT) ? send(m_socket, bytes + sent, size - sent, MSG_NOSIGNAL | MSG_DONTWAIT) : 0;
			if (count <= 0)
				return -1;
			sent += size_t(count);
		}
		return ssize_t(size);
	}
	void get_remote_ip_and_port(std::string &ip, int &) const override { ip = "127.0.0.1"; }
	void get_local_ip_and_port(std::string &ip, int &) const override { ip = "127.0.0.1"; }
	socket_t socket() const override { return m_socket; }

private:
	using Clock = std::chrono::steady_clock;

	bool WaitFor(short event) const {
		pollfd waits[] = {{m_socket, event, 0}, {m_endSignal, POLLIN, 0}};
		for (;;) {
			auto left = std::chrono::ceil<std::chrono::milliseconds>(m_deadline - Clock::now()).count();
			int ready = left > 0 ? poll(waits, 2, int(left)) : 0;
			if (ready >= 0 || errno != EINTR)
				return ready > 0 && waits[0].revents != 0;
		}
	}
	bool Receive() {
		ssize_t count = WaitFor(POLLIN) ? recv(m_socket, m_buffer.data(), m_buffer.size(), MSG_DONTWAIT) : 0;
		m_unread = {m_buffer.data(), size_t(std::max<ssize_t>(count, 0))};
		return count > 0;
	}

	int m_socket;
	int m_endSignal;
	Clock::time_point m_deadline = Clock::now() + PATIENCE;
	size_t m_allowance = MAX_HEAD;
	bool m_isAnswering = false;
	std::array<char, 16384> m_buffer;
	std::string_view m_unread;
};

// The first folder of the path is the service; the rest is as the service itself would see it.
LoopbackServer::Request HeadOf(const httplib::Request &from) {
	size_t question = std::min(from.target.find('?'), from.target.size());
	size_t slash = std::min(from.target.find('/', 1), question);
	return {.service = from.target.substr(1, slash - 1),
			.method = from.method,
			.path = slash < question ? from.target.substr(slash, question - slash) : "/",
			.query = from.target.substr(std::min(question + 1, from.target.size())),
			.headers = {from.headers.begin(), from.headers.end()}};
}

// Gives the status that refuses the body, or 0. The bytes are counted as they come out of the unpacking.
int ReadBody(const httplib::Request &from, const httplib::ContentReader &reader, LoopbackServer::Request &request) {
	size_t size = 0;
	auto take = [&](const char *bytes, size_t count) {
		(request.parts.empty() ? request.body : request.parts.back().content).append(bytes, count);
		return (size += count) <= LoopbackListener::MAX_BODY;
	};
	auto beginPart = [&](const httplib::MultipartFormData &part) {
		request.parts.push_back({part.name, "", part.filename, part.content_type});
		return request.parts.size() <= MAX_PARTS;
	};
	if (!from.has_header("Content-Length") && !from.has_header("Transfer-Encoding"))
		return 0;
	if (from.is_multipart_form_data() ? reader(beginPart, take) : reader(take))
		return 0;
	return size > LoopbackListener::MAX_BODY ? 413 : 400;
}

} // namespace

// The web server behind the listener. It refuses some requests by their head alone.
class LoopbackListener::Server final : public httplib::Server {
public:
	explicit Server(LoopbackListener::Handler handler);
	~Server() override;

	int port = 0;

private:
	void ReadFirstLine();
	bool process_and_close_socket(socket_t socket) override;
	// Gives the status that refuses a request by its head, or 0.
	int Refusal(const httplib::Request &request) const;
	void Answer(const LoopbackServer::Request &request, httplib::Response &response) const;

	LoopbackListener::Handler m_handler;
	int m_endSignal = -1;
	std::thread m_thread;
};

LoopbackListener::Server::Server(LoopbackListener::Handler handler) : m_handler(std::move(handler)) {
	using httplib::Request;
	new_task_queue = [] { return new ThreadPerConnection; };
	// The library would share its port with any other program that asks for it, such as a second game.
	set_socket_options([](socket_t) {});
	set_tcp_nodelay(true);
	// The library would tell the client what went wrong.
	set_exception_handler([](const Request &, httplib::Response &response, auto) { response.status = 500; });
	set_pre_routing_handler([this](const Request &from, httplib::Response &response) {
		if (int status = Refusal(from))
			response.status = status;
		else if (from.method == "GET" || from.method == "HEAD")
			Answer(HeadOf(from), response);
		else
			return HandlerResponse::Unhandled;
		return HandlerResponse::Handled;
	});
	auto withBody = [this](const Request &from, httplib::Response &response, const httplib::ContentReader &reader) {
		LoopbackServer::Request request = HeadOf(from);
		if (int status = ReadBody(from, reader, request))
			response.status = status;
		else
			Answer(request, response);
	};
	// A dot would leave out the paths with a line break in them.
	const std::string anyPath = R"([\s\S]*)";
	Post(anyPath, withBody).Put(anyPath, withBody).Patch(anyPath, withBody).Delete(anyPath, withBody);

	port = bind_to_any_port("127.0.0.1");
	if (port <= 0 || (m_endSignal = eventfd(0, EFD_CLOEXEC)) < 0)
		throw engine::Exception("The loopback server finds no free port.");
	ReadFirstLine();
	// The library lets only five clients wait, and the sixth would try again a second later.
	::listen(svr_sock_, SOMAXCONN);
	m_thread = std::thread([this] { listen_after_bind(); });
}

LoopbackListener::Server::~Server() {
	eventfd_write(m_endSignal, 1);
	while (!is_running())
		std::this_thread::yield();
	stop();
	m_thread.join();
	close(m_endSignal);
}

// The library makes a list of its own when it reads the first request, and its threads need that until they end. So it
// is made here, by a line that is refused, and not by a thread that may be as late as the game's exit.
void LoopbackListener::Server::ReadFirstLine() {
	constexpr std::string_view LINE = "NONE / HTTP/1.1\r\n\r\n";
	int ends[2];
	if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
		return;
	send(ends[1], LINE.data(), LINE.size(), MSG_NOSIGNAL);
	close(ends[1]);
	process_and_close_socket(ends[0]);
}

// Each connection carries one request.
bool LoopbackListener::Server::process_and_close_socket(socket_t socket) {
	Connection connection(socket, m_endSignal);
	bool closed = false;
	auto prepare = [&](httplib::Request &request) {
		// A body in chunks has their sizes between its bytes.
		connection.Allow(2 * MAX_BODY);
		// Answers go whole and unpacked.
		request.ranges.clear();
		request.headers.erase("Accept-Encoding");
	};
	// Newer versions of the library don't ask the stream for the addresses of both ends. Only a template may hold a
	// call that the installed version lacks.
	auto process = [&](auto &stream) {
		if constexpr (requires { process_request(stream, true, closed, prepare); })
			return process_request(stream, true, closed, prepare);
		else
			return process_request(stream, "127.0.0.1", 0, "127.0.0.1", port, true, closed, prepare);
	};
	try {
		return process(connection);
	} catch (const std::exception &) {
		return false;
	}
}

int LoopbackListener::Server::Refusal(const httplib::Request &request) const {
	// A web page can reach this port too: under a name of its own that leads here, or saying where it comes from. With
	// its pictures and scripts the browser says no more than how far away that is.
	std::string host = request.get_header_value("Host"), suffix = ":" + std::to_string(port);
	std::string distance = request.get_header_value("Sec-Fetch-Site");
	if ((host != "127.0.0.1" + suffix && host != "localhost" + suffix) || request.has_header("Origin") ||
		distance == "cross-site" || distance == "same-site")
		return 403;
	if (std::ranges::find(VERBS, request.method) == VERBS.end())
		return 405;
	if (!request.target.starts_with('/'))
		return 400;
	if (std::strtoull(request.get_header_value("Content-Length").c_str(), nullptr, 10) > MAX_BODY)
		return 413;
	// What stands between packed parts would be unpacked without being counted.
	return request.is_multipart_form_data() && request.has_header("Content-Encoding") ? 415 : 0;
}

void LoopbackListener::Server::Answer(const LoopbackServer::Request &request, httplib::Response &response) const {
	std::optional<Response> answer = m_handler(request);
	if (!answer) {
		// The connection closes before the answer is whole.
		response.set_content_provider(1, "text/plain", [](size_t, size_t, httplib::DataSink &) { return false; });
		return;
	}
	response.status = answer->status;
	response.body = std::move(answer->body);
	if (!answer->contentType.empty())
		response.set_header("Content-Type", answer->contentType);
	for (const auto &[name, value] : answer->headers)
		response.set_header(name, value);
}

LoopbackListener::LoopbackListener(Handler handler) : m_server(std::make_unique<Server>(std::move(handler))) {}

LoopbackListener::~LoopbackListener() = default;

int LoopbackListener::Port() const {
	return m_server->port;
}
