/*
 * Turns a file of recipes into voices full of notes, whose times, pitches and gains are settled by
 * dice seeded from the recipe's name. A block's head starts a recipe, and the lines below it are
 * parsed into Lines. Only at the block's end do these become notes, since bars need the bar count,
 * which may stand below them. Reading goes on after a mistake, and the recipe is still returned,
 * so a caller has to look at the mistakes too. m_at must name the current line before Wrong is
 * called.
 */
#include "Recipe.h"

#include "Blocks.h"
#include "Chance.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <optional>
#include <sstream>

namespace {

// Everything that has a pitch keeps to these five notes, so that no two sounds ever clash.
const std::string ScaleNotes = "CDEGA";
// Semitones above C, in the order of ScaleNotes: a letter's position there is the index here, so
// both and ScaleSize must change together.
constexpr int ScaleSemitones[] = {0, 2, 4, 7, 9};
constexpr int ScaleSize = 5;

// Pitches for what hisses.
const std::map<std::string, double> Bands = {{"low", 350}, {"mid", 1300}, {"high", 4000}};

// In dB, and added up: "loud soft" gives 4 - 6 = -2.
const std::map<std::string, double> Strengths = {{"loud", 4}, {"soft", -6}, {"faint", -12}};
const std::map<std::string, double> Sides = {{"left", -0.5}, {"right", 0.5}};
const std::map<std::string, Echo> Echoes = {
	{"none", Echo::None}, {"short", Echo::Short}, {"long", Echo::Long}, {"hall", Echo::Hall}};
// Music has no word here: ReadBarCount sets it.
const std::map<std::string, Volume> Volumes = {
	{"murmur", Volume::Murmur}, {"quiet", Volume::Quiet}, {"plain", Volume::Plain}, {"festive", Volume::Festive}};

// A small letter in a bar is played softer.
constexpr double SmallLetter = -5;

template <class T>
std::vector<std::string> Keys(const std::map<std::string, T> &map) {
	std::vector<std::string> keys;
	for (const auto &[key, value] : map)
		keys.push_back(key);
	return keys;
}

double FromDecibels(double decibels) {
	return std::pow(10, decibels / 20);
}

// The unit must be the whole rest of the word: "2s" is a number of "s", but neither "2" nor "2dB"
// is. An empty unit wants a bare number. A leading minus is read, a leading plus is not.
std::optional<double> Number(const std::string &word, const std::string &unit) {
	double number = 0;
	const char *end = word.data() + word.size();
	const auto [rest, error] = std::from_chars(word.data(), end, number);
	if (error != std::errc() || std::string(rest, end) != unit)
		return std::nullopt;
	return number;
}

// Counts the notes of the scale from C0 on.
double PitchOf(int place) {
	// A4 is place 4 * 5 + 4 = 24, which makes 4 * 12 + 9 = 57 semitones above C0 and so 440 Hz.
	// Five places more are an octave and double it.
	return 440 * std::pow(2, (place / ScaleSize * 12 + ScaleSemitones[place % ScaleSize] - 57) / 12.0);
}

// What stands at one place of a line or bar.
struct Pitch {
	std::vector<double> chord;
	double glidesTo = 0;
	std::vector<double> choice; // one of these, by chance
	bool small = false;
	bool silence = false;
	bool goesOn = false;
};

// What one instrument line says, kept until FinishRecipe. An unset length, every or over means
// that the line didn't say; a missing instrument marks a line whose name was unknown.
struct Line {
	Voice voice;
	Place written;
	std::vector<Pitch> pitches;
	std::vector<std::vector<Pitch>> bars;
	std::optional<double> length, every, over;
	double at = 0;
	double decibels = 0;
	int times = 1;
	double swell = 0; // dB from the first note to the last
	bool wrong = false;
};

// Reads one file. A line without an indent names a recipe, those below it belong to it.
class Reader {
public:
	explicit Reader(Mistakes &mistakes) : m_mistakes(mistakes) {}

