#include "framework/log/RuntimeLogger.h"

#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/log/LogSink.h"
#include "engine/text/Format.h"
#include "foundation/values/HwDate.h"
#include "framework/HwApp.h"

#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <fstream>
#include <mutex>
#include <thread>
#include <vector>

namespace Files = engine::Files;

namespace {

// Guards the text that waits, and the file. Nobody logs while holding it: the line would come back here.
std::mutex _logLock;
std::condition_variable s_stop;
bool s_stopping = false;
std::string _logBuilder;
std::ofstream _logWriter;
std::thread _logThread;
std::string PATH_TO_LOGS;

// Hands every line of the engine's log to the thread that writes the file.
class Listener final : public engine::LogSink {
public:
	void Write(const engine::LogMessage &message) override {
		if (message.text.empty())
			return;
		bool withStack = message.type != engine::LogType::Warning && message.type != engine::LogType::Log;
		std::string entry =
			engine::Format("[{0:HH:mm:ss.ffff}] [{1}] ", HwDate::UtcNow().ToLocal(), NameOf(message.type));
		entry.append(message.text) += '\n';
		if (withStack)
			entry += message.stack.Text() + "\n";
		std::lock_guard lock(_logLock);
		_logBuilder += entry;
	}

private:
	static const char *NameOf(engine::LogType type) {
		switch (type) {
		case engine::LogType::Error:
			return "Error";
		case engine::LogType::Assert:
			return "Assert";
		case engine::LogType::Warning:
			return "Warning";
		case engine::LogType::Log:
			return "Log";
		default:
			return "Exception";
		}
	}
};
std::shared_ptr<Listener> s_listener;

// The caller holds the lock.
void WriteWaitingText() {
	_logWriter << _logBuilder << std::flush;
	_logBuilder.clear();
}

void WriteLogToFile() {
	std::unique_lock lock(_logLock);
	while (!s_stopping) {
		WriteWaitingText();
		s_stop.wait_for(lock, std::chrono::milliseconds(100));
	}
}

std::string FreePath(const std::string &name) {
	std::string path = Files::Join(Files::DataFolder(), name + ".log");
	for (int i = 2; Files::Exists(path); i++)
		path = Files::Join(Files::DataFolder(), name + "_" + std::to_string(i) + ".log");
	return path;
}

std::string TimestampName() {
	return engine::Format("{0}_{1:yyMMdd_HHmmss}", RuntimeLogger::LOG_NAME_PREFIX, HwDate::UtcNow().ToLocal());
}

// This run's file becomes the previous one, and that one keeps its time.
void Rotate() {
	if (Files::Exists(RuntimeLogger::GetPathToPreviousLog()))
		Files::Move(RuntimeLogger::GetPathToPreviousLog(), FreePath(TimestampName()));
	if (Files::Exists(RuntimeLogger::GetPathToLog()))
		Files::Move(RuntimeLogger::GetPathToLog(), RuntimeLogger::GetPathToPreviousLog());
}

// All log files but the current and the previous one.
std::vector<std::string> OlderLogs() {
	std::vector<std::string> names;
	for (const std::string &name : Files::List(Files::DataFolder()))
		if (name.starts_with(RuntimeLogger::LOG_NAME_PREFIX) && name.ends_with(RuntimeLogger::LOG_NAME_EXT) &&
			name != RuntimeLogger::LOG_FILENAME && name != RuntimeLogger::LOG_PREVIOUS_FILENAME)
			names.push_back(name);
	return names;
}

using LogFiles = std::vector<std::pair<std::string, std::string>>;

void AddFile(LogFiles &files, const std::string &name, const std::string &path, const char *what = "log file") {
	try {
		if (std::optional<std::string> text = Files::Read(path))
			files.emplace_back(name, std::move(*text));
	} catch (const engine::FileError &error) {
		engine::Log::Error(
			engine::Format("Failed to retrieve {0} {1}: {2}", what, path.substr(path.rfind('/') + 1), error.what()));
	}
}

} // namespace

void RuntimeLogger::StartLogging(const std::string &pathToLogs) {
	{
		std::lock_guard lock(_logLock);
		PATH_TO_LOGS = pathToLogs;
	}
	if (_logThread.joinable())
		return;
	try {
		Files::MakeFolder(pathToLogs);
		Rotate();
		_logWriter.open(GetPathToLog(), std::ios::binary | std::ios::trunc);
		if (!_logWriter)
			throw engine::FileError("The log file can't be written.");
		s_stopping = false;
		_logThread = std::thread(WriteLogToFile);
		s_listener = std::make_shared<Listener>();
		engine::Log::Add(s_listener);
		// However the program ends, the last lines are in the file.
		static const bool atExit = std::atexit(StopLogging) == 0 && std::at_quick_exit(StopLogging) == 0;
		(void)atExit;
	} catch (const std::exception &failure) {
		_logWriter.close();
		engine::Log::Error(std::string("Failed to initialize the runtime logger: ") + failure.what());
		return;
	}
	engine::Log::Info(engine::Format("[QD v{0} - build:{1} - {2:yy/MM/dd}]", AppSettings::version(),
									 AppSettings::buildNumber(), HwDate::UtcNow()));
}

void RuntimeLogger::StopLogging() {
	if (!_logThread.joinable())
		return;
	engine::Log::Remove(s_listener);
	{
		std::lock_guard lock(_logLock);
		s_stopping = true;
	}
	s_stop.notify_all();
	_logThread.join();
	std::lock_guard lock(_logLock);
	WriteWaitingText();
	_logWriter.close();
}

std::string RuntimeLogger::GetPathToLog() {
	return Files::Join(PATH_TO_LOGS, LOG_FILENAME);
}

std::string RuntimeLogger::GetPathToPreviousLog() {
	return Files::Join(PATH_TO_LOGS, LOG_PREVIOUS_FILENAME);
}

LogFiles RuntimeLogger::GetLogFiles(LogFileOption option) {
	LogFiles files;
	if (option != LogFileOption::Previous) {
		{
			std::lock_guard lock(_logLock);
			if (_logWriter.is_open())
				WriteWaitingText();
		}
		AddFile(files, TimestampName() + ".log", GetPathToLog());
	}
	if (option != LogFileOption::Current)
		AddFile(files, engine::Format("{0}_prev_{1:yyMMdd_HHmmss}.log", LOG_NAME_PREFIX, HwDate::UtcNow()),
				GetPathToPreviousLog(), "previous log file");
	try {
		if (option == LogFileOption::All)
			for (const std::string &name : OlderLogs())
				AddFile(files, name, Files::Join(Files::DataFolder(), name));
	} catch (const engine::FileError &error) {
		engine::Log::Error(std::string("Failed to retrieve all log files: ") + error.what());
	}
	return files;
}

std::optional<std::string> RuntimeLogger::GetLogFile(LogFileOption option) {
	LogFiles files = GetLogFiles(option);
	return files.empty() ? std::nullopt : std::optional(files.front().second);
}

void RuntimeLogger::DeleteOldLogs() {
	try {
		for (const std::string &name : OlderLogs())
			Files::Delete(Files::Join(Files::DataFolder(), name));
		Files::Delete(GetPathToPreviousLog());
		engine::Log::Warning("Deleted old log files!");
	} catch (const engine::FileError &error) {
		engine::Log::Error(std::string("Failed to delete old log files: ") + error.what());
	}
}
