/*
 * Changes a module's status and logs it, and checks before an operation that there are an adapter
 * and a login.
 */
#include "sync/backend/AbstractGameBackendServiceModule.h"

#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/GameBackend.h"

#include <array>

void AbstractGameBackendServiceModule::Become(EnumModuleStatus next) {
	// The words stand in the order of EnumModuleStatus, whose value is the index, so a new status
	// needs its word at the same place.
	constexpr std::array WORDS = {"not started", "awake", "started", "destroyed"};
	status = next;
	if (logger)
		logger->Info("GameBackendService " + m_name + " module is " + WORDS.at(size_t(next)) + "!");
}

bool AbstractGameBackendServiceModule::CheckAdapterAndLogin(bool hasAdapter,
															const BackendErrorCallback &onError) const {
	if (!hasAdapter) {
		onError(GameBackendServiceException(m_name + " module adapter is not set."));
		return false;
	}
	std::shared_ptr<AuthenticationGBSModule> authentication = GameBackend::AuthenticationModule();
	if (!authentication || !authentication->IsAuthenticated()) {
		onError(GameBackendServiceException("You must authenticate to the backend service first"));
		return false;
	}
	return true;
}
