// What happens to the careless player meanwhile, and their way back to the map.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "careless/Fumbler.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/WhileAway.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "framework/HwServices.h"
#include "framework/user/IUserService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/event/HwEventManager.h"
#include "platform/local/LocalState.h"
#include "platform/local/LoopbackServer.h"
#include "support/services/LiveEvents.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/PopupManager.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <span>

namespace careless {

namespace {

constexpr const char *SERVICES[] = {"abtests",     "account",        "analytics",   "content",     "crm",
									"data_policy", "game_backend",   "game_server", "id_mapping",  "instruments",
									"messaging",   "metrics",        "moderation",  "parent_firm", "partner",
									"risk",        "social_network", "time"};
constexpr const char *MODES[] = {"offline", "slow", "error", "broken", "unsigned", "{}", "[]", "null"};

// The clock jumps by up to one of these, in seconds.
constexpr int MINUTE = 60, HOUR = 3600, DAY = 24 * HOUR;
constexpr int JUMPS[] = {MINUTE, 20 * MINUTE, HOUR, HOUR, 6 * HOUR, 6 * HOUR, DAY, DAY, 4 * DAY, 40 * DAY};

// What good play would bring, and careless play hardly ever does.
constexpr const char *CAMP_FINDS[] = {"Dragon_Crimson_0", "Treasure_Chest",   "Life_Orb_4_Root",    "Magic_Coin_4_Root",
									  "Dreamflower_2",    "JeweledEggNormal", "TimedBundleChest_1", "Green_Tree_4"};
constexpr const char *ISLAND_FINDS[] = {"Event_MothLamp_3", "Event_MothLamp_4", "Event_MothLamp_5", "Life_Orb_3_Root"};

// The back key only opens the dialogs with these, for coming back to a level has a price.
constexpr const char *DOORS[] = {"LevelOptions/World", "ModalChallengeExit/Buttons/Leave"};
constexpr const char *WAYS_OUT[] = {"/Close", "/Login", "/Done", "/Okay", "/OK", "/Leave", "/Cancel", "/Decline"};
constexpr int STEPS_TO_THE_MAP = 400;

bool IsSettledIn(GameStateID state) {
	return Game::GameState == state && !Game::IsChangingScenes && !ModalDialogCounter::AreAnyPopupsShowing() &&
		   PopupManager::ModalDialogs.empty();
}

} // namespace

void Fumbler::Wait() {
	Frames(m_chance.Range(3, 25), 1 / 3.0f);
}

void Fumbler::Pause() {
	if (engine::Engine::IsQuitting())
		return;
	engine::Input::Release();
	engine::Engine::Pause(true);
	if (Chance(0.3))
		JumpClock();
	engine::Web::Poll();
	engine::WhileAway.Fire();
	engine::Engine::Pause(false);
}

void Fumbler::JumpClock() {
	int seconds = m_chance.Range(1, AnyOf(JUMPS));
	seconds *= Chance(0.6) ? 1 : -1;
	Remember("clock " + std::to_string(seconds));
	engine::Clock::SetUtcTicks(engine::Clock::UtcTicks() + int64_t(seconds) * 10'000'000);
	// Mostly time has passed for the services too. Sometimes only the device's clock was turned, or its zone.
	LoopbackServer::SetClockOffset(Chance(0.2) ? -seconds : 0);
	if (Chance(0.1))
		engine::Clock::SetLocalOffsetMinutes(m_chance.Range(-24, 29) * 30);
}

void Fumbler::SetMode(const std::string &service, const std::string &mode) {
	Remember(service + "=" + mode);
	LoopbackServer::SetMode(service, mode);
	m_modes[service] = mode;
	std::erase_if(m_modes, [](const auto &entry) { return entry.second.empty(); });
}

void Fumbler::ChangeService() {
	do {
		std::string mode = AnyOf(MODES);
		SetMode(AnyOf(SERVICES), mode == "slow" && m_life.isPatient ? "" : mode);
	} while (Chance(0.6));
}

void Fumbler::MendServices() {
	while (!m_modes.empty())
		SetMode(std::string(m_modes.begin()->first), "");
}

void Fumbler::Windfall() {
	if (!IsSettledIn(GameStateID::InLevel) || Game::IsSimulationPaused() ||
		Journey::Current()->State() != LevelStateID::Playing)
		return;
	if (!Game::InAHomeArea() && !Game::InAnEventArea())
		return Game::Instance->LevelCompleted();
	if (Game::InAnEventArea() && HwEventManager::GetEventSaveDataForCurrentEvent())
		HwEventManager::GrantEventCurrency(*HwEventManager::eventDefinition, m_chance.Range(1, 1000));
	const char *kind = Game::InAHomeArea() ? AnyOf(CAMP_FINDS) : AnyOf(ISLAND_FINDS);
	for (int i = 0; i < 3 && Board::Instance()->EmptyLivingCells.size() > 5; i++)
		Journey::Put(kind);
}

// Moderation tells of it at the next start. A ban would shut the player out by right, so it is only a warning.
void Fumbler::Offend() {
	if (!Game::IsLoaded() || !Chance(0.2))
		return;
	LocalState state;
	state.Put(
		"moderation/incidents", HwServices::GetUserService()->GetUserID(),
		{{"state", "WARNED"}, {"reasonId", "offensive_camp"}, {"incidentTag", "case-" + std::to_string(m_touches)}});
	state.Commit();
}

// Sign-in and account answer, and the others go on failing. A slow one would take real minutes to do so.
void Fumbler::Wander() {
	for (const auto &[service, mode] : std::map(m_modes))
		if (service == "messaging" || service == "account")
			SetMode(service, "");
		else if (mode == "slow")
			SetMode(service, "offline");
	m_isSeekingMap = true;
	bool isFound = FindMap();
	m_isSeekingMap = false;
	if (isFound) {
		m_diary.deeds["map found"]++;
		SetOut();
	} else if (!engine::Engine::IsQuitting()) {
		std::string screen = "\nOn the screen:\n" + TextOnScreen() + "Within reach:";
		for (const Target &target : m_seen.targets)
			screen += " " + target.path;
		m_diary.faults.emplace("No way leads to the map from " + m_seen.place + ": " +
								   engine::Join(m_seen.dialogs, " "),
							   Circumstances() + screen);
		m_life.touches = 0;
	}
}

bool Fumbler::FindMap() {
	for (int step = 0; step < STEPS_TO_THE_MAP && !engine::Engine::IsQuitting(); step++) {
		Look();
		if (IsSettledIn(GameStateID::WorldMap) && !m_seen.targets.empty())
			return true;
		StepTowardsMap(step);
		Frames(2, 0.25f);
		m_witness.Testify(m_diary, Circumstances());
	}
	return false;
}

// An open door comes first, then the back key, then what looks like a way out, and when neither helps, whatever else
// there is.
void Fumbler::StepTowardsMap(int step) {
	// A load takes some tenths of a second, and all steps together give it more than half a minute.
	for (int frame = 0; frame < 100 && IsLoading(); frame++)
		Frames(1);
	auto tapOneOf = [this](std::span<const char *const> names) {
		auto found = std::ranges::find_if(m_seen.targets, [&](const Target &target) {
			return std::ranges::any_of(names, [&](const char *name) { return target.path.ends_with(name); });
		});
		if (found == m_seen.targets.end())
			return false;
		Remember(found->path);
		Tap(found->pixel);
		return true;
	};
	if (tapOneOf(DOORS))
		return;
	if (step % 3 == 0) {
		Remember("back");
		return Back();
	}
	if (!(step % 3 == 1 && tapOneOf(WAYS_OUT)) && step > 10)
		Tap(Aimed());
}

// A finger would seldom find the far ends of the map, so the player is taken there.
void Fumbler::SetOut() {
	if (!IsSettledIn(GameStateID::WorldMap))
		return;
	ChooseDestination();
	Frames(1);
}

void Fumbler::ChooseDestination() {
	if (Chance(0.3) && HwEventManager::DoesCurrentAndActiveEventExist() && HwEventManager::AreEventsUnlockedForPlayer())
		return HwEventManager::EnterEvent();
	if (Chance(0.6) && Game::Instance->IsCampUnlocked())
		return Game::Instance->Request_LoadHome(true);
	std::vector<std::string> open;
	for (const auto &[id, level] : LevelDataManager::LevelData)
		if (!level->IsAHomeArea && !level->IsEventLevel() && !level->IsChallenge &&
			(level->StartsVisible ||
			 std::ranges::any_of(level->Parents, [](auto parent) { return parent->EverCompleted(); })))
			open.push_back(id);
	if (!open.empty())
		Game::Instance->LoadLevel(AnyOf(open));
}

} // namespace careless
