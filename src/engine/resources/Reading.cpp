/*
 * Runs a call on a thread of its own and keeps its future in a state that copies share.
 */
#include "engine/resources/Reading.h"

#include <future>

namespace engine {

struct ErrandState {
	std::future<void> end;
};

Errand::Errand(std::function<void()> call)
	: m_state(std::make_shared<ErrandState>(std::async(std::launch::async, std::move(call)))) {}

bool Errand::IsRunning() const {
	// Waiting for zero seconds only asks, without blocking.
	return m_state && m_state->end.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

// The state is let go before the wait, so another Finish on the same object does nothing, even
// after a throw.
void Errand::Finish() {
	// One that has thrown is over as well.
	if (std::shared_ptr<ErrandState> state = std::exchange(m_state, nullptr))
		state->end.get();
}

} // namespace engine
