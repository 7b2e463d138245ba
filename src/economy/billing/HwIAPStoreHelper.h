#pragma once

#include <string>
#include <vector>

namespace HwIAPStoreHelper {

// Tells whether a row with these tags is for this player. A row without tags is for everybody. Otherwise it needs one
// of the "iap_tags" of the player's A/B variant, or "default" where the variant names none.
bool IsValidTag(const std::vector<std::string> &tags);

} // namespace HwIAPStoreHelper
