/*
 * Runs the test flow at the start of the game. Start either ends at once, asks about the test that
 * the player is in, or registers for a new one; the reply handlers then lead on to a further
 * request or to one of the Finish operations. Those set the loading flags, tell the game and
 * dispatch the events. The flags matter between steps: a status reply that comes after the flow
 * has ended must not end it again. ForceToExitCurrentTest stands beside this flow and leaves its
 * flags alone.
 */
#include "analytics/abtests/ABTestService.h"

#include "engine/text/EnumNames.h"
#include "framework/EventDispatcher.h"
#include "framework/HwApp.h"
#include "framework/HwUtils.h"

#include <algorithm>

using namespace ABTestServiceConsts;

namespace {

std::string Quoted(const std::string &text) {
	return "\"" + text + "\"";
}

} // namespace

void ABTestService::Start() {
	m_isABTestLoading = true;
	if (Config::FORCE_DISABLE()) {
		m_isABTestLoaded = true;
		logger->Info("AB test service forced to disable by the application...");
		FinishSilently();
		return;
	}
	m_isABTestLoaded = false;
	if (const auto &current = m_abTestUserData.currentInstance) {
		logger->Info("User is already in an AB test, skipping AB Test service \"register\" API call. [TestKey:" +
					 current->TestKey + " | VariantKey:" + current->VariantKey + "]");
		// Attached before the request, so that the payload doesn't have to wait for the reply.
		AttachAnalyticsPayloadWhenAccepted();
		GetTestStatus();
		return;
	}
	int64_t last = m_abTestServiceConfigData.LastRegisterCalledTimestamp;
	// Seconds left until the next call may go out. With the last call at 1700000000, a limit of
	// 43200 and the time now 1700040000, 3200 are left and the call is skipped. At 0 or less it
	// goes out.
	int64_t wait = last + Config::CALL_REGISTER_TIME_RATE_LIMIT_SECONDS() - TimeUtils::GetEpochTimestamp();
	// A value of -1 means that there was no call yet, so there is nothing to wait for.
	if (last != -1 && wait > 0) {
		logger->Info("AB test register call is throttled (for another " + std::to_string(wait) + " seconds)...");
		FinishSilently();
		return;
	}
	logger->Info("User is not in an AB test, calling AB Test service \"register\" API call! "
				 "[SDK Test Implementaiton policy: " +
				 std::string(engine::EnumName(Config::TEST_IMPLEMENTATION_POLICY())) + "]");
	Register();
}

// Fills in what the requests have in common; the caller adds the rest. The body is here and not in
// the header, so only code in this source can use it with a new request type.
template <class Request>
Request ABTestService::MakeRequest() const {
	Request request;
	request.AppID = HwApp::AppID();
	request.AppVersion = HwApp::AppVersion();
	request.Platform = HwApp::PlatformStr();
	request.UserID = m_userService->GetUserID();
	return request;
}

void ABTestService::Register() {
	auto request = MakeRequest<RegisterRequest>();
	request.UserType = m_userService->IsFirstInstall() ? UserType::NEW_USER : UserType::EXISTING_USER;
	m_adapter->Register(
		request, [this](const RegisterResponse &response, const std::string &text) { OnRegistered(response, text); },
		[this](const ErrorResponse &error, const std::string &text) {
			logger->Info("Register API call returned ERROR. [" + text + "]");
			FinishWithError(error.ErrorCode, error.ErrorMessage);
		});
	// Before the reply: a call that is lost counts too.
	m_abTestServiceConfigData.LastRegisterCalledTimestamp = TimeUtils::GetEpochTimestamp();
	PersistConfig();
}

