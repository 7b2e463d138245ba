// Damaged input, from a fixed seed. `tools/fuzz` gives the same readers millions of inputs; the variable DAMAGES makes
// these runs longer.

#include "CampJourney.h"
#include "Readers.h"
#include "app/Game.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Gzip.h"
#include "engine/files/Files.h"
#include "engine/log/LogSink.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "platform/local/LoopbackServer.h"
#include "social/HwUserModel.h"
#include "social/visit/HwFriendCamp.h"
#include "sync/HwSyncManager.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace {

// DAMAGES replaces the usual number at each call. With DAMAGES=50 each reader gets 50 damaged
// inputs, and the tests below ask for 50 visits and 50 lives.
int Rounds(int usually) {
	const char *wanted = std::getenv("DAMAGES");
	return wanted ? engine::ParseInt(wanted).value() : usually;
}

// Whatever is damaged is reported, which is as it should be.
void Hush() {
	engine::Log::ShowInTerminal(engine::Log::Terminal::Nothing);
}

} // namespace

TEST(Damage, EveryReaderTakesItsSamplesAndSurvivesTheirDamage) {
	CampJourney journey;
	Hush();
	// One generator serves the readers in turn, so a new sample or reader may change the damage
	// that those after it receive.
	std::minstd_rand chance(1);
	for (const Reader &reader : Reader::All()) {
		std::vector<std::string> samples = reader.samples();
		ASSERT_FALSE(samples.empty()) << reader.name;
		// Sound samples go to `read` itself and not to `Try`, so a refusal by exception fails the
		// test too.
		for (const std::string &sample : samples)
			EXPECT_TRUE(reader.read(sample)) << reader.name << ": " << sample.substr(0, 200);
		for (int i = 0; i < Rounds(30); i++)
			reader.Try(Damage(samples[chance() % samples.size()], chance));
	}
}

TEST(Damage, AFriendsCampIsVisitedOrRefusedAndTheWayHomeStaysOpen) {
	CampJourney journey;
	Hush();
	auto saved = [](const char *file) { return HwSyncManager::Instance->GetGameState(file).WriteToJson(); };
	const std::string camp = saved("Level_Home"), dragons = saved("_ownedMonsters");
	std::minstd_rand chance(1);
	// The plain JSON is damaged first and packed afterwards, because changed bytes in the
	// compressed text would mostly be stopped by gzip's own checks.
	auto damaged = [&](std::string document, int times) {
		while (times-- > 0)
			document = Damage(document, chance);
		return engine::ToBase64(engine::Gzip(document));
	};
	int visits = 0;
	// A refused camp costs an attempt but counts as no visit. For 3 visits there are at most 300
	// attempts, so the loop ends even if every camp is refused.
	for (int i = 0; visits < Rounds(3) && i < 100 * Rounds(3); i++) {
		std::shared_ptr<HwFriendCamp> friends = HwFriendCamp::Decode(damaged(camp, 2), damaged(dragons, i % 2));
		if (!friends)
			continue;
		Game::Instance->LoadFriendCamp(std::make_shared<HwUserModel>(), friends);
		ASSERT_TRUE(journey.Wait([] { return Game::GameState == GameStateID::InFriendCamp; })) << i;
		journey.Run(0.3f);
		journey.Enter("Level_Home");
		visits++;
	}
	EXPECT_EQ(visits, Rounds(3));
}

// Each life is a new player's, for whom one reply in every few is damaged. Only the sign-in and the account are spared,
// for the game waits for those.
TEST(Damage, OfRepliesKeepsNobodyFromTheCamp) {
	engine::Json exchanges = engine::ReadJson(Live([] {
		CampJourney journey;
		// Asking for the replies sends new requests, so the journal is taken first, which keeps
		// requests[i] and replies[i] in step.
		std::vector<LoopbackServer::Request> requests = LoopbackServer::Journal();
		std::vector<std::string> replies = RepliesToJournal();
		engine::Json all;
		for (size_t i = 0; i < requests.size(); i++)
			if (requests[i].service != "account" && engine::TryReadJson(replies[i]).is_structured())
				all.push_back({requests[i].service, requests[i].path, replies[i]});
		Tell(engine::PrintJson(all));
	}));
	ASSERT_GT(exchanges.size(), 10u);
	for (int life = 0; life < Rounds(3); life++)
		LiveOn("device" + std::to_string(life), [&] {
			SCOPED_TRACE(life);
			Hush();
			std::minstd_rand chance(unsigned(life) + 1);
			// The damage is drawn before the choice, so `chance` moves on for each exchange, and
			// about one in three gets its damaged answer.
			for (const engine::Json &exchange : exchanges)
				if (std::string reply = Damage(exchange[2], chance); chance() % 3 == 0)
					LoopbackServer::FixAnswer(exchange[0].get<std::string>(), exchange[1].get<std::string>(), reply);
			// Built after the answers are fixed, since its constructor already goes through the
			// services.
			CampJourney journey;
			journey.LeaveForMap();
			EXPECT_EQ(journey.Place(), "map");
		});
}
