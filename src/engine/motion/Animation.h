#pragma once

#include "engine/motion/Easing.h"
#include "engine/resources/Resources.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The clips of an animator, read from a text file. data/animations/README.md describes the form.
class Animation final : public Resource {
public:
	static constexpr const char *KIND = "animation";

	struct Key {
		float time = 0;
		// Leads here from the key before.
		EaseType ease = EaseType::InOutQuad;
		std::string value;
	};
	struct Track {
		// The path from the animator's object.
		std::string object;
		// "position" and the like, or a component's field as "Label.color".
		std::string field;
		std::vector<Key> keys;
		int line = 0;
	};
	struct Event {
		float time = 0;
		std::string action;
		int line = 0;
	};
	struct Clip {
		std::string name;
		float length = 0;
		bool loop = false;
		std::vector<std::string> triggers;
		// Where the triggers count; everywhere when there are none.
		std::vector<std::string> from;
		std::string next;
		std::vector<Track> tracks;
		// By time.
		std::vector<Event> events;
	};

	// Throws a FieldError that names the line.
	Animation(std::string_view name, std::string_view text);

	// At least one.
	std::vector<Clip> clips;
};

} // namespace engine