// The checks run from the most basic on. Without a key there is no test to name in a refusal, so
// that case ends with an error and sends nothing. A forced exit comes before the check for an
// implementation, so the backend is told that reason even if both apply.
void ABTestService::OnRegistered(const RegisterResponse &response, const std::string &text) {
	logger->Info("Register API call returned SUCCESS. [" + text + "]");
	const ABTestInstanceData &offer = response.TestData;
	if (m_abTestUserData.currentInstance) {
		OnOfferWhileInTest(offer);
		return;
	}
	EnumTestImplPolicy policy = Config::TEST_IMPLEMENTATION_POLICY();
	bool isImplemented = policy == EnumTestImplPolicy::WEAK ||
						 (policy == EnumTestImplPolicy::STRICT && FindImplementation(offer.TestSlug));
	if (offer.TestKey.empty())
		FinishWithError(ClientErrorCodes::INVALID_JSON, TestRejectReason::INVALID_JSON);
	else if (IsForcedExit(offer.TestKey))
		Refuse(offer.TestKey, TestRejectReason::CLIENT_FORCED_TO_REJECT,
			   ClientErrorCodes::NO_CLIENT_TEST_INSTANCE_IMPL);
	else if (!isImplemented)
		Refuse(offer.TestKey, TestRejectReason::NO_CLIENT_TEST_INSTANCE_IMPL,
			   ClientErrorCodes::NO_CLIENT_TEST_INSTANCE_IMPL);
	else if (offer.VariantData.text.empty())
		Refuse(offer.TestKey, TestRejectReason::INVALID_VARIANT, ClientErrorCodes::INVALID_VARIANT);
	else
		Accept(offer);
}

// The current test is kept, and the offer is turned down. If the current one is ACCEPTED, the flow
// ends here; if it is still ASSIGNED, the flow stays open until the reply to NotifyStatus ends it.
void ABTestService::OnOfferWhileInTest(const ABTestInstanceData &offer) {
	if (IsForcedExit(offer.TestKey)) {
		Refuse(offer.TestKey, TestRejectReason::CLIENT_FORCED_TO_REJECT,
			   ClientErrorCodes::NO_CLIENT_TEST_INSTANCE_IMPL);
		return;
	}
	NotifyStatus(offer.TestKey, TestInstanceStatus::REJECTED, TestRejectReason::ALREADY_IN_TEST);
	if (m_abTestUserData.currentInstance->TestInstanceStatus == TestInstanceStatus::ACCEPTED) {
		AttachAnalyticsPayload();
		FinishSilently();
	}
}

// Doesn't wait for the backend: the flow ends with the error right away. When the reply comes
// later, m_isABTestLoaded is already true, so it doesn't finish the flow again.
void ABTestService::Refuse(const std::string &testKey, const char *reason, int errorCode) {
	// The string_view makes this a comparison of the texts; two const char* would be compared by
	// address.
	if (reason == std::string_view(TestRejectReason::CLIENT_FORCED_TO_REJECT))
		logger->Info("Client forced to exit registered test before, so sending REJECTED status");
	NotifyStatus(testKey, TestInstanceStatus::REJECTED, reason);
	FinishWithError(errorCode, reason);
}

// Takes the offer as the current test. One that comes as ACCEPTED ends the flow with success; one
// with another status is stored as ASSIGNED and has to be confirmed first, which OnNotified
// completes.
void ABTestService::Accept(const ABTestInstanceData &offer) {
	auto instance = std::make_shared<ABTestInstanceData>(offer);
	instance->RegisterTimestamp = std::to_string(TimeUtils::GetEpochTimestamp());
	instance->RegisterAppVersion = HwApp::AppVersion();
	instance->RegisterBuildNumber = std::to_string(HwApp::AppBuildNumber());
	bool isAccepted = offer.TestInstanceStatus == TestInstanceStatus::ACCEPTED;
	if (!isAccepted)
		instance->TestInstanceStatus = TestInstanceStatus::ASSIGNED;
	m_abTestUserData.currentInstance = instance;
	// Stored before the confirmation is sent. If the game stops before the reply, the next start
	// finds the test ASSIGNED, asks for its status and, if it is PUBLISHED, sends the confirmation
	// again.
	PersistInstance();
	if (isAccepted) {
		AttachAnalyticsPayload();
		FinishWithSuccess();
	} else {
		NotifyStatus(instance->TestKey, TestInstanceStatus::ACCEPTED);
	}
}

// Without a reason, the request's Reason is left as it was made. A failed call changes nothing in
// the current test, so one that is ASSIGNED stays so until a later start.
void ABTestService::NotifyStatus(const std::string &testKey, const char *status, const char *reason) {
	auto request = MakeRequest<NotifyStatusRequest>();
	request.TestKey = testKey;
	request.TestInstanceStatus = status;
	if (reason)
		request.Reason = reason;
	m_adapter->NotifyStatus(
		request, [this](const NotifyStatusResponse &response, const std::string &text) { OnNotified(response, text); },
		[this](const ErrorResponse &, const std::string &text) {
			logger->Info("NotifyStatus API call returned ERROR. [" + text + "]");
			// False only while the flow waits for this reply. After Refuse, for example, the flow
			// is already over.
			if (!m_isABTestLoaded)
				FinishSilently();
		});
}

