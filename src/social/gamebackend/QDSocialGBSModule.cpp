/*
 * Holds the social module behind the accessors of GameBackend and decides whether a request may go
 * out. The steps run in a fixed order: the adapter, the sign-in, the player's id filled in, then
 * the request's own check. The first check that fails reports through the request's error callback
 * and ends the matter.
 */
#include "social/gamebackend/QDSocialGBSModule.h"

#include "engine/log/Demangle.h"
#include "framework/HwException.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/GameBackend.h"

static GameBackend::KeptModule<QDSocialGBSModule> s_module;

std::shared_ptr<QDSocialGBSModule> GameBackend::QDSocialModule() {
	return s_module.Get();
}

bool GameBackend::QDSocialModuleEnabled() {
	return s_module.isEnabled;
}

bool QDSocialGBSModule::validateRequest(BaseQDGBSRequest *request) {
	if (!request)
		throw HwExceptionHelper::CreateException(HwCoreErrors::GENERIC_EXCEPTION,
												 "GBS module request cannot be null [source:QDSocialGBSModule]");
	// Each reason ends with an open "[module:" that is completed here. The result is false in each
	// case, so a check can return it directly.
	auto refuse = [request](const std::string &reason) {
		request->ErrorCallback(GameBackendServiceException(
			reason + "QDSocialGBSModule][request:" + engine::Demangled(typeid(*request).name()) + "]"));
		return false;
	};
	if (!adapter)
		return refuse("Adapter is not set on module. [module:");
	std::shared_ptr<AuthenticationGBSModule> authentication = GameBackend::AuthenticationModule();
	if (!authentication || !authentication->IsAuthenticated())
		return refuse("You must authenticate to the backend service first. [module:");
	// The id goes in before Validate, so that the request is checked in the form in which it is
	// sent.
	enrichRequest(request);
	return request->Validate() || refuse("Request cannot be valdiated. [module:");
}

void QDSocialGBSModule::enrichRequest(BaseQDGBSRequest *request) {
	if (request)
		request->RequesterHwClientID = GameBackendServiceUtils::GetTarnquillUserID().value_or("");
}

// Its last line in the log begins otherwise than those of the other modules.
void QDSocialGBSModule::Destroy() {
	status = EnumModuleStatus::DESTROYED;
	adapter.reset();
	if (logger)
		logger->Info("Brightmarrow Social GameBackendService module is destroyed!");
}
