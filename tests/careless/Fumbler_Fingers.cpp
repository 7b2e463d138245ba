// What the careless player does with fingers and keys.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "careless/Fumbler.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/text/Strings.h"
#include "support/services/Visits.h"
#include "world/camera/CameraManager.h"

using engine::Ref;
using engine::TouchPhase;
using engine::Vec2;
using engine::Input::FeedTouch;

namespace careless {

namespace {

// The numbers must follow each other, for finger - FIRST serves as an index.
constexpr int FIRST = 1, SECOND = 2;

const std::string WORDS[] = {FERN,    EMBER, OTTER,    "SHINYSCALES",           "wren@wyrmhold.org",  "123456",
							 "Ember", " ",   "小龙🐉", "[b]{0}[-]%s\\\"'<a>&=", std::string(600, 'W')};

// The ways to what lies several taps deep, by words of the widgets' paths.
const std::vector<const char *> VISIT = {"Place_Friends", "/FindButton", "/Visit"};
// RunErrand taps one widget for each word, in this order, and picks only among lists whose first
// word is in sight.
const std::vector<const char *> ERRANDS[] = {
	{"Place_Settings", "/HelpDesk"},
	{"Place_Settings", "/Feedback"},
	{"Place_Settings", "/Privacy"},
	{"Place_Settings", "/Redeem"},
	{"Place_Friends", "/FindButton", "/Add"},
	{"Place_Friends", "/InboxButton"},
	{"Place_Friends", "/Visit"},
	{"Place_Offers"},
	{"Place_Event"},
	{"Place_Gacha", "/Pull"},
	{"Place_Shop"},
	{"Place_EggBank"},
};

// The things on the screen that don't lie on dead land, each under the name of its kind.
std::vector<Target> ThingsInSight() {
	std::vector<Target> things;
	if (!CameraManager::Instance)
		return things;
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		if (!thing || !thing->Definition || thing->Dead())
			continue;
		Vec2 pixel = CameraManager::Camera()->WorldToScreen(thing->DrawnCenter()).XY();
		if (IsOnScreen(pixel))
			things.push_back({thing->Definition->PrefabName, pixel});
	}
	return things;
}

} // namespace

Vec2 Fumbler::Anywhere() {
	return {m_chance.Range(0.0f, float(engine::Screen::Width())),
			m_chance.Range(0.0f, float(engine::Screen::Height()))};
}

// Counts in m_life.widgets, which steers RareOne and starts from earlier lives, and in
// m_diary.widgets, which holds this life alone.
Vec2 Fumbler::On(const Target &target) {
	m_life.widgets[target.path]++;
	m_diary.widgets[target.path]++;
	Remember(target.path);
	return target.pixel;
}

// The less often something has been touched, the likelier it is chosen. That leads into the far corners of the game.
const Target &Fumbler::RareOne(const std::vector<Target> &targets, Diary::Counts &touched) {
	// An empty list makes at(0) throw, so callers check first. The result points into the list,
	// which must outlive it.
	const Target *chosen = &targets.at(0);
	double sum = 0;
	for (const Target &target : targets) {
		double weight = 1.0 / (1 + touched[target.path]);
		// Each target replaces the choice with its weight's share of the sum so far, so one pass
		// is enough. With counts of 0 and 3 the weights are 1 and 0.25: the second replaces the
		// first with a chance of 0.25 / 1.25 = 0.2, and the first stays with 0.8, four times as
		// likely.
		if (Chance(weight / (sum += weight)))
			chosen = &target;
	}
	return *chosen;
}

Vec2 Fumbler::OnAWidget() {
	// A friend's camp has hardly a widget but its way out.
	bool lingers = Game::GameState == GameStateID::InFriendCamp && m_seen.dialogs.empty() && Chance(0.8);
	return m_seen.targets.empty() || lingers ? Anywhere() : On(RareOne(m_seen.targets, m_life.widgets));
}

