/*
 * Carries log lines from a writer to the plug-ins, and decides by rules which levels of a category
 * are on. GetLogWriter finds or makes the category and binds it to the shared container and
 * configuration, so later changes to any of these also reach writers already handed out. Log packs
 * a line into a LogFormatter and the container passes it on unfiltered; a plug-in asks isEnabled
 * itself. A plug-in added before the first GetLogWriter keeps the default one from being added.
 */
#include "framework/HwLogger.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Exception.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "foundation/values/HwDate.h"

#include <algorithm>

Category::Category(std::string name) : m_category(std::move(name)) {
	// Every level gets an entry, because IsEnabled reads with at, which throws for a missing key.
	for (LogLevel level : engine::EnumValues<LogLevel>())
		m_activityStates[level] = level != LogLevel::Verbose;
}

bool Category::IsEnabled(LogLevel level) const {
	return m_activityStates.at(level);
}

void Category::SetEnabled(LogLevel level, bool enabled) {
	m_activityStates[level] = enabled;
}

bool Category::SetFilterRule(std::string_view rule) {
	std::map<LogLevel, bool> affected = LoggerRuleProcessor::GetAffectedLogLevelsByRule(rule, m_category);
	// A level is set and reported even if it already had that state, so the result tells that the
	// rule matched, not that something changed.
	for (auto [level, enabled] : affected) {
		SetEnabled(level, enabled);
		engine::Log::Info(engine::Format("[Category] Setting Log Level: {0} -> {1}", engine::EnumName(level),
										 enabled ? "YES" : "NO"));
	}
	return !affected.empty();
}

bool LogFormatter::isEnabled() const {
	return configuration->enabled && category->IsEnabled(logLevel);
}

std::string LogFormatter::BuildMessage() const {
	// Only the label changes: isEnabled still asks for the switch of Custom. With the timestamp
	// off, an Info line "hello" of category Net reads "[Hw] [Info] [Net] hello".
	LogLevel shown = logLevel == LogLevel::Custom ? LogLevel::Debug : logLevel;
	std::string line = "[Hw] ";
	if (configuration->timestamp)
		line += engine::Format(configuration->timestampFormat, timestamp) + " ";
	line += "[" + std::string(engine::EnumName(shown)) + "] ";
	if (!configuration->formatCategoryManually)
		line += "[" + category->GetName() + "] ";
	line += message;
	return color.empty() ? line : "<color=" + color + ">" + line + "</color>";
}

void PluginContainer::AddPlugin(std::shared_ptr<IPlugin> plugin) {
	// The plug-in must not be null. typeid of this reference gives the class of the object itself,
	// so two objects of one class clash even when both come as IPlugin.
	const IPlugin &added = *plugin;
	if (HasPlugin(typeid(added)))
		throw engine::Exception("The plugin of " + engine::detail::TypeName(typeid(added)) + " is already added.");
	m_plugins.push_back(std::move(plugin));
}

void PluginContainer::RemovePlugin(const std::shared_ptr<IPlugin> &plugin) {
	// Compares pointers, so another object of the same class stays.
	std::erase(m_plugins, plugin);
}

void PluginContainer::ClearPlugins() {
	m_plugins.clear();
}

std::shared_ptr<IPlugin> PluginContainer::GetPlugin(const std::type_info &type) const {
	// Only the exact class matches; asking for a base class finds nothing.
	for (const std::shared_ptr<IPlugin> &plugin : m_plugins)
		if (const IPlugin &held = *plugin; typeid(held) == type)
			return plugin;
	return nullptr;
}

void PluginContainer::Write(const LogFormatter &event) {
	for (const std::shared_ptr<IPlugin> &plugin : m_plugins)
		plugin->Write(event);
}

void LogWriter::Log(LogLevel logLevel, std::string_view message, std::string_view color) const {
	// The line owns copies of its texts, so a plug-in may keep it after the caller's strings are
	// gone.
	m_plugin->Write(
		{m_configuration, HwDate::UtcNow().ToLocal(), logLevel, m_category, std::string(message), std::string(color)});
}

HwLogger::HwLogger()
	: m_pluginContainer(std::make_shared<PluginContainer>()),
	  m_configuration(std::make_shared<LogFormatter::Configuration>()) {}

HwLogger &HwLogger::GetInstance() {
	static HwLogger instance;
	return instance;
}

LogWriter HwLogger::GetLogWriter(std::string_view category) {
	HwLogger &logger = GetInstance();
	// This also brings the native plug-in back after the container has been emptied.
	if (!logger.m_pluginContainer->HasPlugin())
		logger.m_pluginContainer->AddPlugin(std::make_shared<PlatformNativeLoggerPlugin>());
	return logger.GetWriterInstance(category);
}

