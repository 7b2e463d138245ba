#pragma once

#include "engine/text/EnumNames.h"
#include "engine/time/DateTime.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

enum class LogLevel { Verbose, Debug, Info, Warning, Critical, Fatal, Custom };
ENUM_NAMES(LogLevel, Verbose, Debug, Info, Warning, Critical, Fatal, Custom)

// The source of log lines, with a switch for each level. Only Verbose is off at first.
class Category {
public:
	explicit Category(std::string name);

	const std::string &GetName() const { return m_category; }
	const std::string &ToString() const { return m_category; }
	bool IsEnabled(LogLevel level) const;
	void SetEnabled(LogLevel level, bool enabled);
	// Follows the rule, and tells whether it means this category.
	bool SetFilterRule(std::string_view rule);

private:
	std::string m_category;
	std::map<LogLevel, bool> m_activityStates;
};

// A line of the log, with all that its text is made of.
class LogFormatter {
public:
	// Says how lines look. All lines share one.
	struct Configuration {
		bool timestamp = true;
		std::string timestampFormat = "[{0:yyyy-MM-dd HH:mm:ss}]";
		bool enabled = true;
		// While this is set, lines bear no category.
		bool formatCategoryManually = false;
	};

	bool isEnabled() const;
	std::string BuildMessage() const;

	std::shared_ptr<Configuration> configuration;
	engine::DateTime timestamp;
	LogLevel logLevel = LogLevel::Info;
	std::shared_ptr<Category> category;
	std::string message;
	std::string color;
};

// A place that log lines go to.
class IPlugin {
public:
	virtual ~IPlugin() = default;
	virtual void Write(const LogFormatter &event) = 0;
};

// Holds one plug-in of each type, and hands each line to all of them, in order.
class PluginContainer : public IPlugin {
public:
	void AddPlugin(std::shared_ptr<IPlugin> plugin);
	void RemovePlugin(const std::shared_ptr<IPlugin> &plugin);
	void ClearPlugins();
	bool HasPlugin() const { return !m_plugins.empty(); }
	bool HasPlugin(const std::type_info &type) const { return GetPlugin(type) != nullptr; }
	std::shared_ptr<IPlugin> GetPlugin(const std::type_info &type) const;
	void Write(const LogFormatter &event) override;

private:
	std::vector<std::shared_ptr<IPlugin>> m_plugins;
};

// Writes lines of one category. A writer is cheap to make.
class LogWriter {
public:
	LogWriter(std::shared_ptr<Category> category, std::shared_ptr<IPlugin> plugin,
			  std::shared_ptr<LogFormatter::Configuration> configuration)
		: m_category(std::move(category)), m_plugin(std::move(plugin)), m_configuration(std::move(configuration)) {}

	void Log(LogLevel logLevel, std::string_view message, std::string_view color = {}) const;
	void Verbose(std::string_view message) const { Log(LogLevel::Verbose, message); }
	void Debug(std::string_view message) const { Log(LogLevel::Debug, message); }
	void Info(std::string_view message) const { Log(LogLevel::Info, message); }
	void Warning(std::string_view message) const { Log(LogLevel::Warning, message); }
	void Critical(std::string_view message) const { Log(LogLevel::Critical, message); }
	void Fatal(std::string_view message) const { Log(LogLevel::Fatal, message); }

private:
	std::shared_ptr<Category> m_category;
	std::shared_ptr<IPlugin> m_plugin;
	std::shared_ptr<LogFormatter::Configuration> m_configuration;
};

// The log of the framework and its services, apart from the engine's. Its lines hold whole requests, so they go to a
// sink that keeps silent.
class HwLogger {
public:
	static constexpr const char *DEFAULT_MOCK_LOG_COLOR = "#ff00ffff";
	static constexpr const char *COLOR__RED = "#ff0000ff";
	static constexpr const char *COLOR__GREEN = "#00ff00ff";
	static constexpr const char *COLOR__BLUE = "#0000ffff";
	static constexpr const char *COLOR__YELLOW = "#ffff00ff";
	static constexpr const char *COLOR__PINK = "#ff1493ff";
	static constexpr const char *COLOR__ORANGE = "#ff8c00ff";

	static HwLogger &GetInstance();
	static LogWriter GetLogWriter(std::string_view category);
	static LogWriter GetLogWriter(const std::type_info &type, bool useFullClassname = false);
	template <class T>
	static LogWriter GetLogWriter(bool useFullClassname = false) {
		return GetLogWriter(typeid(T), useFullClassname);
	}
	static PluginContainer &GetPluginContainer();
	// The rule counts for all categories, also for those to come.
	static void SetFilterRule(const std::string &rule);

	LogWriter GetWriterInstance(std::string_view category);

private:
	HwLogger();
	std::shared_ptr<Category> CreateCategoryInstance(std::string_view category);
	void ApplyFilterRuleToCategories(std::string_view rule);

	std::shared_ptr<PluginContainer> m_pluginContainer;
	std::shared_ptr<LogFormatter::Configuration> m_configuration;
	std::vector<std::string> m_rulesStartedToBegining;
	std::map<std::string, std::shared_ptr<Category>, std::less<>> m_categories;
};

namespace LoggerRuleProcessor {
// The levels that a rule switches for a category.
std::map<LogLevel, bool> GetAffectedLogLevelsByRule(std::string_view rule, std::string_view category);
} // namespace LoggerRuleProcessor

// Passes lines that are switched on to the device's own log.
class PlatformNativeLoggerPlugin : public IPlugin {
public:
	PlatformNativeLoggerPlugin();
	void Write(const LogFormatter &event) override;

private:
	std::shared_ptr<IPlugin> m_platformBackend;
};

// Stands for the device's log, and keeps silent: whole requests are nothing for a log that others can read.
class PlatformNativeLoggerMock : public IPlugin {
public:
	void Write(const LogFormatter &) override {}
};

namespace PlatformNativeLoggerFactory {
std::shared_ptr<IPlugin> Create();
}

// Keeps lines in memory, where tests read them.
class TestPlugin : public IPlugin {
public:
	void Write(const LogFormatter &event) override {
		if (event.isEnabled())
			stack.push_back(event);
	}
	// Gives the last line, which stays where it is, or a null pointer when there is none.
	const LogFormatter *Pop() const { return stack.empty() ? nullptr : &stack.back(); }
	void Clear() { stack.clear(); }

	std::vector<LogFormatter> stack;
};
