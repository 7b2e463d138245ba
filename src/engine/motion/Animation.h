#pragma once

#include "engine/motion/Easing.h"
#include "engine/resources/Resources.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The clips of an animator, read from a text file. The form is described in data/animations/README.md.
class Animation final : public Resource {
public:
	static constexpr const char *KIND = "animation";

	struct Key {
		float time;
		std::string value;
		// From this key to the next.
		EaseType ease;
	};
	// A value that changes: an object's position, rotation, scale or active, or a field of a component.
	struct Track {
		// Below the animator's object; "." is that object.
		std::string object;
		// Empty for the object's own values.
		std::string component;
		std::string field;
		std::vector<Key> keys;
		int line = 0;
	};
	// An operation of a component that is called when the clip gets there.
	struct Event {
		float time;
		std::string object;
		std::string component;
		std::string operation;
		std::string argument;
		int line = 0;
	};
	struct Clip {
		std::string name;
		float length = 0;
		bool loop = false;
		// Starts it, from any clip or from those that are named.
		std::vector<std::string> triggers;
		std::vector<std::string> from;
		// What follows; empty when it stays on its last picture.
		std::string next;
		std::vector<Track> tracks;
		std::vector<Event> events;
	};

	// Throws FieldError with file and line.
	Animation(std::string_view name, std::string_view text);

	const Clip *Find(std::string_view clip) const;

	// The first one plays at the start.
	std::vector<Clip> clips;
};

} // namespace engine
