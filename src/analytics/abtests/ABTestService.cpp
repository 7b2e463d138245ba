/*
 * Holds the state of the test service and moves it between memory, storage and the analytics
 * payload. Awake has to run before Start: it builds the adapter that sends the requests, and loads
 * the current test and the time of the last register call, from which Start chooses its way.
 * Changes to either are written back through the Persist methods. Destroy lets go of the services,
 * the callbacks and the adapter, so the service can't make requests after it.
 */
#include "analytics/abtests/ABTestService.h"

#include "framework/HwApp.h"
#include "framework/HwException.h"
#include "framework/HwUtils.h"

#include <any>

using namespace ABTestServiceConsts;

namespace {

std::string Now() {
	return std::to_string(TimeUtils::GetEpochTimestamp());
}

} // namespace

ABTestService::ABTestService(RegisterSuccessCallback onRegisterSuccess, RegisterErrorCallback onRegisterError,
							 ExitTestCallback onExitTest, ABTestBootFlowCompletedCallback onABTestBootFlowCompleted)
	: AbstractService(std::make_shared<ABTestServiceContextDef>()),
	  m_onRegisterSuccessExternalHandler(std::move(onRegisterSuccess)),
	  m_onRegisterErrorExternalHandler(std::move(onRegisterError)), m_onExitTestExternalHandler(std::move(onExitTest)),
	  m_onABTestBootFlowCompletedExternalHandler(std::move(onABTestBootFlowCompleted)) {
	// The Finish operations call these without a check, so a missing one has to be refused here.
	if (!m_onRegisterSuccessExternalHandler || !m_onRegisterErrorExternalHandler || !m_onExitTestExternalHandler ||
		!m_onABTestBootFlowCompletedExternalHandler)
		throw HwExceptionHelper::CreateException(HwCoreErrors::SDK_NOT_CONFIGURED_PROPERLY_TO_RUN,
												 typeid(ABTestService), {"ABTestService"});
}

// A test without a key counts as none here, although GetRegisteredTest still returns it.
bool ABTestService::IsInABTest() {
	return m_abTestUserData.currentInstance && !m_abTestUserData.currentInstance->TestKey.empty();
}

void ABTestService::Awake() {
	// The leading :: picks the class. Plain Context would be ambiguous with the namespace that the
	// using directive brings in.
	if (::Context::GetInstance().ContainsData(ABTestServiceConsts::Context::NAME,
											  ABTestServiceConsts::Context::KEY__TEST_IMPLEMENTATIONS)) {
		auto implementations = Config::TEST_IMPLEMENTATIONS();
		// Of two implementations with the same slug, the later one in the list stays.
		for (const auto &implementation : implementations)
			m_testImplMap[implementation->TestSlug()] = implementation;
		logger->Info("Read KEY__TEST_IMPLEMENTATIONS from context with " + std::to_string(implementations.size()) +
					 " implementations.");
	}
	m_isABTestLoading = m_isABTestLoaded = false;
	std::any timeout = ::Context::GetInstance().GetData(ABTestServiceConsts::Context::NAME,
														ABTestServiceConsts::Context::KEY__AB_SERVICE_TIMEOUT_VALUE);
	// The pointer form of any_cast gives null instead of throwing. A timeout stored as anything
	// but a float, even as an int or a double, therefore falls back to HTTP_TIMEOUT.
	const float *seconds = std::any_cast<float>(&timeout);
	m_adapter = std::make_unique<HollowmirABTestAPIAdapter>(seconds ? *seconds : API::HTTP_TIMEOUT);
	ReadState();
}

void ABTestService::Destroy() {
	m_persistenceService.Set(nullptr);
	m_userService.Set(nullptr);
	m_analyticsService.Set(nullptr);
	m_onRegisterSuccessExternalHandler = nullptr;
	m_onRegisterErrorExternalHandler = nullptr;
	m_onExitTestExternalHandler = nullptr;
	m_onABTestBootFlowCompletedExternalHandler = nullptr;
	m_adapter = nullptr;
	m_isABTestLoading = m_isABTestLoaded = false;
}

