#pragma once

#include "analytics/IAnalyticsService.h"
#include "analytics/abtests/ABTestAPIAdapter.h"
#include "analytics/abtests/IABTestService.h"
#include "engine/core/Callback.h"
#include "framework/AbstractService.h"
#include "framework/IUserService.h"
#include "framework/store/IPersistencyService.h"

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

	// Throws HwException 10004 when one is missing.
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
