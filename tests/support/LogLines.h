#pragma once

#include "framework/HwLogger.h"

#include <memory>
#include <string>
#include <vector>

// The lines of the framework's log, from now on.
class LogLines {
public:
	LogLines() { HwLogger::GetPluginContainer().AddPlugin(m_plugin); }
	~LogLines() { HwLogger::GetPluginContainer().RemovePlugin(m_plugin); }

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
