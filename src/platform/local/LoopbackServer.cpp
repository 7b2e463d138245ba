#include "platform/local/LoopbackServer.h"

#include "engine/core/Exception.h"
#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "platform/local/LoopbackJournal.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include <httplib.h>
#include <nlohmann/json.hpp>

using httplib::Response;

namespace {

constexpr std::array SERVICES = {"messaging", "account", "partner", "abtests", "content"};
constexpr std::array MODES = {"", "offline", "slow", "error", "broken", "unsigned"};
// Longer than any client waits.
constexpr std::chrono::seconds SLOW(90);

// What the game's thread sets and reads, and the server's threads as well.
struct Shared {
	std::mutex mutex;
	// Wakes those that answer slowly.
	std::condition_variable changed;
	std::map<std::string, std::string, std::less<>> modes;
	std::vector<LoopbackServer::Request> journal;
	std::string contentFolder;
	bool stopping = false;
};

// A slow answer keeps its thread, so each connection has one of its own.
class ThreadPerConnection final : public httplib::TaskQueue {
public:
	void enqueue(std::function<void()> work) override {
		std::lock_guard lock(m_mutex);
		m_running++;
		std::thread([this, work = std::move(work)] {
			work();
			std::lock_guard lock(m_mutex);
			m_running--;
			m_ended.notify_all();
		}).detach();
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

void AnswerJson(Response &response, const nlohmann::ordered_json &json) {
	response.set_content(json.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace),
						 "application/json");
}

void AnswerTest(const LoopbackServer::Request &request, Response &response) {
	if (request.path == "/v2/register") {
		// No test is offered.
		AnswerJson(response, nlohmann::ordered_json::object());
	} else if (request.path.ends_with("/notify-status")) {
		std::string_view key = request.path;
		key.remove_prefix(std::string_view("/v2/test/").size());
		key.remove_suffix(std::string_view("/notify-status").size());
		auto sent = nlohmann::ordered_json::parse(request.body, nullptr, false);
		AnswerJson(response, {{"status", "ok"},
							  {"testKey", key},
							  {"testInstanceStatus", sent.is_object() ? sent.value("testInstanceStatus", "") : ""}});
	} else {
		AnswerJson(response, {{"testStatus", "PUBLISHED"}});
	}
}

// "/Android/version/1.0" is the newest map's version, "/Android/VERSION/FILE" a file.
void AnswerContent(const std::string &folder, const LoopbackServer::Request &request, Response &response) {
	std::vector<std::string_view> path = engine::Split(request.path, '/');
	std::string_view name = path.size() != 4 ? "" : path[2] == "version" ? "version" : path[3];
	std::optional<std::string> file;
	if (!folder.empty() && !name.empty() && name != "..")
		file = engine::Files::Read(engine::Files::Join(folder, name));
	response.status = file ? 200 : 404;
	if (file)
		response.set_content(std::move(*file), name == "version" ? "text/plain" : "application/octet-stream");
}

using Json = nlohmann::ordered_json;
// What is always answered alike. It stands before the server, whose threads read it until the server ends.
const std::map<std::string, Json> ANSWERS = {
	{"/sns/oauth2/access_token",
	 {{"access_token", "local"},
	  {"expires_in", "7200"},
	  {"refresh_token", "local"},
	  {"openid", "local-player"},
	  {"scope", "local"}}},
	{"/sns/userinfo",
	 {{"openid", "local-player"},
	  {"nickname", "旅人"},
	  {"sex", 0},
	  {"province", ""},
	  {"city", ""},
	  {"country", ""},
	  {"headimgurl", ""},
	  {"privilege", Json::array()},
	  {"unionid", "local-union"}}},
	{"/login/login",
	 {{"info", ""},
	  {"status", 1},
	  {"userid", 1001},
	  {"newuser", 0},
	  {"headurl", ""},
	  {"account", "local-player"},
	  {"user_type", 41}}},
	{"/Wxapppay/createOrderEx",
	 {{"info",
	   {{"appid", "local-app"},
		{"partnerid", "local-partner"},
		{"prepayid", "local-order"},
		{"package", "Sign=WXPay"},
		{"noncestr", "local-nonce"},
		{"timestamp", "1700000000"},
		{"sign", "local-sign"}}}}},
};

void AnswerAsUsual(const std::string &contentFolder, const LoopbackServer::Request &request, Response &response) {
	auto answer = ANSWERS.find(request.path);
	if (answer != ANSWERS.end())
		AnswerJson(response, answer->second);
	else if (request.service == "abtests" && request.path.starts_with("/v2/"))
		AnswerTest(request, response);
	else if (request.service == "content")
		AnswerContent(contentFolder, request, response);
	else
		response.status = request.path == "/OtherApi/track_event_report" ? 200 : 404;
}

class Server {
public:
	Server() : m_journalFile(engine::Files::Join(engine::Files::DataFolder(), "loopback.log")) {
		m_server.new_task_queue = [] { return new ThreadPerConnection; };
		// A connection that stays open would hold up the end.
		m_server.set_keep_alive_max_count(1);
		auto handler = [this](const httplib::Request &request, Response &response) { Answer(request, response); };
		m_server.Get(".*", handler).Post(".*", handler).Put(".*", handler);
		m_port = m_server.bind_to_any_port("127.0.0.1");
		if (m_port <= 0)
			throw engine::Exception("The loopback server finds no free port.");
		m_thread = std::thread([this] { m_server.listen_after_bind(); });
	}
	~Server();

