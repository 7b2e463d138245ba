// Runs the program that makes the clips on recipes written here, and listens to what comes out.

#include "support/Built.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <numbers>
#include <unistd.h>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

// Each test writes recipe files into a scratch folder, runs the built sounds program on them as a
// separate process, and checks the index, the messages or the samples that it leaves there. Write
// has to come before Make, and Read and Listen see only what the last Make left on disk. The
// folder lasts for one test, so a second Make within a test meets the output of the first. Pitches
// are judged by their strength within a stretch of time, not by comparing bytes with a stored
// clip.
struct Wave {
	int channels = 0, rate = 0;
	std::vector<double> samples; // of the first channel

	// How strongly a pitch sounds between two times.
	double Strength(double hertz, double from, double to) const {
		// Correlating with both a cosine and a sine makes the result independent of the note's
		// phase. A steady sine of amplitude 0.5 comes out near 0.5.
		double x = 0, y = 0;
		// Only the end is clamped to the clip. The start has to lie before it, because the
		// unsigned length end - begin divides the sum.
		const size_t begin = size_t(from * rate), end = std::min(samples.size(), size_t(to * rate));
		for (size_t i = begin; i < end; ++i) {
			x += samples[i] * std::cos(2 * std::numbers::pi * hertz * i / rate);
			y += samples[i] * std::sin(2 * std::numbers::pi * hertz * i / rate);
		}
		return 2 * std::hypot(x, y) / (end - begin);
	}
};

class SoundsTest : public testing::Test {
protected:
	void SetUp() override {
		// The process id keeps test processes that run side by side out of each other's folders.
		m_folder = fs::temp_directory_path() / ("sounds_" + std::to_string(getpid()));
		fs::remove_all(m_folder);
		fs::create_directories(m_folder / "recipes");
	}
	void TearDown() override { fs::remove_all(m_folder); }

	// The temporary stream closes at the end of the statement, so the text is on disk before Make
	// runs. Writing the same name again replaces the file.
	void Write(const std::string &name, const std::string &text) { std::ofstream(m_folder / "recipes" / name) << text; }

	bool Make() {
		const std::string in = m_folder.string();
		// The single quotes keep a path with spaces in one piece, and 2>&1 puts error messages
		// into the same text as normal output.
		const Answer answer = Ask("'" + (BuildFolder() / "sounds").string() + "' '" + in + "/clips' '" + in +
								  "/made.txt' '" + in + "/recipes' 2>&1");
		errors = answer.text;
		return !answer.failed;
	}

	std::string Read(const std::string &name) {
		std::ifstream in(m_folder / name, std::ios::binary);
		return {std::istreambuf_iterator<char>(in), {}};
	}

	Wave Listen(const std::string &name) {
		const std::string bytes = Read("clips/" + name + ".wav");
		// Reads a little-endian number byte by byte: 0x44 0xAC gives 0xAC44, which is 44100. A
		// missing or short file makes at() throw, which fails the test.
		auto number = [&](size_t at, int count) {
			uint32_t value = 0;
			for (int i = 0; i < count; ++i)
				value |= uint32_t(uint8_t(bytes.at(at + i))) << (8 * i);
			return value;
		};
		Wave wave;
		wave.channels = int(number(22, 2));
		wave.rate = int(number(24, 4));
		// One step is a whole frame, 2 bytes for each channel, so only the first channel is taken.
		// The cast to int16_t restores the sign before the scaling to -1..1.
		for (size_t at = 44; at + 1 < bytes.size(); at += 2 * wave.channels)
			wave.samples.push_back(int16_t(number(at, 2)) / 32768.0);
		return wave;
	}

	fs::path m_folder;
	std::string errors;
};

TEST_F(SoundsTest, ARecipePlaysItsNotesAndTheIndexNamesIt) {
	Write("a.sound", "two_notes\n"
					 "\tflute A4 0.4s\n"
					 "\tflute D5 0.4s at 0.8s\n"
					 "\techo none\n"
					 "tick # short\n"
					 "\twood C5 0.1s\n");
	Write("names.txt", "SFX_One two_notes\n"
					   "SFX_Other two_notes\n"
					   "SFX_Bundle_Some tick two_notes\n");
	ASSERT_TRUE(Make()) << errors;
	// A name with one recipe is listed as it is, one with several gets _1, _2 in the order of its
	// line. Two names may share one clip.
	EXPECT_EQ(Read("clips/clips.txt"), "SFX_One two_notes.wav\n"
									   "SFX_Other two_notes.wav\n"
									   "SFX_Bundle_Some_1 tick.wav\n"
									   "SFX_Bundle_Some_2 two_notes.wav\n");

	const Wave wave = Listen("two_notes");
	EXPECT_EQ(wave.channels, 1);
	// The first note lasts until 0.4 s and the second starts at 0.8 s, so each window holds one
	// note only.
	EXPECT_GT(wave.Strength(440, 0.1, 0.4), 20 * wave.Strength(587.33, 0.1, 0.4));
	EXPECT_GT(wave.Strength(587.33, 0.9, 1.2), 20 * wave.Strength(440, 0.9, 1.2));
	EXPECT_LT(*std::max_element(wave.samples.begin(), wave.samples.end()), 0.708);
}

