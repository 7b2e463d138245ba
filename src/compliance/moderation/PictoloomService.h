#pragma once

#include "compliance/moderation/IPictoloomService.h"
#include "engine/core/Routine.h"
#include "framework/AbstractService.h"

#include <map>

class HwRESTBaseRequest;
class IAnalyticsService;
class IPersistencyService;
class IPictoloomAdapter;
class IUserService;

// Holds the player's state as the moderation API last told it, and whom the player has reported. The state is fetched
// once at each start. That fetch and each acknowledgement are tried again until the API has answered them.
class PictoloomService final : public AbstractService, public IPictoloomService {
public:
	PictoloomService();
	~PictoloomService() override;

	std::vector<ReportReason> GetReportReasons() override;
	Pending<bool> SubmitReport(const std::string &userId, const ReportReason &reason,
							   const std::string &language) override;
	bool CanReport(const std::string &userId) override;
	UserStateData GetUserState() override;
	void SetUserInformed() override;

	void Awake() override;
	void Start() override;
	void Destroy() override;

private:
	// What has become of a report, for whoever waits for it.
	struct Outcome;

	static void registerHwErrors();
	static float getCoolDownDurationSeconds(int index);
	void readUserStateData();
	void readReportedUserData();
	void readIncidentTagsToInform();
	void StoreReportedUsers();
	void StoreIncidentTags();
	bool IsToInform(const std::string &tag) const;
	void Fill(HwRESTBaseRequest &request) const;

	// syncUserStateDataWithServer starts FetchState, and setIncidentTagInformed starts Acknowledge.
	void syncUserStateDataWithServer();
	engine::Routine FetchState();
	void setIncidentTagInformed(const std::string &tag);
	engine::Routine Acknowledge(std::string tag);
	engine::Routine Report(std::string userId, ReportReason reason, std::string language,
						   std::shared_ptr<Outcome> outcome);

	ServiceDependency<IPersistencyService> persistenceService{*this};
	ServiceDependency<IUserService> userService{*this};
	ServiceDependency<IAnalyticsService> analyticsService{*this};
	std::unique_ptr<IPictoloomAdapter> adapter;
	// When the API last accepted a report of each, in Unix seconds.
	std::map<std::string, int64_t> reportedUsers;
	UserStateData userStateData{.state = PictoloomServiceConsts::State::CLEAR};
	// The incidents whose acknowledgement the API has not confirmed yet.
	std::vector<std::string> incidentTagsToInform;
	// These count failures, and so pick the next wait. A tag's count is never reset.
	int stateDataSyncIndex = 0;
	std::map<std::string, int> incidentTagsSyncIndexes;
};
