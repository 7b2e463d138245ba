#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Small values by key that outlive the run. They are read once, at the first question, and written by Save.
//
// A value is found only as what it was set as. The file lies in the data folder, for its owner's eyes alone. One that
// can't be read is set aside as ".damaged", and the game starts with none.
namespace engine::Preferences {

std::string GetText(std::string_view key, std::string_view otherwise = {});
int32_t GetInt(std::string_view key, int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);

void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, int32_t value);
void SetFloat(std::string_view key, float value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

// Writes what has changed. False when that failed: it is logged, and the next call tries again.
bool Save();
// What is set or deleted while this is on must not reach the disk before something else has. Save writes nothing then,
// and afterwards goes on writing the former values of those keys, until LetGo. Gives whether it was on.
bool HoldBack(bool isOn);
// Writes what was held back, as Save does.
bool LetGo();
// Deletes every key, stores that, and removes a file that was set aside. Whatever is set later in this run is never
// written. Throws when the old values are still on the disk.
void DeleteForGood();
// Forgets what was read and not saved, as a new start does.
void Reload();

} // namespace engine::Preferences
