#pragma once

#include "careless/Diary.h"
#include "careless/Glance.h"
#include "careless/Witness.h"
#include "engine/input/Input.h"
#include "engine/random/RandomStream.h"

#include <deque>
#include <iterator>

namespace careless {

// One life of the game in careless hands, from its first frame on. They touch anything in any way and at any moment,
// while the services fail and the clock jumps. Now and then they collect themselves, and must then find the map.
class Fumbler {
public:
	struct Life {
		uint64_t seed = 1;
		// The life ends after so many, unless the game quits first. Those on a loading screen don't count here.
		int touches = 0;
		// A patient life has each reply before its next frame, and no service is slow. So the machine's speed has no
		// say.
		bool isPatient = true;
		bool hasOlderFriendService = false;
		// How often each widget was touched in earlier lives. The rare ones are preferred.
		Diary::Counts widgets;
		std::string diaryFile;
	};

	explicit Fumbler(Life life);
	void Play();

private:
	struct Deed {
		const char *name;
		// In thousandths.
		int share;
		void (Fumbler::*act)();
	};
	static const Deed DEEDS[];

	bool Chance(double share) { return m_chance.Next() < share; }
	template <class List>
	const auto &AnyOf(const List &list) {
		return std::data(list)[m_chance.Range(0, int(std::size(list)))];
	}
	bool IsOver() const;
	static bool IsLoading();
	void Start();
	void End();
	Deed ChooseDeed();
	void Do(const Deed &deed);
	void Look();
	void Remember(std::string move);
	std::string Circumstances() const;
	void Frames(int count, float seconds = 1 / 30.0f);

	// Fingers and keys
	engine::Vec2 Anywhere();
	const Target &RareOne(const std::vector<Target> &targets, Diary::Counts &touched);
	engine::Vec2 On(const Target &target);
	engine::Vec2 OnAWidget();
	engine::Vec2 OnAThing();
	engine::Vec2 Aimed();
	void Press(int finger, engine::Vec2 pixel);
	void Tap(engine::Vec2 pixel, int frames = 1);
	void Drag(engine::Vec2 from, engine::Vec2 to);
	void Key(engine::Key key);
	void TapWidget() { Tap(OnAWidget()); }
	void TapThing() { Tap(OnAThing()); }
	void TapAnywhere() { Tap(Anywhere()); }
	void TapAgainAndAgain();
	void Hold();
	void Swipe();
	void CarryToItsLike();
	void TapWithTwoFingers();
	void Pinch();
	void Interrupt();
	void TurnWheel();
	void Type();
	void RunErrand();
	void Back() { Key(engine::Key::Back); }

	// What happens meanwhile
	void Wait();
	void Pause();
	void JumpClock();
	void ChangeService();
	void MendServices();
	void SetMode(const std::string &service, const std::string &mode);
	void Windfall();
	void Offend();

	// The way to the map
	void Wander();
	bool FindMap();
	void StepTowardsMap(int step);
	void SetOut();
	void ChooseDestination();

	Life m_life;
	engine::RandomStream m_chance;
	Diary m_diary;
	Witness m_witness;
	Glance m_seen;
	std::map<std::string, std::string> m_modes;
	std::deque<std::string> m_lastMoves;
	int m_touches = 0;
	bool m_isSeekingMap = false;
};

} // namespace careless
