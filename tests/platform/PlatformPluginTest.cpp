/*
 * Checks that a plugin's answer must hold exactly the type its caller asks for, and that a message
 * code can be sent only once before the next Update without a warning.
 */
#include "platform/PlatformPlugin.h"

#include "engine/core/Exception.h"
#include "support/LogListener.h"

#include <gtest/gtest.h>

namespace {

// Answers with what it was asked for.
struct Echo final : PlatformPlugin {
	PlatformValue Call(std::string_view method, const PlatformArguments &arguments) override {
		// Without arguments the method's name comes back as a text; otherwise it is the first
		// argument, type included.
		return arguments.empty() ? PlatformValue(std::string(method)) : arguments.front();
	}
};

TEST(PlatformPluginTest, AnswersHaveTheTypeThatWasAskedFor) {
	auto echo = std::make_shared<Echo>();
	EXPECT_EQ(JavaInterface::CallRetStr(echo, "name"), "name");
	EXPECT_EQ(JavaInterface::CallStaticRetInt(echo, "", {5}), 5);
	EXPECT_TRUE(JavaInterface::CallRetBool(echo, "", {true}));
	// The 5 is an int, and it is not converted to a float: asking the variant for another type
	// throws.
	EXPECT_THROW(JavaInterface::CallRetFloat(echo, "", {5}), std::bad_variant_access);
	EXPECT_THROW(JavaInterface::Call(JavaInterface::GetPlugin("Nobody"), "name"), engine::Exception);
}

TEST(PlatformPluginTest, ASecondMessageOfOneCodeWaitsForTheNextFrame) {
	LogListener warnings([](const engine::LogMessage &message) { return message.type == engine::LogType::Warning; });
	AndroidCallback callback;
	callback.sendMessageToLua(1, "a");
	callback.sendMessageToLua(2, "b");
	EXPECT_EQ(warnings.All().size(), 0u);
	callback.sendMessageToLua(1, "c");
	EXPECT_EQ(warnings.All().size(), 1u);
	// Makes code 1 free again, so "d" adds no second warning.
	callback.Update();
	callback.sendMessageToLua(1, "d");
	EXPECT_EQ(warnings.All().size(), 1u);
}

} // namespace
