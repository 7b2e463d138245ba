#include "platform/PlatformPlugin.h"

#include "engine/core/Exception.h"
#include "engine/log/LogSink.h"

#include <gtest/gtest.h>

namespace {

// Answers with what it was asked for.
struct Echo final : PlatformPlugin {
	PlatformValue Call(std::string_view method, const PlatformArguments &arguments) override {
		return arguments.empty() ? PlatformValue(std::string(method)) : arguments.front();
	}
};

TEST(PlatformPluginTest, AnswersHaveTheTypeThatWasAskedFor) {
	auto echo = std::make_shared<Echo>();
	EXPECT_EQ(JavaInterface::CallRetStr(echo, "name"), "name");
	EXPECT_EQ(JavaInterface::CallStaticRetInt(echo, "", {5}), 5);
	EXPECT_TRUE(JavaInterface::CallRetBool(echo, "", {true}));
	EXPECT_THROW(JavaInterface::CallRetFloat(echo, "", {5}), std::bad_variant_access);
	EXPECT_THROW(JavaInterface::Call(JavaInterface::GetPlugin("Nobody"), "name"), engine::Exception);
}

TEST(PlatformPluginTest, ASecondMessageOfOneCodeWaitsForTheNextFrame) {
	struct Warnings final : engine::LogSink {
		void Write(const engine::LogMessage &message) override { count += message.type == engine::LogType::Warning; }
		int count = 0;
	};
	auto warnings = std::make_shared<Warnings>();
	engine::Log::Add(warnings);
	AndroidCallback callback;
	callback.sendMessageToLua(1, "a");
	callback.sendMessageToLua(2, "b");
	EXPECT_EQ(warnings->count, 0);
	callback.sendMessageToLua(1, "c");
	EXPECT_EQ(warnings->count, 1);
	callback.Update();
	callback.sendMessageToLua(1, "d");
	EXPECT_EQ(warnings->count, 1);
	engine::Log::Remove(warnings);
}

} // namespace
