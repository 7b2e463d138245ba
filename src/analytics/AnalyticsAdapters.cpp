/*
 * Holds the parts of reading settings that don't depend on a setting's type. The templates in the
 * header call ReadConfig first, and AcceptEmpty only when the value found is of another type.
 */
#include "analytics/AnalyticsAdapters.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Format.h"
#include "framework/Context.h"

namespace {

constexpr const char *CONTEXT_NAME = "AnalyticsService";

// Compares against the whole option, so Required and Nullable can be combined: 3 & 2 gives 2,
// which is Nullable.
bool Has(ConfigOptions options, ConfigOptions option) {
	return (int(options) & int(option)) == int(option);
}

} // namespace

bool AbstractAnalyticsAdapter::RequireContext() const {
	bool hasContext = Context::GetInstance().HasContext(CONTEXT_NAME);
	if (!hasContext)
		Logger().Critical("The context 'AnalyticsService' is not defined. Analytics Service will not be initialized.");
	return hasContext;
}

std::optional<std::any> AbstractAnalyticsAdapter::ReadConfig(const std::string &key, ConfigOptions options) {
	if (Context::GetInstance().ContainsData(CONTEXT_NAME, key))
		return Context::GetInstance().GetData(CONTEXT_NAME, key);
	if (Has(options, ConfigOptions::Required))
		Logger().Critical(engine::Format(
			"The context does not contain mandatory property '{0}'. Analytics Service will not be initialized.", key));
	return std::nullopt;
}

// With Nullable, a value of any other type counts as empty, and the caller then clears its target.
bool AbstractAnalyticsAdapter::AcceptEmpty(const std::string &key, ConfigOptions options, const std::type_info &type) {
	if (Has(options, ConfigOptions::Nullable))
		return true;
	Logger().Critical(engine::Format("The context does not contain a valid {0}. It should be type of {1}.", key,
									 engine::detail::TypeName(type)));
	return false;
}
