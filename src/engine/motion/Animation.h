#pragma once

#include "engine/motion/Easing.h"
#include "engine/resources/Resources.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class FieldAccess;
class FieldValue;

// The clips of an animator, read from a text file. data/animations/README.md describes the form.
class Animation final : public Resource {
public:
	static constexpr const char *KIND = "animation";

	struct Key {
		float time = 0;
		// Leads here from the key before.
		EaseType ease = EaseType::InOutQuad;
		std::string value;
		// What the value holds, where its track glides.
		std::array<float, 4> numbers{};
	};
	// One value of one object, which any number of clips may move.
	struct Channel {
		enum class Kind { Position, Scale, Rotation, Active, Field };

		// The path from the animator's object.
		std::string object;
		// "position" and the like, or a component's field as "Label.color".
		std::string field;
		Kind kind = Kind::Field;
		// Where it is first named.
		int line = 0;
	};
	struct Track {
		// The index of the last key that the time has reached, or of the first.
		size_t KeyAt(float time) const;
		std::array<float, 4> NumbersAt(float time) const;

		size_t channel = 0;
		std::vector<Key> keys;
		// How many numbers each key holds; 0 where the track doesn't glide.
		size_t count = 0;
		int line = 0;

		// A field's values, which the first animator that plays the track reads for all others.
		struct Sample {
			float time;
			std::shared_ptr<const FieldValue> value;
		};
		mutable std::vector<Sample> samples;
		mutable const FieldAccess *sampledFor = nullptr;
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
		// The events in the order of their times.
		std::vector<Event> events;
	};

	// Throws a FieldError that names the line.
	Animation(std::string_view name, std::string_view text);

	// All clips; there is at least one.
	std::vector<Clip> clips;
	std::vector<Channel> channels;
};

} // namespace engine
