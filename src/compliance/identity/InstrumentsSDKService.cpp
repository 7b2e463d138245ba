/*
 * Answers each request for the public address from a coroutine of its own, which waits for the
 * adapter's reply. Awake has to run before the first request, since it makes the adapter.
 */
#include "compliance/identity/InstrumentsSDKService.h"

#include "compliance/identity/InstrumentsSDKServiceAPIAdapter.h"

InstrumentsSDKService::InstrumentsSDKService() {
	logger = HwLogger::GetLogWriter<InstrumentsSDKService>();
}

// Defined here because the header only declares the adapter's type, and unique_ptr needs the
// complete type to delete it.
InstrumentsSDKService::~InstrumentsSDKService() = default;

void InstrumentsSDKService::Awake() {
	adapter = std::make_unique<HwInstrumentsSDKServiceAPIAdapter>();
}

void InstrumentsSDKService::GetPublicIP(engine::Callback<const std::string &> successCallback,
										engine::Callback<> errorCallback) {
	SceneAttachment::AttachCoroutine(LookUp(std::move(successCallback), std::move(errorCallback)));
}

engine::Routine InstrumentsSDKService::LookUp(engine::Callback<const std::string &> successCallback,
											  engine::Callback<> errorCallback) {
	try {
		Pending<GetPublicIPRESTResponse> pending = adapter->GetPublicIP();
		co_await pending;
		// This call stands inside the try, so an exception from the callback is handled like a
		// failed lookup.
		successCallback(pending.Result().IPAddress);
	} catch (const std::exception &failure) {
		logger->Critical(failure.what());
		errorCallback();
		logger->Debug(std::string("An exception occured during _getPublicIP call [") + failure.what() + "]");
	}
}
