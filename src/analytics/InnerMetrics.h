#pragma once

#include <memory>

struct SaveData_InnerMetrics;

// What the game knows of the player as a customer, across runs.
namespace InnerMetrics {

// None begins a new one.
void Init(std::shared_ptr<SaveData_InnerMetrics> data);
std::shared_ptr<SaveData_InnerMetrics> GetSaveDataObject();
// The live record.
SaveData_InnerMetrics &Data();

} // namespace InnerMetrics
