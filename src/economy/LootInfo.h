#pragma once

#include <optional>
#include <string>

class MatchObjectDefinition;
struct LiveEventGachaTierRO;

// The drop rates of things with random contents, as the player reads them. A list that names a kind which the game
// doesn't have is none: half a list would tell wrong odds.
namespace LootInfo {

// What the taps on that kind give. The text is empty for a kind that can't be tapped.
std::optional<std::string> GetObjectLootInfo(const MatchObjectDefinition &def);
std::optional<std::string> GetGachaLootInfo(const LiveEventGachaTierRO &tier);
std::optional<std::string> GetMirtMysteryItemLootInfo();
std::optional<std::string> GetEggBankMysteryItemLootInfo();

} // namespace LootInfo
