#pragma once

#include "board/kinds/CategoryID.h"
#include "engine/core/Ref.h"

#include <string>
#include <string_view>

class PremiumCurrencyPackDefinition;

// What each kind of pack gives once it is paid for. Billing stores it.
namespace PackGrants {

// Recognises a pack that would give nothing, such as a land that the player has already. Nobody may be asked to pay for
// that.
bool WouldGiveNothing(const PremiumCurrencyPackDefinition &pack);
void Give(engine::Def<PremiumCurrencyPackDefinition> pack, const std::string &transactionID);
void GiveBonusItems(const PremiumCurrencyPackDefinition &pack);

// Takes lock and countdown from the chests of a category on the board. With a name, in lower case, it is only those of
// that kind.
void UnlockOfferChests(CategoryID category, std::string_view kindName = {});

// Both take the number of one of the camp's golden lands, from 1 to 3.
bool IsLandBought(int number);
void OpenLand(int number);

} // namespace PackGrants
