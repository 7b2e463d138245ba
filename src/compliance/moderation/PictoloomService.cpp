/*
 * Keeps the player's moderation state, the incidents still to be acknowledged and the times of
 * accepted reports, with copies in the persistency service. Start loads the copies, then fetches
 * the state and sends open acknowledgements again. Coroutines do the work: they fill a request,
 * await the adapter and check the reply. A failed fetch or acknowledgement is scheduled again
 * after a wait, while a failed report is handed to whoever holds its Pending. Start has to run
 * before reports and acknowledgements, which use the lists it loads and the services it checks.
 */
#include "compliance/moderation/PictoloomService.h"

#include "analytics/IAnalyticsService.h"
#include "compliance/moderation/PictoloomAdapter.h"
#include "compliance/moderation/PictoloomServiceConsts.h"
#include "compliance/moderation/PictoloomUtil.h"
#include "engine/text/SystemLanguages.h"
#include "framework/HwException.h"
#include "framework/HwUtils.h"
#include "framework/SceneAttachment.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

#include <algorithm>

using namespace PictoloomServiceConsts;

namespace {

// A value that can't be read counts as absent.
template <class T>
T Stored(IPersistencyService &store, const char *key) {
	std::string text = store.GetString(key);
	// Both an empty text and one that parses to none give a default T, such as an empty list or
	// map.
	return text.empty() ? T() : HwJson::Deserialize<T>(text).value_or(T());
}

// Throws unless the reply is "ok" and names a state: an error document must not lift a ban.
template <class T>
T WithState(std::optional<T> reply) {
	// The null check has to come first, as the other two look into the reply. Validate is what
	// requires the state: State for a fetch, NewState for an acknowledgement.
	if (!reply || !reply->IsOk() || !reply->Validate())
		throw engine::Exception("The reply names no state.");
	return *reply;
}

} // namespace

// Shared by Report, which fills it, and the Pending, which reads it. If neither member was
// touched, the API answered but did not accept the report.
struct PictoloomService::Outcome {
	bool isAccepted = false;
	std::exception_ptr failure;
};

PictoloomService::PictoloomService() : adapter(std::make_unique<PictoloomAdapter>()) {}

// Defined here because the header only declares IPictoloomAdapter, and unique_ptr needs the
// complete type to delete it.
PictoloomService::~PictoloomService() = default;

void PictoloomService::Awake() {
	logger = HwLogger::GetLogWriter<PictoloomService>();
}

void PictoloomService::Start() {
	registerHwErrors();
	if (!persistenceService) {
		logger->Critical("Service dependency did not work for IPersistencyService");
		return;
	}
	if (!userService || !analyticsService) {
		logger->Critical("Service dependency did not work for IAnalyticsService");
		return;
	}
	readUserStateData();
	readReportedUserData();
	readIncidentTagsToInform();
	syncUserStateDataWithServer();
	// Loops over a copy, because Acknowledge erases confirmed tags from the member, which would
	// invalidate the iterators of a loop over it.
	for (const std::string &tag : std::vector(incidentTagsToInform))
		setIncidentTagInformed(tag);
}

void PictoloomService::Destroy() {
	if (persistenceService)
		StoreReportedUsers();
}

void PictoloomService::registerHwErrors() {
	HwErrorRepository::RegisterError({
		{Error::PICTOLOOM__REPORT_IS_NOT_SUBMITTED, "Couldn't submit the report: \"{0}\""},
		{Error::PICTOLOOM__USER_STATE_IS_NOT_FETCHED, "User state couldn't be fetched, using state : \"{0}\""},
		{Error::PICTOLOOM__USER_IS_NOT_INFORMED, "Server is not set as informed about the incident : \"{0}\""},
	});
}

float PictoloomService::getCoolDownDurationSeconds(int index) {
	// Index 0 gives 60, 1 gives 300, and 2 or more gives 600, since the index is capped at the
	// last entry.
	return DEFAULT_TRY_COOLDOWN_VALUES_SECONDS[std::min(size_t(index), DEFAULT_TRY_COOLDOWN_VALUES_SECONDS.size() - 1)];
}

void PictoloomService::readUserStateData() {
	auto stored = Stored<UserStateData>(*persistenceService.Get(), PERSISTENCY__USER_STATUS_INFO);
	// Without a stored state the initial CLEAR stays in place.
	if (!stored.state.empty())
		userStateData = stored;
}

