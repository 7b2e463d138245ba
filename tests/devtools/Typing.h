#pragma once

#include "DevScene.h"
#include "devtools/console/DeveloperConsole.h"

// A developer at the console.

inline void Write(const std::string &text) {
	engine::Input::FeedText(text);
	Journey::Run(Journey::FRAME);
}

// A keyboard sends the key's character too.
inline void PressBackQuote() {
	engine::Input::FeedText("`");
	PressKey(engine::Key('`'));
	Journey::Run(Journey::FRAME);
}

// The console takes keys at once, and slides in meanwhile.
inline engine::Ref<DeveloperConsole> OpenConsole(CommandTable commands) {
	engine::Ref<DeveloperConsole> console = DeveloperConsole::Make(std::move(commands));
	PressBackQuote();
	return console;
}

// Types a line into the open console and has it run.
inline void Enter(const std::string &line) {
	Write(line);
	PressKey(engine::Key::Return);
	Journey::Run(Journey::FRAME);
}
