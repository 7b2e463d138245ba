#pragma once

#include "engine/core/Component.h"
#include "engine/log/Log.h"

// The base of what is left of the competitions, an earlier kind of event. Such a component is only there for the
// templates that still name it: it says so when it is made, and does nothing else.
template <class Base = engine::Component>
class Retired : public Base {
public:
	void Awake() override { engine::Log::Error("Competition events are deprecated!"); }

	// A template has nothing to set in it.
	template <class T>
	static void Describe(engine::Description<T> &d) {}
};
