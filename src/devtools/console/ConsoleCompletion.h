#pragma once

#include <string>
#include <vector>

// What the console offers for a half-typed line, and which of it is selected. A line names a scene object, then a
// component of it, then a member of that, with dots between them; aliases stand among the objects.
class ConsoleCompletion {
public:
	using Names = std::vector<std::string>;
	// One list on the screen. Only members need two of them.
	struct Window {
		std::string title;
		Names names;
	};

	// Makes the lists anew. Without object names it offers aliases alone.
	void Rebuild(const std::string &text, const Names *objectNames, const Names &aliasNames);
	const std::vector<Window> &Windows() const { return m_windows; }
	bool IsEmpty() const { return m_windows.empty(); }

	int SelectedWindow() const { return autocompleteWindowIndex; }
	int SelectedEntry() const { return autocompleteIndex; }
	// Both are held inside the lists.
	void Select(int window, int entry);
	// Gives the line with the selected name in the place of its last piece.
	std::string Apply(const std::string &text) const;

	// Tells how many characters at the start of a line ask for its result to be printed.
	static size_t PrintPrefixOf(std::string_view text);

private:
	void Offer(const std::string &title, Names names);
	void OfferBelow(const std::vector<std::string_view> &parts);

	std::vector<Window> m_windows;
	bool m_followsDot = false;
	int autocompleteWindowIndex = 0;
	int autocompleteIndex = 0;
};