Vec2 Fumbler::OnAThing() {
	std::vector<Target> things = ThingsInSight();
	if (things.empty())
		return OnAWidget();
	const Target &thing = RareOne(things, m_diary.kinds);
	m_diary.kinds[thing.path]++;
	Remember(thing.path);
	return thing.pixel;
}

Vec2 Fumbler::Aimed() {
	// Comes to 60% widgets, 28% things (0.4 * 0.7) and 12% anywhere. Without a thing in sight the
	// aim falls back to a widget, and without a widget to anywhere, so there is always a pixel.
	return Chance(0.6) ? OnAWidget() : Chance(0.7) ? OnAThing() : Anywhere();
}

void Fumbler::Press(int finger, Vec2 pixel) {
	FeedTouch(finger, TouchPhase::Began, pixel);
	// A touch while loading adds 0 here, so it doesn't use up the life, but the diary counts it
	// below.
	m_touches += !IsLoading();
	m_diary.deeds["touches"]++;
}

void Fumbler::Tap(Vec2 pixel, int frames) {
	Press(FIRST, pixel);
	Frames(frames);
	FeedTouch(FIRST, TouchPhase::Ended, pixel);
	Frames(1);
}

void Fumbler::Drag(Vec2 from, Vec2 to) {
	Press(FIRST, from);
	Frames(2);
	for (float share : {0.3f, 0.7f, 1.0f}) {
		FeedTouch(FIRST, TouchPhase::Moved, engine::Lerp(from, to, share));
		Frames(1);
	}
	Frames(m_chance.Range(0, 4), 0.15f);
	FeedTouch(FIRST, TouchPhase::Ended, to);
	Frames(1);
}

void Fumbler::Key(engine::Key key) {
	for (bool isDown : {true, false}) {
		engine::Input::FeedKey(key, isDown);
		Frames(1);
	}
}

void Fumbler::TapAgainAndAgain() {
	// Chosen once, so that the two to four taps land on the same spot, whatever has come up there
	// meanwhile.
	Vec2 pixel = Aimed();
	for (int taps = m_chance.Range(2, 5); taps > 0; taps--)
		Tap(pixel);
}

void Fumbler::Hold() {
	Vec2 pixel = Aimed();
	Press(FIRST, pixel);
	Frames(m_chance.Range(3, 8), 0.25f);
	FeedTouch(FIRST, TouchPhase::Ended, pixel);
	Frames(1);
}

void Fumbler::Swipe() {
	// Drawn in a statement of its own, as C++ leaves the order of evaluating arguments open, and
	// the order of draws decides what a seed gives.
	Vec2 from = Aimed();
	Drag(from, Anywhere());
}

void Fumbler::CarryToItsLike() {
	std::vector<Target> things = ThingsInSight();
	if (things.empty())
		return Swipe();
	// A copy and not a reference, since erase_if below shifts the elements of the list.
	Target carried = RareOne(things, m_diary.kinds);
	m_diary.kinds[carried.path]++;
	Remember(carried.path);
	// Dragons are sent to work on other things.
	if (Chance(carried.path.starts_with("Dragon") ? 0.3 : 0.9))
		std::erase_if(things, [&](const Target &other) { return other.path != carried.path; });
	// Even after the erasing, the list holds the carried thing itself, so AnyOf has something to
	// choose. A thing alone of its kind is then dropped where it was taken up.
	Drag(carried.pixel, AnyOf(things).pixel);
}

// Both come down and go up in the same frame as often as not.
void Fumbler::TapWithTwoFingers() {
	const Vec2 pixels[] = {Aimed(), Aimed()};
	for (int finger : {FIRST, SECOND}) {
		Press(finger, pixels[finger - FIRST]);
		// The first finger is followed by 0 or 1 frames and the second by 1 or 2, so both are down
		// for at least one frame.
		Frames(m_chance.Range(0, 2) + (finger == SECOND));
	}
	for (int finger : {FIRST, SECOND}) {
		FeedTouch(finger, TouchPhase::Ended, pixels[finger - FIRST]);
		Frames(m_chance.Range(0, 2) + (finger == SECOND));
	}
}

