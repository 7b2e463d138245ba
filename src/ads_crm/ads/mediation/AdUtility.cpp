/*
 * Turns what becomes of an ad into one analytics event, made of three fixed parameters, one from
 * the network's data where it is present, and the extras last.
 */
#include "ads_crm/ads/mediation/AdUtility.h"

#include "analytics/IAnalyticsService.h"
#include "engine/text/Format.h"

namespace {

// A network's data holds texts, numbers and flags. Any other value reads as an empty text.
template <class First, class... Others>
std::string TextOf(const std::any &value) {
	// The pointer form of any_cast gives null unless the type matches exactly, so the types are
	// tried in turn: an int 5 fails as std::string and const char *, then reads as "5".
	if (const First *known = std::any_cast<First>(&value))
		return engine::Format("{0}", *known);
	if constexpr (sizeof...(Others) > 0)
		return TextOf<Others...>(value);
	return {};
}

} // namespace

void AdUtility::TrackAdEvent(const std::string &type, const std::string &adUnitID, const std::string &networkType,
							 const std::map<std::string, std::any> &networkData) const {
	if (!m_analytics)
		return;
	AnalyticsParameters parameters = {{"type", type}, {"ad_unit_id", adUnitID}, {"network_type", networkType}};
	if (auto found = networkData.find("adUnitID"); found != networkData.end())
		parameters.emplace_back("mp_adUnitID",
								TextOf<std::string, const char *, int, int64_t, float, double, bool>(found->second));
	for (const auto &[key, value] : m_extraParameters)
		if (!FindByKey(parameters, key))
			parameters.emplace_back(key, value);
	m_analytics->TrackEvent("ad_request", parameters);
}
