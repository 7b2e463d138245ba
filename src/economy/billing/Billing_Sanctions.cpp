// Whether sanctions allow the player to pay.

#include "compliance/identity/IOFACIntegrationService.h"
#include "economy/billing/Billing.h"
#include "engine/core/Clock.h"
#include "engine/core/Routine.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "play_events/HwAnalyticsHelper.h"

#include <utility>

namespace {

constexpr float PATIENCE_IN_SECONDS = 30;

// One question to the service. Every outcome is told to the makers, but only the first one to whoever asked.
struct Inquiry {
	// Only the exact word "enabled" allows paying; every other status, even an unknown one,
	// answers false.
	void OnStatus(const std::string &status) {
		if (status == "enabled") {
			HwAnalyticsHelper::SendOfacEvent("iap_ok");
			engine::Log::Info("[Billing] OFAC passed.");
			Answer(true);
		} else if (status == "blocked") {
			Fail("iap_banned", "ofac_blocked", engine::Format("[Billing] OFAC blocked. Timeout={0}", hasTimedOut));
		} else if (status == "error") {
			Fail("error", "ofac_error", engine::Format("[Billing] OFAC error. Timeout={0}", hasTimedOut));
		} else {
			Fail("unknown_response", "ofac_unknown",
				 engine::Format("[Billing] Unhandled response: {0}  Timeout={1}", status, hasTimedOut));
		}
	}

	void Fail(const char *event, const char *exceptionName, const std::string &message) {
		HwAnalyticsHelper::SendOfacEvent(event);
		Globals::RecordException(exceptionName, message);
		Answer(false);
	}

	// The callback is taken out before it is called, so a later outcome finds an empty one and
	// can't reverse the first answer. After a time-out, a late "enabled" is still logged, but the
	// asker keeps the false.
	void Answer(bool isAllowed) {
		isAnswered = true;
		std::exchange(callback, nullptr)(isAllowed);
	}

	engine::Callback<bool> callback;
	bool isAnswered = false;
	// Goes into the messages of late replies, to tell them from those that came in time.
	bool hasTimedOut = false;
};

// Both lambdas share ownership of the inquiry, because the service may reply after this routine
// has given up and ended.
engine::Routine Ask(std::shared_ptr<Inquiry> inquiry) {
	HwServices::GetOFACService()->CheckStatusForClient(
		[inquiry](const std::string &status) { inquiry->OnStatus(status); },
		[inquiry] { inquiry->Fail("request_failed", "ofac_fail", "[Billing] OFAC request failed"); });
	// Adds up frame times until an answer or the limit: at 0.5 seconds a frame, that is 60 frames.
	// An answer given during the call itself skips the wait.
	for (float waited = 0; !inquiry->isAnswered && waited < PATIENCE_IN_SECONDS; waited += engine::Clock::Delta())
		co_await engine::NextFrame{};
	if (!inquiry->isAnswered) {
		inquiry->hasTimedOut = true;
		inquiry->Fail("timed_out", "ofac_timed_out", "[Billing] OFAC request timed out");
	}
}

} // namespace

void Billing::CheckOFAC(engine::Callback<bool> callback) {
	engine::Routines::Start(Ask(std::make_shared<Inquiry>(Inquiry{std::move(callback)})), "CheckOFAC");
}
