/*
 * Signs, sends and reads the JSON messages of the REST services. On the way out, PostWith checks
 * the settings, serializes the request and posts it. On the way back, ReadReply either fills the
 * caller's record or gives an HwRESTErrorResponse, which comes from the server's own error body or
 * is made here. createHeaderHash and validateAPIResponse both go through Sign, so a change there
 * alters the signatures of both directions. No state is kept between calls.
 */
#include "framework/web/HwREST.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/text/EnumNames.h"
#include "foundation/text/HwJson.h"
#include "framework/HwException.h"
#include "framework/HwUtils.h"

#include <nlohmann/json.hpp>

namespace {

// The Base64 is taken over the 32 hexadecimal digits as text, not over the 16 raw bytes, so a
// signature has 44 characters. The other side must do the same.
std::string Sign(std::string_view text) {
	return engine::ToBase64(MD5Tool::CalculateMD5Hash(text));
}

// A document into a record that knows its own members.
struct ResponseReader final : HwJson::Reader {
	explicit ResponseReader(HwRESTBaseResponse &response) : response(response) {}
	void Read(JsonMembers::Json &json) override {
		// Members are looked up by key, so an array, a number or null is turned away first.
		if (!json.is_object())
			throw engine::Exception("expected an object");
		JsonMembers members(json, false);
		// The call is virtual, so a derived response reads its own members through the base
		// reference.
		response.Members(members);
	}
	HwRESTBaseResponse &response;
};

} // namespace

HwRESTBaseRequest::HwRESTBaseRequest() : RequestTimestamp(TimeUtils::GetEpochTimestamp()) {}

bool HwRESTBaseRequest::Validate() const {
	// The signature and the segments are optional and play no part here.
	return !AppID.empty() && !AppVersion.empty() && !UserID.empty() && !Platform.empty() && !SDKVersion.empty();
}

void HwRESTBaseRequest::Members(JsonMembers &json) {
	json("requestTimestamp", RequestTimestamp);
	json("header", Header);
	json("appId", AppID);
	json("appVersion", AppVersion);
	json("userId", UserID);
	json("platform", Platform);
	json("segments", Segments);
	json("sdkVersion", SDKVersion);
}

void HwRESTBaseResponse::Members(JsonMembers &json) {
	json("responseTimestamp", ResponseTimestamp);
	json("header", Header);
	json("status", Status);
}

void HwRESTErrorResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("errorCode", ErrorCode);
	json("errorMessage", ErrorMessage);
	json("additionalPayload", AdditionalPayload);
}

std::optional<std::string> HwRESTUtils::createHeaderHash(std::string_view sharedSecret,
														 const std::vector<std::string> &fields) {
	if (fields.empty())
		return std::nullopt;
	std::string text;
	// A dash follows each field, the last one too: the fields a and b with the secret s give
	// "a-b-s".
	for (const std::string &field : fields)
		text += field + "-";
	return Sign(text + std::string(sharedSecret));
}

std::optional<HwRESTErrorResponse> HwRESTUtils::ParseErrorResponse(std::string_view responseText, HttpError error,
																   std::string_view errorPayload) {
	if (error == HttpError::None)
		return std::nullopt;
	// Deserialize must give a document, and that document must hold a record; otherwise the
	// generic error is used. A time-out has the payload "Timeout", which is no JSON, so it ends as
	// code 10000 with the message "Timeout".
	if (!errorPayload.empty())
		if (auto document = HwJson::Deserialize<std::optional<HwRESTErrorResponse>>(errorPayload);
			document && *document)
			return *document;
	return CreateGenericResponseParseError(responseText);
}

HwRESTErrorResponse HwRESTUtils::CreateGenericResponseParseError(std::string_view responseText) {
	HwRESTErrorResponse error;
	error.Status = HwRESTConsts::RESPONSE_STATUS__ERROR;
	error.ErrorCode = HwRESTConsts::CommonResponseCodes::UNKNWOWN;
	error.ErrorMessage = responseText.empty() ? "Cannot parse error response" : responseText;
	return error;
}

