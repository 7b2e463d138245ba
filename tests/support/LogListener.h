#pragma once

#include "engine/log/LogSink.h"
#include "engine/text/Strings.h"
#include "framework/HwLogger.h"

#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

// The lines of the engine's log while it lives: all of them, or those that the test wants.
class LogListener {
public:
	using Choice = bool (*)(const engine::LogMessage &message);

	explicit LogListener(Choice isWanted = [](const engine::LogMessage &) { return true; })
		: m_sink(std::make_shared<Sink>(isWanted)) {
		engine::Log::Add(m_sink);
	}
	~LogListener() { engine::Log::Remove(m_sink); }
	LogListener(const LogListener &) = delete;

	std::vector<std::string> All() const {
		std::lock_guard lock(m_sink->mutex);
		return m_sink->lines;
	}
	std::string Text() const { return engine::Join(All(), "\n"); }
	// Gives those since the last question.
	std::vector<std::string> Take() {
		std::lock_guard lock(m_sink->mutex);
		return std::exchange(m_sink->lines, {});
	}

private:
	struct Sink final : engine::LogSink {
		explicit Sink(Choice isWanted) : isWanted(isWanted) {}
		void Write(const engine::LogMessage &message) override {
			if (!isWanted(message))
				return;
			std::lock_guard lock(mutex);
			lines.emplace_back(message.text);
		}
		const Choice isWanted;
		std::mutex mutex;
		std::vector<std::string> lines;
	};
	const std::shared_ptr<Sink> m_sink;
};

// The errors. That no bundle has a sheet is left out, for most tests have no bundles.
struct Errors : LogListener {
	Errors()
		: LogListener([](const engine::LogMessage &message) {
			  bool isError = message.type == engine::LogType::Error || message.type == engine::LogType::Exception;
			  return isError && message.text.find("not found in asset map") == message.text.npos;
		  }) {}
};

// The lines that say why a service "brought nothing".
struct Complaints : LogListener {
	Complaints()
		: LogListener([](const engine::LogMessage &message) {
			  return message.text.find("brought nothing") != message.text.npos;
		  }) {}
};

// The lines of the framework's own log, which holds what its services do.
class FrameworkLog {
public:
	FrameworkLog() { HwLogger::GetPluginContainer().AddPlugin(m_plugin); }
	~FrameworkLog() { HwLogger::GetPluginContainer().RemovePlugin(m_plugin); }

	// Gives those since the last question.
	std::vector<std::string> Take() {
		std::vector<std::string> lines;
		for (const LogFormatter &line : m_plugin->stack)
			lines.push_back(line.message);
		m_plugin->Clear();
		return lines;
	}

private:
	std::shared_ptr<TestPlugin> m_plugin = std::make_shared<TestPlugin>();
};
