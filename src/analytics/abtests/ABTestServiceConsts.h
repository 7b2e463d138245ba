/*
 * Gathers the vocabulary of the test service: stored keys, context keys, endpoints, statuses,
 * reject reasons, error codes and the handler types of its requests. The flow compares the
 * backend's replies with these texts and sends some of them back, so their spelling is part of the
 * protocol. The Config functions turn the context keys into typed values with defaults.
 */
#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "framework/Context.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Declarations are enough here, since the handlers take references and the list of implementations
// holds shared pointers.
class ITestImpl;
struct ErrorResponse;
struct GetTestStatusResponse;
struct NotifyStatusResponse;
struct RegisterResponse;

// Decides on an offer whose slug has no implementation: WEAK takes it all the same, STRICT refuses
// it with NO_CLIENT_TEST_INSTANCE_IMPL.
enum class EnumTestImplPolicy { WEAK, STRICT };
// Start writes the policy to the log by these names.
ENUM_NAMES(EnumTestImplPolicy, WEAK, STRICT)

enum class EnumABFlowEndStatus { NONE, SUCCESS, FAIL, IN_TEST };

// The names, texts and numbers that the test service shares with its backend, its settings and its stored keys.
namespace ABTestServiceConsts {

inline constexpr const char *SDK_VERSION = "2.3.0";
inline constexpr const char *SERVICE_MODULE_NAME = "AB-API";
// Twelve hours: 12 * 60 * 60 = 43200. After a register call at 1700000000, the next one can go out
// from 1700043200 on.
inline constexpr int64_t DEFAULT_CALL_REGISTER_TIME_RATE_LIMIT_SECONDS = 43200;
// Holds the test that the player is in, despite the "abconfig" in its text; the service's own data
// is under "config" below. Changing one of these three keys would leave the saved state behind
// unread.
inline constexpr const char *PERSISTENCY__CURRENT_AB_TEST_INSTANCE = "sttg/abservice/abconfig";
inline constexpr const char *PERSISTENCY__AB_TEST_HISTORY = "sttg/abservice/abtest_history";
inline constexpr const char *PERSISTENCY__AB_TEST_SERVICE_CONFIG = "sttg/abservice/config";
// Used both to attach and to remove the payload, so the two sides stay in step.
inline constexpr const char *ANALYTICS_EVENT_PAYLOAD_KEY__AB_TEST_KEY = "test_key";
inline constexpr const char *ANALYTICS_EVENT_PAYLOAD_KEY__AB_VARIANT_KEY = "variant_key";

namespace Context {
inline constexpr const char *NAME = "ctx/abservice";
inline constexpr const char *KEY__SDK_VERSION = "SDKVersion";
inline constexpr const char *KEY__FORCE_DISABLE = "forcedisable";
// Must be put in as an int64_t.
inline constexpr const char *KEY__REGISTER_TEST_CALL_TIME_LIMIT_SECONDS = "registertestcalltimelimit";
inline constexpr const char *KEY__TEST_IMPLEMENTATION_POLICY = "testimplementationpolicy";
inline constexpr const char *KEY__TEST_IMPLEMENTATIONS = "testimplementations";
// Must be put in as a float, or Awake uses HTTP_TIMEOUT.
inline constexpr const char *KEY__AB_SERVICE_TIMEOUT_VALUE = "abservicetimeoutvalue";
} // namespace Context

// The settings of the service. They are read from the context each time.
namespace Config {
// False unless set. When true, Start sends no request, but a stored test stays stored.
bool FORCE_DISABLE();
int64_t CALL_REGISTER_TIME_RATE_LIMIT_SECONDS();
EnumTestImplPolicy TEST_IMPLEMENTATION_POLICY();
// Awake copies the list into its map, so implementations put in later are not seen until the next
// Awake.
std::vector<std::shared_ptr<ITestImpl>> TEST_IMPLEMENTATIONS();
} // namespace Config

namespace HwEvent {
inline constexpr const char *AB_REGISTER_TEST_SUCCESS = "ab-register-test-success";
inline constexpr const char *AB_REGISTER_TEST_ERROR = "ab-register-test-error";
// The name says TEXT, the value says test. FinishWithExit dispatches it.
inline constexpr const char *AB_EXIT_TEXT = "ab-exit-test";
inline constexpr const char *AB_TEST_BOOT_FLOW_COMPLETED = "ab-test-boot-flow-completed";
} // namespace HwEvent

namespace API {
inline constexpr const char *REGISTER_ENDPOINT = "/v2/register";
inline constexpr const char *NOTIFY_STATUS_ENDPOINT = "/v2/test/{0}/notify-status";
inline constexpr const char *GET_TEST_ENDPOINT = "/v2/test/{0}";
inline constexpr float HTTP_TIMEOUT = 15;
inline constexpr const char *PAYLOAD_KEY__RESPONSE_STATUS = "status";
// OnNotified confirms a test only if the reply has this status.
inline constexpr const char *PAYLOAD_KEY__RESPONSE_STATUS__SUCCESS = "ok";
inline constexpr const char *PAYLOAD_KEY__RESPONSE_STATUS__ERROR = "error";
} // namespace API

namespace UserType {
// Register picks one of the two by whether this is a first install.
inline constexpr const char *NEW_USER = "NEW_USER";
inline constexpr const char *EXISTING_USER = "EXISTING_USER";
} // namespace UserType

namespace TestInstanceStatus {
// ASSIGNED is a test that is stored here but not yet confirmed by the backend, ACCEPTED one that
// is confirmed. REJECTED is sent for a test that is refused or left.
inline constexpr const char *ASSIGNED = "ASSIGNED";
inline constexpr const char *ACCEPTED = "ACCEPTED";
inline constexpr const char *REJECTED = "REJECTED";
} // namespace TestInstanceStatus

namespace TestStatus {
// OnTestStatus tells three groups apart: PUBLISHED confirms a test that is still ASSIGNED, ABORTED
// and USERS_RELEASED take the player out, and the others leave them in.
inline constexpr const char *DRAFT = "DRAFT";
inline constexpr const char *PUBLISHED = "PUBLISHED";
inline constexpr const char *STOPPED = "STOPPED";
inline constexpr const char *COMPLETED = "COMPLETED";
inline constexpr const char *LIMIT_REACHED = "LIMIT_REACHED";
inline constexpr const char *EXPIRED = "EXPIRED";
inline constexpr const char *ABORTED = "ABORTED";
inline constexpr const char *USERS_RELEASED = "USERS_RELEASED";
} // namespace TestStatus

namespace TestRejectReason {
// Refuse uses the reason twice: it goes to the backend, and to the game as the error message.
inline constexpr const char *UNKNOWN = "UNKNOWN";
inline constexpr const char *TIMEOUT = "TIMEOUT";
inline constexpr const char *ALREADY_IN_TEST = "ALREADY_IN_TEST";
inline constexpr const char *HTTP_ERROR = "HTTP_ERROR";
inline constexpr const char *INVALID_JSON = "INVALID_JSON";
inline constexpr const char *INVALID_VARIANT = "INVALID_VARIANT";
inline constexpr const char *NO_CLIENT_TEST_INSTANCE_IMPL = "NO_CLIENT_TEST_INSTANCE_IMPL";
inline constexpr const char *CLIENT_FORCED_TO_REJECT = "CLIENT_FORCED_TO_REJECT";
} // namespace TestRejectReason

namespace ClientErrorCodes {
// These go to the game's error callback. CLIENT_FORCED_TO_REJECT has no number of its own and is
// reported with 906.
inline constexpr int UNKNOWN = 900;
inline constexpr int TIMEOUT = 901;
inline constexpr int ALREADY_IN_TEST = 902;
inline constexpr int HTTP_ERROR = 903;
inline constexpr int INVALID_JSON = 904;
inline constexpr int INVALID_VARIANT = 905;
inline constexpr int NO_CLIENT_TEST_INSTANCE_IMPL = 906;
} // namespace ClientErrorCodes

// Each handler also gets the text of the reply as it came.
using InternalRegisterSuccessHandler = engine::Callback<const RegisterResponse &, const std::string &>;
using InternalRegisterErrorHandler = engine::Callback<const ErrorResponse &, const std::string &>;
using InternalNotifyStatusSuccessHandler = engine::Callback<const NotifyStatusResponse &, const std::string &>;
using InternalNotifyStatusErrorHandler = engine::Callback<const ErrorResponse &, const std::string &>;
using InternalGetTestStatusSuccessHandler = engine::Callback<const GetTestStatusResponse &, const std::string &>;
using InternalGetTestStatusErrorHandler = engine::Callback<const ErrorResponse &, const std::string &>;

} // namespace ABTestServiceConsts

// Fills in the version of the test service's context, and checks the types of its other values.
class ABTestServiceContextDef final : public ISubContextDef {
public:
	void Init() override;
	bool Validate(std::string &notValidatedReason) override;
};