	std::vector<Recipe> Read(const std::filesystem::path &file) {
		for (const Block &block : ReadBlocks(file, m_mistakes)) {
			m_at = block.head.at;
			StartRecipe(WordsBeforeRemark(block.head.text));
			for (const TextLine &line : block.lines) {
				m_at = line.at;
				ReadLine(WordsBeforeRemark(line.text));
			}
			FinishRecipe();
		}
		return std::move(m_recipes);
	}

private:
	// Remembers the line as well, so that ReadVoice can hold back complaints that may merely
	// follow from this one.
	void Wrong(const std::string &text) {
		m_mistakes.Add(m_at, text);
		m_lastWrong = m_at.line;
	}
	void WrongWord(const std::string &what, const std::string &word, const std::vector<std::string> &known) {
		Wrong("unknown " + what + " \"" + word + "\"" + DidYouMean(word, known));
	}

	void StartRecipe(const std::vector<std::string> &words) {
		if (words.size() > 1)
			Wrong("a recipe's name is one word; what it plays stands indented below it");
		// The name becomes a file's.
		for (char letter : words[0])
			if (!std::isalnum(uint8_t(letter)) && letter != '_') {
				Wrong("a recipe's name has letters, digits and _ only");
				break;
			}
		Recipe recipe;
		recipe.name = words[0];
		recipe.at = m_at;
		recipe.text = words[0];
		m_recipes.push_back(recipe);
	}

	void ReadLine(const std::vector<std::string> &words) {
		Recipe &recipe = m_recipes.back();
		// Built from the words and not from the raw line, so a change of spacing or of a remark
		// leaves the text as it was.
		recipe.text += "\n";
		for (const std::string &word : words)
			recipe.text += word + " ";

		const std::string &first = words[0];
		const std::string second = words.size() > 1 ? words[1] : "";
		if (first == "|") {
			if (m_lines.empty())
				Wrong("these bars belong to no instrument");
			else
				ReadBars(words, 0);
		} else if (first == "echo") {
			if (const auto found = Echoes.find(second); found != Echoes.end())
				recipe.echo = found->second;
			else
				WrongWord("echo", second, Keys(Echoes));
		} else if (first == "volume") {
			if (const auto found = Volumes.find(second); found != Volumes.end())
				recipe.volume = found->second;
			else
				WrongWord("volume", second, Keys(Volumes));
		} else if (first == "loop") {
			recipe.loop = Number(second, "s").value_or(0);
			if (recipe.loop < 0.1 || recipe.loop > 600)
				Wrong("\"loop\" wants its length, like 2s");
		} else if (first == "bars") {
			ReadBarCount(words);
		} else if (const Instrument *instrument = Instrument::Find(first)) {
			ReadVoice(instrument, words);
		} else {
			std::vector<std::string> known = {"echo", "volume", "loop", "bars"};
			for (const Instrument &each : Instrument::All())
				known.push_back(each.name);
			WrongWord("instrument", first, known);
			// Its bars are not a second mistake.
			m_lines.push_back({});
		}
	}

	void ReadBarCount(const std::vector<std::string> &words) {
		const std::optional<double> count = words.size() == 4 ? Number(words[1], "") : std::nullopt;
		const std::optional<double> length = words.size() == 4 ? Number(words[3], "s") : std::nullopt;
		if (!count || !length || words[2] != "of" || *count < 1 || *count > 200 || *length < 0.1 || *length > 60) {
			Wrong("write the number of bars and the length of one, like: bars 16 of 3.5s");
			return;
		}
		m_barCount = int(*count);
		// Lines are read in order, so an "echo" or "volume" line changes what is set here only
		// when it stands below.
		m_recipes.back().loop = m_barCount * *length;
		m_recipes.back().volume = Volume::Music;
		m_recipes.back().echo = Echo::Hall;
	}

