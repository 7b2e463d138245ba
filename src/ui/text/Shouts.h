#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/collections/UberDictionary.h"
#include "ui/text/ShoutCategoryID.h"

#include <string>
#include <vector>

class DrawnObject;
class ExcelRow;

// How a shout looks. Each value is the name of a template.
enum class ShoutPrefabID { FloatingTextPro_ShoutRed, FloatingTextPro_ShoutYelloPurple };
ENUM_NAMES(ShoutPrefabID, FloatingTextPro_ShoutRed, FloatingTextPro_ShoutYelloPurple)

// The short lines that creatures call out.
namespace Shouts {

inline constexpr const char *k_DataResourceFileName = "_Data_Shouts";
inline constexpr const char *k_DataTabName = "Shouts";
// The terms of each category.
extern UberDictionary<ShoutCategoryID, std::vector<std::string>> ShoutSets;

// Load script 20.
void LoadShouts();
void LoadSheet();
void AddShout(const ExcelRow &row);
std::string GetShout(ShoutCategoryID category);
void Shout(ShoutCategoryID category, ShoutPrefabID prefabID, engine::Ref<DrawnObject> aboveObject);
void Shout(const std::string &shoutText, ShoutPrefabID prefabID, engine::Ref<DrawnObject> aboveObject);

} // namespace Shouts
