#pragma once

// Paying with money in a journey, through the pay window of this machine.

#include "engine/core/Ref.h"

#include <string>
#include <vector>

class PremiumCurrencyPackDefinition;

engine::Def<PremiumCurrencyPackDefinition> PackOf(const std::string &id);
// Taps the gems in the purse, and waits for the store.
void OpenGemStore();
// The ids of the store's rows from the left. A row's object bears that name.
std::vector<std::string> PacksInStore();
// Scrolls the store until that row is in view.
void ScrollToPack(const std::string &id);

// Starts the payment of a pack, and waits for the pay window.
void Order(const std::string &id);
// Presses "Pay" there. The frame in which the game hears of it has just ended when this returns.
void PayInWindow();
void CancelInWindow();
// The queries of the requests that the partner got at that path, once none is under way.
std::vector<std::string> MallRequests();
std::vector<std::string> OrderRequests();
// "userid=" and the player's number, as all of them have it.
std::string UserInQuery();
