// The console's life: sliding in and out, the log, and what it does to commands and components.

#include "devtools/console/DeveloperConsole.h"

#include "devtools/console/DevGui.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Guard.h"
#include "engine/core/Scenes.h"
#include "engine/input/Overlay.h"
#include "engine/log/LogSink.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/widgets/TextInput.h"

#include <SDL_events.h>

#include <algorithm>
#include <mutex>

using namespace engine;

// A template writes an alias as "name = value".
template <>
struct engine::FieldType<DeveloperConsoleAlias> : PlainFieldType<DeveloperConsoleAlias> {
	// The first "=" divides, so the value may hold more of them: "win = a=b" gives the name "win"
	// and the value "a=b".
	static DeveloperConsoleAlias Read(std::string_view text, FieldContext &) {
		size_t sign = text.find('=');
		if (sign == text.npos)
			throw FieldError("An alias is written as \"name = value\".");
		return {std::string(Trim(text.substr(0, sign))), std::string(Trim(text.substr(sign + 1)))};
	}
	static std::string Print(const DeveloperConsoleAlias &alias) { return alias.ToString(); }
};

std::string DeveloperConsoleAlias::ToString() const {
	return Format("{0}: {1}, {2}: {3}", "aliasName", aliasName, "aliasValue", aliasValue);
}

// Lines are logged on any thread, and wait here for the main one.
class DeveloperConsole::LogCopy final : public LogSink {
public:
	void Write(const LogMessage &message) override {
		std::lock_guard lock(m_mutex);
		m_lines.emplace_back(message.text);
	}
	// The whole batch is moved out under the lock, so threads that log don't wait while the
	// console adds the lines.
	std::vector<std::string> Take() {
		std::lock_guard lock(m_mutex);
		return std::exchange(m_lines, {});
	}

private:
	std::mutex m_mutex;
	std::vector<std::string> m_lines;
};

// Init follows at once, because Start reads the aliases that it makes.
Ref<DeveloperConsole> DeveloperConsole::Make(CommandTable commands) {
	Ref<SceneObject> object = SceneObject::Create("DeveloperConsole");
	object->KeepOverScenes();
	Ref<DeveloperConsole> console = object->Add<DeveloperConsole>();
	console->Init(std::move(commands));
	return console;
}

// The list is replaced, not extended. Overloads give an entry each, so a "Heal" added twice to the
// table "Cheats" stands here twice as "Cheats.Heal".
void DeveloperConsole::Init(CommandTable commands) {
	registeredMethods = std::move(commands);
	aliasList.clear();
	for (const CommandTable::Method &method : registeredMethods.Methods())
		aliasList.push_back({method.name, registeredMethods.TypeName() + "." + method.name});
}

void DeveloperConsole::Start() {
	StartRoutine(RefreshObjectNames());
	// The second member of the result is true only for a new key. A repeated name thus replaces
	// the value but is offered once.
	for (const DeveloperConsoleAlias &alias : aliasList)
		if (dictionaryOfAliases.insert_or_assign(alias.aliasName, alias.aliasValue).second)
			m_aliasNames.push_back(alias.aliasName);
	if (copyLogOutput)
		Log::Add(m_logCopy = std::make_shared<LogCopy>());
}

// The sink is removed so that logging stops filling a list that nobody empties. Closing through
// Toggle gives back the cursor and the text input.
void DeveloperConsole::OnDisable() {
	if (m_logCopy)
		Log::Remove(std::exchange(m_logCopy, nullptr));
	if (showing)
		Toggle();
}

// The list is gathered at once and then every five seconds, so the name of a new object may be
// missing for that long. Completion of components doesn't depend on it, as it looks the object up
// by itself.
Routine DeveloperConsole::RefreshObjectNames() {
	for (;;) {
		gameObjectNames.clear();
		for (const SceneObject *root : Scenes::Roots())
			root->Visit(
				[this](const SceneObject &object) {
					gameObjectNames.push_back(object.Name());
					return true;
				},
				false);
		co_await RealSeconds{findObjectsFrequency};
	}
}

void DeveloperConsole::Update() {
	// The line is taken out before it runs, so it runs once even if the command queues another or
	// fails.
	if (std::optional<std::string> line = std::exchange(m_lineToRun, std::nullopt))
		RunLine(*line);
	// Lines from other threads enter consoleOutput here, on the main thread, so the output itself
	// needs no lock.
	if (m_logCopy)
		for (const std::string &line : m_logCopy->Take())
			CopyLogOutout(line);

	// A negative time counts as zero, and zero makes a step of 1, which ends the slide in one
	// frame instead of dividing by zero. With a time of 1 and frames of 0.02 seconds, a slide
	// takes about 50 frames.
	transitionTime = std::max(transitionTime, 0.0f);
	float step = transitionTime > 0 ? Clock::RealDelta() / transitionTime : 1;
	displayAmount = std::clamp(displayAmount + (showing ? step : -step), 0.0f, 1.0f);
	// While the console shows, the keys are kept from the game, and without this view the release
	// of the toggle key would go unseen.
	Input::OverlayView view;
	// The button's flag stands first so that it is cleared in each frame. If button and key come
	// together, the console still toggles once.
	if (std::exchange(ShowConsoleButtonPressed, false) || Input::KeyReleased(toggleKeyCode))
		Toggle();
	// The second condition keeps the panel painted while it slides out.
	if (showing || displayAmount > 0)
		DevGui::Paint({this, &DeveloperConsole::OnGUI});
}

