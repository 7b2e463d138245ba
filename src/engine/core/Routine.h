#pragma once

#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

class Component;
class SceneObject;
template <class T>
class Ref;

// Waits that a routine can co_await, besides another routine, a RoutineHandle and whatever has a Done().
struct NextFrame {};
// Scaled seconds: they stand still while the game's time does.
struct Seconds {
	float seconds;
};
struct RealSeconds {
	float seconds;
};

// Work that waits: `co_await Seconds{0.3f}` and the like inside a function that returns a Routine.
//
// It runs when a component, a scene object or Routines::Start takes it; its first segment inside that call. Take
// parameters by value, for the caller's are gone after the first wait, and make no routine out of a lambda that
// captures.
class [[nodiscard]] Routine {
public:
	struct promise_type;
	using Coroutine = std::coroutine_handle<promise_type>;

	Routine(Routine &&other) noexcept : m_coroutine(std::exchange(other.m_coroutine, {})) {}
	Routine &operator=(Routine &&) = delete;
	~Routine() {
		if (m_coroutine)
			m_coroutine.destroy();
	}

private:
	friend struct RoutineAccess;
	explicit Routine(Coroutine coroutine) : m_coroutine(coroutine) {}

	Coroutine m_coroutine;
};

// Tells and stops a started routine. A default one has ended.
class RoutineHandle {
public:
	bool Running() const;
	bool Done() const { return !Running(); }
	void Stop();

private:
	friend struct RoutineAccess;
	uint64_t m_id = 0;
};

namespace Routines {
// Starts a routine on the shared host, which outlives every scene.
RoutineHandle Start(Routine routine, std::string_view name = {});
void Stop(std::string_view name);
// The number of all routines, whoever owns them.
size_t Count();
} // namespace Routines

// Waits until the condition holds; it is asked once a frame, and first at once.
template <class F>
struct Until {
	F condition;
};
template <class F>
Until(F) -> Until<F>;

namespace detail {

// One started routine, with the innermost coroutine that it waits in.
struct RoutineState;

struct WaitCondition {
	virtual ~WaitCondition() = default;
	virtual bool Holds() = 0;
};
template <class F>
struct WaitUntil final : WaitCondition {
	explicit WaitUntil(F condition) : condition(std::move(condition)) {}
	bool Holds() override { return condition(); }
	F condition;
};

void WaitFrame(RoutineState &state);
void WaitSeconds(RoutineState &state, float seconds, bool real);
void WaitFor(RoutineState &state, std::unique_ptr<WaitCondition> condition);

template <class F>
concept HasDone = requires(const F &f) {
	{ f.Done() } -> std::convertible_to<bool>;
};
template <class F>
concept PointsToDone = requires(const F &f) {
	{ f->Done() } -> std::convertible_to<bool>;
};

} // namespace detail

struct Routine::promise_type {
	detail::RoutineState *state = nullptr;
	std::coroutine_handle<> caller;
	std::exception_ptr error;

	Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
	std::suspend_always initial_suspend() noexcept { return {}; }
	void return_void() {}
	void unhandled_exception() { error = std::current_exception(); }

	struct End {
		bool await_ready() noexcept { return false; }
		std::coroutine_handle<> await_suspend(Coroutine ended) noexcept;
		void await_resume() noexcept {}
	};
	End final_suspend() noexcept { return {}; }

	// Each wait tells the scheduler what to wait for, then suspends.
	struct Suspend {
		bool ready = false;
		bool await_ready() const noexcept { return ready; }
		void await_suspend(std::coroutine_handle<>) noexcept {}
		void await_resume() noexcept {}
	};
	Suspend await_transform(NextFrame) {
		detail::WaitFrame(*state);
		return {};
	}
	Suspend await_transform(Seconds wait) {
		detail::WaitSeconds(*state, wait.seconds, false);
		return {};
	}
	Suspend await_transform(RealSeconds wait) {
		detail::WaitSeconds(*state, wait.seconds, true);
		return {};
	}
	template <class F>
	Suspend await_transform(Until<F> until) {
		if (until.condition())
			return {true};
		detail::WaitFor(*state, std::make_unique<detail::WaitUntil<F>>(std::move(until.condition)));
		return {};
	}
	// A web reply, a tween, a resource on its way: by value, reference or pointer.
	template <detail::HasDone D>
	Suspend await_transform(D wait) {
		return await_transform(Until{[wait = std::move(wait)] { return bool(wait.Done()); }});
	}
	template <detail::PointsToDone P>
	Suspend await_transform(P wait) {
		return await_transform(Until{[wait = std::move(wait)] { return bool(wait->Done()); }});
	}

	// Runs the other routine as part of this one; its exception comes out here.
	struct Nested {
		Routine routine;
		promise_type &parent;
		bool await_ready() const noexcept { return false; }
		std::coroutine_handle<> await_suspend(std::coroutine_handle<> waiting);
		void await_resume();
	};
	Nested await_transform(Routine routine) { return {std::move(routine), *this}; }
};

} // namespace engine
