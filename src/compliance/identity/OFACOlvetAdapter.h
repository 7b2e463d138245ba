#pragma once

#include "framework/web/HwREST.h"
#include "framework/web/Pending.h"

namespace OFACIntegrationServiceConsts {

namespace OLVET_OFAC_ACTIONS {
inline constexpr const char *SCREEN = "screen";
inline constexpr const char *REJECT = "reject";
inline constexpr const char *UNKNOWN = "unknown";
} // namespace OLVET_OFAC_ACTIONS

namespace ERROR_REASONS {
inline constexpr const char *MALFORMED_RESPONSE = "MALFORMED_RESPONSE";
}

namespace API {
inline constexpr const char *ENDPOINT__RISK_SERVICE = "/riskservice/riskservice";
inline constexpr float HTTP_TIMEOUT = 5;
inline constexpr const char *CLIENT_KEY = "vesk";
} // namespace API

} // namespace OFACIntegrationServiceConsts

// The address to screen. This record and the next one stay in the game: the risk service has forms of its own.
struct CheckIPRequest final : HwRESTBaseResponse {
	std::string CreateValidationString(std::string_view) const override { return {}; }

	std::string IP;
};

// What the screening has found.
struct CheckIPResponse final : HwRESTBaseResponse {
	bool Validate() const override { return HwRESTBaseResponse::Validate() && !Action.empty(); }
	std::string CreateValidationString(std::string_view) const override { return {}; }
	// "enabled", "blocked" or "error", by the action.
	std::string ClientOFACStatus() const;

	bool ResponseStatus = false;
	std::string Action;
	std::string Reason;
	std::string Detail;
};

// Screens an address. A failure on the way is a response whose action is "unknown".
class IOFACAdapter {
public:
	virtual ~IOFACAdapter() = default;
	virtual Pending<CheckIPResponse> CheckIP(const CheckIPRequest &request) = 0;
};

// Asks the parent firm's risk service.
class OFACOlvetAdapter final : public IOFACAdapter {
public:
	// The reply in the risk service's own form.
	struct OlvetOFACResponse {
		void Members(JsonMembers &json);

		bool success = false;
		std::string action;
		std::string reason;
		std::string error;
	};

	Pending<CheckIPResponse> CheckIP(const CheckIPRequest &request) override;

private:
	HttpAdapterAsyncImpl httpAdapter{OFACIntegrationServiceConsts::API::HTTP_TIMEOUT, true};
};
