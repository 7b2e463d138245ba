#pragma once

#include <string>
#include <vector>

class JsonMembers;

// The ad networks that a player's consent is about. Only the local ones come with the game's data, and only they are
// compared.
struct AdNetworkList {
	AdNetworkList() = default;
	explicit AdNetworkList(std::vector<std::string> localNetworks);

	// The order doesn't matter.
	bool Equals(const AdNetworkList &other) const;
	void Members(JsonMembers &json);

	std::vector<std::string> localNetworkList;
	std::vector<std::string> partnerNetworkList;
	std::vector<std::string> mopubPartnerNetworkList;
};
