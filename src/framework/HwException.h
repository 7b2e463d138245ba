#pragma once

#include "engine/core/Exception.h"

#include <exception>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// What code of the framework fails with: a number beside the message, so that a caller can tell failures apart.
class HwException : public engine::Exception {
public:
	HwException(int errorCode, std::string message, std::exception_ptr rootException = nullptr)
		: Exception(std::move(message)), ErrorCode(errorCode), RootException(rootException) {}

	const int ErrorCode;
	// The exception that has led to this one, or none.
	const std::exception_ptr RootException;
};

namespace HwCoreErrors {
inline constexpr int GENERIC_EXCEPTION = 10000;
inline constexpr int SERVICE_PARAMETERS_ARE_NOT_SET_IN_CONTEXT__ERROR_CODE = 10001;
inline constexpr int SERVICE_NOT_INITIALIZED_OR_NOT_FOUND = 10002;
inline constexpr int SERVICE_DEPENDENCY_NOT_INITIALIZED_OR_NOT_FOUND = 10003;
inline constexpr int SDK_NOT_CONFIGURED_PROPERLY_TO_RUN = 10004;
inline constexpr int SDK_SUB_CONTEXT_CANNOT_BE_VALIDATED = 10005;
inline constexpr int PARAMETERS_CANNOT_BE_VALIDATED = 10006;
inline constexpr int SERVICE_ADAPTER_IS_NOT_READY = 10007;
inline constexpr int SERVICE_ADAPTER_GENERIC_ERROR = 10008;
inline constexpr int HTTP_ADAPTER_EXCEPTION = 10009;

extern const std::map<int, std::string> ERROR_MESSAGE_MAP;
} // namespace HwCoreErrors

// The texts of all numbered errors. A service may add a table of its own.
namespace HwErrorRepository {
// The code of the repository's own failures.
inline constexpr int ERROR_REPOSITORY_CANNOT_REGISTER = 99999;

void Start();
bool IsStarted();
void RegisterError(int errorCode, std::string_view errorMessage);
void RegisterError(const std::map<int, std::string> &errorMap);
std::optional<std::string> GetErrorMessage(int errorCode);
} // namespace HwErrorRepository

// Exceptions in the one fixed form. Without a list of arguments the text stays as it is, placeholders included.
namespace HwExceptionHelper {
using Args = std::vector<std::string>;

// The first two take the registered text of the code, and name the class that fails if there is one. The others take a
// text of their own, or that of another exception.
HwException CreateException(int errorCode, const std::type_info &source, const Args &args = {});
HwException CreateException(int errorCode, std::nullptr_t noSource, const Args &args = {});
HwException CreateException(int errorCode, std::string_view message, const std::optional<Args> &args = std::nullopt);
HwException CreateException(int errorCode, const std::exception &exception,
							const std::optional<Args> &args = std::nullopt);
std::string CreateErrorMessage(int errorCode, const std::type_info &source, const Args &args = {});
std::string CreateErrorMessage(int errorCode, std::nullptr_t noSource, const Args &args = {});
std::string CreateErrorMessage(int errorCode, std::string_view message, const std::optional<Args> &args = std::nullopt);
std::string getArgsStr(const Args &args);
} // namespace HwExceptionHelper
