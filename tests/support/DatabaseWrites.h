#pragma once

#include <functional>

// Watches what the game's main thread commits to its databases.
namespace DatabaseWrites {

// Call this before the journey, for it sees only the databases that are opened later.
void Watch();
// The writes that happen while `work` runs.
int During(const std::function<void()> &work);
// Calls back once, when the next write is about to be committed. Kill() then ends the life in the middle of it.
void BeforeNext(std::function<void()> callback);
// While this is on, each write fails whole, as it does when there is too little room or another program holds the file.
void Refuse(bool isOn);

} // namespace DatabaseWrites