	void ReadVoice(const Instrument *instrument, const std::vector<std::string> &words) {
		Line line;
		line.voice.instrument = instrument;
		line.written = m_at;
		m_lines.push_back(line);
		Line &l = m_lines.back();

		for (size_t i = 1; i < words.size(); ++i) {
			const std::string &word = words[i];
			if (word == "|") {
				ReadBars(words, i);
				break;
			}
			const std::string next = i + 1 < words.size() ? words[i + 1] : "";
			// Takes the next word too, good or bad, so that the loop doesn't read it again as a
			// note. A bad value is reported and the lowest is used in its place.
			auto value = [&](const char *unit, double lowest, double highest) {
				++i;
				const std::optional<double> number = Number(next, unit);
				if (!number || *number < lowest || *number > highest) {
					std::ostringstream text;
					text << "\"" << word << "\" wants a number from " << lowest << unit << " to " << highest << unit;
					Wrong(text.str());
					return lowest;
				}
				return *number;
			};

			// Fixed words come first, then numbers by their unit, and pitches last, because
			// ReadPitch complains of words it doesn't know.
			if (word == "at")
				l.at = value("s", 0, 600);
			else if (word == "every")
				l.every = value("s", 0.01, 60);
			else if (word == "over")
				l.over = value("s", 0.01, 60);
			else if (word == "rise")
				l.voice.rise = value("s", 0.001, 10);
			else if (word == "below")
				l.voice.below = value("Hz", 50, 20000);
			else if (word == "above")
				l.voice.above = value("Hz", 20, 20000);
			else if (word == "flutter")
				l.voice.flutter = value("Hz", 0.1, 60);
			else if (word == "fading")
				l.swell = -14;
			else if (word == "growing")
				l.swell = 14;
			else if (const auto strength = Strengths.find(word); strength != Strengths.end())
				l.decibels += strength->second;
			else if (const auto side = Sides.find(word); side != Sides.end())
				l.voice.side = side->second;
			else if (const auto decibels = Number(word, "dB"))
				l.decibels += *decibels;
			else if (const auto length = Number(word, "s")) {
				l.length = *length;
				if (*length < 0.01 || *length > 60)
					Wrong("a note lasts from 0.01s to 60s");
			} else if (word[0] == 'x' && word.size() > 1 && std::isdigit(uint8_t(word[1]))) {
				l.times = int(Number(word.substr(1), "").value_or(0));
				if (l.times < 1 || l.times > 200)
					Wrong("\"" + word + "\" repeats the notes 1 to 200 times");
			} else if (Number(word, "")) {
				Wrong("\"" + word + "\" lacks its unit, like " + word + "s or " + word + "dB");
			} else if (const auto pitch = ReadPitch(word))
				l.pitches.push_back(*pitch);
		}
		// One mistake in a line often looks like two.
		l.wrong = m_lastWrong == m_at.line;
		// Without a spacing they would start at the same moment: "C4 x3" makes three notes at one
		// time. Pitches in bars don't count here, as their place gives their time.
		if (!l.wrong && l.pitches.size() * l.times > 1 && !l.every && !l.over)
			Wrong("several notes need \"every\" or \"over\" and a time; a chord is written C4+E4");
	}

	// The word at begin must be a "|", so that a bar is open before the first sign is added. A "|"
	// that ends the line opens no further bar.
	void ReadBars(const std::vector<std::string> &words, size_t begin) {
		auto &bars = m_lines.back().bars;
		for (size_t i = begin; i < words.size(); ++i) {
			if (words[i] == "|") {
				if (i + 1 < words.size())
					bars.emplace_back();
			} else if (words[i] == "%") {
				if (bars.size() < 2)
					Wrong("% repeats the bar before, and there is none");
				else
					bars.back() = bars[bars.size() - 2];
			} else if (words[i] == ".") {
				bars.back().emplace_back().silence = true;
			} else if (words[i] == "-") {
				bars.back().emplace_back().goesOn = true;
			} else if (const auto pitch = ReadPitch(words[i])) {
				bars.back().push_back(*pitch);
			}
		}
	}

