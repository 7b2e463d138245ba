/*
 * Plays one life by drawing deed after deed from a seeded stream and running the game for a few
 * frames after them. Do takes a fresh look at the screen before a deed, as the deed aims by
 * m_seen, and hears the witness after it. Deeds pass time through Frames, which also decides how
 * long replies are waited for. What happens gathers in m_diary, which is written now and then and
 * once more at the end.
 */
#include "careless/Fumbler.h"

#include "app/Game.h"
#include "careless/Secrets.h"
#include "engine/core/Engine.h"
#include "engine/random/Random.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "engine/widgets/TextInput.h"
#include "platform/Links.h"
#include "support/Journey.h"
#include "support/services/Visits.h"
#include "ui/dialogs/DialogClosers.h"

#include <algorithm>
#include <thread>

namespace careless {

namespace {

constexpr size_t REMEMBERED_MOVES = 24;
// Frames here take no time, so a hasty life would send requests much faster than any player's game does.
constexpr size_t MANY_REQUESTS = 8;

} // namespace

// The shares must add up to 1000, for ChooseDeed walks the table without looking for its end. The
// first entry must stay the tap on a widget, as ChooseDeed picks it by its place when a dialog is
// open.
const Fumbler::Deed Fumbler::DEEDS[] = {
	{"tap on a widget", 340, &Fumbler::TapWidget},
	{"tap on a thing", 100, &Fumbler::TapThing},
	{"tap anywhere", 50, &Fumbler::TapAnywhere},
	{"taps in a row", 60, &Fumbler::TapAgainAndAgain},
	{"hold", 15, &Fumbler::Hold},
	{"swipe", 60, &Fumbler::Swipe},
	{"carry", 100, &Fumbler::CarryToItsLike},
	{"two fingers", 60, &Fumbler::TapWithTwoFingers},
	{"pinch", 20, &Fumbler::Pinch},
	{"interrupted touch", 25, &Fumbler::Interrupt},
	{"wheel", 10, &Fumbler::TurnWheel},
	{"back key", 25, &Fumbler::Back},
	{"errand", 50, &Fumbler::RunErrand},
	{"wait", 30, &Fumbler::Wait},
	{"pause", 12, &Fumbler::Pause},
	{"clock jump", 6, &Fumbler::JumpClock},
	{"service changes", 8, &Fumbler::ChangeService},
	{"services recover", 3, &Fumbler::MendServices},
	{"windfall", 19, &Fumbler::Windfall},
	{"offence", 1, &Fumbler::Offend},
	{"wander", 6, &Fumbler::Wander},
};

// m_life is declared before m_chance, so it is filled by the time its seed is read.
Fumbler::Fumbler(Life life) : m_life(std::move(life)), m_chance(m_life.seed) {}

void Fumbler::Play() {
	Start();
	for (int move = 1; !IsOver(); move++) {
		Do(ChooseDeed());
		// Most dialogs have come and stand still after two of these.
		Frames(m_chance.Range(0, 3), 0.15f);
		if (move % 100 == 0) {
			NoteSentSecrets(m_diary);
			m_diary.Write(m_life.diaryFile);
		}
	}
	End();
}

bool Fumbler::IsOver() const {
	// Wander ends a life early by setting m_life.touches to 0, which m_touches has always reached.
	return m_touches >= m_life.touches || engine::Engine::IsQuitting();
}

bool Fumbler::IsLoading() {
	return Game::Instance && (Game::GameState == GameStateID::GameLoad || Game::IsChangingScenes);
}

void Fumbler::Start() {
	static constexpr int WIDTHS[] = {960, 1280, 1680};
	Links::SetOpener([this](const std::string &) { return Chance(0.8); });
	if (m_life.hasOlderFriendService)
		ChooseOlderFriendService();
	// The journey stays to the end of the life, which is a kill.
	static Journey journey({.language = "",
							.width = AnyOf(WIDTHS),
							.isStranger = true,
							.offers = true,
							.later = Chance(0.5) ? 5 : m_chance.Range(0, 2 * 24 * 3600) * 1.0,
							.events = true,
							.gifts = true});
	engine::Random::SetSeed(m_life.seed);
	engine::SecondRandom().SetSeed(~m_life.seed);
	while (Chance(0.4))
		ChangeService();
	Frames(1);
	m_diary.deeds["lives"]++;
}

void Fumbler::End() {
	if (engine::Engine::IsQuitting())
		m_diary.deeds["game quits"]++;
	else if (Chance(0.6))
		engine::Engine::Quit();
	else
		engine::Engine::Pause(true);
	Remember("the end");
	NoteSentSecrets(m_diary);
	if (engine::Engine::IsQuitting())
		engine::Engine::Stop();
	// Comes after Stop and before the last Write, so that what the witness adds here still reaches
	// the file.
	m_witness.Testify(m_diary, Circumstances());
	m_diary.Write(m_life.diaryFile);
}

Fumbler::Deed Fumbler::ChooseDeed() {
	if (engine::TextInput::Selected() && Chance(0.6))
		return {"typing", 0, &Fumbler::Type};
	// Most other deeds close a dialog before its far corners are found.
	if (ModalDialogCounter::AreAnyPopupsShowing() && Chance(0.5))
		return DEEDS[0];
	if (Game::InWorld() && Chance(0.12))
		return {"set out", 0, &Fumbler::SetOut};
	const Deed *deed = DEEDS;
	// A lot of 450 passes the widgets (450 - 340 = 110) and the things (110 - 100 = 10) and stops
	// at "tap anywhere", as 10 is below 50.
	for (int lot = m_chance.Range(0, 1000); lot >= deed->share; deed++)
		lot -= deed->share;
	return *deed;
}

void Fumbler::Do(const Deed &deed) {
	Look();
	m_diary.deeds[deed.name]++;
	// Noted before the deed runs, so that the circumstances of a fault include the deed that led
	// to it.
	Remember(std::string(deed.name) + " in " + m_seen.place);
	(this->*deed.act)();
	m_witness.Testify(m_diary, Circumstances());
}

void Fumbler::Look() {
	// A dialog counts when it wasn't there at the last look, so one that stays open for ten looks
	// counts once.
	Glance before = std::exchange(m_seen, Glance());
	m_diary.places[m_seen.place]++;
	for (const std::string &dialog : m_seen.dialogs)
		if (std::ranges::find(before.dialogs, dialog) == before.dialogs.end())
			m_diary.dialogs[dialog]++;
}

void Fumbler::Remember(std::string move) {
	static const bool IS_ALOUD = std::getenv("WHOLE_LOG");
	if (IS_ALOUD)
		std::fprintf(stderr, "> %s\n", move.c_str());
	m_lastMoves.push_back(std::move(move));
	if (m_lastMoves.size() > REMEMBERED_MOVES)
		m_lastMoves.pop_front();
}

std::string Fumbler::Circumstances() const {
	std::string text = "Services:";
	for (const auto &[service, mode] : m_modes)
		text += " " + service + "=" + mode;
	text += "\nLast moves:";
	for (const std::string &move : m_lastMoves)
		text += " " + move + ";";
	return text;
}

void Fumbler::Frames(int count, float seconds) {
	bool mayBeHeld = std::ranges::any_of(m_modes, [](const auto &service) { return service.second == "slow"; });
	// With 0, all replies are waited for before each frame; otherwise up to 8 requests may run on.
	// A slow service turns the waiting off, as its replies may be held back. A patient life never
	// has one, and Wander makes slow services offline before it seeks the map.
	size_t tolerated = m_life.isPatient || m_isSeekingMap ? 0 : MANY_REQUESTS;
	for (; count > 0 && !engine::Engine::IsQuitting(); count--) {
		while (!mayBeHeld && engine::Web::Running() > tolerated)
			engine::Web::Poll(1);
		// Bundles are read beside the game, in real time.
		if (IsLoading())
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		engine::Engine::Step(seconds);
	}
}

} // namespace careless