void Fumbler::Pinch() {
	const Vec2 from[] = {Aimed(), Anywhere()}, to[] = {Anywhere(), Anywhere()};
	Press(FIRST, from[0]);
	Frames(m_chance.Range(0, 3));
	Press(SECOND, from[1]);
	Frames(1);
	for (float share : {0.3f, 0.7f, 1.0f}) {
		for (int i : {0, 1})
			FeedTouch(FIRST + i, share < 1 ? TouchPhase::Moved : TouchPhase::Ended,
					  engine::Lerp(from[i], to[i], share));
		Frames(1);
	}
}

// Something else happens while a finger holds a widget or carries a thing.
void Fumbler::Interrupt() {
	Vec2 pixel = Aimed();
	Press(FIRST, pixel);
	Frames(2);
	if (Chance(0.5)) {
		// The assignment keeps pixel with the finger, so that the touch later ends where it moved
		// to.
		FeedTouch(FIRST, TouchPhase::Moved, pixel = engine::Lerp(pixel, Anywhere(), 0.3f));
		Frames(2);
	}
	if (Chance(0.5)) {
		Vec2 other = OnAWidget();
		Press(SECOND, other);
		Frames(1);
		FeedTouch(SECOND, TouchPhase::Ended, other);
	} else {
		// Back stands twice and so comes half the time, Pause and Wait a quarter each.
		static constexpr void (Fumbler::*OTHERS[])() = {&Fumbler::Back, &Fumbler::Back, &Fumbler::Pause,
														&Fumbler::Wait};
		(this->*AnyOf(OTHERS))();
	}
	Frames(m_chance.Range(0, 5), 0.1f);
	FeedTouch(FIRST, Chance(0.7) ? TouchPhase::Ended : TouchPhase::Cancelled, pixel);
	Frames(1);
}

void Fumbler::TurnWheel() {
	engine::Input::FeedMouseMove(Anywhere());
	engine::Input::FeedWheel(m_chance.Range(-6.0f, 6.0f));
	Frames(1);
}

void Fumbler::RunErrand() {
	auto named = [this](const char *word) {
		// Searches the last look, so Look must run after each tap or swipe before a word is sought
		// again.
		std::vector<Target> found = m_seen.targets;
		std::erase_if(found, [&](const Target &target) { return !engine::Contains(target.path, word); });
		return found;
	};
	std::vector<std::vector<const char *>> errands(std::begin(ERRANDS), std::end(ERRANDS));
	std::erase_if(errands, [&](const auto &words) { return named(words.front()).empty(); });
	if (errands.empty())
		return TapWidget();
	const Vec2 middle(float(engine::Screen::Width()) / 2, float(engine::Screen::Height()) / 2), down(0, 160);
	bool visits = !named(VISIT.front()).empty() && Chance(0.5);
	for (const char *word : visits ? VISIT : AnyOf(errands)) {
		// What isn't in sight may be further down a list, or still on its way.
		for (int swipes = 0; named(word).empty(); swipes++) {
			// Four swipes without finding the word end the errand, wherever it has led so far.
			if (swipes == 4)
				return;
			Drag(middle - down, middle + down);
			Frames(4, 0.25f);
			Look();
		}
		// The list from named is a temporary that lives until this statement ends, so the
		// reference that AnyOf returns into it stays valid for On.
		Tap(On(AnyOf(named(word))));
		Frames(4, 0.25f);
		Look();
	}
}

void Fumbler::Type() {
	if (Chance(0.2))
		return Key(engine::Key::Backspace);
	engine::Input::FeedText(AnyOf(WORDS));
	Frames(1);
	if (Chance(0.5))
		Key(engine::Key::Return);
	else
		TapWidget();
}

} // namespace careless
