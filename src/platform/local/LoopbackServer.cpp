/*
 * Answers the requests to the played services, and lets the game's thread steer how. Address
 * starts the listener, whose threads run Answer: it notes the request, takes the service's mode
 * and at most one meddling under the mutex, and carries the call out once the lock is gone. Both
 * sides meet in s_shared, where the condition variable wakes slow and held answers after a new
 * mode, a release or a stop. The listener's pointer has no lock and is left to the game's thread.
 */
#include "platform/local/LoopbackServer.h"

#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "engine/time/DateTime.h"
#include "platform/local/LocalService.h"
#include "platform/local/LoopbackJournal.h"
#include "platform/local/PersonalData.h"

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

// What is to happen to the next request that holds a word.
struct Meddling {
	enum Kind { NONE, FIX, LOSE, HOLD } kind = NONE;
	std::string service;
	std::string word;
	std::string answer;
};

// What the game's thread sets and reads, and the server's threads as well.
struct Shared {
	std::mutex mutex;
	// Wakes those that answer slowly.
	std::condition_variable changed;
	Names modes;
	std::vector<Meddling> meddlings;
	// ReleaseAnswers sets this back to zero, not the threads that wake; slowAnswers is counted
	// down by its own threads.
	int heldAnswers = 0;
	int slowAnswers = 0;
	// A held answer waits for this number to change: one that began at 3 leaves at 4, while one
	// that begins after that release waits for 5.
	int releases = 0;
	std::function<void(const LoopbackServer::Request &, bool)> watcher;
	std::shared_ptr<const Surroundings> surroundings = std::make_shared<Surroundings>();
	LoopbackJournal journal;
	std::atomic<size_t> arrived = 0;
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
	// What is stored is replaced and never altered, so Answer's threads can read their copy of the
	// pointer without the lock.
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

// The caller holds the lock.
Meddling TakeMeddling(const LoopbackServer::Request &request) {
	// The oldest match wins and is used up, so two equal meddlings meet two requests in turn.
	// Neither the query nor the parts of a multipart request are searched.
	auto found = std::ranges::find_if(s_shared.meddlings, [&](const Meddling &meddling) {
		return meddling.service == request.service &&
			   (engine::Contains(request.path, meddling.word) || engine::Contains(request.body, meddling.word));
	});
	if (found == s_shared.meddlings.end())
		return {};
	Meddling taken = std::move(*found);
	s_shared.meddlings.erase(found);
	return taken;
}

void WaitForRelease() {
	std::unique_lock lock(s_shared.mutex);
	// Counting and waiting share one lock, so a release can't slip in between once HeldAnswers
	// shows this answer.
	s_shared.heldAnswers++;
	s_shared.changed.wait(lock,
						  [before = s_shared.releases] { return s_shared.stopping || s_shared.releases != before; });
}

// The call's transaction ends here, so that an answer which is held keeps no other request waiting.
Reply CarryOut(const Service &service, const LoopbackServer::Request &request,
			   std::shared_ptr<const Surroundings> surroundings, bool signsWrongly) {
	Call call(request, std::move(surroundings));
	// The offset is read once, so that both fields agree even if SetClockOffset comes between: a
	// game time of 1000 and an offset of 60 give 1060.
	call.clockOffset = s_shared.clockOffset;
	call.now = s_shared.gameTime + call.clockOffset;
	call.signsWrongly = signsWrongly;
	return service.Answer(call);
}

std::optional<LoopbackListener::Response> Answer(const LoopbackServer::Request &request) {
	const Service *service = Service::Find(request.service);
	// Made before the lock is taken, so that the masking holds up no other thread.
	std::string line = LoopbackJournal::Masked(request);

	std::unique_lock lock(s_shared.mutex);
	// Requests to unknown or offline services are noted and counted too.
	s_shared.journal.Add(request, line);
	s_shared.arrived++;
	if (!service)
		return Reply::Status(404);
	std::string mode = s_shared.modes[request.service];
	if (mode == "slow") {
		s_shared.slowAnswers++;
		// The wait gives up the lock. The local mode remains "slow" whatever ended the wait, so
		// unless the server stops, this request is then carried out as usual, even if the new mode
		// is "error".
		s_shared.changed.wait_for(lock, SLOW,
								  [&] { return s_shared.stopping || s_shared.modes[request.service] != mode; });
		s_shared.slowAnswers--;
	}
	if (mode == "offline" || (mode == "slow" && s_shared.stopping))
		return std::nullopt;
	std::shared_ptr<const Surroundings> surroundings = s_shared.surroundings;
	// Taken before the mode is looked at further, so a service in "error" mode uses up its
	// meddlings as well.
	Meddling meddling = TakeMeddling(request);
	// A copy, since the watcher runs without the lock and may thus call functions here that take
	// it.
	auto watcher = s_shared.watcher;
	lock.unlock();

	if (mode == "error")
		return Reply({{"status", "error"}, {"errorCode", 10002}, {"errorMessage", "Under maintenance"}}, 500);
	if (mode == "broken")
		return Reply::Bytes("<!DOCTYPE html><html><body><h1>Welcome</h1></body></html>", "text/html");
	if (!IsNamedMode(mode))
		return Reply::Bytes(mode, "application/json");
	if (meddling.kind == Meddling::FIX)
		return Reply::Bytes(meddling.answer, "application/json");

	if (watcher)
		watcher(request, false);
	Reply reply = CarryOut(*service, request, surroundings, mode == "unsigned");
	if (watcher)
		watcher(request, true);
	// By now the service has done its work and the watcher has heard of it; only the answer is
	// kept back.
	if (meddling.kind == Meddling::HOLD)
		WaitForRelease();
	if (meddling.kind == Meddling::LOSE)
		return std::nullopt;
	return reply;
}

void Start() {
	ChangeSurroundings([](Surroundings &surroundings) {
		// What the build made lies beside the program.
		char *base = SDL_GetBasePath();
		surroundings.dataFolder = engine::Files::Join(base ? base : ".", "data");
		SDL_free(base);
		surroundings.stateFolder = LocalState::Folder();
		surroundings.settings["mail.folder"] = LocalService::MailFolder();
	});
	s_shared.journal.Open(engine::Files::Join(engine::Files::DataFolder(), "loopback.log"));
	// After an earlier Stop the flag is still set, and would end every slow or held wait at once.
	s_shared.stopping = false;
	TellTime();
	engine::Web::BeforeEachPoll(TellTime);
	// This comes last, because a request may arrive at once and needs the folders, the open
	// journal and the time.
	s_listener = std::make_unique<LoopbackListener>(Answer);
	// The server's threads must end before all that they read. At the exit the youngest goes first.
	[[maybe_unused]] static const int atExit = std::atexit(LoopbackServer::Stop);
}

void CheckName(std::string_view service) {
	if (!Service::Find(service))
		throw engine::Exception("The loopback server plays no service \"" + std::string(service) + "\".");
}

void Meddle(Meddling::Kind kind, std::string_view service, std::string_view word, std::string_view answer = {}) {
	CheckName(service);
	std::lock_guard lock(s_shared.mutex);
	s_shared.meddlings.push_back({kind, std::string(service), std::string(word), std::string(answer)});
}

} // namespace

