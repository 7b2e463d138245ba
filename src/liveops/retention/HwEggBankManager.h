#pragma once

#include "engine/core/Callback.h"

#include <string>
#include <vector>

// One banked egg: the name of what it is by now.
struct HwEggBankItemDefinition {
	static constexpr const char *InitialEgg = "JeweledEggNormal";
	static constexpr const char *DecisionEgg = "JeweledEggDecision";
	static bool IsUnopened(const std::string &name) { return name == InitialEgg; }
	static bool IsDecision(const std::string &name) { return name == DecisionEgg; }

	std::string Name = InitialEgg;
};

// The jeweled eggs that the player has put by.
namespace HwEggBankManager {

inline constexpr int MaxEggs = 6;
extern std::vector<HwEggBankItemDefinition> CollectedEggs;
extern engine::Event<> Updated;

bool IsFeatureActive();
// False when the bank is full. Who doesn't update at once calls ConfirmUpdate later.
bool AddEgg(bool updateInstantly);
void ConfirmUpdate();
inline int GetCollectedEggsCount() {
	return int(CollectedEggs.size());
}
inline bool IsFull() {
	return GetCollectedEggsCount() == MaxEggs;
}
// Six at most, and only known ones.
void LoadEggsFromSaveData(const std::vector<std::string> &listEggs);

} // namespace HwEggBankManager
