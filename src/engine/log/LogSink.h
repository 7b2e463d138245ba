#pragma once

#include <memory>
#include <string_view>

#include "engine/log/StackTrace.h"

namespace engine {

enum class LogType { Error, Assert, Warning, Log, Exception };

struct LogMessage {
	LogType type;
	std::string_view text;
	// Where the line comes from; empty for information and warnings.
	const StackTrace &stack;
};

// Listens to every line of the log, on the thread that logs it.
class LogSink {
public:
	virtual ~LogSink() = default;
	// A sink may log as well: its own lines go to all others, not back to itself.
	virtual void Write(const LogMessage &message) = 0;
};

namespace Log {

// How much of the log the terminal shows; at first everything. The sinks get every line all the same.
enum class Terminal { Nothing, Errors, Everything };
void ShowInTerminal(Terminal lines);
// Says why the game ends: the terminal shows this line whatever is set.
void TellTerminal(std::string_view line);

// The system's libraries print each display that they try in vain. While this lives nothing reaches the terminal,
// unless that shows everything. It hushes all threads, so it must not live for long.
class Hush {
public:
	Hush();
	Hush(const Hush &) = delete;
	~Hush();

private:
	int m_terminal = -1;
};

// A thread that is logging may still be inside a sink when Remove returns; the log shares it until then.
void Add(std::shared_ptr<LogSink> sink);
void Remove(const std::shared_ptr<LogSink> &sink);

} // namespace Log
} // namespace engine