	// "C4", "C4+E4", "C4>G4", "C4..A5", and for noise "low", "mid>high".
	std::optional<Pitch> ReadPitch(const std::string &word) {
		Pitch pitch;
		// The look into Bands is needed because "low" and "mid>high" are written small without
		// meaning softer.
		pitch.small = std::islower(uint8_t(word[0])) && !Bands.count(word.substr(0, word.find('>')));
		if (const size_t dots = word.find(".."); dots != std::string::npos) {
			const std::optional<int> from = ReadNote(word.substr(0, dots), word),
									 to = ReadNote(word.substr(dots + 2), word);
			if (!from || !to)
				return std::nullopt;
			// Either end may come first. "C4..A5" gives places 20 to 29, so ten pitches to choose
			// from.
			for (int place = std::min(*from, *to); place <= std::max(*from, *to); ++place)
				pitch.choice.push_back(PitchOf(place));
			return pitch;
		}
		std::string rest = word;
		if (const size_t arrow = word.find('>'); arrow != std::string::npos) {
			const std::optional<double> to = ReadTone(word.substr(arrow + 1), word);
			if (!to)
				return std::nullopt;
			pitch.glidesTo = *to;
			rest = word.substr(0, arrow);
		}
		std::istringstream notes(rest);
		for (std::string note; std::getline(notes, note, '+');) {
			const std::optional<double> tone = ReadTone(note, word);
			if (!tone)
				return std::nullopt;
			pitch.chord.push_back(*tone);
		}
		return pitch.chord.empty() ? std::nullopt : std::optional(pitch);
	}

	std::optional<double> ReadTone(const std::string &text, const std::string &word) {
		if (const auto band = Bands.find(text); band != Bands.end())
			return band->second;
		const std::optional<int> place = ReadNote(text, word);
		return place ? std::optional(PitchOf(*place)) : std::nullopt;
	}

	std::optional<int> ReadNote(const std::string &text, const std::string &word) {
		const char letter = text.empty() ? ' ' : char(std::toupper(uint8_t(text[0])));
		const size_t place = ScaleNotes.find(letter);
		const bool octave = text.size() == 2 && text[1] >= '1' && text[1] <= '8';
		if (octave && place != std::string::npos)
			return (text[1] - '0') * ScaleSize + int(place);
		// "F4" and "C9" look like notes and are answered with the scale; "abov" doesn't, and is
		// compared with the known words instead.
		if (letter >= 'A' && letter <= 'H' && text.size() > 1 && std::isdigit(uint8_t(text.back())))
			Wrong("\"" + text + "\" is not in the scale: C, D, E, G and A, from octave 1 to 8");
		else
			WrongWord("word", word,
					  {"at", "every", "over", "rise", "below", "above", "flutter", "fading", "growing", "loud", "soft",
					   "faint", "left", "right", "low", "mid", "high"});
		return std::nullopt;
	}

	void FinishRecipe() {
		Recipe &recipe = m_recipes.back();
		// Mistakes from here on bring their own place, as m_at already stands at the block's last
		// line.
		if (m_lines.empty())
			m_mistakes.Add(recipe.at, "\"" + recipe.name + "\" plays nothing");
		for (size_t i = 0; i < m_lines.size(); ++i) {
			Line &line = m_lines[i];
			if (!line.voice.instrument)
				continue;
			// Each line has its own dice, seeded by name and position: an instrument added at the
			// end leaves the notes of the others alone, while one put in between changes the dice
			// of those below.
			Chance chance(Chance::Seed(recipe.name) + uint32_t(i));
			if (line.bars.empty())
				PlaceNotes(line, chance);
			else
				PlaceBars(line, recipe, chance);
			recipe.voices.push_back(std::move(line.voice));
		}
		m_lines.clear();
		// Otherwise the next recipe could play bars without giving a count.
		m_barCount = 0;
	}

	void PlaceNotes(Line &line, Chance &chance) {
		if (line.pitches.empty() && !line.wrong) {
			m_mistakes.Add(line.written,
						   "\"" + line.voice.instrument->name + "\" has no pitch: a note like C5, or low, mid, high");
			return;
		}
		const int count = int(line.pitches.size()) * line.times;
		for (int i = 0; i < count; ++i) {
			double start = line.at;
			// A note after the first strays around its own slot. With 4 notes over 2s, the third
			// starts between 0.775s and 1.225s. As 0.45 is less than half a slot, notes never swap
			// places.
			if (line.over && i > 0)
				start += *line.over * (i + chance.Between(-0.45, 0.45)) / count;
			else if (line.every)
				start += *line.every * i;
			// A swell only takes away, so the loudest note keeps the line's strength: five growing
			// notes get -14, -10.5, -7, -3.5 and 0 dB, fading ones the same backwards. The test
			// for more than one note also avoids dividing by 0.
			const double swell = count > 1 ? line.swell * (line.swell < 0 ? i : i - count + 1) / (count - 1) : 0;
			AddNotes(line, line.pitches[i % line.pitches.size()], start, line.length, swell, chance);
		}
	}

