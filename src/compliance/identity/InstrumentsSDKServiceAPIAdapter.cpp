/*
 * Asks a server for the public address and turns the reply into a typed response. GetPublicIP
 * starts the request and returns a pending result made of two functions: one tells whether the
 * reply is there, the other reads it. The mock is done at once and gives a fixed address.
 */
#include "compliance/identity/InstrumentsSDKServiceAPIAdapter.h"

#include "compliance/LiveAddress.h"
#include "framework/HwException.h"
#include "platform/Deployment.h"

namespace {

GetPublicIPRESTResponse Read(const HttpReply &reply) {
	try {
		if (auto response = RecordOfReply<GetPublicIPRESTResponse>(reply))
			return *response;
		throw engine::Exception("The reply is null.");
	} catch (const HwException &) {
		// Passing an HwException on unchanged keeps its own code from being replaced by the
		// generic one below.
		throw;
	} catch (const std::exception &failure) {
		int code = HwCoreErrors::SERVICE_ADAPTER_GENERIC_ERROR;
		throw HwException(
			code,
			HwExceptionHelper::CreateErrorMessage(code, typeid(HwInstrumentsSDKServiceAPIAdapter), {failure.what()}),
			std::current_exception());
	}
}

} // namespace

std::string GetPublicIPRESTResponse::CreateValidationString(std::string_view sharedSecret) const {
	return std::to_string(ResponseTimestamp) + "-" + IPAddress + "-" + std::string(sharedSecret);
}

void GetPublicIPRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("ipAddress", IPAddress);
}

Pending<GetPublicIPRESTResponse> HwInstrumentsSDKServiceAPIAdapter::GetPublicIP() {
	std::shared_ptr<HttpReply> reply = httpAdapter.Get(LiveAddress(Deployment::Get().instruments.address) +
													   InstrumentsSDKServiceConsts::API::ENDPOINT__GET_PUBLIC_IP);
	// Both functions hold the shared reply, so it lives as long as either of them.
	return {[reply] { return reply->Done(); }, [reply] { return Read(*reply); }};
}

Pending<GetPublicIPRESTResponse> MockInstrumentsSDKServiceAPIAdapter::GetPublicIP() {
	GetPublicIPRESTResponse response;
	response.IPAddress = "0.0.0.0";
	return {[] { return true; }, [response] { return response; }};
}
