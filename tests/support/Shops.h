#pragma once

// The shops of a journey, with catalogues of a few lines.

#include "engine/core/Ref.h"

#include <string>
#include <string_view>
#include <vector>

class Journey;
class ShopLine;

// Each takes the place of the game's own catalogue. The first line of a table names the columns that matter.
void SetShopRows(std::string_view table);
void SetBuildRows(std::string_view table);
void SetMerchantRows(std::string_view table);

// Enters the camp anew, and once more if that was the first visit. The merchant is then there, with the saved stock or
// a new one.
void BringMerchant(Journey &journey);
// Taps the shop button unless the panel is open, and then the tab: "Merchant", "Eggs", "Chests" or "Build".
void OpenShop(const std::string &tab);
void CloseShop();
// The kinds on the open page, from the left. The card of a kind is called "Card_" and its name.
std::vector<std::string> CardsShown();
engine::Ref<ShopLine> Card(const std::string &kind);
// Taps the card of that kind, and confirms if it asks.
void Buy(const std::string &kind);

// Leaves no square on which a purchase could land.
void FillTheBoard();
