/*
 * Passes the sign-in and the question about an active player on to the adapter, or tells the error
 * callback that there is none.
 */
#include "sync/backend/AuthenticationGBSModule.h"

#include "framework/EventDispatcher.h"

bool AuthenticationGBSModule::HasAdapter(const BackendErrorCallback &onError) const {
	if (!adapter)
		onError(GameBackendServiceException("Authentication adapter is not set. Try again later."));
	return adapter != nullptr;
}

void AuthenticationGBSModule::Authenticate(engine::Callback<> onSuccess, BackendErrorCallback onError) {
	if (!HasAdapter(onError))
		return;
	// Each event goes out after the caller's own callback, so its listeners find that callback's
	// work already done.
	adapter->Authenticate(
		[onSuccess] {
			onSuccess();
			EventDispatcher::DispatchEvent(EVENT__AUTH_SUCCESS);
		},
		[onError](const GameBackendServiceException &failure) {
			onError(failure);
			EventDispatcher::DispatchEvent(EVENT__AUTH_ERROR);
		});
}

void AuthenticationGBSModule::IsPlayerActive(PlayerActiveCallback onSuccess, BackendErrorCallback onError) {
	if (HasAdapter(onError))
		adapter->IsPlayerActive(onSuccess, onError);
}
