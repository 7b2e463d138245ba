#include "whole_game/Moments.h"

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/log/StackTrace.h"
#include "engine/text/Strings.h"
#include "engine/time/DateTime.h"
#include "support/DatabaseWrites.h"
#include "whole_game/Figures.h"
#include "whole_game/Notebook.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace WholeGame::Moments {

namespace {

constexpr const char *PURSE[] = {"purse/gems", "purse/coins", "purse/stone"};

int s_file = -1;
bool s_hasBegun = false;
bool s_mayOweGiftOnceMore = false;
int s_frames = 0;
Figures s_last;
// Who has written something in this frame.
std::vector<engine::StackTrace> s_writers;

// Only what has changed is written: a line for each figure, and one that ends the moment and says when it was.
void Write(const Figures &now, const std::string &occasion) {
	std::string text;
	for (const auto &[name, figure] : now)
		if (auto last = s_last.find(name); last == s_last.end() || last->second != figure)
			text += name + "=" + std::to_string(figure) + "\n";
	for (const auto &[name, figure] : s_last)
		if (!now.contains(name))
			text += name + "=0\n";
	if (text.empty())
		return;
	text += "@" + Notebook::Text("doing") + ", " + occasion + " " + std::to_string(s_frames) + "\n";
	if (write(s_file, text.data(), text.size()) != ssize_t(text.size()))
		throw std::runtime_error("The moments can't be noted.");
}

// The price and what it buys belong to the same moment.
void CheckPrices(const Figures &now) {
	std::string fallen;
	for (const auto &[name, figure] : now) {
		auto last = s_last.find(name);
		int64_t before = last == s_last.end() ? 0 : last->second;
		if (figure == before)
			continue;
		if (std::ranges::find(PURSE, name) == std::end(PURSE) || figure > before)
			return;
		fallen += name + " ";
	}
	if (!fallen.empty() &&
		std::ranges::all_of(s_last, [&now](const auto &figure) { return now.contains(figure.first); }))
		Notebook::Fault("Paid for nothing: " + fallen + "fell alone, at " + Notebook::Text("doing"));
}

std::string ReadAll() {
	std::string text(size_t(lseek(s_file, 0, SEEK_END)), 0);
	if (pread(s_file, text.data(), text.size(), 0) != ssize_t(text.size()))
		throw std::runtime_error("The moments can't be read.");
	return text;
}

int64_t FigureOf(const Figures &figures, const std::string &name) {
	auto found = figures.find(name);
	return found == figures.end() ? 0 : found->second;
}

// What differs from the moments of the log, which are read in their order.
struct Difference {
	// Each part of the game is compared by itself too, for that tells which of them is old.
	const char *part;
	Figures now, least;
	std::string when;

	void Set(const std::string &name, int64_t figure, int64_t loaded) {
		if (!name.starts_with(part))
			return;
		if (figure == loaded)
			now.erase(name);
		else
			now[name] = figure;
	}
	void EndMoment(const std::string &moment) {
		if (!when.empty() && now.size() > least.size())
			return;
		least = now;
		when = moment;
	}
};

// Answers with the differences from the nearest moment, or with nothing when the game has one of them.
std::string Compare(const Figures &loaded) {
	Difference differences[] = {{.part = ""}, {.part = "purse/"}, {.part = "camp/"}, {.part = "dragons/"}};
	auto &[all, purse, camp, dragons] = differences;
	for (const auto &[name, figure] : loaded)
		for (Difference &difference : differences)
			difference.Set(name, 0, figure);
	std::istringstream lines(ReadAll());
	for (std::string line; std::getline(lines, line) && !lines.eof();) {
		size_t middle = line.rfind('=');
		std::string name = line.substr(0, middle);
		for (Difference &difference : differences)
			if (line.starts_with("@"))
				difference.EndMoment(line.substr(1));
			else
				difference.Set(name, std::stoll(line.substr(middle + 1)), FigureOf(loaded, name));
	}
	if (all.least.empty())
		return "";
	std::string text = "the files hold no moment of play. The nearest is " + all.when;
	for (const auto &[name, figure] : all.least)
		text += "\n  " + name + " was " + std::to_string(figure) + ", and is " + std::to_string(FigureOf(loaded, name));
	for (const Difference &part : {purse, camp, dragons})
		text += std::string("\n  ") + part.part + " is that of " + part.when +
				(part.least.empty() ? "" : ", but for " + std::to_string(part.least.size()));
	return text;
}

// The functions that have asked for a save.
std::string NameOf(const engine::StackTrace &writer) {
	std::string stack = writer.Text();
	std::vector<std::string_view> functions = engine::Split(stack, '\n');
	auto isDoor = [](std::string_view function) { return engine::Contains(function, "HwSaveLoad::"); };
	auto last = std::find_if(functions.rbegin(), functions.rend(), isDoor);
	size_t begin = last == functions.rend() ? 0 : size_t(functions.rend() - last) - 1;
	std::string text;
	for (size_t i = begin; i < std::min(begin + 4, functions.size()); i++)
		text += "\n    " + std::string(functions[i]);
	return text;
}

void CheckWhatIsStored(const char *occasion, const Figures &stored) {
	std::string difference = Compare(stored);
	if (!difference.empty() && std::exchange(s_mayOweGiftOnceMore, false)) {
		Figures settled = stored;
		settled[GIFTS_TAKEN]++;
		if (Compare(settled).empty())
			return;
	}
	if (difference.empty())
		return;
	for (const engine::StackTrace &writer : s_writers)
		difference += "\n  It was written by" + NameOf(writer);
	Notebook::Fault(occasion + difference);
}

void Look(const std::string &occasion) {
	if (!s_hasBegun)
		return;
	Figures now = FiguresNow();
	if (!s_last.empty())
		CheckPrices(now);
	Write(now, occasion);
	s_last = std::move(now);
}

void LookAtWrite() {
	Look("write in frame");
	s_writers.push_back(engine::StackTrace::Here());
	DatabaseWrites::BeforeNext(LookAtWrite);
}

} // namespace

void Open() {
	// The last file goes when the test ends.
	s_file = fileno(std::tmpfile());
	fcntl(s_file, F_SETFL, O_APPEND);
}

void Follow(bool afterKillInWrite) {
	s_mayOweGiftOnceMore = afterKillInWrite;
	DatabaseWrites::Watch();
	DatabaseWrites::BeforeNext(LookAtWrite);
}

void Note() {
	Notebook::Write("clock", int64_t(engine::DateTime(engine::Clock::UtcTicks()).UnixSeconds()));
	// What a start finds is the first moment of the new life.
	if (!s_hasBegun && Game::IsLoaded()) {
		s_hasBegun = true;
		s_writers.clear();
		Figures stored = StoredFigures();
		CheckWhatIsStored("After a kill ", stored);
		if (ftruncate(s_file, 0) != 0)
			throw std::runtime_error("The moments can't be forgotten.");
		s_last.clear();
		Write(stored, "the load in frame");
		s_last = std::move(stored);
	}
	s_frames += s_hasBegun;
	Look("frame");
	if (s_frames % 100 == 1)
		Notebook::Count("moments", 100);
	if (!s_writers.empty() && s_hasBegun)
		CheckWhatIsStored("After a write ", StoredFigures());
	s_writers.clear();
}

} // namespace WholeGame::Moments
