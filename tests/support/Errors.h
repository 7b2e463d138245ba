#pragma once

#include "engine/log/LogSink.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

// The errors in the log while it lives. That no bundle has a sheet is left out, for most tests have no bundles.
class Errors {
public:
	Errors() { engine::Log::Add(m_sink); }
	~Errors() { engine::Log::Remove(m_sink); }
	Errors(const Errors &) = delete;

	const std::vector<std::string> &All() const { return m_sink->lines; }
	// Those since the last question.
	std::vector<std::string> Take() { return std::exchange(m_sink->lines, {}); }

private:
	struct Sink final : engine::LogSink {
		void Write(const engine::LogMessage &message) override {
			bool isError = message.type == engine::LogType::Error || message.type == engine::LogType::Exception;
			if (isError && message.text.find("not found in asset map") == std::string_view::npos)
				lines.emplace_back(message.text);
		}
		std::vector<std::string> lines;
	};
	std::shared_ptr<Sink> m_sink = std::make_shared<Sink>();
};
