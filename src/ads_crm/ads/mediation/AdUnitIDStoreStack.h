#pragma once

#include "ads_crm/ads/IAdvertising.h"

#include <map>
#include <optional>
#include <vector>

// A set of ad units, in which each placement has at most one for phones and one for tablets.
class AdUnitIDStoreStack {
public:
	// Throws an engine::Exception for a second unit of the same placement and device type.
	void Add(const AdUnitInfo &record);
	void Clear();

	bool IsEmpty() const { return stackList.empty(); }
	bool Exists(AdDeviceType deviceType, const std::string &infoId) const;
	std::optional<AdUnitInfo> GetAdUnitInfo(AdDeviceType deviceType, const std::string &infoId) const;
	std::optional<std::string> GetAdUnitId(AdDeviceType deviceType, const std::string &infoId) const;
	// Gives the first record with that unit.
	std::optional<AdUnitInfo> GetAdUnitInfoByAdUnitId(const std::string &adUnitId) const;
	// The records stand in the order in which they were added.
	const std::vector<AdUnitInfo> &GetAllAdUnitInfo() const { return stackList; }

private:
	std::map<std::pair<AdDeviceType, std::string>, AdUnitInfo> stack;
	std::vector<AdUnitInfo> stackList;
};
