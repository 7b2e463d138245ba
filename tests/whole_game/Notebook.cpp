/*
 * Keeps notes in a map and appends each one to a temporary file, from which CatchUp takes over
 * what a life has added. Lookups read the map alone, so such notes show only after CatchUp, which
 * must also run before the first Write because it opens the file.
 */
#include "whole_game/Notebook.h"

#include "support/Pictures.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <stdexcept>

namespace WholeGame::Notebook {

namespace {

// Neither character may occur in a key or a text, or CatchUp would split the note in the wrong
// place.
constexpr char END_OF_KEY = '\x1f', END_OF_NOTE = '\x1e';

int s_file = -1;
off_t s_read = 0;
std::map<std::string, std::string> s_notes;

void Keep(const std::string &key, const std::string &text) {
	if (text.empty())
		s_notes.erase(key);
	else
		s_notes[key] = text;
}

} // namespace

void CatchUp() {
	if (s_file < 0) {
		s_file = fileno(std::tmpfile());
		// After CatchUp has cut the file, the position may stand past its end. Appending puts the
		// next note at the true end all the same.
		fcntl(s_file, F_SETFL, O_APPEND);
	}
	std::string news(size_t(lseek(s_file, 0, SEEK_END) - s_read), 0);
	if (pread(s_file, news.data(), news.size(), s_read) != ssize_t(news.size()))
		throw std::runtime_error("The notebook can't be read.");
	size_t begin = 0;
	for (size_t end; (end = news.find(END_OF_NOTE, begin)) != news.npos; begin = end + 1) {
		size_t middle = news.find(END_OF_KEY, begin);
		Keep(news.substr(begin, middle - begin), news.substr(middle + 1, end - middle - 1));
	}
	// A kill may have cut the last note short.
	s_read += off_t(begin);
	// Left in place, a half note such as "clo" would run into the next key and turn "day" into
	// "cloday".
	if (ftruncate(s_file, s_read) != 0)
		throw std::runtime_error("The notebook can't be written.");
}

void Write(const std::string &key, const std::string &text) {
	if (Text(key) == text)
		return;
	std::string note = key + END_OF_KEY + text + END_OF_NOTE;
	// The file comes first, so that the map never holds a note which failed to reach it.
	if (write(s_file, note.data(), note.size()) != ssize_t(note.size()))
		throw std::runtime_error("The notebook can't be written.");
	Keep(key, text);
}

void Write(const std::string &key, int64_t number) {
	Write(key, std::to_string(number));
}

std::string Text(const std::string &key) {
	auto note = s_notes.find(key);
	return note == s_notes.end() ? "" : note->second;
}

int64_t Number(const std::string &key) {
	// A missing note reads as 0, so counts need no first value.
	return std::atoll(Text(key).c_str());
}

void Count(const std::string &key, int64_t more) {
	Write(key, Number(key) + more);
}

std::map<std::string, std::string> All(const std::string &prefix) {
	std::map<std::string, std::string> found;
	for (auto note = s_notes.lower_bound(prefix); note != s_notes.end() && note->first.starts_with(prefix); ++note)
		found[note->first.substr(prefix.size())] = note->second;
	return found;
}

void Meet(const std::string &what) {
	if (!HasMet(what))
		Write("met/" + what, Number("day"));
}

bool HasMet(const std::string &what) {
	return s_notes.contains("met/" + what);
}

void Fault(const std::string &what) {
	if (s_notes.contains("fault/" + what))
		return;
	Write("fault/" + what, "day " + Text("day") + ", " + Text("doing"));
	// The fault just noted is counted too, so the pictures start at 1.
	TakePicture("fault-" + std::to_string(All("fault/").size()));
	if (std::getenv("DIARY"))
		std::cout << "FAULT " << what << std::endl;
}

} // namespace WholeGame::Notebook
