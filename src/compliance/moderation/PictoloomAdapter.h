#pragma once

#include "compliance/moderation/PictoloomRecords.h"
#include "framework/web/Pending.h"

// The three calls of the moderation API. A reply is none when its body was the JSON null.
class IPictoloomAdapter {
public:
	template <class T>
	using Reply = Pending<std::optional<T>>;

	virtual ~IPictoloomAdapter() = default;
	virtual Reply<ReportUserResponse> SubmitReportAsync(ReportUserRequest request) = 0;
	virtual Reply<UserStateResponse> GetUserStateAsync(UserStateRequest request) = 0;
	virtual Reply<UserInformedResponse> SetUserInformedAsync(UserInformedRequest request) = 0;
};

// Signs each request and posts it, once. Whatever fails on the way becomes an HwException 10000.
class PictoloomAdapter final : public IPictoloomAdapter {
public:
	PictoloomAdapter();

	Reply<ReportUserResponse> SubmitReportAsync(ReportUserRequest request) override;
	Reply<UserStateResponse> GetUserStateAsync(UserStateRequest request) override;
	Reply<UserInformedResponse> SetUserInformedAsync(UserInformedRequest request) override;

	// The signature over the fields under the configured key; none for no fields.
	static std::optional<std::string> createHeaderHash(const std::vector<std::string> &fields);
	// No call asks this, for none of the API's replies is signed.
	static bool validateAPIResponse(const HwRESTBaseResponse *reply);
	static std::string getAPIEndpoint();

private:
	template <class T>
	Reply<T> Post(const char *path, HwRESTBaseRequest &request);

	LogWriter logger;
	std::unique_ptr<IHttpAdapterAsync> httpAdapter;
};

// Gives fixed replies after a tenth of a second, without a network: the player is banned, and all else is "ok".
class MockPictoloomAdapter final : public IPictoloomAdapter {
public:
	Reply<ReportUserResponse> SubmitReportAsync(ReportUserRequest) override;
	Reply<UserStateResponse> GetUserStateAsync(UserStateRequest) override;
	Reply<UserInformedResponse> SetUserInformedAsync(UserInformedRequest) override;
};
