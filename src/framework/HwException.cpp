/*
 * Builds the framework's numbered exceptions with their texts, and keeps the table that maps a
 * number to its text. Each CreateException leaves the wording to the CreateErrorMessage that takes
 * the same kind of source: a type or nullptr leads to the registered text, while a string or
 * another exception brings its own. The first lookup fills the table with the core texts, so it
 * needs no earlier Start. Failures of the table itself are reported with a text of their own,
 * which never reads the table and so cannot loop back into it.
 */
#include "framework/HwException.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Format.h"

#include <algorithm>

// Start passes each entry to RegisterError, so a new one needs a code of at least 1 other than
// 99999, and a text that is not empty.
const std::map<int, std::string> HwCoreErrors::ERROR_MESSAGE_MAP = {
	{GENERIC_EXCEPTION, "An exception occured! Details: {0}"},
	{SERVICE_PARAMETERS_ARE_NOT_SET_IN_CONTEXT__ERROR_CODE,
	 "Context parameters are not configured properly for service \"{0}\"."},
	{SERVICE_NOT_INITIALIZED_OR_NOT_FOUND,
	 "Somebody is trying to access \"{0}\" but service key not found or service is not ready yet."},
	{SERVICE_DEPENDENCY_NOT_INITIALIZED_OR_NOT_FOUND,
	 "Service has dependency to \"{0}\" but cannot dependent service is null or not initialized."},
	{SDK_NOT_CONFIGURED_PROPERLY_TO_RUN,
	 "Service SDK \"{0}\" is not properly configured. Breaking the service initialization."},
	{SDK_SUB_CONTEXT_CANNOT_BE_VALIDATED, "Service SDK sub context cannot be validated. Details: {0}"},
	{PARAMETERS_CANNOT_BE_VALIDATED, "Cannot validate parameters passed. Details: {0}"},
	{SERVICE_ADAPTER_IS_NOT_READY, "Service communication adapter is not ready yet for service \"{0}\""},
	{SERVICE_ADAPTER_GENERIC_ERROR, "An exception occured during service adapter remote call. (details: \"{0}\")"},
	{HTTP_ADAPTER_EXCEPTION, "Exception occured during http adapter remote call. (details: \"{0}\")"},
};

namespace {

std::map<int, std::string> s_errorRepo;
bool s_flagStarted = false;

std::string FormatAll(std::string_view text, const HwExceptionHelper::Args &args) {
	std::vector<engine::FormatArgument> arguments;
	for (const std::string &arg : args)
		arguments.emplace_back(arg);
	return engine::FormatList(text, arguments.data(), arguments.size());
}

std::string Code(int errorCode) {
	return "[" + std::to_string(errorCode) + "] ";
}

// Code 10007 with no source and the argument "Ads" ends in: for service "Ads"
// [source:undefined_source]. The arguments are filled in last, over the whole line, so braces in
// the source count as placeholders too. A code without a text drops its arguments.
std::string RegisteredMessage(int errorCode, const std::string &source, const HwExceptionHelper::Args &args) {
	std::optional<std::string> text = HwErrorRepository::GetErrorMessage(errorCode);
	if (!text)
		return Code(errorCode) + "[message_not_defined]";
	std::string message = Code(errorCode) + *text + " [source:" + source + "]";
	return args.empty() ? message : FormatAll(message, args);
}

} // namespace

// RegisterError does not call this, so a core code must not be registered by others beforehand, or
// it counts as a duplicate here.
void HwErrorRepository::Start() {
	if (s_flagStarted)
		return;
	for (const auto &[code, message] : HwCoreErrors::ERROR_MESSAGE_MAP)
		RegisterError(code, message);
	s_flagStarted = true;
}

bool HwErrorRepository::IsStarted() {
	return s_flagStarted;
}

void HwErrorRepository::RegisterError(int errorCode, std::string_view errorMessage) {
	if (errorCode < 1 || errorMessage.empty())
		throw HwExceptionHelper::CreateException(ERROR_REPOSITORY_CANNOT_REGISTER,
												 "Cannot register error to repository. Reason: Invalid parameters...");
	// The code is compared first, so 99999 never enters the table. emplace leaves an existing text
	// alone and reports false, which makes a second registration an error instead of a
	// replacement.
	if (errorCode == ERROR_REPOSITORY_CANNOT_REGISTER || !s_errorRepo.emplace(errorCode, errorMessage).second)
		throw HwExceptionHelper::CreateException(
			ERROR_REPOSITORY_CANNOT_REGISTER,
			"Cannot register error to repository. Reason: Error code already registered...");
}

void HwErrorRepository::RegisterError(const std::map<int, std::string> &errorMap) {
	if (errorMap.empty())
		throw HwExceptionHelper::CreateException(ERROR_REPOSITORY_CANNOT_REGISTER,
												 "Cannot register error to repository. Reason: Invalid parameters...");
	// Runs in ascending order of codes. When one is refused, those before it stay registered.
	for (const auto &[code, message] : errorMap)
		RegisterError(code, message);
}

std::optional<std::string> HwErrorRepository::GetErrorMessage(int errorCode) {
	Start();
	auto found = s_errorRepo.find(errorCode);
	return found == s_errorRepo.end() ? std::nullopt : std::optional(found->second);
}

HwException HwExceptionHelper::CreateException(int errorCode, const std::type_info &source, const Args &args) {
	return HwException(errorCode, CreateErrorMessage(errorCode, source, args));
}

HwException HwExceptionHelper::CreateException(int errorCode, std::nullptr_t, const Args &args) {
	return HwException(errorCode, CreateErrorMessage(errorCode, nullptr, args));
}

HwException HwExceptionHelper::CreateException(int errorCode, std::string_view message,
											   const std::optional<Args> &args) {
	return HwException(errorCode, CreateErrorMessage(errorCode, message, args));
}

HwException HwExceptionHelper::CreateException(int errorCode, const std::exception &exception,
											   const std::optional<Args> &args) {
	// current_exception gives what is being handled at this moment, not the parameter, so call
	// this inside the catch block of that exception. Outside of one, RootException is null.
	return HwException(errorCode, CreateErrorMessage(errorCode, exception.what(), args), std::current_exception());
}

std::string HwExceptionHelper::CreateErrorMessage(int errorCode, const std::type_info &source, const Args &args) {
	return RegisteredMessage(errorCode, engine::detail::TypeName(source), args);
}

std::string HwExceptionHelper::CreateErrorMessage(int errorCode, std::nullptr_t, const Args &args) {
	return RegisteredMessage(errorCode, "undefined_source", args);
}

std::string HwExceptionHelper::CreateErrorMessage(int errorCode, std::string_view message,
												  const std::optional<Args> &args) {
	if (message.empty())
		return Code(errorCode) + " [message_not_defined] " + getArgsStr(args.value_or(Args()));
	// An empty list still goes through the formatter; only a missing one keeps the braces as they
	// are.
	return Code(errorCode) + (args ? FormatAll(message, *args) : std::string(message));
}

std::string HwExceptionHelper::getArgsStr(const Args &args) {
	std::string text;
	// Text is empty only before the first argument, which therefore brings the opening bracket:
	// "a" and "b" become "[args:a, b]", and no arguments give an empty string.
	for (const std::string &arg : args)
		text += (text.empty() ? "[args:" : ", ") + arg;
	return text.empty() ? text : text + "]";
}
