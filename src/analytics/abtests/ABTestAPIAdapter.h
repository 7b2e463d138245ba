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
	// With a new key and the time of now.
	BaseRequest();
	void Members(JsonMembers &json);

	std::string AppID;
	std::string AppVersion;
	std::string Platform;
	std::string UserID;
	// These two stay here.
	std::string RequestKey;
	int64_t RequestTimestamp;
};

struct RegisterRequest : BaseRequest {
	void Members(JsonMembers &json);
	std::string UserType;
};

struct NotifyStatusRequest : BaseRequest {
	void Members(JsonMembers &json);
	// Goes into the path.
	std::string TestKey;
	std::string TestInstanceStatus;
	std::optional<std::string> Reason;
};

struct GetTestStatusRequest : BaseRequest {
	std::string TestKey;
};

struct BaseResponse {
	BaseResponse();
	void Members(JsonMembers &json);

	std::string ResponseStatus;
	std::string ResponseKey;
	int64_t ResponseTimestamp;
};

struct RegisterResponse : BaseResponse {
	// The whole reply.
	ABTestInstanceData TestData;
};

struct NotifyStatusResponse : BaseResponse {
	void Members(JsonMembers &json);
	std::string TestKey;
	std::string TestInstanceStatus;
};

struct GetTestStatusResponse : BaseResponse {
	void Members(JsonMembers &json);
	std::string TestStatus;
};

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
