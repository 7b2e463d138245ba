#pragma once

#include "engine/core/Vector.h"
#include "engine/text/EnumNames.h"
#include "foundation/Reports.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/values/Arithmetic.h"
#include "foundation/values/Ranges.h"

#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {
class DateTime;
}

// The game's toolbox. Here are its constants and tuning numbers, and small helpers for texts; the reports are in
// Reports.h, chance in Chance.h, the placing of objects beside the board.
namespace Globals {

// Constants
inline constexpr const char *k_homeLevelID = "Level_Home";
inline constexpr const char *k_DataResourceFileName = "_Data_Globals";
// A colour tag in front of a dialog's text.
inline constexpr const char *k_defaultDialogTextColorRed = "[63020B]";
// Stands for the level's own egg wherever an object is made by name.
inline constexpr const char *k_LEVEL_EGG = "LEVEL_EGG";
inline constexpr const char *k_DEFAULT_EGG = "Dragon_Crimson_0";
// How many living squares must stay free for a new object, for a harvest, and for what creatures make.
inline constexpr int k_minFreeLivingTiles = 2;
inline constexpr int k_minFreeLivingTilesToInitiateHarvests = 3;
inline constexpr int k_minFreeLivingTilesForBeingToCreateObjects = 5;
inline constexpr float k_chanceOfTier2HomeEggProxyChest = 0.2f;
inline const RangeF k_CRAZY_FLOAT_POSITION_CHECK_RANGE{-9999, 9999};
inline constexpr float k_DegreesToRadians = engine::DEGREES_TO_RADIANS;
inline constexpr float k_RadiansToDegrees = engine::RADIANS_TO_DEGREES;
inline constexpr const char *k_HSV_BLACK_MaterialName = "Resource_Material_HSV_0-0-0";

// Tuning, from the sheet "_Data_Globals". What other classes use is set there.
extern UberDictionary<CurrencyID, int> CurrencyBaseStorageAmounts;
inline float k_chanceToGetFreeItemOnLevelRecomplete = 0;
inline bool DropBonusPoints_InHomeLevels = false;
inline bool DropBonusPoints_InAwayLevels = false;
inline int DropBonusPoints_MinStars = 0;
inline float k_rareEggChance = 0;
inline float k_pickAndChoose_EliteNestChance = 0;
inline float k_pickAndChoose_ExaltedNestChance = 0;
inline float k_pickAndChoose_BasicEggIsFreeChance = 0;
inline float k_pickAndChoose_BasicEggIsFreeChance_VictoryChest = 0;
inline float k_pickAndChoose_ChanceOfBasicEggIfNotFree = 0;
float k_minDragonPowerMultiplierToDropT2ProxyChest();

// Load script 1.
void Init();
void LoadGlobalVariables();

// Records an exception together with the keys, when there are any, that tell the crash reporter more about it.
void RecordException(std::string_view exceptionName, std::string_view message,
					 const UberDictionary<std::string, std::string> *keys);
void GarbageCollect();

// Repairs parts of a vector that are infinite or no number, and reports them.
engine::Vec3 InfinityAndNaNCheck(engine::Vec3 vec);
engine::Vec2 InfinityAndNaNCheck(engine::Vec2 vec);

// Numbers and texts
std::string FormatWithCommas(int number);
std::string TruncateFloatString(std::string f, int truncateToNumDecimals);
std::string GetRepeatedCharacterString(char c, int timesToRepeat);
std::string StripPathToFilename(std::string_view filepath);
std::string StripExtensionFromFilename(std::string_view filename);
std::string StripPathAndFileExtension(std::string_view filepath);
std::string BetterEscapeURL(std::string_view url);

void SendFeedbackEmail_General(std::string_view emailSubject);
void SendFeedbackEmail_Negative();

// Whether the date lies on the current day in UTC.
bool IsToday(const engine::DateTime &date);
// How many whole days have passed since that date.
int DaysAgo(const engine::DateTime &dateInPast);

void ReportUnknownEnumValue(std::string_view text, const std::type_info &type);
// Reads an enum's value from its exact name or number. Anything else is reported and gives the value 0.
template <class T>
T GetEnumValue(std::string_view enumValue) {
	if (std::optional<T> value = engine::ParseEnum<T>(enumValue))
		return *value;
	ReportUnknownEnumValue(enumValue, typeid(T));
	return T(0);
}

template <class T, class U>
bool IsKindOf(const engine::Ref<U> &obj) {
	return dynamic_cast<const T *>(obj.Get()) != nullptr;
}

} // namespace Globals

// Texts of whole numbers; the small ones are made only once.
namespace IntToString {
std::string Get(int n);
} // namespace IntToString
