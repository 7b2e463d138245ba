#pragma once

#include "compliance/moderation/ReportReason.h"
#include "compliance/moderation/UserStateData.h"
#include "framework/IService.h"
#include "framework/web/Pending.h"

#include <vector>

// What moderation says of the player, and the player's way to report others. Those are named by their Tarnquill ids.
class IPictoloomService : public virtual IService {
public:
	virtual std::vector<ReportReason> GetReportReasons() = 0;
	// The result is true when the API has accepted the report, and throws HwException 80000 when the request failed.
	// Nobody has to wait for it. An empty language stands for the system's.
	virtual Pending<bool> SubmitReport(const std::string &userId, const ReportReason &reason,
									   const std::string &language) = 0;
	// False for a day after an accepted report of that player. SubmitReport doesn't ask.
	virtual bool CanReport(const std::string &userId) = 0;
	// A warning reads as clear as soon as the player has seen it.
	virtual UserStateData GetUserState() = 0;
	// Tells the API that the player has seen the notice of the current incident.
	virtual void SetUserInformed() = 0;
};
