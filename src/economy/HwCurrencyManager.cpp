/*
 * Keeps amounts in one shared map that has to be filled before it is read. A new game or a load
 * sets the event currency; reading, adjusting or saving it before that throws.
 */
#include "economy/HwCurrencyManager.h"

#include "engine/core/Exception.h"
#include "save/records/SaveData_PlayerData.h"

namespace HwCurrencyManager {

namespace {

HwCurrency &Get(HwCurrencyId id) {
	auto found = currencies.find(id);
	if (found == currencies.end())
		throw engine::Exception("Currency " + engine::ToText(id) + " not set");
	return found->second;
}

} // namespace

void SetCurrency(HwCurrencyId id, int value) {
	// Adds a missing entry with no maximum, and leaves the maximum of an existing one alone.
	currencies[id].Value = value;
}

int GetCurrencyValue(HwCurrencyId id) {
	return Get(id).Value;
}

void AdjustCurrency(HwCurrencyId id, int valueDelta) {
	Get(id).Value += valueDelta;
}

bool TryAdjustCurrency(HwCurrencyId id, int valueDelta) {
	HwCurrency &currency = Get(id);
	// The 64-bit sum can't wrap, so the range test sees the true result. With a value of 5 and a
	// maximum of 10, a delta of 6 or of -6 is refused.
	int64_t value = int64_t(currency.Value) + valueDelta;
	if (value < 0 || value > (currency.MaxValue > 0 ? currency.MaxValue : INT32_MAX))
		return false;
	currency.Value = int(value);
	return true;
}

void SetNewGameData() {
	SetCurrency(HwCurrencyId::EventCurrency, 0);
}

void OnLoad(const SaveData_PlayerData &data) {
	SetCurrency(HwCurrencyId::EventCurrency, data.eventCurrencyValue);
}

void OnSave(SaveData_PlayerData &data) {
	data.eventCurrencyValue = GetCurrencyValue(HwCurrencyId::EventCurrency);
}

} // namespace HwCurrencyManager
