#pragma once

#include "devtools/console/CommandTable.h"
#include "devtools/console/ConsoleCompletion.h"
#include "engine/core/Component.h"
#include "engine/input/Input.h"

#include <map>
#include <memory>

struct ImGuiStyle;

// A name that the console offers. Its value only documents it, and is never run.
struct DeveloperConsoleAlias {
	std::string ToString() const;

	std::string aliasName;
	std::string aliasValue;
};

// Where developers type commands into the running game. It slides down at the back-quote key, shows the log, completes
// names, remembers its lines, and calls the functions of a CommandTable. While it shows, no key reaches the game.
// Players have none: it is made by the option --developer, or by a scene for developers.
class DeveloperConsole : public engine::Component {
public:
	// The HUD's button raises it, and the console takes it back.
	static inline bool ShowConsoleButtonPressed = false;

	// Makes a console that outlives scene changes.
	static engine::Ref<DeveloperConsole> Make(CommandTable commands);
	// Registers the commands, and makes their names the aliases. Call it before the console's first frame.
	void Init(CommandTable commands);

	void PrintToConsole(const std::string &text);
	void CopyLogOutout(const std::string &message) { PrintToConsole("Log Output: " + message); }
	void RunMethod(const std::string &methodName, const std::vector<std::string> &arguments, bool printResult);
	// Gives none when the text is no value of that type.
	static std::optional<ConsoleValue> ParseStringToObject(const std::type_info &type, const std::string &text);

	// These four print or set a member of a component. No line reaches them.
	void GetField(engine::Ref<engine::Component> component, const std::string &name) { Get(component, name, false); }
	void GetProperty(engine::Ref<engine::Component> component, const std::string &name) { Get(component, name, true); }
	void SetField(engine::Ref<engine::Component> component, const std::string &name, const std::string &text);
	void SetProperty(engine::Ref<engine::Component> component, const std::string &name, const std::string &text);

	bool IsShowing() const { return showing; }
	// The panel in pixels from the upper left; it lies above the screen while it is hidden.
	engine::Rect Panel() const;
	const std::string &Text() const { return consoleText; }
	const std::vector<std::string> &Output() const { return consoleOutput; }
	const std::vector<std::string> &History() const { return previousTextEntries; }
	// How many pixels the output is scrolled down.
	float ScrollPosition() const { return scrollPosition; }
	bool ShowsAutocomplete() const { return !closeAutocomplete && !m_completion.IsEmpty(); }
	const ConsoleCompletion &Completion() const { return m_completion; }

	static void Describe(engine::Description<DeveloperConsole> &d);

	// With none the console has the look of all the developers' tools.
	std::shared_ptr<const ImGuiStyle> guiSkin;
	// These two are shares of the screen, from 0 to 1.
	float ySizePercent = 0.5f;
	float xSizePercent = 0.9f;
	float textFieldHeight = 24;
	float lineHeight = 22;
	// The seconds of a slide, unscaled.
	float transitionTime = 1;
	std::string disallowedChars = "`";
	engine::Vec2 autocompleteBoxMaxSize{200, 250};
	engine::Color autocompleteSelectedColor{0, 1, 0, 1};
	engine::Key toggleKeyCode = engine::Key('`');
	engine::Key autocompleteKeyCode = engine::Key::Tab;
	bool copyLogOutput = true;
	bool showCursorWhenActive = true;
	bool onlyAcceptAliases = false;
	std::vector<DeveloperConsoleAlias> aliasList;

private:
	class LogCopy;

	// In pixels.
	static constexpr float autocompleteButtonHeight = 20;
	static constexpr float autocompleteTitleHeight = 26;
	static constexpr float autocompleteBoxBottomPadding = 4;
	static constexpr float autocompleteScrollBarBuffer = 16;
	static constexpr float autocompleteWindowPadding = 10;
	// An arrow moves the selection once in so many frames at most.
	static constexpr int FRAMES_BETWEEN_SELECTION_CHANGES = 10;
	static constexpr float findObjectsFrequency = 5;

	void Start() override;
	void Update() override;
	void OnDisable() override;
	engine::Routine RefreshObjectNames();
	void Toggle();
	void Get(engine::Ref<engine::Component> component, const std::string &name, bool isProperty);
	void Set(engine::Ref<engine::Component> component, const std::string &name, bool isProperty,
			 const std::string &text);

	// The line
	void HandleKeys();
	void Edited(const std::string &text);
	void ReplaceText(const std::string &text);
	void RebuildCompletion();
	void MoveSelection(int windows, int entries);
	void ApplyAutocompleteText();
	void WalkHistory(int steps);
	void RunLine(const std::string &line);

	// The picture
	void OnGUI();
	void DrawOutput(engine::Vec2 size);
	void DrawField(engine::Vec2 panelSize);
	void DrawAutocompleteWindow(int windowIndex, float x, float y);
	void ScrollToDisplaySelected();

	CommandTable registeredMethods;
	std::map<std::string, std::string> dictionaryOfAliases;
	// The aliases stand here in the order of their list.
	std::vector<std::string> m_aliasNames;
	std::vector<std::string> gameObjectNames;
	std::shared_ptr<LogCopy> m_logCopy;

	bool showing = false;
	// It is 0 while the console is hidden, and 1 once it is all there.
	float displayAmount = 0;
	bool cursorShowingBefore = true;
	bool cursorLockedBefore = true;

	std::vector<std::string> consoleOutput;
	float scrollPosition = 0;
	size_t m_linesDrawn = 0;
	bool m_followsEnd = true;

	std::string consoleText;
	std::vector<std::string> previousTextEntries;
	size_t previousEntriesIndex = 0;
	// Return was released, and the next frame's step runs this line.
	std::optional<std::string> m_lineToRun;
	bool focusOnTextField = false;
	// ImGui keeps its own copy of a field's text, so a text that was replaced needs a field with another number.
	int m_fieldNumber = 0;
	bool m_isFieldActive = false;

	ConsoleCompletion m_completion;
	bool closeAutocomplete = false;
	float autocompleteScrollPos[2] = {};
	bool m_hasScrolledToSelection = false;
	uint64_t m_nextSelectionFrame = 0;
};
