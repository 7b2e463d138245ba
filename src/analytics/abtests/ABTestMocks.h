#pragma once

#include "analytics/abtests/ABTestService.h"

// A test that changes nothing in the game. It is there to try the way through the backend; no build registers it.
class MockTestImpl final : public AbstractTestImpl {
public:
	MockTestImpl() : AbstractTestImpl("mock_test_impl_key") {}

	// This test has nothing to switch on or off.
	void RegisterSuccessHandler(const ABTestInstanceData &) override {}
	void ExitTestHandler(const std::string &) override {}
};

// A link to the test backend that never reaches it: each call is logged and fails in the next frame, with an empty
// error. No build uses it.
class MockABTestAPIAdapter final : public IABTestAPIAdapter {
public:
	void Register(const RegisterRequest &request, ABTestServiceConsts::InternalRegisterSuccessHandler success,
				  ABTestServiceConsts::InternalRegisterErrorHandler error) override;
	void NotifyStatus(const NotifyStatusRequest &request,
					  ABTestServiceConsts::InternalNotifyStatusSuccessHandler success,
					  ABTestServiceConsts::InternalNotifyStatusErrorHandler error) override;
	void GetTestStatus(const GetTestStatusRequest &request,
					   ABTestServiceConsts::InternalGetTestStatusSuccessHandler success,
					   ABTestServiceConsts::InternalGetTestStatusErrorHandler error) override;
};
