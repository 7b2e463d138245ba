/*
 * Builds, compares and serialises the ad network lists. The constructor takes the local list from
 * its caller and fills the two partner lists with fixed names, which Equals leaves out.
 */
#include "compliance/data_policy/AdNetworkList.h"

#include "foundation/text/HwJson.h"

#include <algorithm>

AdNetworkList::AdNetworkList(std::vector<std::string> localNetworks)
	: localNetworkList(std::move(localNetworks)),
	  partnerNetworkList{"alderpost", "bellwick",  "cindervane", "dunmarrow", "elmcrier", "fennlight",  "gorsewire",
						 "hazelhorn", "ivystall",  "junipeal",   "kelpsign",  "larkbill", "mossbanner", "nettlecall",
						 "oakherald", "pinequill", "quincefair", "reedpiper", "sloemark"},
	  mopubPartnerNetworkList{"ashferry",  "brookbarter", "claymoot",  "dewbroker", "eelmarket",
							  "flintfair", "glenbid",     "heathtoll", "isleswap",  "kilnpass",
							  "loamtrade", "mereford",    "nookstall", "otterweir"} {}

// Equal sizes plus membership make the order irrelevant: {a, b} equals {b, a}, while {a} and {a,
// b} already fail on size.
bool AdNetworkList::Equals(const AdNetworkList &other) const {
	auto isListed = [&](const std::string &network) { return std::ranges::count(other.localNetworkList, network) > 0; };
	return localNetworkList.size() == other.localNetworkList.size() && std::ranges::all_of(localNetworkList, isListed);
}

void AdNetworkList::Members(JsonMembers &json) {
	// These strings are the JSON keys, so renaming one cuts it off from lists already stored.
	json("localNetworkList", localNetworkList);
	json("partnerNetworkList", partnerNetworkList);
	json("mopubPartnerNetworkList", mopubPartnerNetworkList);
}
