/*
 * Checks which log lines reach a plugin under changing filter rules, and how error codes turn into
 * texts. Rules, plugins and registered errors belong to the process and not to a writer or a test,
 * so each rule adds to those set before it, and the order of the checks matters.
 */
#include "framework/HwLogger.h"

#include "engine/core/Exception.h"
#include "framework/HwException.h"

#include <gmock/gmock.h>

using testing::EndsWith;
using testing::MatchesRegex;

namespace {

TEST(HwLoggerTest, RulesSwitchLevels) {
	auto sink = std::make_shared<TestPlugin>();
	HwLogger::GetPluginContainer().AddPlugin(sink);
	LogWriter net = HwLogger::GetLogWriter("Shop.Net"), other = HwLogger::GetLogWriter("Board");
	// Empties the sink before logging, so the answer concerns this one line. The line stays in the
	// sink, where the checks below may Pop it.
	auto heard = [&](const LogWriter &writer, LogLevel level) {
		sink->Clear();
		writer.Log(level, "line");
		return !sink->stack.empty();
	};
	EXPECT_FALSE(heard(net, LogLevel::Verbose));
	EXPECT_TRUE(heard(net, LogLevel::Custom));
	EXPECT_THAT(sink->Pop()->BuildMessage(), MatchesRegex(R"(\[Hw\] \[.*\] \[Debug\] \[Shop.Net\] line)"));
	net.Log(LogLevel::Info, "good", HwLogger::COLOR__GREEN);
	EXPECT_THAT(sink->Pop()->BuildMessage(), MatchesRegex("<color=#00ff00ff>\\[Hw\\] .* good</color>"));

	// One rule may name several levels, joined by a bar. Warning is not among them and stays on.
	HwLogger::SetFilterRule("Shop.Net.debug|info=false");
	EXPECT_FALSE(heard(net, LogLevel::Info));
	EXPECT_TRUE(heard(net, LogLevel::Warning));
	// After a star the level may be left empty, and the rule then also silences Warning and Fatal.
	// After a plain name, as in "Board.=false" below, that is an error.
	HwLogger::SetFilterRule("Shop.*.=0");
	EXPECT_FALSE(heard(net, LogLevel::Warning));
	EXPECT_TRUE(heard(other, LogLevel::Info));
	// Also for those to come.
	EXPECT_FALSE(heard(HwLogger::GetLogWriter("Shop.Menu"), LogLevel::Fatal));
	HwLogger::SetFilterRule("*.verbose=1");
	EXPECT_TRUE(heard(other, LogLevel::Verbose));
	for (const char *wrong : {"Board", "Board.info=yes", "Board.=false", "=1"})
		EXPECT_THROW(HwLogger::SetFilterRule(wrong), engine::Exception) << wrong;
	// The container is shared, so the sink would go on receiving lines after this test.
	HwLogger::GetPluginContainer().ClearPlugins();
}

TEST(HwErrorsTest, TextsAreRegisteredOnce) {
	using namespace HwErrorRepository;
	EXPECT_EQ(GetErrorMessage(10005), "Service SDK sub context cannot be validated. Details: {0}");
	RegisterError(7, "{0} is late");
	// Code 7 is taken by the line above, and 0 and 99999 are refused as well. Each refusal carries
	// the code 99999, whatever code was asked for.
	for (int code : {7, 0, 99999}) {
		try {
			RegisterError(code, "text");
			ADD_FAILURE() << code;
		} catch (const HwException &failure) {
			EXPECT_EQ(failure.ErrorCode, 99999);
		}
	}
	using namespace HwExceptionHelper;
	EXPECT_EQ(CreateErrorMessage(7, typeid(Category), {"Egg"}), "[7] Egg is late [source:Category]");
	EXPECT_STREQ(CreateException(7, nullptr, {"Egg"}).what(), "[7] Egg is late [source:undefined_source]");
	// Without arguments the placeholder stays as it is.
	EXPECT_EQ(CreateErrorMessage(7, typeid(Category)), "[7] {0} is late [source:Category]");
	EXPECT_EQ(CreateErrorMessage(8, typeid(Category)), "[8] [message_not_defined]");
	// With no text for the code, the arguments are listed so that they are not lost.
	EXPECT_EQ(CreateErrorMessage(10000, "", Args{"A", "B"}), "[10000]  [message_not_defined] [args:A, B]");
	// The message of the wrapped exception takes the place of the registered text.
	HwException wrapping = CreateException(10009, std::runtime_error("no line"));
	EXPECT_EQ(wrapping.what(), std::string("[10009] no line"));
}

} // namespace
