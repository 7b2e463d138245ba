/*
 * Reads the settings of the test service from the global context, with a default for each, and
 * checks the context before use. A value has to be stored with the very type that it is read as,
 * so the types in Validate and in the Config functions must change together.
 */
#include "analytics/abtests/ABTestServiceConsts.h"

using namespace ABTestServiceConsts::Context;

using TestImplementations = std::vector<std::shared_ptr<ITestImpl>>;

namespace {

// T is deduced from the fallback, so changing the type of a default also changes the type that is
// asked for.
template <class T>
T Read(const char *key, T otherwise) {
	return ::Context::GetInstance().GetValue<T>(NAME, key, otherwise);
}

// Absence is fine, since Read has a fallback. A value that is there must be exactly a T: an int
// does not pass for an int64_t.
template <class T>
bool IsAbsentOr(const char *key) {
	const ::Context &context = ::Context::GetInstance();
	return !context.ContainsData(NAME, key) || context.GetData(NAME, key).type() == typeid(T);
}

} // namespace

bool ABTestServiceConsts::Config::FORCE_DISABLE() {
	return Read(KEY__FORCE_DISABLE, false);
}

int64_t ABTestServiceConsts::Config::CALL_REGISTER_TIME_RATE_LIMIT_SECONDS() {
	return Read(KEY__REGISTER_TEST_CALL_TIME_LIMIT_SECONDS, DEFAULT_CALL_REGISTER_TIME_RATE_LIMIT_SECONDS);
}

EnumTestImplPolicy ABTestServiceConsts::Config::TEST_IMPLEMENTATION_POLICY() {
	return Read(KEY__TEST_IMPLEMENTATION_POLICY, EnumTestImplPolicy::STRICT);
}

TestImplementations ABTestServiceConsts::Config::TEST_IMPLEMENTATIONS() {
	return Read(KEY__TEST_IMPLEMENTATIONS, TestImplementations());
}

// The version is wrapped in a std::string because Validate casts to that type, and would report a
// const char* as missing.
void ABTestServiceContextDef::Init() {
	::Context::GetInstance().PutData(NAME, KEY__SDK_VERSION, std::string(ABTestServiceConsts::SDK_VERSION), false);
}

bool ABTestServiceContextDef::Validate(std::string &notValidatedReason) {
	if (!::Context::GetInstance().HasContext(NAME)) {
		notValidatedReason = std::string("Context ") + NAME + "is missing.";
		return false;
	}
	// The problems are gathered into one reason. A time limit put in as an int, for example, adds
	// "Invalid:registertestcalltimelimit,".
	std::string problems;
	std::any version = ::Context::GetInstance().GetData(NAME, KEY__SDK_VERSION);
	const std::string *text = std::any_cast<std::string>(&version);
	if (!text || text->empty())
		problems += std::string("Missing:") + KEY__SDK_VERSION + ",";
	if (!IsAbsentOr<int64_t>(KEY__REGISTER_TEST_CALL_TIME_LIMIT_SECONDS))
		problems += std::string("Invalid:") + KEY__REGISTER_TEST_CALL_TIME_LIMIT_SECONDS + ",";
	if (!IsAbsentOr<bool>(KEY__FORCE_DISABLE))
		problems += std::string("Invalid:") + KEY__FORCE_DISABLE + ",";
	if (!IsAbsentOr<TestImplementations>(KEY__TEST_IMPLEMENTATIONS))
		problems += std::string("Invalid:") + KEY__TEST_IMPLEMENTATIONS + ",";
	if (!problems.empty())
		notValidatedReason = std::string("Problem on context parameters : [") + NAME + "]: " + problems;
	return problems.empty();
}
