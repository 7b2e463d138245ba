/*
 * Answers the requests of the test service with an error and sends nothing; each request goes
 * through Fail, and the success handlers are left uncalled.
 */
#include "analytics/abtests/ABTestMocks.h"

#include "framework/CallNextFrame.h"

using namespace ABTestServiceConsts;

namespace {

void Fail(const std::string &call, engine::Callback<const ErrorResponse &, const std::string &> error) {
	HwLogger::GetLogWriter<MockABTestAPIAdapter>().Info("Mock " + call + " call.");
	// The lambda holds its own copy of the handler, because Fail has returned by the time it runs.
	CallNextFrame([error] { error(ErrorResponse(), ""); });
}

} // namespace

void MockABTestAPIAdapter::Register(const RegisterRequest &, InternalRegisterSuccessHandler,
									InternalRegisterErrorHandler error) {
	Fail("register", error);
}

void MockABTestAPIAdapter::NotifyStatus(const NotifyStatusRequest &, InternalNotifyStatusSuccessHandler,
										InternalNotifyStatusErrorHandler error) {
	Fail("notify-status", error);
}

void MockABTestAPIAdapter::GetTestStatus(const GetTestStatusRequest &, InternalGetTestStatusSuccessHandler,
										 InternalGetTestStatusErrorHandler error) {
	Fail("get-test-status", error);
}
