#pragma once

#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/ABTestServiceConsts.h"
#include "framework/HwLogger.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

class IHttpAdapter;

// What every message to the test backend carries.
struct BaseRequest {
	// Gives the request a new key and the current time.
	BaseRequest();
	void Members(JsonMembers &json);

	std::string AppID;
	std::string AppVersion;
	std::string Platform;
	std::string UserID;
	// The key and the time are not sent.
	std::string RequestKey;
	int64_t RequestTimestamp;
};

// Asks for a test for this player.
struct RegisterRequest : BaseRequest {
	void Members(JsonMembers &json);
	std::string UserType;
};

// Tells the backend whether the client accepts or rejects a test.
struct NotifyStatusRequest : BaseRequest {
	void Members(JsonMembers &json);
	// The test's key is a part of the address, not of the body.
	std::string TestKey;
	std::string TestInstanceStatus;
	std::optional<std::string> Reason;
};

// Asks whether the player's test still runs.
struct GetTestStatusRequest : BaseRequest {
	std::string TestKey;
};

// What every answer of the test backend carries. Its key and time are made here.
struct BaseResponse {
	BaseResponse();
	void Members(JsonMembers &json);

	std::string ResponseStatus;
	std::string ResponseKey;
	int64_t ResponseTimestamp;
};

// The test that the backend offers. Without a test key it offers none.
struct RegisterResponse : BaseResponse {
	// The whole reply is this record.
	ABTestInstanceData TestData;
};

// The status that the backend has noted for a test.
struct NotifyStatusResponse : BaseResponse {
	void Members(JsonMembers &json);
	std::string TestKey;
	std::string TestInstanceStatus;
};

// The state of a test as a whole, such as "PUBLISHED".
struct GetTestStatusResponse : BaseResponse {
	void Members(JsonMembers &json);
	std::string TestStatus;
};

// Why a call failed: in the backend's own words, or in the client's when none came.
struct ErrorResponse : BaseResponse {
	void Members(JsonMembers &json);
	int ErrorCode = 0;
	std::string ErrorMessage;
};

// The link to the test backend. Each call ends in exactly one of its handlers, in a later frame.
class IABTestAPIAdapter {
public:
	virtual ~IABTestAPIAdapter() = default;
	virtual void Register(const RegisterRequest &request, ABTestServiceConsts::InternalRegisterSuccessHandler success,
						  ABTestServiceConsts::InternalRegisterErrorHandler error) = 0;
	virtual void NotifyStatus(const NotifyStatusRequest &request,
							  ABTestServiceConsts::InternalNotifyStatusSuccessHandler success,
							  ABTestServiceConsts::InternalNotifyStatusErrorHandler error) = 0;
	virtual void GetTestStatus(const GetTestStatusRequest &request,
							   ABTestServiceConsts::InternalGetTestStatusSuccessHandler success,
							   ABTestServiceConsts::InternalGetTestStatusErrorHandler error) = 0;
};

// The link that this game uses: it speaks JSON over HTTPS with the makers' test backend.
class HollowmirABTestAPIAdapter final : public IABTestAPIAdapter {
public:
	explicit HollowmirABTestAPIAdapter(float timeoutValue);

	void Register(const RegisterRequest &request, ABTestServiceConsts::InternalRegisterSuccessHandler success,
				  ABTestServiceConsts::InternalRegisterErrorHandler error) override;
	void NotifyStatus(const NotifyStatusRequest &request,
					  ABTestServiceConsts::InternalNotifyStatusSuccessHandler success,
					  ABTestServiceConsts::InternalNotifyStatusErrorHandler error) override;
	void GetTestStatus(const GetTestStatusRequest &request,
					   ABTestServiceConsts::InternalGetTestStatusSuccessHandler success,
					   ABTestServiceConsts::InternalGetTestStatusErrorHandler error) override;

private:
	std::shared_ptr<IHttpAdapter> m_httpAdapter;
	LogWriter m_logger;
};
