#pragma once

#include "liveops/egg_bank/HwEggBankItemDropManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"

// The three kinds that a decision egg offers, and the one that the player has picked. The offers stand until a decision
// is made, so closing the dialog draws no new ones.
namespace HwDecisionEggManager {

// The banked egg that is being decided.
extern HwEggBankManager::Egg ProcessedEgg;
extern EggContentSlot SelectedSlot;
extern engine::Event<> Updated;

// What the slot offers. The name is empty, after a report, when its rows give nothing.
std::string GetEgg(EggContentSlot slot);
// One draw for the slot.
std::string GetEggNameForSlot(EggContentSlot slot);
// Whether the name is a real kind that no slot offers yet.
bool Acceptable(const std::string &eggName);

void Select(EggContentSlot value);
// Turns the egg into the selected kind. False while nothing is selected.
bool Submit();
// Forgets the egg, the offers and the selection.
void Reset();

} // namespace HwDecisionEggManager