// After a Stop this starts a new server, perhaps on another port, so addresses from before may
// lead nowhere.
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
		// The lock must be gone before the reset below: the listener waits for its running
		// handlers, and those need the mutex to finish.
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
	// Only the first sign divides, so a JSON text after it may hold others.
	size_t sign = setting.find('=');
	if (sign == setting.npos)
		throw engine::Exception("\"" + std::string(setting) + "\" names no mode. Write it like account=offline.");
	SetMode(setting.substr(0, sign), setting.substr(sign + 1));
}

void LoopbackServer::FixAnswer(std::string_view service, std::string_view word, std::string_view json) {
	Meddle(Meddling::FIX, service, word, json);
}

void LoopbackServer::LoseAnswer(std::string_view service, std::string_view word) {
	Meddle(Meddling::LOSE, service, word);
}

void LoopbackServer::HoldAnswer(std::string_view service, std::string_view word) {
	Meddle(Meddling::HOLD, service, word);
}

int LoopbackServer::HeldAnswers() {
	std::lock_guard lock(s_shared.mutex);
	return s_shared.heldAnswers + s_shared.slowAnswers;
}

void LoopbackServer::ReleaseAnswers() {
	std::lock_guard lock(s_shared.mutex);
	s_shared.heldAnswers = 0;
	// Slow answers don't look at this number; they wait on for a new mode, a stop or their time.
	s_shared.releases++;
	s_shared.changed.notify_all();
}

void LoopbackServer::Watch(std::function<void(const Request &, bool)> watcher) {
	// Several threads may call the watcher at once, and a request under way may still call the old
	// one after this returns. What it captures must live that long.
	std::lock_guard lock(s_shared.mutex);
	s_shared.watcher = std::move(watcher);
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

size_t LoopbackServer::Arrived() {
	return s_shared.arrived;
}

void LoopbackServer::WriteJournalOnly() {
	std::lock_guard lock(s_shared.mutex);
	s_shared.journal.maxBytes = 0;
}
