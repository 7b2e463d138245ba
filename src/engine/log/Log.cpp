/*
 * Sends each message to the terminal, if its setting allows, and then to the sinks in the order
 * they were added. The list of sinks is never altered in place: Add and Remove put a new one in
 * its stead under the lock, while writers go on with the one they took. Hush silences standard
 * error for the whole process while it lives.
 */
#include "engine/log/Log.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Exception.h"
#include "engine/log/LogSink.h"

namespace engine::Log {

namespace {

using Sinks = std::vector<std::shared_ptr<LogSink>>;

// A line goes to the list as it stood when the line was written. No lock is held meanwhile, for a sink may wait for one
// whose holder is logging.
constinit std::mutex s_mutex;
constinit std::shared_ptr<const Sinks> s_sinks;
constinit std::atomic<Terminal> s_terminal = Terminal::Everything;

// The sinks that this thread is inside of.
thread_local std::vector<const LogSink *> s_writing;

std::shared_ptr<const Sinks> CurrentSinks() {
	std::lock_guard lock(s_mutex);
	return s_sinks ? s_sinks : std::make_shared<const Sinks>();
}

void Write(const LogMessage &message, std::string_view prefix) {
	bool isError = message.type != LogType::Log && message.type != LogType::Warning;
	if (s_terminal >= (isError ? Terminal::Errors : Terminal::Everything))
		TellTerminal(std::string(prefix).append(message.text));
	// Holding the list keeps its sinks alive, so one that is removed meanwhile may still get this
	// line.
	for (auto sinks = CurrentSinks(); const auto &sink : *sinks) {
		// A sink that logs from its own Write would otherwise call itself without end; the other
		// sinks still hear that line.
		if (std::find(s_writing.begin(), s_writing.end(), sink.get()) != s_writing.end())
			continue;
		s_writing.push_back(sink.get());
		try {
			sink->Write(message);
		} catch (const std::exception &exception) {
			// Goes straight to standard error, since Error would lead back to the sinks.
			std::fprintf(stderr, "A log sink failed: %s\n", exception.what());
		}
		s_writing.pop_back();
	}
}

} // namespace

void Info(std::string_view message) {
	Write({LogType::Log, message, StackTrace()}, "");
}

void Warning(std::string_view message) {
	Write({LogType::Warning, message, StackTrace()}, "Warning: ");
}

void Error(std::string_view message) {
	Write({LogType::Error, message, StackTrace::Here()}, "Error: ");
}

void Exception(const std::exception &exception) {
	std::string message = ExceptionName(exception) + ": " + exception.what();
	// The class needs its namespace here, because this function's name hides it.
	const auto *own = dynamic_cast<const engine::Exception *>(&exception);
	Write({LogType::Exception, message, own ? own->Stack() : StackTrace::Here()}, "");
}

void ShowInTerminal(Terminal lines) {
	s_terminal = lines;
}

void TellTerminal(std::string_view line) {
	// Text and newline go out in one call, so that another thread's line can't come between them.
	std::string whole = std::string(line) + '\n';
	std::fwrite(whole.data(), 1, whole.size(), stderr);
}

Hush::Hush() {
	// With everything shown there is nothing to hush, and -1 takes the same way out as a failed
	// open.
	int nowhere = s_terminal == Terminal::Everything ? -1 : open("/dev/null", O_WRONLY);
	if (nowhere < 0)
		return;
	m_terminal = dup(STDERR_FILENO);
	// Without a copy to restore later, standard error is left alone.
	if (m_terminal >= 0)
		dup2(nowhere, STDERR_FILENO);
	close(nowhere);
}

// Hushes that overlap must end in reverse order, or the last one puts back the silence it found.
Hush::~Hush() {
	if (m_terminal < 0)
		return;
	dup2(m_terminal, STDERR_FILENO);
	close(m_terminal);
}

void Add(std::shared_ptr<LogSink> sink) {
	std::lock_guard lock(s_mutex);
	Sinks sinks = s_sinks ? *s_sinks : Sinks();
	sinks.push_back(std::move(sink));
	s_sinks = std::make_shared<Sinks>(std::move(sinks));
}

void Remove(const std::shared_ptr<LogSink> &sink) {
	std::lock_guard lock(s_mutex);
	Sinks sinks = s_sinks ? *s_sinks : Sinks();
	std::erase(sinks, sink);
	s_sinks = std::make_shared<Sinks>(std::move(sinks));
}

} // namespace engine::Log
