#pragma once

#include "foundation/text/HwJson.h"
#include "framework/BrightmarrowAppConfig.h"

#include <string>
#include <string_view>
#include <vector>

// Turns the settings of the player's variant into the game's own, and keeps them for the next runs.
namespace HwABTestUtils {

extern const std::vector<std::string> REGISTERED_AB_TEST_FEATURES;

void PersistAndLoadToContextABTestConfigOnRegisterSuccess();
void ReadPersistedABTestConfigToContext();
void DeleteAllABTestData();

void SetData(const std::string &key, bool value);
void SetData(const std::string &key, int value);
void SetData(const std::string &key, float value);
void SetData(const std::string &key, const HwEggBankVariant &value);
void DeleteData(const std::string &key);
// Older versions kept the same value under another key.
std::string GetLegacySettingsKeyForABTestKey(const std::string &key);
// Gives the key itself when the store holds it, else the older one.
std::string ValidateKey(const std::string &key);
std::string GetStoredText(const std::string &key);
template <class T>
T GetDataFromDb(const std::string &key) {
	std::string text = GetStoredText(key);
	return text.empty() ? T() : HwJson::Deserialize<T>(text).value_or(T());
}

} // namespace HwABTestUtils