void ABTestService::OnNotified(const NotifyStatusResponse &response, const std::string &text) {
	logger->Info("NotifyStatus API call returned SUCCESS. [" + text + "]");
	const auto &current = m_abTestUserData.currentInstance;
	// A confirmation counts only for the current test: a reply with another key, or one that does
	// not say ACCEPTED, falls through to the cases below.
	if (current && response.ResponseStatus == API::PAYLOAD_KEY__RESPONSE_STATUS__SUCCESS &&
		response.TestKey == current->TestKey && response.TestInstanceStatus == TestInstanceStatus::ACCEPTED) {
		current->TestInstanceStatus = TestInstanceStatus::ACCEPTED;
		PersistInstance();
		// The implementation hears of the test before the game's success callback does, which
		// FinishWithSuccess calls.
		if (ITestImpl *implementation = FindImplementation(current->TestSlug))
			implementation->RegisterSuccessHandler(*current);
		AttachAnalyticsPayload();
		FinishWithSuccess();
		return;
	}
	// The backend now knows of the forced exit, so the key needn't be kept for another refusal.
	if (response.TestInstanceStatus == TestInstanceStatus::REJECTED && IsForcedExit(response.TestKey))
		ForgetForcedExit(response.TestKey);
	if (!m_isABTestLoaded)
		FinishSilently();
}

// Needs a current test, which Start has checked. A failed call says nothing about the test, so the
// player stays in it.
void ABTestService::GetTestStatus() {
	auto request = MakeRequest<GetTestStatusRequest>();
	request.TestKey = m_abTestUserData.currentInstance->TestKey;
	m_adapter->GetTestStatus(
		request,
		[this](const GetTestStatusResponse &response, const std::string &text) { OnTestStatus(response, text); },
		[this](const ErrorResponse &, const std::string &text) {
			logger->Info("GetTestStatus API call returned ERROR. [" + text + "]");
			AttachAnalyticsPayloadWhenAccepted();
			FinishSilently();
		});
}

void ABTestService::OnTestStatus(const GetTestStatusResponse &response, const std::string &text) {
	logger->Info("GetTestStatus API call returned SUCCESS. [" + text + "]");
	// A copy of the pointer, because MoveCurrentTestToHistory empties the member while
	// FinishWithExit still needs the instance.
	std::shared_ptr<ABTestInstanceData> current = m_abTestUserData.currentInstance;
	const std::string &status = response.TestStatus;
	if (!current) {
		// The player has left it in the meantime.
		FinishSilently();
	} else if (status == TestStatus::PUBLISHED) {
		// The confirmation got lost in an earlier run, so it is sent again, and its reply ends the
		// flow.
		if (current->TestInstanceStatus == TestInstanceStatus::ASSIGNED)
			NotifyStatus(current->TestKey, TestInstanceStatus::ACCEPTED);
		else
			FinishSilently();
	} else if (status == TestStatus::ABORTED || status == TestStatus::USERS_RELEASED) {
		logger->Info("Test this user currently in changed status to " + status + ". So releasing user " +
					 Quoted(m_userService->GetUserID()) + " from test " + Quoted(current->TestKey));
		RemoveAnalyticsPayload();
		MoveCurrentTestToHistory();
		FinishWithExit(current);
	} else {
		// Reached by the other statuses, such as STOPPED or EXPIRED, which leave the player in the
		// test.
		AttachAnalyticsPayload();
		FinishSilently();
	}
}

bool ABTestService::IsForcedExit(const std::string &testKey) const {
	const auto &keys = m_abTestServiceConfigData.ForcedExitButNotNotifiedTestKeyList;
	return keys && std::ranges::find(*keys, testKey) != keys->end();
}

// The key must be in the list: the optional is used without a check, and erasing at the end would
// be undefined behaviour. Callers ask IsForcedExit first.
void ABTestService::ForgetForcedExit(const std::string &testKey) {
	auto &keys = *m_abTestServiceConfigData.ForcedExitButNotNotifiedTestKeyList;
	auto place = std::ranges::find(keys, testKey);
	logger->Info(
		"Force to exit successfully notified successfully, removing from ForcedExitButNotNotifiedTestKeyList.(" +
		std::to_string(place - keys.begin()) + ")");
	keys.erase(place);
	PersistConfig();
}

