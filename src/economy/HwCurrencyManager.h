#pragma once

#include "engine/text/EnumNames.h"

#include <map>

struct SaveData_PlayerData;

// An amount, with the most that it may be.
struct HwCurrency {
	int Value = 0;
	// 0 or less is no maximum.
	int MaxValue = -1;
};

// A registry of currencies outside the wallet. Its only one is the event currency, and the game doesn't use it: event
// points are kept in the event's record. Unlike the wallet it throws for a currency that was never set.
namespace HwCurrencyManager {

enum class HwCurrencyId { EventCurrency };
ENUM_NAMES(HwCurrencyId, EventCurrency)

inline std::map<HwCurrencyId, HwCurrency> currencies;

void SetCurrency(HwCurrencyId id, int value);
int GetCurrencyValue(HwCurrencyId id);
// Knows no limit, not even 0.
void AdjustCurrency(HwCurrencyId id, int valueDelta);
// False, without a change, when the value would fall below 0 or rise above its maximum.
bool TryAdjustCurrency(HwCurrencyId id, int valueDelta);

void SetNewGameData();
void OnLoad(const SaveData_PlayerData &data);
void OnSave(SaveData_PlayerData &data);

} // namespace HwCurrencyManager
