/*
 * Holds each record twice: in a map under its device type and info id, which finds a placement's
 * unit and refuses a second one, and in a vector, which keeps the order of adding and serves the
 * search by unit id. Add and Clear change both containers, so the two kinds of search draw on the
 * same records.
 */
#include "ads_crm/ads/mediation/AdUnitIDStoreStack.h"

#include "engine/core/Exception.h"

#include <algorithm>

void AdUnitIDStoreStack::Add(const AdUnitInfo &record) {
	if (!stack.try_emplace({record.deviceType, record.infoId}, record).second)
		throw engine::Exception("The placement \"" + record.infoId + "\" has a unit for " +
								engine::ToText(record.deviceType) + " already.");
	// Reached only when the map took the record, so a refused one leaves the list as it was.
	stackList.push_back(record);
}

void AdUnitIDStoreStack::Clear() {
	stack.clear();
	stackList.clear();
}

bool AdUnitIDStoreStack::Exists(AdDeviceType deviceType, const std::string &infoId) const {
	return stack.contains({deviceType, infoId});
}

std::optional<AdUnitInfo> AdUnitIDStoreStack::GetAdUnitInfo(AdDeviceType deviceType, const std::string &infoId) const {
	auto found = stack.find({deviceType, infoId});
	return found == stack.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::string> AdUnitIDStoreStack::GetAdUnitId(AdDeviceType deviceType, const std::string &infoId) const {
	std::optional<AdUnitInfo> record = GetAdUnitInfo(deviceType, infoId);
	return record ? std::optional(record->adUnitId) : std::nullopt;
}

std::optional<AdUnitInfo> AdUnitIDStoreStack::GetAdUnitInfoByAdUnitId(const std::string &adUnitId) const {
	auto found = std::ranges::find(stackList, adUnitId, &AdUnitInfo::adUnitId);
	return found == stackList.end() ? std::nullopt : std::optional(*found);
}
