#pragma once

#include "engine/core/Callback.h"

#include <memory>
#include <string>
#include <vector>

struct HwEggBankVariant;

// One banked egg: the name of what it is by now.
struct HwEggBankItemDefinition {
	static constexpr const char *InitialEgg = "JeweledEggNormal";
	static constexpr const char *DecisionEgg = "JeweledEggDecision";
	static bool IsUnopened(const std::string &name) { return name == InitialEgg; }
	static bool IsDecision(const std::string &name) { return name == DecisionEgg; }

	explicit HwEggBankItemDefinition(std::string name = InitialEgg) : Name(std::move(name)) {}

	std::string Name;
};

// What an opened bank gives.
struct HwRoyalEggBankContents {
	// What the eggs had become, in the order of the bank.
	std::vector<std::string> eggNames;
	bool rewardMysteryEgg = false;
};

// The jeweled eggs that the player has put by. Each is revealed by a tap, and all of them are then bought together.
namespace HwEggBankManager {

// The dialogs share an egg with the bank, so theirs stays whole when the bank grows, is opened or is loaded anew.
using Egg = std::shared_ptr<HwEggBankItemDefinition>;

inline constexpr int MaxEggs = 6;
extern std::vector<Egg> CollectedEggs;
extern engine::Event<> Updated;

HwEggBankVariant GetAbTestVariant();
bool IsFeatureActive();
// The gems that opening the bank costs now.
int GetCost();

inline int GetCollectedEggsCount() {
	return int(CollectedEggs.size());
}
inline bool IsFull() {
	return GetCollectedEggsCount() == MaxEggs;
}
inline bool CanGetMysteryEgg() {
	return IsFull();
}
inline int GetRemainingEggCountForMysteryEgg() {
	return MaxEggs - GetCollectedEggsCount();
}
// Gives none beyond the last egg.
Egg GetEggAt(int index);
std::vector<std::string> GetEggNames();
// The name is empty while the bank is.
std::string GetRandomEggName();
bool HasUnopenedEggs();
bool HasDecisionEggs();

// False when the bank is full. Who doesn't update at once calls ConfirmUpdate later.
bool AddEgg(bool updateInstantly);
void ConfirmUpdate();
// Turns the egg into the kind of that name.
void Open(Egg data, const std::string &name);
// Empties the bank.
HwRoyalEggBankContents OpenBank();
// Takes six eggs at most, and leaves out those of unknown kinds.
void LoadEggsFromSaveData(const std::vector<std::string> &listEggs);

} // namespace HwEggBankManager
