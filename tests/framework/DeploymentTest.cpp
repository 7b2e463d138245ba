/*
 * Loads deployment files and checks what the program then sees through the shared
 * Deployment::Get(). FailureOf writes the JSON, loads it and turns the outcome into text, so one
 * helper serves both files that must load and files that must be refused. Each test first makes a
 * DataFolder, so the state which Load keeps under local/ starts out absent. The tests cover values
 * from the file, values filled in for absent services, and the wording of refusals.
 */
#include "platform/Deployment.h"
#include "support/Built.h"

#include "engine/core/Exception.h"
#include "platform/local/LoopbackServer.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

#include <filesystem>

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

namespace {

// Returns the message of the exception that Load throws, or an empty text when the file loads. It
// overwrites whatever is at the path.
std::string FailureOf(const std::string &path, const std::string &json) {
	engine::Files::Write(path, json);
	try {
		Deployment::Load(path);
	} catch (const engine::Exception &failure) {
		return failure.what();
	}
	return "";
}

TEST(DeploymentTest, TheFileRulesAndTheRestIsLocal) {
	DataFolder folder;
	std::string path = folder.path + "/deployment.json";
	ASSERT_EQ(FailureOf(path, R"({"account": {"address": "https://account.example:8443/base"},
		"messaging": {"app_id": "wx0123456789abcdef"},
		"attribution": {"event_tokens": {"event_day_30": "abc123"}}, "metrics": {},
		"invite_page": "https://play.example/invite", "support_mailbox": "help-desk@play.example"})"),
			  "");
	const Deployment &deployment = Deployment::Get();
	EXPECT_EQ(deployment.account.address, "https://account.example:8443/base");
	EXPECT_EQ(deployment.messaging.app_id, "wx0123456789abcdef");
	// The token is given under the key event_day_30 and is found at index 1 of the array.
	EXPECT_EQ(deployment.attribution.event_tokens[1], "abc123");
	EXPECT_EQ(deployment.parent_firm.app_id, "5004763");
	EXPECT_EQ(deployment.support_mailbox, "help-desk@play.example");
	// The file names no partner, so its address points to this machine, with a port that the test
	// leaves open.
	EXPECT_THAT(deployment.partner.address, StartsWith("http://127.0.0.1:"));
	EXPECT_EQ(deployment.rest.shared_secret.size(), 61u);
	EXPECT_EQ(deployment.game_server.key.size(), 16u);

	// Secrets stay with their state, where nobody else can read them.
	std::string secret = deployment.rest.shared_secret, state = folder.path + "/local/state.db";
	// The second load must take the secret from the state file. One made anew would differ, as the
	// damaged state shows further down.
	Deployment::Load(path);
	EXPECT_EQ(Deployment::Get().rest.shared_secret, secret);
	using std::filesystem::perms;
	EXPECT_EQ(std::filesystem::status(state).permissions(), perms::owner_read | perms::owner_write);

	// A damaged state keeps nobody from playing.
	engine::Files::Write(state, std::string(5000, 'x'));
	// Load must not throw here. It puts the unreadable file aside under a new name, with all its
	// 5000 bytes, and goes on with a new secret.
	Deployment::Load(path);
	EXPECT_NE(Deployment::Get().rest.shared_secret, secret);
	EXPECT_EQ(engine::Files::Size(state + ".damaged"), 5000u);
}

TEST(DeploymentTest, NoServerRunsWhenNoServiceIsLocal) {
	DataFolder folder;
	// The example in the documents names them all.
	std::string page = engine::Files::Read(Checkout() + "/docs/deployment.md").value();
	// The opening fence, three backticks and "json", is 7 characters long. Skipping it lets the
	// next search find the closing fence.
	std::string json = page.substr(page.find("```json") + 7);
	ASSERT_EQ(FailureOf(folder.path + "/deployment.json", json.substr(0, json.find("```"))), "");
	EXPECT_FALSE(LoopbackServer::IsRunning()) << "The example in docs/deployment.md lacks the address of a service.";
}

TEST(DeploymentTest, AWrongFormIsNamedWithoutItsValue) {
	DataFolder folder;
	std::string path = folder.path + "/deployment.json";
	// Each pair holds the text that the message must contain and the JSON that causes it. Rejected
	// values carry the word SECRET where a leak could show. In the content address the part before
	// the @ is a user name, so the host is SECRET.example and not the local machine. The key
	// "metric" is refused because it is unknown; "metrics" was accepted above.
	for (auto [name, json] : std::vector<std::pair<std::string, std::string>>{
			 {"messaging.app_secret", R"({"messaging": {"app_secret": "SECRET"}})"},
			 {"partner.address", R"({"partner": {"address": "http://SECRET.example"}})"},
			 {"content.address", R"({"content": {"address": "http://127.0.0.1@SECRET.example"}})"},
			 {"abtests.address", R"({"abtests": {"address": "https://"}})"},
			 {"game_server.key", R"({"game_server": {"key": 5}})"},
			 {"invite_page", R"({"invite_page": "https://SECRET.example/other"})"},
			 {"support_mailbox", R"({"support_mailbox": "SECRET@play.example?bcc=x"})"},
			 {"messaging.app_key", R"({"messaging": {"app_key": "SECRET"}})"},
			 {"metric", R"({"metric": {}})"},
			 {"no JSON", R"({"rest": "SECRET)"}}) {
		std::string failure = FailureOf(path, json);
		// A file that loads after all gives an empty text, which fails here.
		EXPECT_THAT(failure, HasSubstr(name));
		EXPECT_THAT(failure, Not(HasSubstr("SECRET")));
	}
	// FailureOf would create the file first, so the missing one is loaded directly.
	EXPECT_THROW(Deployment::Load(folder.path + "/missing.json"), engine::Exception);
}

} // namespace
