#pragma once

#include <map>
#include <string>

// One product as the partner's mall lists it.
struct MallData {
	int nRID = 0;
	// In yuan.
	float fCost = 0;
	std::string strTiltle;
	std::string strSaveID;
};

namespace ShopData {

// All that the mall has listed in this run, by Save ID.
inline std::map<std::string, MallData> mallDatas;

} // namespace ShopData
