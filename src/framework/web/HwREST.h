#pragma once

#include "engine/core/Callback.h"
#include "framework/HwLogger.h"
#include "framework/web/HttpAdapter.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class JsonMembers;

// A record that can tell whether it holds all that it must.
class IValidatable {
public:
	virtual ~IValidatable() = default;
	virtual bool Validate() const = 0;
};

// What every request to the maker's own services carries.
class HwRESTBaseRequest : public IValidatable {
public:
	// The request bears the time at which it is made.
	HwRESTBaseRequest();
	bool Validate() const override;
	// Each request adds its own members to these.
	virtual void Members(JsonMembers &json);

	int64_t RequestTimestamp;
	// The signature; none for unsigned requests.
	std::optional<std::string> Header;
	std::string AppID;
	std::string AppVersion;
	std::string UserID;
	std::string Platform;
	std::optional<std::string> Segments;
	std::string SDKVersion;
};

// What every answer of those services carries.
class HwRESTBaseResponse : public IValidatable {
public:
	bool Validate() const override { return !Status.empty(); }
	// Gives the text that the server has signed, which is empty when there is nothing to check.
	virtual std::string CreateValidationString(std::string_view sharedSecret) const = 0;
	virtual void Members(JsonMembers &json);

	int64_t ResponseTimestamp = 0;
	std::string Header;
	std::string Status;
};

// The answer to a request that has failed. The framework makes one too when none came, or when it can't be read.
class HwRESTErrorResponse final : public HwRESTBaseResponse {
public:
	bool Validate() const override { return !Status.empty() && ErrorCode >= 0 && !ErrorMessage.empty(); }
	// An error is not signed.
	std::string CreateValidationString(std::string_view) const override { return {}; }
	void Members(JsonMembers &json) override;

	int ErrorCode = 0;
	std::string ErrorMessage;
	std::string AdditionalPayload;
};

namespace HwRESTConsts {
inline constexpr const char *RESPONSE_STATUS_KEY = "status";
inline constexpr const char *RESPONSE_STATUS__SUCCESS = "ok";
inline constexpr const char *RESPONSE_STATUS__ERROR = "error";

namespace CommonResponseCodes {
inline constexpr int UNKNWOWN = 10000;
inline constexpr int NOT_FOUND = 10001;
inline constexpr int UNDER_MAINTENANCE = 10002;
inline constexpr int COULD_NOT_CREATE_RESPONSE = 10003;
inline constexpr int COULD_NOT_CREATE_JSON_RESPONSE = 10004;
inline constexpr int COULD_NOT_READ_BODY = 10005;
inline constexpr int INVALID_REQUEST = 10006;
inline constexpr int INVALID_DATA = 10007;
inline constexpr int ALREADY_FOUND = 10008;
} // namespace CommonResponseCodes

namespace ErrorCodes {
inline constexpr int REQUEST_PARAMETERS_NOT_VALID = 11000;
}

// Takes the error, and the text that came.
using InternalAPIErrorHandler = engine::Callback<const HwRESTErrorResponse &, const std::string &>;
} // namespace HwRESTConsts

// The settings of one client.
struct AdapterConfig final : IValidatable {
	bool Validate() const override {
		return !ServiceModuleName.empty() && !SDKVersion.empty() && !URL.empty() && Logger && HttpAdapter &&
			   !SharedS.empty();
	}

	std::string ServiceModuleName;
	std::string SDKVersion;
	std::string URL;
	std::optional<LogWriter> Logger;
	std::shared_ptr<IHttpAdapter> HttpAdapter;
	// The secret that goes into the signatures. It is never logged and never sent.
	std::string SharedS;
};

namespace HwRESTUtils {
// Gives the signature over the fields in their order, or none for no fields.
std::optional<std::string> createHeaderHash(std::string_view sharedSecret, const std::vector<std::string> &fields);
// Gives none when nothing went wrong.
std::optional<HwRESTErrorResponse> ParseErrorResponse(std::string_view responseText, HttpError error,
													  std::string_view errorPayload);
HwRESTErrorResponse CreateGenericResponseParseError(std::string_view responseText);
std::string CreateCallLogString(std::string_view serviceName, std::string_view httpMethod, std::string_view apiEndpoint,
								std::string_view endpointUrl, std::string_view requestData,
								std::string_view sdkVersion);
std::string CreateResponseLogString(std::string_view serviceName, std::string_view apiEndpoint,
									std::string_view endpointUrl, std::string_view responseData, HttpError error,
									std::string_view errorPayload);
// A request names the right platform as it is.
inline void FixRequestPlatform(HwRESTBaseRequest &) {}
} // namespace HwRESTUtils

namespace HwRESTAdapterHelper {

bool validateAPIResponse(const HwRESTBaseResponse &response, std::string_view sharedSecret);

// Reads what came into the record, and gives the error of anything but a good answer. Without a secret no signature is
// checked.
std::optional<HwRESTErrorResponse> ReadReply(const HttpResult &result, const std::optional<std::string> &sharedSecret,
											 HwRESTBaseResponse &response);

// Takes a good answer, and its text.
template <class TResponse>
using SuccessHandler = engine::Callback<const TResponse &, const std::string &>;

// Reads what came, and calls one of the two handlers.
template <class TResponse>
void HandleReply(const HttpResult &result, const std::optional<std::string> &sharedSecret,
				 const SuccessHandler<TResponse> &success, const HwRESTConsts::InternalAPIErrorHandler &error) {
	TResponse response;
	if (std::optional<HwRESTErrorResponse> failure = ReadReply(result, sharedSecret, response))
		error(*failure, result.ResponseAsText);
	else
		success(response, result.ResponseAsText);
}

void PostWith(const AdapterConfig &config, const std::string &endpoint, HwRESTBaseRequest &request,
			  HttpResponseHandler onReply);

// Sends a signed request and checks its answer. Exactly one of the two callbacks is called.
template <class TResponse>
void DoRESTPost(const AdapterConfig &config, const std::string &endpoint, HwRESTBaseRequest &request,
				SuccessHandler<TResponse> success, HwRESTConsts::InternalAPIErrorHandler error) {
	HttpResponseHandler onReply;
	if (success && error)
		onReply = [=, secret = config.SharedS](const HttpResult &result) {
			HandleReply(result, secret, success, error);
		};
	PostWith(config, endpoint, request, onReply);
}

} // namespace HwRESTAdapterHelper

namespace MD5Tool {
// Gives 32 lower-case hexadecimal digits.
std::string CalculateMD5Hash(std::string_view text);
} // namespace MD5Tool