LogWriter HwLogger::GetLogWriter(const std::type_info &type, bool) {
	// Game classes have no name space, so both names are one.
	return GetLogWriter(engine::detail::TypeName(type));
}

PluginContainer &HwLogger::GetPluginContainer() {
	return *GetInstance().m_pluginContainer;
}

void HwLogger::SetFilterRule(const std::string &rule) {
	// Kept in order for categories made later, which replay the whole list, so a later rule
	// overrides an earlier one for them as well.
	GetInstance().m_rulesStartedToBegining.push_back(rule);
	GetInstance().ApplyFilterRuleToCategories(rule);
}

LogWriter HwLogger::GetWriterInstance(std::string_view category) {
	return LogWriter(CreateCategoryInstance(category), m_pluginContainer, m_configuration);
}

std::shared_ptr<Category> HwLogger::CreateCategoryInstance(std::string_view category) {
	if (category.empty())
		throw engine::Exception("Category cannot be empty or null.");
	// Writers of the same name share one Category, and with it the level switches.
	auto found = m_categories.find(category);
	if (found != m_categories.end())
		return found->second;
	auto created = std::make_shared<Category>(std::string(category));
	m_categories.emplace(category, created);
	for (const std::string &rule : m_rulesStartedToBegining)
		created->SetFilterRule(rule);
	return created;
}

void HwLogger::ApplyFilterRuleToCategories(std::string_view rule) {
	for (const auto &[name, category] : m_categories)
		category->SetFilterRule(rule);
}

PlatformNativeLoggerPlugin::PlatformNativeLoggerPlugin() : m_platformBackend(PlatformNativeLoggerFactory::Create()) {}

void PlatformNativeLoggerPlugin::Write(const LogFormatter &event) {
	if (event.isEnabled())
		m_platformBackend->Write(event);
}

std::shared_ptr<IPlugin> PlatformNativeLoggerFactory::Create() {
	return std::make_shared<PlatformNativeLoggerMock>();
}

std::map<LogLevel, bool> LoggerRuleProcessor::GetAffectedLogLevelsByRule(std::string_view rule,
																		 std::string_view category) {
	rule = engine::Trim(rule);
	size_t equals = rule.find('=');
	std::string_view state = equals == rule.npos ? std::string_view() : rule.substr(equals + 1);
	// Without an equals sign the state is empty and the rule is refused below. The state is
	// case-sensitive, and a space after the sign makes it invalid.
	bool enable = state == "1" || state == "true";
	if (equals == 0 || (!enable && state != "0" && state != "false"))
		throw engine::Exception("Invalid Rule. For example: category.subcategory=true");

	// "prefix.*.levels" means all categories below the prefix, "category.levels" a single one.
	std::string_view key = rule.substr(0, equals);
	std::string_view levels;
	bool namesCategory = false;
	if (size_t star = key.find("*."); star != key.npos) {
		// For "Net.*.debug|info=1" the prefix is "Net.", dot included: it covers "Net.Http" but
		// not "Net" itself. An empty prefix, as in "*.debug=1", covers every category.
		std::string_view prefix = key.substr(0, star);
		if (!prefix.empty() && (prefix.size() >= category.size() || !category.starts_with(prefix)))
			return {};
		levels = key.substr(star);
	} else {
		if (!key.starts_with(std::string(category) + "."))
			return {};
		levels = key.substr(category.size());
		namesCategory = true;
	}
	// Turns "*.debug|info" or ".debug" into bare names. If only dots and stars are left, the
	// search gives npos, and min cuts that to the length, since remove_prefix must not exceed it.
	levels.remove_prefix(std::min(levels.find_first_not_of("*."), levels.size()));

	std::map<LogLevel, bool> affected;
	if (levels.empty()) {
		if (namesCategory)
			throw engine::Exception(
				"Invalid rule for Logger. You should also enter a log level at the end of rule. For "
				"Example: logcategory.debug|info|verbose");
		// Reached only by wildcard rules: "*.=0" switches every level off.
		for (LogLevel level : engine::EnumValues<LogLevel>())
			affected[level] = enable;
		return affected;
	}
	// Names in the rule must be lower case, as only the enum's name is lowered. Unknown names are
	// skipped, so the map may come back empty.
	for (std::string_view name : engine::Split(levels, '|'))
		for (LogLevel level : engine::EnumValues<LogLevel>())
			if (engine::ToLower(engine::EnumName(level)) == name)
				affected[level] = enable;
	return affected;
}
