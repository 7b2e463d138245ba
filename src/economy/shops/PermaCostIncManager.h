#pragma once

#include "foundation/collections/UberDictionary.h"

#include <string>
#include <string_view>

struct SaveData_PermaCostIncs;

// What each purchase of certain things has added to their price for good.
namespace PermaCostIncManager {

extern UberDictionary<std::string, int> PermaIncrements;

int GetIncrementValue(std::string_view tag);
void ItemPurchasedWithIncrementTag(std::string_view tag, int incrementAmount);
SaveData_PermaCostIncs GetSaveDataObject();
void InitFromSaveData(const SaveData_PermaCostIncs &data);

} // namespace PermaCostIncManager