	// The signs of a bar share its time equally. A hand is never a clock: it is a little early or late, soft or loud.
	void PlaceBars(Line &line, const Recipe &recipe, Chance &chance) {
		const int count = int(line.bars.size());
		if (m_barCount == 0 || m_barCount % count != 0) {
			m_mistakes.Add(line.written, m_barCount == 0 ? "bars need a line like: bars 16 of 3.5s"
														 : std::to_string(count) + " bars don't fit into " +
															   std::to_string(m_barCount));
			return;
		}
		const double barLength = recipe.loop / m_barCount;
		struct Sign {
			Pitch pitch;
			double start, length;
		};
		std::vector<Sign> signs;
		for (int bar = 0; bar < m_barCount; ++bar) {
			const std::vector<Pitch> &places = line.bars[bar % count];
			for (size_t i = 0; i < places.size(); ++i) {
				const double length = barLength / places.size();
				// Lengthens the sign before it, across a bar line too. In a bar of 3.5s, "C4 - .
				// E4" has places of 0.875s, and C4 gets 1.75s. At the very start there is nothing
				// to lengthen, so the sign is stored and skipped below.
				if (places[i].goesOn && !signs.empty())
					signs.back().length += length;
				else
					signs.push_back({places[i], (bar + double(i) / places.size()) * barLength, length});
			}
		}
		for (const Sign &sign : signs) {
			if (sign.pitch.silence || sign.pitch.goesOn)
				continue;
			std::optional<double> length = line.length;
			// Unless the line gives a length, a held note stops where its sign ends, while a
			// ringing one takes the instrument's length and may sound over the next signs.
			if (!length && line.voice.instrument->held)
				length = sign.length;
			// The first note may start up to 8 ms before 0, which Clip::Play wraps to the end of
			// the loop. The order of the draws matters: swapping them changes the clip that a name
			// gives.
			const double start = sign.start + line.at + chance.Between(-0.008, 0.008);
			const double decibels = chance.Between(-1, 1) + (sign.pitch.small ? SmallLetter : 0);
			AddNotes(line, sign.pitch, start, length, decibels, chance, line.voice.instrument->held ? 0 : 0.016);
		}
	}

	// The strings of a chord are `spread` apart.
	void AddNotes(Line &line, const Pitch &pitch, double start, std::optional<double> length, double decibels,
				  Chance &chance, double spread = 0) {
		std::vector<double> chord = pitch.chord;
		// Picked anew at each call, so a repeated note may take another pitch.
		if (!pitch.choice.empty())
			chord = {pitch.choice[chance.Below(int(pitch.choice.size()))]};
		for (double tone : chord) {
			Note note;
			note.start = start;
			note.length = length.value_or(line.voice.instrument->length);
			note.pitch = tone;
			note.pitchAtEnd = pitch.glidesTo > 0 ? pitch.glidesTo : tone;
			// Dividing by the root keeps the power of a chord near that of one note: four tones
			// get half the gain each, and four squares of 0.5 add up to 1.
			note.gain = FromDecibels(line.decibels + decibels) / std::sqrt(double(chord.size()));
			line.voice.notes.push_back(note);
			start += spread;
		}
	}

	Mistakes &m_mistakes;
	Place m_at;
	int m_lastWrong = 0;
	int m_barCount = 0;
	std::vector<Recipe> m_recipes;
	std::vector<Line> m_lines;
};

} // namespace

std::vector<std::string> WordsBeforeRemark(const std::string &line) {
	return Words(line.substr(0, line.find('#')));
}

std::vector<Recipe> ReadRecipes(const std::filesystem::path &file, Mistakes &mistakes) {
	return Reader(mistakes).Read(file);
}