void PictoloomService::readReportedUserData() {
	reportedUsers = Stored<decltype(reportedUsers)>(*persistenceService.Get(), PERSISTENCY__REPORTED_USERS_INFO);
}

void PictoloomService::readIncidentTagsToInform() {
	incidentTagsToInform =
		Stored<std::vector<std::string>>(*persistenceService.Get(), PERSISTENCY__INCIDENT_TAGS_TO_INFORM);
}

void PictoloomService::StoreReportedUsers() {
	persistenceService->SetString(PERSISTENCY__REPORTED_USERS_INFO, HwJson::Serialize(reportedUsers), true);
}

void PictoloomService::StoreIncidentTags() {
	persistenceService->SetString(PERSISTENCY__INCIDENT_TAGS_TO_INFORM, HwJson::Serialize(incidentTagsToInform), true);
}

bool PictoloomService::IsToInform(const std::string &tag) const {
	return std::ranges::count(incidentTagsToInform, tag) > 0;
}

// Must run before the request goes to the adapter, which signs these five fields. It needs
// userService, which Start has checked.
void PictoloomService::Fill(HwRESTBaseRequest &request) const {
	request.AppID = HwApp::AppID();
	request.AppVersion = HwApp::AppVersion();
	request.Platform = HwApp::PlatformStr();
	request.SDKVersion = SDK_VERSION;
	request.UserID = userService->GetUserID();
}

UserStateData PictoloomService::GetUserState() {
	// A warning whose acknowledgement is still on its way shows as CLEAR, so the player who has
	// already seen the notice doesn't get it again. Other states are returned unchanged.
	if (userStateData.IsWarned() && IsToInform(userStateData.incidentTag))
		return {.state = State::CLEAR};
	return userStateData;
}

void PictoloomService::syncUserStateDataWithServer() {
	SceneAttachment::AttachCoroutine(FetchState());
}

engine::Routine PictoloomService::FetchState() {
	try {
		UserStateRequest request;
		Fill(request);
		request.Language = std::string(engine::NamedLanguage::OfSystem().name);
		auto pending = adapter->GetUserStateAsync(request);
		co_await pending;
		UserStateResponse reply = WithState(pending.Result());
		// The values are matched by position, so their order must follow the members of
		// UserStateData.
		userStateData = {reply.IncidentTag, reply.IsInformed, reply.ExpireTimeStamp, reply.ReasonId, reply.State};
		persistenceService->SetString(PERSISTENCY__USER_STATUS_INFO, HwJson::Serialize(userStateData), true);
		stateDataSyncIndex = 0;
	} catch (const std::exception &failure) {
		logger->Critical(failure.what());
		// C++ forbids co_await inside a catch handler, so the wait runs in a routine of its own,
		// which then starts a new fetch. The index is raised after its use: the first failure
		// waits 60 seconds, the second 300.
		SceneAttachment::AttachCoroutine(PictoloomUtil::delayedActionWithRegularWait(
			getCoolDownDurationSeconds(stateDataSyncIndex++), [this] { syncUserStateDataWithServer(); }));
	}
}

void PictoloomService::SetUserInformed() {
	if (userStateData.IsClear()) {
		logger->Info("No need to inform user about CLEAR state");
		return;
	}
	const std::string &tag = userStateData.incidentTag;
	if (userStateData.IsInformed()) {
		logger->Info("User has already informed about state: " + tag);
		return;
	}
	// The tag is stored before the request is sent. If the game ends before the API confirms, the
	// next Start finds the tag and sends it again. The check keeps duplicates out of the list.
	if (!IsToInform(tag)) {
		incidentTagsToInform.push_back(tag);
		StoreIncidentTags();
	}
	setIncidentTagInformed(tag);
}

void PictoloomService::setIncidentTagInformed(const std::string &tag) {
	SceneAttachment::AttachCoroutine(Acknowledge(tag));
}

