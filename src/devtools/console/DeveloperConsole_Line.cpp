// What the keys do to the console's line: its completion and its history.

#include "devtools/console/DeveloperConsole.h"
#include "engine/core/Clock.h"

#include <algorithm>

using engine::Key;
using namespace engine::Input;

// The keys go to the lists while these show, and to the history otherwise. Two opposite keys in
// the same frame cancel out, as their difference is zero.
void DeveloperConsole::HandleKeys() {
	if (ShowsAutocomplete()) {
		if (int windows = KeyTyped(Key::Right) - KeyTyped(Key::Left))
			MoveSelection(windows, 0);
		int entries = KeyTyped(Key::Down) - KeyTyped(Key::Up);
		// This gate slows the walk down a list while a key repeats. Steps that come before the
		// next allowed frame are dropped, not saved up.
		if (entries != 0 && engine::Clock::FrameCount() >= m_nextSelectionFrame) {
			m_nextSelectionFrame = engine::Clock::FrameCount() + FRAMES_BETWEEN_SELECTION_CHANGES;
			MoveSelection(0, entries);
		}
	} else if (int steps = KeyReleased(Key::Down) - KeyReleased(Key::Up)) {
		WalkHistory(steps);
	}

	if (KeyReleased(autocompleteKeyCode)) {
		// After Back or Return the lists are closed, and the first release of this key only opens
		// them again. The next one applies the selected entry.
		if (!std::exchange(closeAutocomplete, false))
			ApplyAutocompleteText();
		RebuildCompletion();
	}
	if (KeyReleased(Key::Back))
		closeAutocomplete = true;
	if (KeyReleased(Key::Return)) {
		// Closing comes before ReplaceText, which would otherwise rebuild the lists for the empty
		// line. The line has to be copied before that call too, as it clears consoleText.
		closeAutocomplete = true;
		m_lineToRun = consoleText;
		previousTextEntries.push_back(consoleText);
		previousEntriesIndex = previousTextEntries.size();
		ReplaceText("");
	}
}

// The developer has changed the text in the field.
void DeveloperConsole::Edited(const std::string &text) {
	size_t first = std::min(text.find_first_not_of(disallowedChars), text.size());
	// If nothing but disallowed characters is left, first is the text's size, and substr gives an
	// empty string whatever the wrapped count is.
	std::string trimmed = text.substr(first, text.find_last_not_of(disallowedChars) + 1 - first);
	// ImGui keeps its own copy of the text of an active field. The new focus gives the field
	// another ID, so that it takes up the trimmed text.
	focusOnTextField |= trimmed != text;
	if (trimmed == consoleText)
		return;
	consoleText = trimmed;
	closeAutocomplete = false;
	previousEntriesIndex = previousTextEntries.size();
	RebuildCompletion();
}

// The console itself changes the text, and the caret goes to its end.
void DeveloperConsole::ReplaceText(const std::string &text) {
	// This doesn't go through Edited, so the place in the history stays and the next Up or Down
	// goes on from there.
	consoleText = text;
	focusOnTextField = true;
	RebuildCompletion();
}

void DeveloperConsole::RebuildCompletion() {
	if (closeAutocomplete)
		return;
	m_completion.Rebuild(consoleText, onlyAcceptAliases ? nullptr : &gameObjectNames, m_aliasNames);
	ScrollToDisplaySelected();
}

void DeveloperConsole::MoveSelection(int windows, int entries) {
	m_completion.Select(m_completion.SelectedWindow() + windows, m_completion.SelectedEntry() + entries);
	ScrollToDisplaySelected();
}

void DeveloperConsole::ApplyAutocompleteText() {
	ReplaceText(m_completion.Apply(consoleText));
}

// Behind the last line of the history stands an empty one.
void DeveloperConsole::WalkHistory(int steps) {
	if (previousTextEntries.empty() && steps < 0)
		return;
	// With three lines and the index at 3, Up gives 2, the newest line, and Down from there gives
	// 3, the empty one.
	previousEntriesIndex = size_t(std::clamp(int(previousEntriesIndex) + steps, 0, int(previousTextEntries.size())));
	ReplaceText(previousEntriesIndex < previousTextEntries.size() ? previousTextEntries[previousEntriesIndex] : "");
}
