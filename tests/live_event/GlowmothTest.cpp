// The listed event as the game's own data describes it, played by a scripted player who spends no gems.

#include "support/LiveEvents.h"
#include "support/Wayfarer.h"

#include "board/grid/Board.h"
#include "economy/Currencies.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/event/HwEventManager.h"
#include "save/records/SaveData_Retention.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <iostream>
#include <map>

using testing::IsEmpty;

namespace {

constexpr int MINUTE = 60;

// One round on the island, with the second at which each thing first came about.
class Visit {
public:
	explicit Visit(uint64_t seed) : m_player(Wayfarer::Manner::Careful, seed) {}

	// Until all of these have come about, or the island's clock shows so many seconds.
	void PlayUntil(const std::vector<std::string> &wanted, int seconds) {
		constexpr int STEP = 10;
		auto isThere = [this](const std::string &what) { return when.contains(what); };
		for (int now = Seconds(); now < seconds && !std::ranges::all_of(wanted, isThere); now += STEP) {
			m_player.Play(float(now + STEP));
			Look();
			if (getenv("DBG") && now % 300 == 0) {
				std::cout << now << " pts " << HwEventManager::GetCurrentEventCurrency() << " healed "
						  << Board::Instance()->GetHealedCellCount() << " moves " << m_player.moves << std::endl;
				TakePicture("t" + std::to_string(now));
			}
		}
		if (getenv("DBG"))
			std::cout << m_player.diary.substr(m_player.diary.size() - std::min<size_t>(900, m_player.diary.size()));
	}

	std::map<std::string, int> when;

private:
	static int Seconds() { return int(Journey::Current()->PlayerTime().Time()); }

	void Look() {
		const HwEventDefinition &event = *HwEventManager::eventDefinition;
		const Board &board = *Board::Instance();
		int living = board.GetHealedCellCount();
		Note("shop", living > event.GetShopUnlockThreshold());
		Note("gacha", living > event.GetGachaUnlockThreshold());
		Note("offer", living >= board.GetInitialHealedCellCount() + event.GetOfferNotificationThreshold());
		for (const HwEventRewardTier &tier : event.GetRewardTiers())
			Note("prize " + std::to_string(tier.level + 1),
				 HwEventManager::GetCurrentEventCurrency() >= tier.scoreThreshold);
		for (int goal = 1; goal <= Journey::Current()->Data->GoalsCompleteInAllChains(); goal++)
			Note("goal " + std::to_string(goal), true);
		Note("mission", TestEvent::Record()->m_userReceivedFinalMissionReward);
	}

	void Note(const std::string &what, bool isSo) {
		if (isSo && when.emplace(what, Seconds()).second)
			std::cout << Seconds() / MINUTE << " min " << Seconds() % MINUTE << " s: " << what << std::endl;
	}

	Wayfarer m_player;
};

} // namespace

TEST(Glowmoth, Whole) {
	EventJourney journey({.listed = {"glowmoth"}});
	Visit visit(1);
	visit.PlayUntil({"prize 6", "mission"}, atoi(getenv("DBG")) * MINUTE);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
