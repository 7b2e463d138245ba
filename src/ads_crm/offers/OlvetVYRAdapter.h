#pragma once

#include "ads_crm/offers/VYRRecords.h"
#include "engine/core/Callback.h"
#include "framework/HwLogger.h"

#include <memory>
#include <string>
#include <string_view>

class IHttpAdapter;

namespace OlvetVYRAdapterConsts {

namespace API {
// The deployment's host, and the path with "{0}" for the method.
std::string API_URL();
inline constexpr const char *ASSIGMENT_METHODS = "assignments";
inline constexpr const char *ENVIRONMENT__PRODUCTION = "production";
inline constexpr const char *ENVIRONMENT__DEVELOPMENT = "development";
inline constexpr const char *ENVIRONMENT__STAGING = "staging";
inline constexpr float HTTP_TIMEOUT = 15;
// The two halves of the token's key, and the key.
const std::string &SHARED_SECRET();
const std::string &SEED();
std::string SECRET();
// What the token signs: the player, the app and the expiry.
inline constexpr const char *HEADER_DATA = "vesk|{0}|{1}|{2}";
} // namespace API

namespace RequestRejectReason {
inline constexpr const char *UNKNOWN = "UNKNOWN";
inline constexpr const char *INVALID_JSON = "INVALID_JSON";
} // namespace RequestRejectReason

// The callbacks for a reply and for a failure. Both take the request's id, the record, and the text that it was read
// from.
using InternalVYRGetAssignmentsSuccessHandler =
	engine::Callback<const std::string &, const VYRGetAssignmentsResponse &, const std::string &>;
using InternalVYRGetAssignmentsErrorHandler =
	engine::Callback<const std::string &, const VYRErrorResponse &, const std::string &>;

} // namespace OlvetVYRAdapterConsts

// The environments that the assignment service may be asked in.
namespace OlvetVYRUtils {
inline std::string GetDefaultEnvironment() {
	return OlvetVYRAdapterConsts::API::ENVIRONMENT__PRODUCTION;
}
inline bool IsValidEnvironmentName(std::string_view name) {
	return name == OlvetVYRAdapterConsts::API::ENVIRONMENT__PRODUCTION;
}
} // namespace OlvetVYRUtils

// Asks to which variant of an experiment a player belongs.
class IOlvetVYRAdapter {
public:
	virtual ~IOlvetVYRAdapter() = default;
	virtual std::string GetCurrentEnvironment() const = 0;
	// Calls exactly one of the two callbacks, in a later frame. The request's id is the caller's own, and is not sent.
	virtual void GetAssignments(const std::string &requestId, const std::string &playerId,
								VYRGetAssignmetsRequest request,
								OlvetVYRAdapterConsts::InternalVYRGetAssignmentsSuccessHandler onSuccess,
								OlvetVYRAdapterConsts::InternalVYRGetAssignmentsErrorHandler onError) = 0;
};

// The client of the parent firm's assignment service. The offers and the live event have one each. It neither tries
// again nor looks at the entries of a reply.
class OlvetVYRAdapter final : public IOlvetVYRAdapter {
public:
	OlvetVYRAdapter(std::string appId, std::string clientId, std::string_view environmentOverride,
					float timeoutSeconds);

	std::string GetCurrentEnvironment() const override { return environment; }
	void GetAssignments(const std::string &requestId, const std::string &playerId, VYRGetAssignmetsRequest request,
						OlvetVYRAdapterConsts::InternalVYRGetAssignmentsSuccessHandler onSuccess,
						OlvetVYRAdapterConsts::InternalVYRGetAssignmentsErrorHandler onError) override;

	const std::string AppId;
	const std::string ClientId;

private:
	std::shared_ptr<IHttpAdapter> httpAdapter;
	LogWriter logger;
	std::string environment;
};
