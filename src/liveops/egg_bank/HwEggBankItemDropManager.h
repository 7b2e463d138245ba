#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/values/Ranges.h"

#include <map>
#include <string>
#include <vector>

class ExcelRow;

// What drops jeweled eggs.
enum class HwEggBankItemDropEvent { None, DailyChest, Mirt };
ENUM_NAMES(HwEggBankItemDropEvent, None, DailyChest, Mirt)

// What a content is drawn for: an egg that is revealed, or one of the three choices of a decision egg.
enum class EggContentSlot { None, Unopened, Decision1, Decision2, Decision3 };
ENUM_NAMES(EggContentSlot, None, Unopened, Decision1, Decision2, Decision3)

// Dupe copies an egg of the bank. The other two prefer the kinds that the player has bought: all alike, or by how
// often.
enum class SpecialSelector { None, Dupe, Purchased, PurchasedWeighted };

// How likely it is that so many eggs drop.
struct HwEggBankItemDropChanceData {
	float Chance = 0;
	int Count = 0;
};

// One row of what an egg can turn into.
struct HwEggBankEggContentData {
	// A kind, or categories with commas between them.
	std::string Type;
	SpecialSelector Selector = SpecialSelector::None;
	float Chance = 0;
};

// One row of what the egg bank's mystery egg can hold.
struct HwEggBankMysteryEggLootData {
	std::string saveId;
	std::string prefabName;
	int weight = 0;
	// How many of the kind it gives.
	RangeI rangeDrop;
};

// What one mystery egg holds.
struct HwEggBankMysteryEggLoot {
	std::string prefabName;
	int count = 0;
};

// Decides when jeweled eggs drop and what is in them.
namespace HwEggBankItemDropManager {

inline constexpr const char *DropRatesDataFileName = "_Data_EggBankDropRates";
inline constexpr const char *EggContentDataFileName = "_Data_EggBankEggContent";
inline constexpr const char *MysteryEggContentDataFileName = "_Data_EggBankMysteryItems";

inline std::map<HwEggBankItemDropEvent, std::vector<HwEggBankItemDropChanceData>> DropChances;
inline std::map<EggContentSlot, std::vector<HwEggBankEggContentData>> EggContent;
inline std::vector<HwEggBankMysteryEggLootData> MysteryEggLoots;

// Reads the three sheets.
void Init();
void ParseDropRates(const std::vector<ExcelRow> &rows);
void ParseEggContent(const std::vector<ExcelRow> &rows);
void ParseMyteryEggContent(const std::vector<ExcelRow> &rows);

// One name for each egg that drops this time.
std::vector<std::string> TrySpawnEggBankItems(HwEggBankItemDropEvent dropEvent);
// What the source's chances leave of 1 is the chance of no egg.
int GetSpawnedEggCount(HwEggBankItemDropEvent dropEvent);
// A slot without rows gives a content that names nothing.
HwEggBankEggContentData GetEggContent(EggContentSlot slot);
// The kind that a content comes to, or an empty name when it has none.
std::string GetEggName(const HwEggBankEggContentData &content, bool heedsPurchases);
// Without rows the egg holds nothing, and that is reported.
HwEggBankMysteryEggLoot GetRandomMysteryEggLoot();

} // namespace HwEggBankItemDropManager
