// The game is killed at each step of the cloud copy.

#include "CloudStage.h"

#include "save/records/SaveData_PlayerData.h"
#include "support/DatabaseWrites.h"

#include <atomic>
#include <random>
#include <thread>

using namespace CloudStage;
using namespace testing;

namespace {

struct Scene {
	const char *name;
	const char *device;
	void (*play)(Player &);
};

void PrintTo(const Scene &scene, std::ostream *out) {
	*out << scene.name;
}

const Scene SCENES[] = {
	{"Save", "A",
	 [](Player &player) {
		 player.journey.Enter(CAMP);
		 player.journey.LeaveForMap();
	 }},
	{"Connect", "B",
	 [](Player &player) {
		 player.network.account = "7002";
		 player.Connect();
	 }},
	{"Retrieve", "B",
	 [](Player &player) {
		 player.Connect();
		 player.Retrieve();
		 HwSaveLoad::SaveEssentials();
	 }},
	{"Overwrite", "B",
	 [](Player &player) {
		 player.Connect();
		 Player::ConfirmUpload();
		 Player::Reads("Success!");
	 }},
};

// Kills the life at a step: before a write to the database, or before or after the backend carries out a request.
void KillAtStep(int step) {
	static std::atomic<int> s_left;
	static const std::function<void()> pass = [] {
		if (--s_left == 0)
			Kill();
	};
	static const std::function<void()> beforeWrite = [] {
		pass();
		DatabaseWrites::BeforeNext(beforeWrite);
	};
	s_left = step;
	DatabaseWrites::BeforeNext(beforeWrite);
	LoopbackServer::Watch([](const LoopbackServer::Request &request, bool) {
		if (request.service == Backend::SERVICE)
			pass();
	});
}

class CloudKill : public TwoDevices, public WithParamInterface<Scene> {
protected:
	CloudKill() {
		// B is uploading to a copy of its own, as a player with the old setting does.
		On("B", [] {
			Player player;
			HwServices::GetDB()->SetBool("is_cloud_sync_enabled", true, true);
			Cloud().SetPending({"_WorldMap"});
		});
		Keep();
	}

	// False when the scene has ended before the kill came.
	bool PlayUntilKilled(const std::function<void()> &arm) {
		PutBack();
		std::string told = On(GetParam().device, [&] {
			DatabaseWrites::Watch();
			Player player;
			Player::WaitForSignIn();
			Player::WaitForUploads();
			arm();
			GetParam().play(player);
			Player::WaitForUploads();
			Tell("ended");
		});
		ExpectOneWholeGame();
		return !told.starts_with("ended");
	}

	void ExpectOneWholeGame() {
		On(GetParam().device, [&] {
			Player player({.tips = false});
			Player::WaitForSignIn();
			Player::WaitForUploads();
			// In its camp A's game has taken its reward home.
			std::string game = GameAsText();
			EXPECT_THAT(game, AnyOf(gameOfB, gameOfA, engine::Replace(gameOfA, "1 rewards", "0 rewards")));
			Files own = Rows(), account = InCloud();
			if (Cloud().isActive())
				EXPECT_THAT((std::vector{Differences(own, account), Differences(own, InCloud("7002")),
										 Differences(own, InCloud(""))}),
							Contains(IsEmpty()));
			// Only A has a camp, and only B has won the fourth level.
			SaveData_PlayerData wallet;
			wallet.Import(HwSyncObject(account.at("_playerData")));
			EXPECT_EQ(account.contains(CAMP), wallet.m_stone == 11);
			EXPECT_EQ(account.contains("Level_Start_2_stats"), wallet.m_stone == 11);
			EXPECT_FALSE(account.contains("Level_Start_4_stats") && wallet.m_stone == 11);
		});
	}

	std::string gameOfA = UploadFromA();
	std::string gameOfB = PlayALittleOnB();
};

// Each kill takes two starts of the game, so only every fourth step is tried. CLOUD_KILLS=20 tries every step, and
// twenty random moments as well.
TEST_P(CloudKill, LeavesOneWholeGame) {
	const char *wish = std::getenv("CLOUD_KILLS");
	int kills = 0;
	for (int step = wish ? 1 : 3; PlayUntilKilled([=] { KillAtStep(step); }); step += wish ? 1 : 4)
		kills++;
	EXPECT_GE(kills, 2);

	std::mt19937 random(21);
	for (int left = wish ? std::atoi(wish) : 0; left > 0; left--)
		kills += PlayUntilKilled([wait = std::chrono::microseconds(random() % 250'000)] {
			std::thread([wait] {
				std::this_thread::sleep_for(wait);
				Kill();
			}).detach();
		});
	if (wish)
		std::printf("%d kills\n", kills);
}
INSTANTIATE_TEST_SUITE_P(, CloudKill, ValuesIn(SCENES), [](const auto &info) { return info.param.name; });

} // namespace
