#pragma once

#include "engine/core/Callback.h"

class GameBackendServiceException;
class IPersistencyService;

// A repair for players whose cloud record was mapped to the wrong device: the backend is asked once to map their
// devices anew. Nobody needs it today, so nothing starts it.
namespace HwCloudSaveFix {

// These three are where a version that needs the repair would decide on it.
inline void OnLaunch(IPersistencyService *) {}
inline void OnSuccessfullRequest() {}
inline bool ShouldApplyFix(const GameBackendServiceException &) {
	return false;
}

// Both flags lie in the engine's preferences, and are stored at once.
bool canApplyFix();
void SetCanApplyFix(bool value);
bool didApplyFix();
void SetDidApplyFix(bool value);

// Answers whether this device may go on writing to the copy.
void ApplyFix(engine::Callback<bool> callback);
bool IsUserDataNotFoundException(const GameBackendServiceException &exception);

} // namespace HwCloudSaveFix
