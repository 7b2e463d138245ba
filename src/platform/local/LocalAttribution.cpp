/*
 * Keeps tracked events in a list that only grows, and one listener at a time through a pointer it
 * doesn't own.
 */
#include "platform/local/LocalAttribution.h"

namespace {

std::vector<Attribution::Event> s_tracked;
Attribution::Listener *s_listener = nullptr;

} // namespace

void Attribution::Track(const Event &event) {
	s_tracked.push_back(event);
}

void Attribution::SetListener(Listener *listener) {
	s_listener = listener;
}

void Attribution::RemoveListener(Listener *listener) {
	// A listener that has been replaced meanwhile can't remove its successor.
	if (s_listener == listener)
		s_listener = nullptr;
}

const std::vector<Attribution::Event> &LocalAttribution::Tracked() {
	return s_tracked;
}

Attribution::Listener *LocalAttribution::Listener() {
	return s_listener;
}
