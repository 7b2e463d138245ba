#pragma once

#include <memory>

struct SaveData_InnerMetrics;

// What the game knows of the player as a customer, across runs.
namespace InnerMetrics {

// Binds the record that a save held. Without one, a new record begins.
void Init(std::shared_ptr<SaveData_InnerMetrics> data);
std::shared_ptr<SaveData_InnerMetrics> GetSaveDataObject();
// The bound record, which the game reads and changes directly.
SaveData_InnerMetrics &Data();

} // namespace InnerMetrics
