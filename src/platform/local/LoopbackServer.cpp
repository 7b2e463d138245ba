#include "platform/local/LoopbackServer.h"

#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/time/DateTime.h"
#include "platform/local/LocalService.h"
#include "platform/local/LoopbackJournal.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <mutex>

#include <SDL.h>

using namespace LocalService;

namespace {

constexpr std::array MODES = {"", "offline", "slow", "error", "broken", "unsigned"};
// Longer than any client waits.
constexpr std::chrono::seconds SLOW(90);

// What the game's thread sets and reads, and the server's threads as well.
struct Shared {
	std::mutex mutex;
	// Wakes those that answer slowly.
	std::condition_variable changed;
	Names modes;
	std::shared_ptr<const Surroundings> surroundings = std::make_shared<Surroundings>();
	LoopbackJournal journal;
	bool stopping = false;
	// Both count seconds.
	std::atomic<int64_t> gameTime = 0;
	std::atomic<int64_t> clockOffset = 0;
} s_shared;

std::unique_ptr<LoopbackListener> s_listener;

// Calls that are under way keep the surroundings that they have.
template <class Change>
void ChangeSurroundings(Change change) {
	std::lock_guard lock(s_shared.mutex);
	auto changed = std::make_shared<Surroundings>(*s_shared.surroundings);
	change(*changed);
	s_shared.surroundings = changed;
}

// Only the game's thread may read its clock. It passes the time on before any request leaves.
void TellTime() {
	static const int64_t unixEpoch = engine::DateTime::FromUnixSeconds(0).Ticks();
	s_shared.gameTime = (engine::Clock::UtcTicks() - unixEpoch) / engine::TimeSpan::TICKS_PER_SECOND;
}

bool IsNamedMode(std::string_view mode) {
	return std::ranges::find(MODES, mode) != MODES.end();
}

std::optional<LoopbackListener::Response> Answer(const LoopbackServer::Request &request) {
	const Service *service = Service::Find(request.service);
	std::string line = LoopbackJournal::Masked(request);

	std::unique_lock lock(s_shared.mutex);
	s_shared.journal.Add(request, line);
	if (!service)
		return Reply::Status(404);
	std::string mode = s_shared.modes[request.service];
	if (mode == "slow")
		s_shared.changed.wait_for(lock, SLOW,
								  [&] { return s_shared.stopping || s_shared.modes[request.service] != mode; });
	if (mode == "offline" || (mode == "slow" && s_shared.stopping))
		return std::nullopt;
	std::shared_ptr<const Surroundings> surroundings = s_shared.surroundings;
	lock.unlock();

	if (mode == "error")
		return Reply({{"status", "error"}, {"errorCode", 10002}, {"errorMessage", "Under maintenance"}}, 500);
	if (mode == "broken")
		return Reply::Bytes("<!DOCTYPE html><html><body><h1>Welcome</h1></body></html>", "text/html");
	if (!IsNamedMode(mode))
		return Reply::Bytes(mode, "application/json");
	Call call(request, surroundings);
	call.now = s_shared.gameTime + s_shared.clockOffset;
	call.signsWrongly = mode == "unsigned";
	return service->Answer(call);
}

void Start() {
	// The server's threads must end before the services that they read.
	[[maybe_unused]] static const int atExit = std::atexit(LoopbackServer::Stop);
	ChangeSurroundings([](Surroundings &surroundings) {
		// What the build made lies beside the program.
		char *base = SDL_GetBasePath();
		surroundings.dataFolder = engine::Files::Join(base ? base : ".", "data");
		SDL_free(base);
		surroundings.stateFolder = LocalState::Folder();
	});
	s_shared.journal.Open(engine::Files::Join(engine::Files::DataFolder(), "loopback.log"));
	s_shared.stopping = false;
	TellTime();
	engine::Web::BeforeEachPoll(TellTime);
	s_listener = std::make_unique<LoopbackListener>(Answer);
}

void CheckName(std::string_view service) {
	if (!Service::Find(service))
		throw engine::Exception("The loopback server plays no service \"" + std::string(service) + "\".");
}

} // namespace

std::string LoopbackServer::Address(std::string_view service) {
	CheckName(service);
	if (!s_listener)
		Start();
	return "http://127.0.0.1:" + std::to_string(s_listener->Port()) + "/" + std::string(service);
}

bool LoopbackServer::IsRunning() {
	return s_listener != nullptr;
}

void LoopbackServer::Stop() {
	{
		std::lock_guard lock(s_shared.mutex);
		s_shared.stopping = true;
		s_shared.changed.notify_all();
	}
	s_listener.reset();
}

void LoopbackServer::SetMode(std::string_view service, std::string_view mode) {
	CheckName(service);
	// A fixed answer may be deeper than the game would read.
	if (!IsNamedMode(mode) && !Json::accept(mode))
		throw engine::Exception("The loopback server knows no mode \"" + std::string(mode) + "\".");
	std::lock_guard lock(s_shared.mutex);
	s_shared.modes.insert_or_assign(std::string(service), std::string(mode));
	s_shared.changed.notify_all();
}

void LoopbackServer::SetMode(std::string_view setting) {
	size_t sign = setting.find('=');
	if (sign == setting.npos)
		throw engine::Exception("\"" + std::string(setting) + "\" names no mode. Write it like account=offline.");
	SetMode(setting.substr(0, sign), setting.substr(sign + 1));
}

void LoopbackServer::SetClockOffset(int64_t seconds) {
	s_shared.clockOffset = seconds;
}

void LoopbackServer::SetSetting(std::string_view name, std::string_view value) {
	ChangeSurroundings([&](Surroundings &surroundings) { surroundings.settings[std::string(name)] = value; });
}

void LoopbackServer::SetOffers(std::string_view word, std::string_view json) {
	ChangeSurroundings([&](Surroundings &surroundings) {
		if (json.empty())
			surroundings.offers.erase(std::string(word));
		else
			surroundings.offers[std::string(word)] = json;
	});
}

void LoopbackServer::SetContentFolder(std::string_view folder) {
	SetSetting("content.folder", folder);
}

std::vector<LoopbackServer::Request> LoopbackServer::Journal() {
	std::lock_guard lock(s_shared.mutex);
	return s_shared.journal.Requests();
}

void LoopbackServer::ClearJournal() {
	std::lock_guard lock(s_shared.mutex);
	s_shared.journal.Clear();
}