// The tag is taken by value because SetUserInformed passes a reference into userStateData, which
// this routine overwrites, and because a reference might not outlive the suspension.
engine::Routine PictoloomService::Acknowledge(std::string tag) {
	try {
		UserInformedRequest request;
		Fill(request);
		request.IncidentTag = tag;
		auto pending = adapter->SetUserInformedAsync(request);
		co_await pending;
		UserInformedResponse reply = WithState(pending.Result());
		// The reply carries no reason id, so the event and the new state below both take the one
		// already held.
		analyticsService->TrackEvent(Analytics::EVENT_STATE,
									 AnalyticsParameters{{"action_type", Analytics::ACTION_GET_INFORMED},
														 {"prev_state", reply.PreviousState},
														 {"new_state", reply.NewState},
														 {"reason_id", userStateData.reasonId}});
		// std::erase returns how many entries it removed, so the list is written only if it has
		// changed.
		if (std::erase(incidentTagsToInform, tag))
			StoreIncidentTags();
		// The stored state follows with the next fetch.
		userStateData = {reply.IncidentTag, true, reply.ExpireTimeStamp, userStateData.reasonId, reply.NewState};
	} catch (const std::exception &failure) {
		logger->Critical(std::string("An error occured during posting informed data: ") + failure.what() +
						 "\n Will be tried again.");
		// Each tag has its own failure count, which operator[] creates as 0, so trouble with one
		// incident doesn't lengthen the waits of another.
		SceneAttachment::AttachCoroutine(PictoloomUtil::delayedActionWithRegularWait(
			getCoolDownDurationSeconds(incidentTagsSyncIndexes[tag]++),
			[this](const std::string &again) { setIncidentTagInformed(again); }, tag));
	}
}

std::vector<ReportReason> PictoloomService::GetReportReasons() {
	return Config::ReportReasons();
}

// A user who was never reported can be. Otherwise the limit must have passed: with 86400 seconds,
// a report accepted at 1000000 blocks until 1086400, at which second it is allowed again.
// SubmitReport doesn't ask this itself, so that is up to its caller.
bool PictoloomService::CanReport(const std::string &userId) {
	auto last = reportedUsers.find(userId);
	return last == reportedUsers.end() || last->second <= TimeUtils::GetEpochTimestamp() - Config::ReportTimeLimit();
}

Pending<bool> PictoloomService::SubmitReport(const std::string &userId, const ReportReason &reason,
											 const std::string &language) {
	// The outcome is held by shared_ptr because the routine and the Pending can each outlive the
	// other; the report dialog, for one, drops the Pending at once.
	auto outcome = std::make_shared<Outcome>();
	engine::RoutineHandle routine = SceneAttachment::AttachCoroutine(Report(userId, reason, language, outcome));
	return {[routine] { return routine.Done(); },
			[outcome] {
				// The failure is kept until the result is asked for and is thrown there, in the
				// caller's context.
				if (outcome->failure)
					std::rethrow_exception(outcome->failure);
				return outcome->isAccepted;
			}};
}

// The texts are copies, since the caller's references may be gone when the routine resumes after
// the reply.
engine::Routine PictoloomService::Report(std::string userId, ReportReason reason, std::string language,
										 std::shared_ptr<Outcome> outcome) {
	try {
		ReportUserRequest request;
		Fill(request);
		request.ReportedUserID = userId;
		request.ReportingReasonID = reason.id;
		request.ReportingReason = reason.userText;
		request.Language = language.empty() ? std::string(engine::NamedLanguage::OfSystem().name) : language;
		auto pending = adapter->SubmitReportAsync(request);
		co_await pending;
		std::optional<ReportUserResponse> reply = pending.Result();
		if (!reply)
			throw engine::Exception("The reply is null.");
		// A refusal is no exception: isAccepted stays false, and no time is recorded, so CanReport
		// answers as it did before.
		if (!reply->IsOk())
			co_return;
		// The time is that of the API's acceptance, not of the click, and replaces an earlier one
		// for the same user. It is stored at once, so the limit also holds after a restart.
		reportedUsers[userId] = TimeUtils::GetEpochTimestamp();
		StoreReportedUsers();
		analyticsService->TrackEvent(Analytics::EVENT_COMPLAINTS,
									 AnalyticsParameters{{"reported_user_id", userId},
														 {"reason_id", reason.id},
														 {"other_details", reason.userText}});
		outcome->isAccepted = true;
	} catch (const std::exception &failure) {
		logger->Critical(failure.what());
		// The exception is stored rather than thrown, for the Pending to rethrow. The cause goes
		// in as the argument for the {0} of the registered text.
		outcome->failure = std::make_exception_ptr(HwExceptionHelper::CreateException(
			Error::PICTOLOOM__REPORT_IS_NOT_SUBMITTED, typeid(PictoloomService), {failure.what()}));
	}
}
