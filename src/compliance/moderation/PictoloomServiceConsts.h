/*
 * Gathers the fixed names and numbers of the moderation feature and the functions that read its
 * settings. The functions in Config look up a key in one Context section, and most pass a built-in
 * default along. The adapter takes the timeout, the key and the paths from here; the service takes
 * the storage keys, limits, waits, error codes and event names.
 */
#pragma once

#include "compliance/moderation/ReportReason.h"
#include "framework/Context.h"

#include <array>
#include <cstdint>
#include <vector>

namespace PictoloomServiceConsts {

inline constexpr const char *SDK_VERSION = "0.3.0";

// The stored data is found under these three keys, so renaming one would leave behind what players
// have already saved under it.
inline constexpr const char *PERSISTENCY__USER_STATUS_INFO = "user_status_info";
inline constexpr const char *PERSISTENCY__REPORTED_USERS_INFO = "reported_users_info";
inline constexpr const char *PERSISTENCY__INCIDENT_TAGS_TO_INFORM = "incident_tags_to_inform";

// One day: 24 * 3600 seconds.
inline constexpr int64_t DEFAULT_USER_REPORT_TIME_LIMIT_SECONDS = 86400;
inline constexpr int64_t DEFAULT_USER_HTTP_TIME_OUT_LIMIT_SECONDS = 10;
inline constexpr int64_t DEFAULT_USER_STATE_REQUEST_COOLDOWN_SECONDS = 600;
// The waits after the first, the second and every later failure.
inline constexpr std::array<float, 3> DEFAULT_TRY_COOLDOWN_VALUES_SECONDS = {60, 300, 600};

// The order matters, as the report dialog selects the first reason by default. The last text of
// each is left empty because the player's own words go there.
inline std::vector<ReportReason> DEFAULT_REPORT_REASONS() {
	return {{"inappropriate_name", "Inappropriate or rude name", ""}, {"other", "Other", ""}};
}

// The settings are read at every use.
namespace Config {
inline constexpr const char *CONTEXT_NAME = "PictoloomService";
inline constexpr const char *KEY__REPORT_REASONS = "userreport_reasons";
inline constexpr const char *KEY__REPORT_TIME_LIMIT = "userreporttimelimits_seconds";
inline constexpr const char *KEY__SECRET_KEY = "pictoloom_secret_key";

inline std::vector<ReportReason> ReportReasons() {
	return Context::GetInstance().GetValue(CONTEXT_NAME, KEY__REPORT_REASONS, DEFAULT_REPORT_REASONS());
}
// What is stored is the time of a report, not the end of its wait, so a changed limit also applies
// to reports already made.
inline int64_t ReportTimeLimit() {
	return Context::GetInstance().GetValue(CONTEXT_NAME, KEY__REPORT_TIME_LIMIT,
										   DEFAULT_USER_REPORT_TIME_LIMIT_SECONDS);
}
// Read when a PictoloomAdapter is constructed, so a later change doesn't reach an adapter that
// already exists.
inline int64_t HttpTimeOut() {
	return Context::GetInstance().GetValue(CONTEXT_NAME, "userhttptimeoutlimits_seconds",
										   DEFAULT_USER_HTTP_TIME_OUT_LIMIT_SECONDS);
}
// Nothing goes by this one: the state is fetched once at each start.
inline int64_t StateRequestCooldown() {
	return Context::GetInstance().GetValue(CONTEXT_NAME, "usergetstatetimelimits_seconds",
										   DEFAULT_USER_STATE_REQUEST_COOLDOWN_SECONDS);
}
// Passes no default, unlike the other settings. It is read anew for each signature.
inline std::string SecretKey() {
	return Context::GetInstance().GetValue<std::string>(CONTEXT_NAME, KEY__SECRET_KEY);
}
} // namespace Config

namespace API {
// The paths are appended directly to the API's address, so each has to bring its leading slash.
inline constexpr const char *GET_STATE_ENDPOINT = "/user/get-state";
inline constexpr const char *REPORT_ENDPOINT = "/user/report";
inline constexpr const char *USER_INFORMED_ENDPOINT = "/user/informed";
inline constexpr const char *INFO_ENDPOINT = "/info";
} // namespace API

namespace Error {
// Each code needs a text in registerHwErrors. The first reaches the caller of SubmitReport.
inline constexpr int PICTOLOOM__REPORT_IS_NOT_SUBMITTED = 80000;
inline constexpr int PICTOLOOM__USER_STATE_IS_NOT_FETCHED = 80001;
inline constexpr int PICTOLOOM__USER_IS_NOT_INFORMED = 80002;
} // namespace Error

namespace Analytics {
inline constexpr const char *EVENT_COMPLAINTS = "report_user_complaints";
inline constexpr const char *EVENT_STATE = "report_user_state";
inline constexpr const char *ACTION_GET_INFORMED = "GET_INFORMED";
} // namespace Analytics

} // namespace PictoloomServiceConsts