std::string HwRESTUtils::CreateCallLogString(std::string_view serviceName, std::string_view httpMethod,
											 std::string_view apiEndpoint, std::string_view endpointUrl,
											 std::string_view requestData, std::string_view sdkVersion) {
	std::string line = "<color=#ff8c00ff>Calling ";
	line.append(serviceName).append(" service [").append(httpMethod).append("] \"").append(apiEndpoint);
	line.append("\"</color> \n\t--EndpointURL: ").append(endpointUrl).append("\n\t--RequestData: ").append(requestData);
	return line.append("\n\t--SDKVersion: ").append(sdkVersion);
}

std::string HwRESTUtils::CreateResponseLogString(std::string_view serviceName, std::string_view apiEndpoint,
												 std::string_view endpointUrl, std::string_view responseData,
												 HttpError error, std::string_view errorPayload) {
	std::string line = "<color=#ff8c00ff>Response to ";
	line.append(serviceName).append(" service \"").append(apiEndpoint).append("\"</color> \n\t--EndpointURL: ");
	line.append(endpointUrl).append("\n\t--ResponseData: ").append(responseData).append("\n\t--HTTPError: ");
	return line.append(engine::EnumName(error)).append("\n\t--ErrorPayload: ").append(errorPayload);
}

bool HwRESTAdapterHelper::validateAPIResponse(const HwRESTBaseResponse &response, std::string_view sharedSecret) {
	// The status and the signature must be there before a digest is worked out.
	if (!response.Validate() || response.Header.empty())
		return false;
	std::string text = response.CreateValidationString(sharedSecret);
	// A record that gives no text to check is refused, whatever its header says.
	return !text.empty() && engine::SameDigest(Sign(text), response.Header);
}

std::optional<HwRESTErrorResponse> HwRESTAdapterHelper::ReadReply(const HttpResult &result,
																  const std::optional<std::string> &sharedSecret,
																  HwRESTBaseResponse &response) {
	const std::string &text = result.ResponseAsText;
	if (result.Error != HttpError::None)
		return HwRESTUtils::ParseErrorResponse(text, result.Error, result.ErrorPayload);
	ResponseReader reader(response);
	// An unreadable body and a wrong signature give the same error, with the received text as its
	// message. The record may be partly filled by then, so it must not be used when an error is
	// returned.
	if (!HwJson::Parse(text, reader) || (sharedSecret && !validateAPIResponse(response, *sharedSecret)))
		return HwRESTUtils::CreateGenericResponseParseError(text);
	// This must stay after the signature check, which sees the status as the server sent it. An
	// answer read without a secret may lack a status and still count as good.
	if (response.Status.empty())
		response.Status = HwRESTConsts::RESPONSE_STATUS__SUCCESS;
	return std::nullopt;
}

void HwRESTAdapterHelper::PostWith(const AdapterConfig &config, const std::string &endpoint, HwRESTBaseRequest &request,
								   HttpResponseHandler onReply) {
	// DoRESTPost leaves onReply empty when either of its callbacks is missing, so that case also
	// throws here, before anything is sent.
	if (!config.Validate() || !onReply)
		throw HwExceptionHelper::CreateException(HwCoreErrors::PARAMETERS_CANNOT_BE_VALIDATED,
												 typeid(HwRESTBaseRequest), {"none"});
	HwRESTUtils::FixRequestPlatform(request);
	// The URL and the endpoint are joined as they are, so any slash between them must be in one of
	// the two. The request is serialized before Post is called, so it need not outlive this call.
	// Its signature must already be set.
	config.HttpAdapter->Post(config.URL + endpoint, HwJson::Serialize(request), onReply);
}

std::string MD5Tool::CalculateMD5Hash(std::string_view text) {
	return engine::ToHex(engine::Md5(text));
}