void DeveloperConsole::Toggle() {
	showing = !showing;
	if (showing) {
		// The cursor's state is noted only on opening, before it is changed below, so that closing
		// can restore it. SDL_QUERY asks without changing anything.
		cursorShowingBefore = SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE;
		cursorLockedBefore = SDL_GetRelativeMouseMode();
		// A field of the game that is selected would otherwise compete for the typed text.
		if (Ref<TextInput> field = TextInput::Selected())
			field->Deselect();
		focusOnTextField = true;
	}
	Input::SetTextInput(showing);
	if (showCursorWhenActive) {
		// While open, the cursor is visible and free; once closed, both settings return to what
		// was noted.
		SDL_ShowCursor(showing || cursorShowingBefore ? SDL_ENABLE : SDL_DISABLE);
		SDL_SetRelativeMouseMode(SDL_bool(!showing && cursorLockedBefore));
	}
}

// All lines are equally high, so a text with line breaks becomes several.
void DeveloperConsole::PrintToConsole(const std::string &text) {
	for (std::string_view line : Split(text, '\n'))
		consoleOutput.emplace_back(line);
}

// ---- Commands ----

void DeveloperConsole::RunLine(const std::string &line) {
	// In "print Heal 3" the prefix is 6 and end is 10, which leaves the name "Heal" and the
	// argument "3". Without a blank, find gives npos, and the line's size takes its place.
	size_t prefix = ConsoleCompletion::PrintPrefixOf(line), end = std::min(line.find(' ', prefix), line.size());
	// The first method with the name is enough, since Run chooses among the overloads by the
	// arguments. A line that names no method does nothing.
	for (const CommandTable::Method &method : registeredMethods.Methods())
		if (EqualsIgnoreCase(method.name, line.substr(prefix, end - prefix)))
			return RunMethod(method.name, ConsoleText::SplitArguments(line.substr(end)), prefix > 0);
}

void DeveloperConsole::RunMethod(const std::string &methodName, const std::vector<std::string> &arguments,
								 bool printResult) {
	// The guard keeps a command that throws from breaking off the console's Update.
	Guarded("The command " + methodName, [&] {
		std::optional<std::string> result = ConsoleText::Print(registeredMethods.Run(methodName, arguments));
		if (result && printResult)
			PrintToConsole(*result);
	});
}

// Both failures of Parse become none here: for a Vec3, "1,2" and "1,2,x" are refused alike, so
// that no member is set from an empty value.
std::optional<ConsoleValue> DeveloperConsole::ParseStringToObject(const std::type_info &type, const std::string &text) {
	std::optional<ConsoleValue> value = ConsoleText::Parse(type, text);
	return value && !std::holds_alternative<std::monostate>(*value) ? value : std::nullopt;
}

// ---- Members of components ----

void DeveloperConsole::Get(Ref<Component> component, const std::string &name, bool isProperty) {
	// An unknown name gives null. That, or a field asked for as a property, ends the call without
	// a message.
	const FieldAccess *member = component->Type().Field(name);
	if (!member || member->IsProperty() != isProperty)
		return;
	// A reference that leads nowhere is worded "none".
	if (std::string text = member->Print(*component); text != "none" || member->ValueType() == typeid(std::string))
		PrintToConsole(text);
}

void DeveloperConsole::SetField(Ref<Component> component, const std::string &name, const std::string &text) {
	Set(component, name, false, text);
}

void DeveloperConsole::SetProperty(Ref<Component> component, const std::string &name, const std::string &text) {
	Set(component, name, true, text);
}

void DeveloperConsole::Set(Ref<Component> component, const std::string &name, bool isProperty,
						   const std::string &text) {
	const FieldAccess *member = component->Type().Field(name);
	if (!member || member->IsProperty() != isProperty)
		return;
	// Set takes a bare pointer to the value, so the held type must be exactly the member's. Parse
	// ensures this by choosing the parser by ValueType.
	if (std::optional<ConsoleValue> value = ParseStringToObject(member->ValueType(), text))
		std::visit([&](const auto &held) { member->Set(*component, &held); }, *value);
	else
		PrintToConsole("Failed to set variable of type " + detail::TypeName(member->ValueType()));
}

// Templates set the console by these names, so a changed name no longer matches what they write.
// The two keys and guiSkin aren't listed and keep their defaults unless code sets them.
void DeveloperConsole::Describe(Description<DeveloperConsole> &d) {
	d.Field("ySizePercent", &DeveloperConsole::ySizePercent);
	d.Field("xSizePercent", &DeveloperConsole::xSizePercent);
	d.Field("textFieldHeight", &DeveloperConsole::textFieldHeight);
	d.Field("lineHeight", &DeveloperConsole::lineHeight);
	d.Field("transitionTime", &DeveloperConsole::transitionTime);
	d.Field("disallowedChars", &DeveloperConsole::disallowedChars);
	d.Field("autocompleteBoxMaxSize", &DeveloperConsole::autocompleteBoxMaxSize);
	d.Field("autocompleteSelectedColor", &DeveloperConsole::autocompleteSelectedColor);
	d.Field("copyLogOutput", &DeveloperConsole::copyLogOutput);
	d.Field("showCursorWhenActive", &DeveloperConsole::showCursorWhenActive);
	d.Field("onlyAcceptAliases", &DeveloperConsole::onlyAcceptAliases);
	d.Field("aliasList", &DeveloperConsole::aliasList);
}
REGISTER_COMPONENT(DeveloperConsole)

// Hides its object from those who have no console.
class OnlyWithConsole : public Component {
public:
	// A template has nothing to set in it.
	static void Describe(Description<OnlyWithConsole> &) {}

private:
	// This looks once, and at the root objects alone, so the console has to exist before this
	// object wakes.
	void Awake() override {
		bool hasConsole = std::ranges::any_of(
			Scenes::Roots(), [](const SceneObject *root) { return bool(root->Get<DeveloperConsole>()); });
		Object()->SetActive(hasConsole);
	}
};
REGISTER_COMPONENT(OnlyWithConsole)
