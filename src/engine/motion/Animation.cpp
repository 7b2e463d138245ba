/*
 * Turns the text of an animation into clips, tracks and keys, and works out a track's numbers
 * between two keys. The constructor goes through the lines once and tells clips, objects, settings
 * and tracks apart by their leading tabs. Tracks refer by index to channels that the clips share,
 * so a field moved by several clips is still one channel. Once the lines are read, Finish orders
 * the events and settles the lengths, and the names of following clips are checked.
 */
#include "engine/motion/Animation.h"

#include "engine/core/FieldTypes.h"
#include "engine/text/Strings.h"

#include <algorithm>

namespace engine {

namespace {

const bool s_loader = [] {
	// The text is parsed when the returned maker runs, not when the loader is called, so a
	// FieldError comes up there. The maker holds copies of both strings and doesn't depend on the
	// caller's.
	Resources::SetLoader(Animation::KIND, [](std::string name, std::string text) -> ResourceMaker {
		return [=] { return std::make_unique<Animation>(name, text); };
	});
	return true;
}();

// `0.2 OutQuad = 0, 30`
Animation::Key ReadKey(std::string_view text) {
	// The first equals sign divides the key, so the value may hold more of them. In "0.2 OutQuad =
	// 0, 30" the time is 0.2, the ease OutQuad and the value "0, 30"; without a word after the
	// time the ease stays InOutQuad.
	size_t equals = text.find('=');
	if (equals == text.npos)
		throw FieldError("a key is written as TIME = VALUE");
	Animation::Key key;
	key.value = Trim(text.substr(equals + 1));
	std::string_view when = Trim(text.substr(0, equals));
	size_t blank = when.find(' ');
	key.time = ReadFieldFloat(when.substr(0, blank));
	if (blank != when.npos) {
		FieldContext none;
		key.ease = FieldType<EaseType>::Read(Trim(when.substr(blank)), none);
	}
	return key;
}

// Reads the numbers of a value that can glide, and answers how many they are; 0 for any other value.
size_t ReadNumbers(Animation::Key &key) {
	if (key.value.starts_with('#')) {
		FieldContext none;
		Color color = FieldType<Color>::Read(key.value, none);
		key.numbers = {color.r, color.g, color.b, color.a};
		return key.numbers.size();
	}
	size_t count = 0;
	for (const std::string &part : SplitFieldList(key.value)) {
		std::optional<float> number = ParseFloat(part);
		// A fifth number makes the value one that can't glide. Numbers stored before a 0 is
		// answered stay in the key, so the count decides whether they mean anything.
		if (!number || count == key.numbers.size())
			return 0;
		key.numbers[count++] = *number;
	}
	return count;
}

size_t ChannelOf(std::vector<Animation::Channel> &channels, const std::string &object, std::string_view field,
				 int line) {
	for (size_t i = 0; i < channels.size(); i++)
		if (channels[i].object == object && channels[i].field == field)
			return i;
	static constexpr std::string_view OWN[] = {"position", "scale", "rotation", "active"};
	// OWN stands in the order of Kind, as the position found becomes the kind: "rotation" is at 2,
	// which is Kind::Rotation. A name that isn't found gives 4, which is Kind::Field. Changing one
	// list means changing the other.
	auto kind = Animation::Channel::Kind(std::ranges::find(OWN, field) - OWN);
	if (kind == Animation::Channel::Kind::Field && !Contains(field, "."))
		throw FieldError("an object has no \"" + std::string(field) + "\"");
	channels.push_back({object, std::string(field), kind, line});
	return channels.size() - 1;
}

Animation::Track ReadTrack(std::vector<Animation::Channel> &channels, const std::string &object, std::string_view field,
						   std::string_view keys, int line) {
	Animation::Track track;
	track.channel = ChannelOf(channels, object, field, line);
	track.line = line;
	for (std::string_view key : Split(keys, '|')) {
		track.keys.push_back(ReadKey(key));
		// Two keys may share a time, which makes the value jump there. KeyAt and NumbersAt rely on
		// this order.
		if (track.keys.size() > 1 && track.keys.back().time < track.keys[track.keys.size() - 2].time)
			throw FieldError("the keys are not in order of time");
		size_t count = ReadNumbers(track.keys.back());
		// The first key sets the count, and a later one that differs makes it 0 for good: counts
		// of 2, 1 and 2 give 2, then 0, then 0. The track then steps from key to key instead of
		// gliding.
		track.count = track.keys.size() == 1 || count == track.count ? count : 0;
	}
	using Kind = Animation::Channel::Kind;
	Kind kind = channels[track.channel].kind;
	if (kind == Kind::Rotation && track.count != 1 && track.count != 3)
		throw FieldError("\"rotation\" needs degrees");
	if ((kind == Kind::Position || kind == Kind::Scale) && track.count != 2 && track.count != 3)
		throw FieldError("\"" + std::string(field) + "\" needs two numbers");
	return track;
}

void ReadSetting(Animation::Clip &clip, std::string_view name, std::string_view value, int line) {
	FieldContext none;
	if (name == "length")
		clip.length = ReadFieldFloat(value);
	else if (name == "loop")
		clip.loop = FieldType<bool>::Read(value, none);
	else if (name == "on")
		clip.triggers = SplitFieldList(value);
	else if (name == "from")
		clip.from = SplitFieldList(value);
	else if (name == "then")
		clip.next = value;
	else if (name.starts_with("at "))
		clip.events.push_back({ReadFieldFloat(Trim(name.substr(3))), std::string(value), line});
	else
		throw FieldError("a clip has no \"" + std::string(name) + "\"");
}

// Whether a line is more than a blank or a comment.
bool SaysSomething(std::string_view line) {
	line = Trim(line);
	return !line.empty() && line.front() != '#';
}

void Finish(Animation::Clip &clip) {
	// The sort is stable, so events of the same time are called in the order in which they are
	// written.
	std::stable_sort(clip.events.begin(), clip.events.end(),
					 [](const Animation::Event &a, const Animation::Event &b) { return a.time < b.time; });
	// A written length can prolong a clip but not cut it: with a length of 0.5 and a last key at
	// 0.8 it becomes 0.8.
	for (const Animation::Track &track : clip.tracks)
		clip.length = std::max(clip.length, track.keys.back().time);
	if (!clip.events.empty())
		clip.length = std::max(clip.length, clip.events.back().time);
}

} // namespace

size_t Animation::Track::KeyAt(float time) const {
	size_t key = 0;
	while (key + 1 < keys.size() && keys[key + 1].time <= time)
		key++;
	return key;
}

std::array<float, 4> Animation::Track::NumbersAt(float time) const {
	// Before the first key its numbers hold, and after the last key those of the last.
	size_t before = KeyAt(time);
	std::array<float, 4> now = keys[before].numbers;
	if (before + 1 == keys.size() || time <= keys[before].time)
		return now;
	const Key &next = keys[before + 1];
	// KeyAt has chosen the last key reached, so the next one lies later and the divisor is above
	// 0. Between keys at 0.2 and 0.6 the time 0.4 gives a share of 0.5 before easing. The ease is
	// that of the key being approached.
	float share = Eased(next.ease, (time - keys[before].time) / (next.time - keys[before].time));
	for (size_t i = 0; i < count; i++)
		now[i] += (next.numbers[i] - now[i]) * share;
	return now;
}

Animation::Animation(std::string_view name, std::string_view text) : Resource(name) {
	std::string object;
	int number = 0;
	const std::vector<std::string_view> lines = Split(text, '\n');
	for (std::string_view raw : lines) {
		number++;
		if (!SaysSomething(raw))
			continue;
		std::string_view line = Trim(raw);
		size_t tabs = raw.find_first_not_of('\t');
		size_t colon = line.find(": ");
		std::string_view first = line.substr(0, colon);
		std::string_view rest = colon == line.npos ? std::string_view() : Trim(line.substr(colon + 1));
		try {
			if (tabs == 0 && line.starts_with("clip ")) {
				clips.push_back({.name = std::string(Trim(line.substr(5)))});
				// Otherwise a track written straight below the new clip would go to the last
				// object of the clip before.
				object.clear();
			} else if (tabs == 1 && !clips.empty() && colon == line.npos) {
				// A setting without its colon would pass for an object.
				auto next = std::find_if(lines.begin() + number, lines.end(), SaysSomething);
				// The number already counts this line, so the search begins with the one after it.
				if (next == lines.end() || !next->starts_with("\t\t"))
					throw FieldError("nothing stands below \"" + std::string(line) + "\"");
				object = line;
			} else if (tabs == 1 && !clips.empty()) {
				ReadSetting(clips.back(), first, rest, number);
			} else if (tabs == 2 && !object.empty() && colon != line.npos) {
				clips.back().tracks.push_back(ReadTrack(channels, object, first, rest, number));
			} else {
				throw FieldError("this line belongs to nothing above it");
			}
		} catch (const FieldError &error) {
			throw FieldError("animation " + Name() + ", line " + std::to_string(number) + ": " + error.what());
		}
	}
	if (clips.empty())
		throw FieldError("animation " + Name() + " has no clip");
	// This waits until the whole text is read, because a clip may be followed by one that stands
	// further down.
	for (Clip &clip : clips) {
		Finish(clip);
		if (!clip.next.empty() &&
			std::none_of(clips.begin(), clips.end(), [&](const Clip &other) { return other.name == clip.next; }))
			throw FieldError("animation " + Name() + " has no clip " + clip.next + " to follow " + clip.name);
	}
}

} // namespace engine