	int Port() const { return m_port; }

private:
	void Answer(const httplib::Request &from, Response &response);

	httplib::Server m_server;
	LoopbackJournal m_journalFile;
	std::thread m_thread;
	int m_port = 0;
};

Shared s_shared;
// After what its threads use, so that it ends first.
std::unique_ptr<Server> s_server;

Server::~Server() {
	{
		std::lock_guard lock(s_shared.mutex);
		s_shared.stopping = true;
		s_shared.changed.notify_all();
	}
	while (!m_server.is_running())
		std::this_thread::yield();
	m_server.stop();
	m_thread.join();
	s_shared.stopping = false;
}

void Server::Answer(const httplib::Request &from, Response &response) {
	// The first folder of the path is the service; the rest is as the service itself would see it.
	size_t slash = std::min(from.path.find('/', 1), from.path.size());
	size_t question = std::min(from.target.find('?'), from.target.size());
	LoopbackServer::Request request{from.path.substr(1, slash - 1), from.method, from.path.substr(slash),
									from.target.substr(std::min(question + 1, from.target.size())), from.body};

	std::unique_lock lock(s_shared.mutex);
	s_shared.journal.push_back(request);
	m_journalFile.Write(request);
	std::string mode = s_shared.modes[request.service];
	if (mode == "slow")
		s_shared.changed.wait_for(lock, SLOW,
								  [&] { return s_shared.stopping || s_shared.modes[request.service] != mode; });
	std::string contentFolder = s_shared.contentFolder;
	lock.unlock();

	if (mode == "offline") {
		// The connection closes before the answer is whole.
		response.set_content_provider(1, "text/plain", [](size_t, size_t, httplib::DataSink &) { return false; });
	} else if (mode == "error") {
		response.status = 500;
		AnswerJson(response, {{"status", "error"}, {"errorCode", 10002}, {"errorMessage", "Under maintenance"}});
	} else if (mode == "broken") {
		response.set_content("<!DOCTYPE html><html><body><h1>Welcome</h1></body></html>", "text/html");
	} else if (std::ranges::find(MODES, mode) == MODES.end()) {
		response.set_content(mode, "application/json");
	} else {
		AnswerAsUsual(contentFolder, request, response);
	}
}

} // namespace

std::string LoopbackServer::Address(std::string_view service) {
	if (!s_server)
		s_server = std::make_unique<Server>();
	return "http://127.0.0.1:" + std::to_string(s_server->Port()) + "/" + std::string(service);
}

void LoopbackServer::Stop() {
	s_server.reset();
}

void LoopbackServer::SetMode(std::string_view service, std::string_view mode) {
	if (std::ranges::find(SERVICES, service) == SERVICES.end())
		throw engine::Exception("The loopback server plays no service \"" + std::string(service) + "\".");
	if (std::ranges::find(MODES, mode) == MODES.end() && !nlohmann::json::accept(mode))
		throw engine::Exception("The loopback server knows no mode \"" + std::string(mode) + "\".");
	std::lock_guard lock(s_shared.mutex);
	s_shared.modes.insert_or_assign(std::string(service), std::string(mode));
	s_shared.changed.notify_all();
}

void LoopbackServer::SetMode(std::string_view setting) {
	size_t sign = std::min(setting.find('='), setting.size());
	SetMode(setting.substr(0, sign), setting.substr(std::min(sign + 1, setting.size())));
}

void LoopbackServer::SetContentFolder(std::string_view folder) {
	std::lock_guard lock(s_shared.mutex);
	s_shared.contentFolder = folder;
}

std::vector<LoopbackServer::Request> LoopbackServer::Journal() {
	std::lock_guard lock(s_shared.mutex);
	return s_shared.journal;
}

void LoopbackServer::ClearJournal() {
	std::lock_guard lock(s_shared.mutex);
	s_shared.journal.clear();
}
