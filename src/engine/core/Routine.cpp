/*
 * Runs coroutines in slices: starting one runs it up to its first wait, and Step then resumes
 * those whose wait is over. A wait only writes a frame, a time or a condition into the routine's
 * RoutineState, which nested coroutines share with the outermost one. Stopping by handle, name or
 * owner just sets a flag, and Step later erases the entry.
 */
#include "engine/core/Routine.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneAccess.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace detail {

struct RoutineState {
	uint64_t id = 0;
	std::string name;
	// The owner is a component or an object, or none for a routine of the shared host.
	Ref<Referable> owner;

	Routine::Coroutine first;
	// The coroutine to resume next: the deepest nested one, since those above it wait for it to
	// end.
	std::coroutine_handle<> innermost;

	uint64_t waitingSinceFrame = 0;
	double wakeTime = 0;
	bool wakeByRealTime = false;
	std::unique_ptr<WaitCondition> condition;

	bool running = false;
	// Whether the routine was asked to end; a running one goes as soon as it waits.
	bool stopped = false;

	~RoutineState() {
		if (first)
			first.destroy();
	}
};

void WaitFrame(RoutineState &state) {
	state.waitingSinceFrame = Clock::FrameCount();
	state.wakeTime = 0;
	state.condition.reset();
}

void WaitSeconds(RoutineState &state, float seconds, bool real) {
	// Clears an earlier condition and notes the frame, so even 0 seconds last until the next
	// frame.
	WaitFrame(state);
	state.wakeByRealTime = real;
	state.wakeTime = (real ? Clock::RealNow() : Clock::Now()) + double(seconds);
}

void WaitFor(RoutineState &state, std::unique_ptr<WaitCondition> condition) {
	WaitFrame(state);
	state.condition = std::move(condition);
}

} // namespace detail

using detail::RoutineState;

namespace {

// All routines in order of id, so that a handle finds its own quickly.
std::vector<std::unique_ptr<RoutineState>> s_routines;
uint64_t s_lastId = 0;

RoutineState *FindRoutine(uint64_t id) {
	// Binary search works because ids only grow, new routines go to the back, and erasing keeps
	// the order.
	auto found =
		std::lower_bound(s_routines.begin(), s_routines.end(), id,
						 [](const std::unique_ptr<RoutineState> &state, uint64_t id) { return state->id < id; });
	return found != s_routines.end() && (*found)->id == id && !(*found)->stopped ? found->get() : nullptr;
}

bool IsDue(RoutineState &state) {
	// A wait that began in frame 7 ends in frame 8 at the earliest.
	if (state.waitingSinceFrame >= Clock::FrameCount())
		return false;
	if (state.condition)
		return state.condition->Holds();
	return state.wakeTime <= (state.wakeByRealTime ? Clock::RealNow() : Clock::Now());
}

std::string Describe(const RoutineState &state) {
	std::string text = "routine " + state.name;
	if (Ref<Component> component = state.owner.As<Component>())
		text += " of " + component->Type().name + " on " + component->Name();
	else if (Ref<SceneObject> object = state.owner.As<SceneObject>())
		text += " of " + object->Name();
	return text;
}

// Runs it up to its next wait.
void Resume(RoutineState &state) {
	state.running = true;
	state.condition.reset();
	state.innermost.resume();
	state.running = false;
	// Only the outermost coroutine counts here. Nobody waits for its error, so it is reported;
	// that of a nested one is rethrown in await_resume.
	if (state.first.done()) {
		state.stopped = true;
		if (std::exception_ptr error = state.first.promise().error) {
			try {
				std::rethrow_exception(error);
			} catch (...) {
				ReportException(Describe(state));
			}
		}
	}
}

template <class F>
void StopIf(F &&matches) {
	for (size_t i = 0; i < s_routines.size(); i++)
		if (matches(*s_routines[i]))
			s_routines[i]->stopped = true;
}

} // namespace

struct RoutineAccess {
	static RoutineHandle Start(Ref<Referable> owner, Routine routine, std::string_view name) {
		auto state = std::make_unique<RoutineState>();
		RoutineHandle handle;
		handle.m_id = state->id = ++s_lastId;
		state->name = name;
		state->owner = owner;
		state->first = std::exchange(routine.m_coroutine, {});
		state->first.promise().state = state.get();
		state->innermost = state->first;
		// Stays valid while the vector grows, as the state itself lies on the heap.
		RoutineState &started = *state;
		s_routines.push_back(std::move(state));
		Resume(started);
		return handle;
	}
};

// The coroutine's own part

std::coroutine_handle<> Routine::promise_type::End::await_suspend(Coroutine ended) noexcept {
	promise_type &promise = ended.promise();
	// Without a caller this was the outermost one, and control goes back to Resume.
	if (!promise.caller)
		return std::noop_coroutine();
	promise.state->innermost = promise.caller;
	return promise.caller;
}

std::coroutine_handle<> Routine::promise_type::Nested::await_suspend(std::coroutine_handle<> waiting) {
	promise_type &promise = routine.m_coroutine.promise();
	// With the shared state, a wait in the nested coroutine holds up the whole routine. Returning
	// its handle below starts it at once.
	promise.state = parent.state;
	promise.caller = waiting;
	parent.state->innermost = routine.m_coroutine;
	return routine.m_coroutine;
}

void Routine::promise_type::Nested::await_resume() {
	if (std::exception_ptr error = routine.m_coroutine.promise().error)
		std::rethrow_exception(error);
}

bool RoutineHandle::Running() const {
	// Ids start at 1, so 0 is a handle that was never given a routine.
	return m_id && FindRoutine(m_id);
}

void RoutineHandle::Stop() {
	if (RoutineState *state = FindRoutine(m_id))
		state->stopped = true;
}

// The scheduler

namespace Routines {

RoutineHandle Start(Routine routine, std::string_view name) {
	return RoutineAccess::Start(nullptr, std::move(routine), name);
}

void Stop(std::string_view name) {
	// Routines with an owner are left alone even if the name fits.
	StopIf([&](const RoutineState &state) { return !state.owner.WasSet() && state.name == name; });
}

RoutineHandle StartFor(Referable &owner, Routine routine, std::string_view name) {
	return RoutineAccess::Start(&owner, std::move(routine), name);
}

size_t Count() {
	return size_t(
		std::count_if(s_routines.begin(), s_routines.end(), [](const auto &state) { return !state->stopped; }));
}

void Step() {
	// Counted once: routines started during the pass have already run up to their first wait.
	for (size_t i = 0, count = s_routines.size(); i < count; i++) {
		RoutineState &state = *s_routines[i];
		if (state.stopped)
			continue;
		// The owner is gone, so code that may use it isn't resumed again.
		if (state.owner.WasSet() && !state.owner) {
			state.stopped = true;
			continue;
		}
		try {
			if (IsDue(state))
				Resume(state);
		} catch (...) {
			state.stopped = true;
			ReportException(Describe(state));
		}
	}
	// A routine that is still running, as when it calls Step itself, must keep its coroutine
	// frame.
	std::erase_if(s_routines, [](const auto &state) { return state->stopped && !state->running; });
}

void StopOwnedBy(const Referable &owner) {
	StopIf([&](const RoutineState &state) { return state.owner == &owner; });
}

void StopNamed(const Referable &owner, std::string_view name) {
	StopIf([&](const RoutineState &state) { return state.owner == &owner && state.name == name; });
}

// Destroys the coroutine frames at once, so it must be called from outside the routines.
void StopAll() {
	s_routines.clear();
}

} // namespace Routines

} // namespace engine
