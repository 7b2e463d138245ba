// A player in the camp can't see coming when the game is killed, or when the machine sleeps. tests/README.md says how
// to run the kills at length.

#include "ads_crm/crm/CRMRedeemHandlers.h"
#include "app/Game.h"
#include "careless/Stages.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/random/Random.h"
#include "engine/time/DateTime.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "support/DatabaseWrites.h"
#include "support/Journey.h"
#include "support/services/Offers.h"
#include "ui/dialogs/DialogClosers.h"
#include "whole_game/Busybody.h"
#include "whole_game/Figures.h"
#include "whole_game/Fuse.h"
#include "whole_game/Moments.h"
#include "whole_game/Notebook.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iostream>

using namespace WholeGame;

namespace {

int Asked(const char *variable, int otherwise) {
	const char *value = std::getenv(variable);
	return value ? std::atoi(value) : otherwise;
}

// Another program holds the database, or the disk has no room for anything.
enum class Refusal { None, Database, Disk };

void Refuse(Refusal refusal) {
	DatabaseWrites::Refuse(refusal != Refusal::None);
	// The preferences are written beside their file, where a folder of that name is in the way.
	std::string obstacle = engine::Files::Join(engine::Files::DataFolder(), "preferences.json.scratch");
	if (refusal == Refusal::Disk)
		engine::Files::MakeFolder(obstacle);
	else
		engine::Files::Delete(obstacle);
}

// A new game, in whose camp there is something to do for every errand.
void BeginCareer() {
	Refuse(Refusal::None);
	careless::Prepare(
		{.name = "busybody", .levelsWon = 12, .dragonPower = 60, .gems = 400, .hasWideCamp = true, .tips = false});
	Live([] {
		Journey journey({.place = PlaceOfPlay()});
		Busybody::Furnish();
		journey.Run(1);
		engine::Engine::Quit();
	});
	Notebook::Write("clock", "");
	Notebook::Write(GIFTS_SENT, "");
}

// The makers send a gift only once. The game asks for gifts until it has shown one, and the player takes it when they
// close its dialog.
void ReceiveGift() {
	if (!Game::Instance->CheckCRMRedeem)
		return;
	RedeemGiftData gift{"errand", 1, CRMProducts::ITEM, "WAITING", {{"Sun_Lantern_3", 2}}};
	if (Notebook::Number(GIFTS_SENT) % 2 == 1)
		gift = {"errand", 3, CRMProducts::GEM.name, "WAITING"};
	CRMServiceRedeemGiftImpl().CompleteRedeem({std::make_shared<RedeemGiftData>(gift)});
	Notebook::Count(GIFTS_SENT);
	// It comes between two frames, and the next one already changes other things, such as who sleeps.
	Moments::Note();
}

// The life ends some frames after its last errand has begun, or in one of the writes that follow.
void PlayUntilKilled(uint64_t seed) {
	engine::RandomStream whim(seed);
	// A life must have told something, and this one may end at any moment. Its clock stands in the notebook.
	Tell(std::string(sizeof(int64_t), 0));
	std::fflush(nullptr);
	int framesLeft = -1;
	// Some turn to another window again and again, which saves the game in the middle of everything.
	engine::RandomStream restlessness(seed);
	bool isRestless = whim.Range(0, 4) == 0;
	// In some lives the disk or the database refuses now and then. A save that is no purchase then ends the game, which
	// goes on trying.
	engine::RandomStream luck(seed);
	bool isUnlucky = whim.Range(0, 2) == 0;
	bool hasBegun = false;
	int framesOfRefusal = 0;
	Refuse(Refusal::None);
	Journey::afterFrame = [&] {
		Moments::Note();
		if (framesOfRefusal > 0 && --framesOfRefusal == 0) {
			Refuse(Refusal::None);
		} else if (framesOfRefusal == 0 && isUnlucky && hasBegun && luck.Range(0, 25) == 0) {
			Refuse(luck.Range(0, 2) == 0 ? Refusal::Database : Refusal::Disk);
			framesOfRefusal = luck.Range(1, 200);
		}
		if (Game::GameState == GameStateID::Error && framesLeft < 0)
			framesLeft = luck.Range(0, 300);
		if (framesLeft-- == 0) {
			if (luck.Range(0, 3) == 0)
				engine::Engine::Quit();
			raise(SIGKILL);
		}
		if (isRestless && Journey::Place() == PlaceOfPlay() && restlessness.Range(0, 30) == 0) {
			engine::Engine::Pause(true);
			engine::Engine::Pause(false);
		}
	};
	auto blowAfterWrites = [](int writes) {
		Notebook::Write("end", "in a write");
		Fuse::BlowAfterWrites(writes);
	};
	Fuse::WatchWrites();
	Moments::Follow(Notebook::Text("end") == "in a write");
	Notebook::Write("end", "");
	Notebook::Write("doing", "the start");
	if (whim.Range(0, 12) == 0)
		blowAfterWrites(whim.Range(0, 60));
	Departure departure{.place = PlaceOfPlay()};
	if (int64_t clock = Notebook::Number("clock"))
		departure.unixTime = clock;
	Journey journey(departure);
	engine::Random::SetSeed(uint64_t(whim.Range(1, 1'000'000'000)));
	// A gift is lost only on a disk that has no room for anything.
	if (isUnlucky && luck.Range(0, 2) == 0) {
		Refuse(Refusal::Database);
		framesOfRefusal = luck.Range(1, 200);
	}
	ReceiveGift();
	hasBegun = true;
	journey.Run(whim.Range(0.5f, 2.0f));
	// In a level a gift may show no dialog, and the key would leave.
	if (ModalDialogCounter::AreAnyPopupsShowing())
		PressBack();
	Busybody player(uint64_t(whim.Range(1, 1'000'000'000)));
	for (int errands = whim.Range(0, 10); errands >= 0; errands--) {
		if (errands == 0 && whim.Range(0, 2) == 0)
			blowAfterWrites(whim.Range(0, 60));
		else if (errands == 0)
			framesLeft = whim.Range(0, 90);
		try {
			player.RunErrand();
		} catch (const engine::MissingObject &) {
			// The game has ended in the middle of the errand.
			while (Game::GameState == GameStateID::Error)
				journey.Run(1);
			throw;
		}
		for (const std::string &report : journey.Reports())
			// A level that is saved in its first frames sets its director up at its next load.
			if (!isUnlucky && !report.starts_with("NullEnemyDirector"))
				Notebook::Fault("Reported: " + report);
	}
	raise(SIGKILL);
}

// What the camp has some seconds after the wall clock has jumped.
std::string CampAfter(int64_t evening, int seconds, bool isMinimised) {
	return Live([=] {
		Journey journey({.place = "Level_Home", .unixTime = evening});
		journey.Run(1);
		if (isMinimised)
			engine::Engine::Pause(true);
		journey.SkipTime(seconds);
		if (isMinimised)
			engine::Engine::Pause(false);
		journey.Run(2);
		Figures figures = FiguresNow();
		figures["dragons that are up"] = int64_t(Monster::ActiveMonsters.size());
		figures["a daily chest"] = HwDailyChestsManager::CanClaimChest();
		for (const VictoryChestVO &chest : VictoryChestManager::chestsInventory)
			figures["chests: " + engine::ToText(chest.GetState())]++;
		for (const std::string &offer : RunningOffers())
			figures["offer " + offer]++;
		for (const auto &[name, figure] : figures)
			Tell(name + " " + std::to_string(figure) + "\n");
	});
}

} // namespace

TEST(AnyMoment, IsWholeAfterAKill) {
	constexpr int KILLS_OF_A_CAREER = 50;
	const int kills = Asked("KILLS", 8), seed = Asked("SEED", 4);
	Notebook::CatchUp();
	for (int kill = 0; kill < kills; kill++) {
		if (kill % KILLS_OF_A_CAREER == 0) {
			BeginCareer();
			Moments::Open();
		}
		std::map<std::string, std::string> known = Notebook::All("fault/");
		Live([=] { PlayUntilKilled(uint64_t(seed) * 100'003 + uint64_t(kill)); });
		Notebook::CatchUp();
		for (const auto &[fault, errand] : Notebook::All("fault/"))
			if (!known.contains(fault))
				ADD_FAILURE() << "SEED=" << seed << ", kill " << kill << ", " << errand << ": " << fault;
	}
	EXPECT_GT(Notebook::Number("moments"), 100 * kills);
}

TEST(AnyMoment, OfASleepingMachineBringsWhatAMinimisedWindowWould) {
	const std::string folder = engine::Files::DataFolder(), copy = folder + "-before";
	engine::RandomStream whim(uint64_t(Asked("SEED", 1)));
	Notebook::CatchUp();
	BeginCareer();
	for (int night = 0; night < Asked("NIGHTS", 2); night++) {
		uint64_t seed = uint64_t(whim.Range(1, 1'000'000'000));
		Live([seed] {
			Journey journey({.place = "Level_Home"});
			Busybody player(seed);
			for (int errands = 0; errands < 5; errands++)
				player.RunErrand();
			Currencies::SetEnergy(0);
			for (engine::Ref<Monster> dragon : Monster::Monsters)
				dragon->m_workCapacityLeft = 0;
			journey.Run(15, 0.1f);
			engine::Engine::Quit();
		});
		std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
		auto evening = int64_t(engine::DateTime(Lives::LastMoment().value()).UnixSeconds());
		int seconds = whim.Range(120, 30 * 3600);
		std::string minimised = CampAfter(evening, seconds, true);
		std::filesystem::remove_all(folder);
		std::filesystem::rename(copy, folder);
		engine::Preferences::Reload();
		EXPECT_EQ(CampAfter(evening, seconds, false), minimised) << "after " << seconds << " s";
	}
}
