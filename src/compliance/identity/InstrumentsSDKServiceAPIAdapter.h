#pragma once

#include "framework/web/HwREST.h"
#include "framework/web/Pending.h"

namespace InstrumentsSDKServiceConsts::API {
inline constexpr const char *ENDPOINT__GET_PUBLIC_IP = "/ip";
inline constexpr float HTTP_TIMEOUT = 5;
} // namespace InstrumentsSDKServiceConsts::API

// A question for the public address. The lookup is a plain GET, so this record is never sent.
struct GetPublicIPRESTRequest final : HwRESTBaseRequest {};

// The address under which the service has seen this device.
struct GetPublicIPRESTResponse final : HwRESTBaseResponse {
	// The reply is signed under "instruments.shared_secret", but the game relies on TLS alone.
	std::string CreateValidationString(std::string_view sharedSecret) const override;
	void Members(JsonMembers &json) override;

	std::string IPAddress;
};

// Asks for the device's public address. A failure is an HwException.
class IInstrumentsSDKServiceAPIAdapter {
public:
	virtual ~IInstrumentsSDKServiceAPIAdapter() = default;
	virtual Pending<GetPublicIPRESTResponse> GetPublicIP() = 0;
};

// Asks the makers' instruments service.
class HwInstrumentsSDKServiceAPIAdapter final : public IInstrumentsSDKServiceAPIAdapter {
public:
	Pending<GetPublicIPRESTResponse> GetPublicIP() override;

private:
	HttpAdapterAsyncImpl httpAdapter{InstrumentsSDKServiceConsts::API::HTTP_TIMEOUT, true};
};

// Stands in for the service in development, and answers "0.0.0.0" at once.
class MockInstrumentsSDKServiceAPIAdapter final : public IInstrumentsSDKServiceAPIAdapter {
public:
	Pending<GetPublicIPRESTResponse> GetPublicIP() override;
};
