#include "support/Journey.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Preferences.h"
#include "engine/time/DateTime.h"
#include "engine/web/Web.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "platform/local/LoopbackServer.h"
#include "save/records/SaveData_Level.h"
#include "social/gameserver/HwNakamaFriendService.h"
#include "support/Built.h"
#include "sync/HwSyncObject.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <thread>

using engine::Ref;

namespace {

// A Wednesday afternoon.
const engine::DateTime FIRST_MOMENT(2026, 3, 25, 14, 0, 0);
constexpr double TICKS_PER_SECOND = 10'000'000;
constexpr double SECONDS_THAT_OUTDATE_A_TOKEN = 12 * 3600;

bool s_hasBegun = false;

// Whether a reply is on its way that no service keeps back.
bool IsReplyComing() {
	return int(engine::Web::Running()) > LoopbackServer::HeldAnswers();
}

// Frames of a test take no time, but replies do. So each reply is there by the next frame, however busy the machine is,
// and while a service keeps one back, a frame lasts as long as a real one.
void Step(float seconds) {
	constexpr double PATIENCE = 5;
	double now = engine::Clock::Stopwatch(), end = now + Journey::FRAME, last = now + PATIENCE;
	while (engine::Web::Running() > 0 && (now < end || (now < last && IsReplyComing()))) {
		engine::Web::Poll(1);
		now = engine::Clock::Stopwatch();
	}
	engine::Engine::Step(seconds);
	if (Journey::afterFrame)
		Journey::afterFrame();
}

// Whoever looks at pictures may ask for another language and window than the test does.
void TakeWishesOfViewer(Departure &departure) {
	if (const char *language = std::getenv("PICTURES_LANGUAGE"))
		departure.language = language;
	if (const char *window = std::getenv("PICTURES_WINDOW"))
		std::sscanf(window, "%dx%d", &departure.width, &departure.height);
}

} // namespace

Journey::Journey(Departure departure) {
	if (std::exchange(s_hasBegun, true))
		throw std::logic_error("A game has run in this process already. Start each one in a Live of its own.");
	TakeWishesOfViewer(departure);
	engine::Engine::Start({.dataFolder = BuiltData(),
						   .width = departure.width,
						   .height = departure.height,
						   .picture = departure.isDrawn || ArePicturesWanted(),
						   .window = false,
						   .everyFrame = false,
						   .sound = false});
	engine::Clock::SetUtcTicks(Lives::LastMoment().value_or(FIRST_MOMENT.Ticks()));
	engine::Clock::SetLocalOffsetMinutes(0);
	SkipTime(departure.later);
	if (departure.unixTime)
		engine::Clock::SetUtcTicks(engine::DateTime::FromUnixSeconds(double(*departure.unixTime)).Ticks());
	if (!departure.events)
		LoopbackServer::SetOffers("event_schedule", R"([{"Round Hours": 1, "Countdown Minutes": 0, "Events": []}])");
	if (!departure.gifts)
		for (const char *word : {"crm_gift", "crm_segment"})
			LoopbackServer::SetOffers(word, "[]");
	if (!departure.language.empty())
		engine::Preferences::SetText("Language", departure.language);
	if (!departure.offers)
		LoopbackServer::SetOffers("offer", "[]");
	engine::Scenes::Load("First");
	if (departure.isStranger)
		return;

	engine::Preferences::SetText("wechat_auth_info", R"({"openid":"local-player","nickname":"旅人"})");
	if (!departure.tips) {
		// The switch is turned after the settings are loaded, and before the first level could show a tip.
		Wait([] { return Game::Instance && Game::Instance->didFirstSceneLoad; });
		Game::TutorialOn = false;
	}
	Arrive();
	if (auto *friends = dynamic_cast<HwNakamaFriendService *>(HwServices::GetFriendService());
		friends && departure.awaitsSignIn)
		Wait([friends] { return !friends->IsSigningIn(); });
	if (departure.place == "map" && Place() != "map")
		LeaveForMap();
	else if (!departure.place.empty() && departure.place != Place())
		Enter(departure.place);
}

Journey::~Journey() {
	// A life ends with a kill, which tidies nothing.
	if (!Lives::IsInOne())
		engine::Engine::Stop();
}

void Journey::Arrive() {
	bool hasArrived = Wait([] {
		return Game::Instance && !Game::IsChangingScenes &&
			   (Game::GameState == GameStateID::InLevel || Game::GameState == GameStateID::WorldMap);
	});
	if (!hasArrived)
		throw std::runtime_error("The game arrives nowhere");
}

void Journey::Run(float seconds, float frame) {
	for (; seconds > 0; seconds -= frame)
		Step(frame);
}

bool Journey::Wait(const std::function<bool()> &happened, float seconds) {
	for (float waited = 0; waited < seconds; waited += FRAME) {
		if (happened())
			return true;
		// Other threads get their turn.
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
		Step(FRAME);
	}
	return happened();
}

// A reply may start the next request a frame later, and that one may be answered within its frame.
void Journey::AwaitReplies() {
	int quietFrames = 0;
	size_t asked = 0;
	Wait([&] {
		size_t before = std::exchange(asked, LoopbackServer::Arrived());
		quietFrames = asked != before || engine::Web::Running() > 0 ? 0 : quietFrames + 1;
		return quietFrames > 3;
	});
}

void Journey::SkipTime(double seconds) {
	// A signed request that is on its way would arrive with a token that has run out.
	double patience = engine::Clock::Stopwatch() + (seconds >= SECONDS_THAT_OUTDATE_A_TOKEN ? 5 : 0);
	while (IsReplyComing() && engine::Clock::Stopwatch() < patience)
		engine::Web::Poll(1);
	engine::Clock::SetUtcTicks(engine::Clock::UtcTicks() + int64_t(seconds * TICKS_PER_SECOND));
}

void Journey::Enter(const std::string &levelID) {
	Game::Instance->LoadLevel(levelID);
	Arrive();
}

void Journey::LeaveForMap() {
	Game::Instance->Request_LoadWorldMap();
	Arrive();
}

Ref<Level> Journey::Current() {
	return Game::Instance ? Game::Instance->CurrentLevel : nullptr;
}

std::string Journey::Place() {
	if (Game::GameState == GameStateID::WorldMap)
		return "map";
	return Current() ? Current()->ID : "nowhere";
}

Ref<DrawnObject> Journey::Put(const std::string &kind) {
	return DrawnObject::CreateInFreeCell(kind, nullptr, false, false, false, {});
}

std::string Journey::TextOf(SaveData_Level record) {
	record.m_playTimeData.reset();
	std::erase_if(record.m_drawnObjectsData, [](const auto &object) { return object->m_prefabName == "Mirt_Ship"; });
	for (auto &object : record.m_drawnObjectsData) {
		object = std::make_shared<SaveData_DrawnObject>(*object);
		object->m_tapRechargeTimer = object->m_deathTimerData = {};
		// A keyhole's silhouette is made anew by each load.
		for (const SaveData_Cell &cell : record.m_boardData->m_cellsData)
			if (cell.m_isKeyhole && cell.m_keyObjectPrefabName == object->m_prefabName)
				object->m_guid = 0;
	}
	std::ranges::sort(record.m_drawnObjectsData, {},
					  [](const auto &object) { return std::pair(object->m_guid, object->m_position.x); });
	return record.Export().WriteToJson();
}

std::string Journey::Record() {
	return TextOf(*Current()->GetSaveDataObject());
}