// A damaged text counts as none.
void ABTestService::ReadState() {
	// With nothing stored, the defaults stay, and a LastRegisterCalledTimestamp of -1 lets Start
	// register without a wait.
	std::string config = m_persistenceService->GetString(PERSISTENCY__AB_TEST_SERVICE_CONFIG);
	if (!config.empty()) {
		m_abTestServiceConfigData = HwJson::Deserialize<ABTestConfigData>(config).value_or(ABTestConfigData());
		logger->Info("Local persisted ab test service configuration data read [" + config + "]");
	}
	std::string instance = m_persistenceService->GetString(PERSISTENCY__CURRENT_AB_TEST_INSTANCE);
	if (!instance.empty()) {
		m_abTestUserData.currentInstance =
			HwJson::Deserialize<std::shared_ptr<ABTestInstanceData>>(instance).value_or(nullptr);
		logger->Info("Local persisted test instance data read [" + instance + "]");
	}
}

void ABTestService::PersistConfig() {
	std::string text = HwJson::Serialize(m_abTestServiceConfigData);
	m_persistenceService->SetString(PERSISTENCY__AB_TEST_SERVICE_CONFIG, text, true);
	logger->Info("Local persisted ab test service configuration data updated [" + text + "]");
}

// Also runs with no current test: after an exit this overwrites the stored copy, which would
// otherwise bring the test back at the next Awake.
void ABTestService::PersistInstance() {
	std::string text = HwJson::Serialize(m_abTestUserData.currentInstance);
	m_persistenceService->SetString(PERSISTENCY__CURRENT_AB_TEST_INSTANCE, text, true);
	logger->Info("Local persisted test instance data updated [" + text + "]");
}

void ABTestService::MoveCurrentTestToHistory() {
	if (!m_abTestUserData.currentInstance)
		return;
	auto &history = m_abTestUserData.historyData;
	// The list is built again from storage, so that the entries of earlier runs are kept when it
	// is written back. A text that can't be read leaves it empty.
	history.clear();
	std::string text = m_persistenceService->GetString(PERSISTENCY__AB_TEST_HISTORY);
	if (!text.empty()) {
		history = HwJson::Deserialize<std::vector<ABTestInstanceHistoryData>>(text).value_or(history);
		logger->Info("Local persisted test instance history data read [" + text + "]");
	}
	// The exchange empties currentInstance, which PersistInstance below relies on. The pointer it
	// returns lives until the end of the statement, so the instance is still there while the entry
	// copies from it.
	history.emplace_back(*std::exchange(m_abTestUserData.currentInstance, nullptr), Now(), HwApp::AppVersion(),
						 std::to_string(HwApp::AppBuildNumber()));
	PersistInstance();
	text = HwJson::Serialize(history);
	m_persistenceService->SetString(PERSISTENCY__AB_TEST_HISTORY, text, true);
	logger->Info("Local persisted test instance history data updated [" + text + "]");
}

// The map keeps ownership of the result. Null means that no implementation has this slug, or that
// the slug is empty, so callers have to check.
ITestImpl *ABTestService::FindImplementation(const std::string &testSlug) const {
	auto found = m_testImplMap.find(testSlug);
	return testSlug.empty() || found == m_testImplMap.end() ? nullptr : found->second.get();
}

void ABTestService::AttachAnalyticsPayload() {
	if (!m_abTestUserData.currentInstance)
		return;
	// Analytics is given functions and not values: each call looks at the current test again, and
	// gives an empty text once there is none.
	auto current = [this](std::string ABTestInstanceData::*member) {
		return m_abTestUserData.currentInstance ? (*m_abTestUserData.currentInstance).*member : std::string();
	};
	m_analyticsService->AddConfigFromContext(ANALYTICS_EVENT_PAYLOAD_KEY__AB_TEST_KEY,
											 [=] { return current(&ABTestInstanceData::TestKey); });
	m_analyticsService->AddConfigFromContext(ANALYTICS_EVENT_PAYLOAD_KEY__AB_VARIANT_KEY,
											 [=] { return current(&ABTestInstanceData::VariantKey); });
}

void ABTestService::AttachAnalyticsPayloadWhenAccepted() {
	if (m_abTestUserData.currentInstance &&
		m_abTestUserData.currentInstance->TestInstanceStatus == TestInstanceStatus::ACCEPTED)
		AttachAnalyticsPayload();
}

// The keys must be the same ones that AttachAnalyticsPayload adds.
void ABTestService::RemoveAnalyticsPayload() {
	m_analyticsService->RemoveConfigFromContext(ANALYTICS_EVENT_PAYLOAD_KEY__AB_TEST_KEY);
	m_analyticsService->RemoveConfigFromContext(ANALYTICS_EVENT_PAYLOAD_KEY__AB_VARIANT_KEY);
}
