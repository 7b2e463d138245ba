// The time by the server's clock.
#include "framework/timer/TimerService.h"

#include "engine/log/CrashReporter.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/web/Failures.h"
#include "engine/web/Web.h"
#include "foundation/text/HwJson.h"
#include "foundation/values/HwDate.h"
#include "framework/SceneAttachment.h"
#include "platform/Deployment.h"

#include <algorithm>
#include <cmath>

using engine::DateTime;
using engine::TimeSpan;

namespace {

constexpr float TIME_OUT_SECONDS = 3, SECONDS_UNTIL_NEXT_TRY = 30;
// The last second of the year 9999.
constexpr int64_t LAST_UNIX_SECOND = 253402300799;

struct TimeResponse {
	void Members(JsonMembers &json) { json("responseTimestamp", responseTimestamp); }
	int64_t responseTimestamp = 0;
};

// The timeout is asked about first. A failed name lookup is known just by the word "resolve" in
// the error text, in upper or lower case.
void NoteForCrashReports(const engine::WebReply &unanswered) {
	if (unanswered.TimedOut())
		engine::CrashReporter::Log("Request remote time task is cancelled");
	else if (engine::ToLower(unanswered.Error()).find("resolve") != std::string::npos)
		engine::CrashReporter::Log("Got name resolution failure in request remote time function");
	else
		engine::CrashReporter::Log("Got " + unanswered.Error() + " in request remote time function");
}

} // namespace

DateTime TimerService::UtcNow() {
	// A server that is wrong by millennia must not push the date out of the calendar.
	int64_t ticks = HwDate::UtcNow().Ticks() + TimeSpan::FromSeconds(m_remoteLocalTimeDelta).Ticks();
	return DateTime(std::clamp<int64_t>(ticks, 0, DateTime::MAX_TICKS), DateTime::Kind::Utc);
}

// At most one request runs at a time. A waiting retry is called off, or it would send a second
// request on top of this one.
void TimerService::UpdateRemoteTime() {
	if (m_request.Running())
		return;
	m_nextTry.Stop();
	m_request = SceneAttachment::AttachCoroutine(RequestRemoteTime());
}

// The network may take longer to wake than the game, and without the time no live event counts.
engine::Routine TimerService::TryAgain() {
	co_await engine::RealSeconds{SECONDS_UNTIL_NEXT_TRY};
	// Attaches the request directly, since UpdateRemoteTime would stop m_nextTry, which is this
	// very routine.
	m_request = SceneAttachment::AttachCoroutine(RequestRemoteTime());
}

// A request that isn't stopped ends in either OnRemoteTime or OnRemoteTimeError: first a failed
// connection is sorted out, then a status other than 200, then a body without a usable time.
engine::Routine TimerService::RequestRemoteTime() {
	std::shared_ptr<engine::WebReply> reply = engine::Web::Get(Deployment::Get().time.address + "/", TIME_OUT_SECONDS);
	co_await reply;
	if (!reply->Error().empty()) {
		NoteForCrashReports(*reply);
		OnRemoteTimeError(reply->Error(), reply->Reason());
	} else if (reply->Status() != 200) {
		OnRemoteTimeError("not 200", reply->Reason());
	} else {
		// A body that can't be read gives the default 0, which the range check turns down like any
		// time outside 1 to LAST_UNIX_SECOND.
		int64_t seconds = HwJson::Deserialize<TimeResponse>(reply->Body()).value_or(TimeResponse()).responseTimestamp;
		if (seconds > 0 && seconds <= LAST_UNIX_SECOND)
			OnRemoteTime(seconds);
		else
			OnRemoteTimeError("the reply holds no time", "The reply holds no responseTimestamp.");
	}
}

void TimerService::OnRemoteTime(int64_t serverSeconds) {
	logger->Info(engine::Format("--------------------->>> UpdateRemoteTime.Success (i_callbackPayload: tSync) {0}",
								serverSeconds));
	m_remoteLastUpdatedTime = double(serverSeconds);
	m_remoteLastUpdatedLocalTime = HwDate::UtcNow();
	// The server sends whole seconds, so the device's fraction is dropped as well. A server time
	// of 1000 at a device time of 997.8 gives 1000 - 997 = 3, which UtcNow then adds to the
	// device's clock.
	m_remoteLocalTimeDelta = m_remoteLastUpdatedTime - std::floor(m_remoteLastUpdatedLocalTime.UnixSeconds());
	logger->Info(engine::Format("The server said {0} at {1}: it is {2} s ahead.", serverSeconds,
								m_remoteLastUpdatedLocalTime.IsoText(), m_remoteLocalTimeDelta));
	MarkRemoteTimeClear();
	// Forgetting the reason lets the same failure be logged again if it returns after a success.
	m_loggedTimeFailure.clear();
}

void TimerService::OnRemoteTimeError(const std::string &failure, const std::string &reason) {
	logger->Warning("--------------------->>> UpdateRemoteTime.Error " + failure);
	// A server that stays away is asked every half minute, and logged once.
	if (reason != m_loggedTimeFailure)
		engine::Web::LogFailure("Time", "/", reason);
	m_loggedTimeFailure = reason;
	MarkRemoteTimeDirty();
	// Each failure plans one more try, so the asking goes on until an answer comes or m_nextTry is
	// stopped. The last known difference stays in use meanwhile.
	m_nextTry = SceneAttachment::AttachCoroutine(TryAgain());
}
