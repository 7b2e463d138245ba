#pragma once

#include "analytics/IAnalyticsService.h"
#include "analytics/abtests/ABTestAPIAdapter.h"
#include "analytics/abtests/IABTestService.h"
#include "engine/core/Callback.h"
#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

#include <map>
#include <memory>
#include <string>

// What the game does for one test, named by its slug.
class ITestImpl {
public:
	virtual ~ITestImpl() = default;
	virtual const std::string &TestSlug() const = 0;
	virtual void RegisterSuccessHandler(const ABTestInstanceData &testInstance) = 0;
	virtual void ExitTestHandler(const std::string &testKey) = 0;
};

// An implementation that is told its slug once, when it is made.
class AbstractTestImpl : public ITestImpl {
public:
	explicit AbstractTestImpl(std::string testSlug) : m_testSlug(std::move(testSlug)) {}
	const std::string &TestSlug() const override { return m_testSlug; }

private:
	std::string m_testSlug;
};

// Registers the player for a test, keeps it across runs, and sees at each start whether it still runs.
class ABTestService final : public AbstractService, public IABTestService {
public:
	using RegisterSuccessCallback = engine::Callback<std::shared_ptr<ABTestInstanceData>>;
	using RegisterErrorCallback = engine::Callback<int, const std::string &>;
	using ExitTestCallback = engine::Callback<const std::string &, const std::string &>;
	using ABTestBootFlowCompletedCallback = engine::Callback<>;

	// Throws HwException 10004 when one of the callbacks is missing.
	ABTestService(RegisterSuccessCallback onRegisterSuccess, RegisterErrorCallback onRegisterError,
				  ExitTestCallback onExitTest, ABTestBootFlowCompletedCallback onABTestBootFlowCompleted);

	std::shared_ptr<const ABTestInstanceData> GetRegisteredTest() override { return m_abTestUserData.currentInstance; }
	bool IsInABTest() override;
	bool IsABTestLoading() override { return m_isABTestLoading; }
	bool IsABTestLoaded() override { return m_isABTestLoaded; }
	bool ForceToExitCurrentTest() override;
	void Awake() override;
	void Start() override;
	void Destroy() override;

private:
	void ReadState();
	void PersistConfig();
	void PersistInstance();
	void MoveCurrentTestToHistory();
	ITestImpl *FindImplementation(const std::string &testSlug) const;
	void AttachAnalyticsPayload();
	void RemoveAnalyticsPayload();
	// Only a test that is accepted shows in the reports.
	void AttachAnalyticsPayloadWhenAccepted();

	// The flow at the start: one request after another, until one of the Finish operations ends it.
	template <class Request>
	Request MakeRequest() const;
	void Register();
	void OnRegistered(const RegisterResponse &response, const std::string &text);
	void OnOfferWhileInTest(const ABTestInstanceData &offer);
	void Accept(const ABTestInstanceData &offer);
	void Refuse(const std::string &testKey, const char *reason, int errorCode);
	void NotifyStatus(const std::string &testKey, const char *status, const char *reason = nullptr);
	void OnNotified(const NotifyStatusResponse &response, const std::string &text);
	void GetTestStatus();
	void OnTestStatus(const GetTestStatusResponse &response, const std::string &text);
	bool IsForcedExit(const std::string &testKey) const;
	void ForgetForcedExit(const std::string &testKey);

	void EndLoading(const char *how);
	void FinishSilently();
	void FinishWithError(int errorCode, const std::string &errorMessage);
	void FinishWithSuccess();
	void FinishWithExit(std::shared_ptr<ABTestInstanceData> testInstance);
	void TellFlowCompleted();

	ServiceDependency<IPersistencyService> m_persistenceService{*this};
	ServiceDependency<IUserService> m_userService{*this};
	ServiceDependency<IAnalyticsService> m_analyticsService{*this};
	ABTestUserData m_abTestUserData;
	ABTestConfigData m_abTestServiceConfigData;
	RegisterSuccessCallback m_onRegisterSuccessExternalHandler;
	RegisterErrorCallback m_onRegisterErrorExternalHandler;
	ExitTestCallback m_onExitTestExternalHandler;
	ABTestBootFlowCompletedCallback m_onABTestBootFlowCompletedExternalHandler;
	std::unique_ptr<IABTestAPIAdapter> m_adapter;
	bool m_isABTestLoading = false;
	bool m_isABTestLoaded = false;
	std::map<std::string, std::shared_ptr<ITestImpl>> m_testImplMap;
};
