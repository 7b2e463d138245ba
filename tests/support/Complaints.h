#pragma once

#include "engine/log/LogSink.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

// The lines in the log that say why a service "brought nothing", while it lives.
class Complaints {
public:
	Complaints() { engine::Log::Add(m_sink); }
	~Complaints() { engine::Log::Remove(m_sink); }
	Complaints(const Complaints &) = delete;

	// Those since the last question.
	std::vector<std::string> Take() { return std::exchange(m_sink->lines, {}); }

private:
	struct Sink final : engine::LogSink {
		void Write(const engine::LogMessage &message) override {
			if (message.text.find("brought nothing") != message.text.npos)
				lines.emplace_back(message.text);
		}
		std::vector<std::string> lines;
	};
	std::shared_ptr<Sink> m_sink = std::make_shared<Sink>();
};