TEST_F(SoundsTest, AllMistakesAreNamedAtOnce) {
	Write("a.sound", "first\n"
					 "\tbel C5\n"
					 "\tbell F5\n"
					 "\tbell C5 sofft\n"
					 "\tbell C5 E5\n"
					 "\tbell C5 at soon\n"
					 "\techo shrt\n"
					 "\twood 0.2s\n"
					 "first\n"
					 "\tbell C5\n"
					 "song\n"
					 "\tbars 4 of 2s\n"
					 "\tharp | C4 | D4 | E4\n"
					 "empty\n");
	Write("names.txt", "SFX_A frst\nSFX_A first\nSFX_B first song\n");
	EXPECT_FALSE(Make());
	EXPECT_FALSE(fs::exists(m_folder / "clips/clips.txt"));
	for (const char *expected :
		 {"a.sound:2: unknown instrument \"bel\", did you mean \"bell\"?", "a.sound:3: \"F5\" is not in the scale",
		  "a.sound:4: unknown word \"sofft\", did you mean \"soft\"?", "a.sound:5: several notes need \"every\"",
		  "a.sound:6: \"at\" wants a number", "a.sound:7: unknown echo \"shrt\", did you mean \"short\"?",
		  "a.sound:8: \"wood\" has no pitch", "a.sound:9: there is a \"first\" already",
		  "a.sound:13: 3 bars don't fit into 4", "a.sound:14: \"empty\" plays nothing",
		  "names.txt:1: no recipe \"frst\", did you mean \"first\"?", "names.txt:2: \"SFX_A\" stands in line 1 already",
		  "names.txt:3: \"SFX_B\" can play one recipe only"})
		EXPECT_THAT(errors, HasSubstr(expected));
	// One line for each of the 13 messages above: no mistake may cause a second, misleading
	// message.
	EXPECT_EQ(std::count(errors.begin(), errors.end(), '\n'), 13) << errors;
}

TEST_F(SoundsTest, ALoopRingsIntoItsBeginningWithoutAClick) {
	// The only note is struck at the end: what is heard at the beginning is its ring.
	Write("a.sound", "song\n\tbars 2 of 1s\n\tharp 4s | . | . . . C4\n");
	ASSERT_TRUE(Make()) << errors;
	const Wave wave = Listen("song");
	EXPECT_EQ(wave.channels, 2);
	const std::vector<double> &s = wave.samples;
	// The clip is exactly two bars of one second long. The ring of the 4 s note must not lengthen
	// it.
	ASSERT_EQ(s.size(), size_t(2 * wave.rate));
	EXPECT_GT(wave.Strength(261.63, 0, 0.5), 0.01);

	// The second difference, with indices wrapping round as in a loop. It stays small on a smooth
	// curve and grows with a jump. Since i - 1 is unsigned, i must be at least 1.
	auto bend = [&](size_t i) { return std::abs(s[(i - 1) % s.size()] - 2 * s[i % s.size()] + s[(i + 1) % s.size()]); };
	// The largest bend near the seam, leaving out the seam itself, is the measure for what the
	// sound bends by nature.
	double around = 0;
	for (size_t i = 2; i < 400; ++i)
		around = std::max({around, bend(s.size() + i), bend(s.size() - i)});
	for (size_t i : {s.size() - 1, s.size(), s.size() + 1})
		EXPECT_LT(bend(i), 1.2 * around + 1e-4);
	EXPECT_LT(std::abs(s[0]), 0.002);
}

TEST_F(SoundsTest, OnlyWhatChangedIsMadeAgain) {
	Write("a.sound", "one\n\tbell C5\ntwo\n\tbell E5\ngone\n\tbell G5\n");
	ASSERT_TRUE(Make()) << errors;
	// A mark in the files shows which of them are written again.
	for (const char *name : {"one", "two"})
		std::ofstream(m_folder / "clips" / (std::string(name) + ".wav")) << "old";
	// "one" differs only in comment and spacing, "two" has another pitch, and "gone" is left out.
	Write("a.sound", "# The same, told differently\none\n\tbell   C5\n\ntwo\n\tbell D5\n");
	ASSERT_TRUE(Make()) << errors;
	EXPECT_EQ(Read("clips/one.wav"), "old");
	EXPECT_NE(Read("clips/two.wav"), "old");
	EXPECT_FALSE(fs::exists(m_folder / "clips/gone.wav"));
}

} // namespace