// Takes the player out at once, whatever the backend answers. The key is noted and stored before
// the request goes out, so that after a failed call or a restart a new offer of the same test is
// still refused. Without a current test there is nothing to do, and the result is true as well.
bool ABTestService::ForceToExitCurrentTest() {
	logger->Info("Trying to force client to exit current test...");
	if (!m_abTestUserData.currentInstance)
		return true;
	// A copy, since the instance leaves currentInstance below and the handlers need the key later.
	std::string testKey = m_abTestUserData.currentInstance->TestKey;
	logger->Info("User found on test " + Quoted(testKey));
	if (IsForcedExit(testKey))
		return true;
	auto &keys = m_abTestServiceConfigData.ForcedExitButNotNotifiedTestKeyList;
	if (!keys)
		keys.emplace();
	keys->push_back(testKey);
	PersistConfig();

	// Sent directly and not through NotifyStatus, whose handlers can end the flow at the start;
	// these only look after the list of keys.
	auto request = MakeRequest<NotifyStatusRequest>();
	request.TestKey = testKey;
	request.TestInstanceStatus = TestInstanceStatus::REJECTED;
	request.Reason = TestRejectReason::CLIENT_FORCED_TO_REJECT;
	std::string call = "Server call for force exit current test test  " + Quoted(testKey) + " completed with ";
	m_adapter->NotifyStatus(
		request,
		[this, testKey, call](const NotifyStatusResponse &, const std::string &) {
			logger->Info(call + "success...");
			// Asked again at the time of the reply, because OnNotified may have removed the key by
			// then.
			if (IsForcedExit(testKey))
				ForgetForcedExit(testKey);
		},
		[this, call](const ErrorResponse &, const std::string &text) {
			// The key stays in the list, so a later offer of the test is refused and reported
			// again.
			logger->Info(call + "error... [" + text + "]");
		});

	// Tracked before the payload is removed and the test moved to the history.
	m_analyticsService->TrackEvent(
		"abtest_forced_exit", AnalyticsParameters{{"tarnquill_id", m_userService->GetUserID()}, {"test_key", testKey}});
	RemoveAnalyticsPayload();
	MoveCurrentTestToHistory();
	return true;
}

// Runs first in each Finish operation, so the game's callbacks already see the service as loaded.
void ABTestService::EndLoading(const char *how) {
	m_isABTestLoading = false;
	m_isABTestLoaded = true;
	logger->Info(std::string("Finishing AB Test flow with ") + how);
}

// Comes last in each Finish operation, after the callbacks and events that tell the outcome.
void ABTestService::TellFlowCompleted() {
	m_onABTestBootFlowCompletedExternalHandler();
	EventDispatcher::DispatchEvent(HwEvent::AB_TEST_BOOT_FLOW_COMPLETED);
}

void ABTestService::FinishSilently() {
	EndLoading("silently");
	TellFlowCompleted();
}

// The game gets the error twice, through its callback and then as an event, before it hears that
// the flow is complete.
void ABTestService::FinishWithError(int errorCode, const std::string &errorMessage) {
	EndLoading("error");
	m_onRegisterErrorExternalHandler(errorCode, errorMessage);
	EventDispatcher::DispatchEvent(HwEvent::AB_REGISTER_TEST_ERROR,
								   {{"errorCode", errorCode}, {"errorMessage", errorMessage}});
	TellFlowCompleted();
}

// The current test must be set, as the callback and the event both hand it out.
void ABTestService::FinishWithSuccess() {
	EndLoading("success");
	m_onRegisterSuccessExternalHandler(m_abTestUserData.currentInstance);
	EventDispatcher::DispatchEvent(HwEvent::AB_REGISTER_TEST_SUCCESS,
								   {{"testInstanceData", m_abTestUserData.currentInstance}});
	TellFlowCompleted();
}

// Gets the instance as an argument because currentInstance is already empty here. The test's
// implementation is told first, so it can undo its changes before the game's callback and the
// event follow.
void ABTestService::FinishWithExit(std::shared_ptr<ABTestInstanceData> testInstance) {
	EndLoading("exit test");
	if (ITestImpl *implementation = FindImplementation(testInstance->TestSlug))
		implementation->ExitTestHandler(testInstance->TestKey);
	m_onExitTestExternalHandler(testInstance->TestKey, "");
	EventDispatcher::DispatchEvent(HwEvent::AB_EXIT_TEXT, {{"testInstance", testInstance}});
	TellFlowCompleted();
}
