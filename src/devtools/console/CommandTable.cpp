/*
 * Runs a console command by name. Among the methods of that name, Run takes the one for which Fill
 * could convert the most arguments, asks its condition and calls it.
 */
#include "devtools/console/CommandTable.h"

namespace {

// Converts the arguments in order, and stops at the first that doesn't parse. No command takes a rectangle.
std::vector<ConsoleValue> Fill(const CommandTable::Method &method, const std::vector<std::string> &arguments) {
	std::vector<ConsoleValue> values;
	for (size_t i = 0; i < method.parameters.size() && i < arguments.size(); i++) {
		const std::type_info &type = *method.parameters[i];
		std::optional<ConsoleValue> value =
			type == typeid(engine::Rect) ? ConsoleValue() : ConsoleText::Parse(type, arguments[i]);
		if (!value)
			break;
		values.push_back(std::move(*value));
	}
	return values;
}

} // namespace

ConsoleValue CommandTable::Run(const std::string &methodName, const std::vector<std::string> &arguments) const {
	const Method *best = nullptr;
	std::vector<ConsoleValue> bestValues;
	for (const Method &method : m_methods) {
		if (method.name != methodName)
			continue;
		std::vector<ConsoleValue> values = Fill(method, arguments);
		// More converted arguments win, then fewer parameters. On a full tie the method added
		// first stays.
		if (!best || values.size() > bestValues.size() ||
			(values.size() == bestValues.size() && method.parameters.size() < best->parameters.size())) {
			best = &method;
			bestValues = std::move(values);
		}
	}
	// Only the chosen method's condition is asked, and no other form is tried if it fails.
	if (!best || (best->isPossible && !best->isPossible()))
		return {};
	// Parameters left without an argument get empty values, so the call receives one value for
	// each.
	bestValues.resize(best->parameters.size());
	return best->call(bestValues);
}
