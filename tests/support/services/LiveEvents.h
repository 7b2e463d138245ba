#pragma once

// Journeys on which a live event runs.

#include "liveops/event/HwEventDefinition.h"
#include "support/Journey.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

struct SaveData_Event;

// The event of the tests. It is played on the listed event's island, but has figures of its own.
namespace TestEvent {

inline constexpr const char *LEVEL = "Level_Event_Glowmoth";
// Round 6944 in Unix seconds. NOW lies in it, with 1 day and 16 hours left.
inline constexpr int64_t COUNTDOWN = 1'799'884'800, START = 1'799'885'700, NOW = 1'800'000'000, END = 1'800'144'000;
inline constexpr int64_t ROUND_SECONDS = END - COUNTDOWN;

// Worth 1, 5 and 25 points.
inline constexpr const char *LAMP_1 = "Event_MothLamp_1", *LAMP_5 = "Event_MothLamp_2", *LAMP_25 = "Event_MothLamp_3";
inline constexpr const char *EGG = "Dragon_Crimson_0";
// For 100, 250, 500, 900, 1400 and 2000 points.
inline const std::vector<std::string> PRIZES = {"Life_Orb_3_Root",  "Dreamflower_2",    "Event_MothTree_1",
												"Dragon_Crimson_0", "Event_MothTree_2", "Event_MothTree_3"};

// - Its name is "test_" and the round's number, and its title "Lantern Night".
// - Each five of a merge earn 3 points, and 12 at level 2.
// - The shop opens above 70 living squares, the gacha above 40, and the offer once 5 were healed.
// - The four pulls cost 10, 30, 60 and 120 gems and hold 62, 100, 200-300 and 400-600 points. Each draws five times
// from
//   Life_Orb_1_Root, two Event_Reeds_1 and EGG, with the weights 60, 39 and 1.
// - The offer holds 130 points for the level, two EGG for both places, and 100 coins for the camp.
// - The final mission pays three Dreamflower_2, 25 coins and 40 points.
HwLiveEventResponse Data();
// The same in the camp, without currency objects, gacha or offer. A combo earns 2 points, and 10 at its third step.
HwLiveEventResponse DataForCamp();

// From now on the local parent firm has this event in every round.
void List(const HwLiveEventResponse &data);
// Makes it the current event without a fetch, on any journey. It is in that state for the next hour, and open to every
// player.
void MakeCurrent(HwLiveEventResponse data, HwEventDefinition::EventState state = HwEventDefinition::EventState::Live);
// The player's record of the current event.
std::shared_ptr<SaveData_Event> Record();
// The kinds of the objects that wait for the camp, in their order.
std::vector<std::string> WaitingForCamp();

} // namespace TestEvent

// How a journey with an event begins.
struct EventDeparture {
	// "map" or a level's id. An empty one leaves a restart where the game has put it.
	std::string place = TestEvent::LEVEL;
	HwLiveEventResponse data = TestEvent::Data();
	// Names of events in `data/services`, which then take turns in the place of that data.
	std::vector<std::string> listed;
	// The camp gets dragons until it has this power.
	int dragonPower = 25;
	// In Unix seconds. Without it a first life begins at TestEvent::NOW, and a later one where the last has ended.
	std::optional<int64_t> time;
	// Without announcements the teaser and the promo count as shown.
	bool announcements = false;
	std::string language = "en";
	bool isDrawn = false;
};

// A journey without tips, of a player who has won the first level. The event has been fetched, with its pictures and
// the server's time, when it has begun.
class EventJourney : public Journey {
public:
	explicit EventJourney(const EventDeparture &departure = {});

	// Waits until a fetch has come to its end, and the server's time and all other replies are there.
	static void WaitForFetch();
	// The wall clock jumps to these Unix seconds, and no frame runs.
	static void SkipTo(int64_t time);
	// Adds dragons until the camp has this power. The camp must be open.
	static void RaiseCampPowerTo(int dragonPower);
};
