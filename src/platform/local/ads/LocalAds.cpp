/*
 * Calls to the pretend ad services are written down, and their answers are queued and fired from a
 * routine on the main thread. Post may be called on any thread, so a mutex guards the queue;
 * Deliver empties it, waits a frame and then runs what it took. The list of calls has no such
 * guard.
 */
#include "platform/local/ads/LocalAds.h"

#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/text/Strings.h"

#include <mutex>
#include <thread>

namespace LocalAds {

namespace {

const std::thread::id MAIN_THREAD = std::this_thread::get_id();

std::mutex s_mutex;
std::vector<std::function<void()>> s_posted;
engine::RoutineHandle s_delivery;

std::vector<std::function<void()>> TakePosted() {
	std::lock_guard lock(s_mutex);
	return std::exchange(s_posted, {});
}

engine::Routine Deliver() {
	for (;;) {
		// Taken before the wait, so what a notification posts while it runs comes a frame later at
		// the earliest. The lock is free by then, so it may post.
		std::vector<std::function<void()>> due = TakePosted();
		co_await engine::NextFrame{};
		for (const std::function<void()> &notification : due)
			engine::Guarded("An ad's notification", notification);
	}
}

void StartDelivery() {
	if (std::this_thread::get_id() == MAIN_THREAD && !s_delivery.Running())
		s_delivery = engine::Routines::Start(Deliver(), "LocalAds");
}

} // namespace

void Note(const std::string &call, const std::vector<std::string> &arguments) {
	calls.push_back(call + "(" + engine::Join(arguments, ", ") + ")");
	StartDelivery();
}

void Post(std::function<void()> notification) {
	StartDelivery();
	std::lock_guard lock(s_mutex);
	s_posted.push_back(std::move(notification));
}

void Post(AdMediation::Notification notification, AdMediation::Notice notice) {
	Post([=] { AdMediation::On(notification).Fire(notice); });
}

void AnswerLoad(std::function<void()> success, std::function<void()> refusal) {
	if (manner.load != Manner::Load::IsHeld)
		Post(manner.load == Manner::Load::Succeeds ? std::move(success) : std::move(refusal));
}

} // namespace LocalAds
