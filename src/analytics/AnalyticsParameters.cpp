/*
 * Converts between a JSON object of texts and the list of pairs that analytics uses.
 */
#include "analytics/AnalyticsParameters.h"

#include <nlohmann/json.hpp>

AnalyticsParameters ParametersOf(const engine::Json &object) {
	AnalyticsParameters values;
	for (const auto &[key, value] : object.get_ref<const engine::Json::object_t &>())
		values.emplace_back(key, value.get<std::string>());
	return values;
}

// A key that occurs twice keeps its last value only.
engine::Json JsonOf(const AnalyticsParameters &values) {
	engine::Json object = engine::Json::object();
	for (const auto &[key, value] : values)
		object[key] = value;
	return object;
}
