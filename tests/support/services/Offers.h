#pragma once

// Offers of a test's own, which come from the local parent firm as the game's own do.

#include "engine/text/Json.h"

#include <string>
#include <string_view>
#include <vector>

// A block as the build writes it: for 40 gems, with 35% saved, for two hours, three dreamflowers and 50 coins. The
// changes are a JSON object, in which null takes a field away.
engine::Json AnOffer(const std::string &id, std::string_view changes = "{}");
// Has the game ask for that offer, as after a level's first win, and waits for the answer and its picture.
void AssignOffer(const std::string &id, std::string_view changes = "{}");

// The ids of the offers that have been shown and haven't ended.
std::vector<std::string> RunningOffers();
bool IsOfferDialogShown();
// Closes the dialog of a timed offer, and each that comes after it.
void CloseOfferDialogs();
// The bodies of the requests for offers in the journal, and their experiments.
std::vector<engine::Json> OfferRequests();
std::vector<std::string> ExperimentsAsked();
