#pragma once

#include "engine/core/Ref.h"
#include "support/Lives.h"
#include "support/LogListener.h"
#include "support/Pictures.h"
#include "support/Touches.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

class DrawnObject;
class Level;
struct SaveData_Level;

// How a journey begins.
struct Departure {
	// "map" or a level's id. The game goes there from where it has put the player, at no cost.
	std::string place = "";
	// The player's stored choice; an empty one leaves it to the game.
	std::string language = "en";
	int width = 1280;
	int height = 720;
	// Tips stop the game until they are read. Without them it is as if the player had switched them off.
	bool tips = true;
	// A stranger stands before the first scene: no frame has run, and nobody is signed in.
	bool isStranger = false;
	// A journey begins once the sign-in at the game server has ended, so that its answers fall into no test.
	bool awaitsSignIn = true;
	// For a test that looks at pixels. Pictures for people need no word here.
	bool isDrawn = false;
	// Without this the parent firm has nothing on offer. `support/services/Offers.h` gives it offers of a test's own.
	bool offers = false;
	// Seconds that have passed since the last life ended, or since the moment at which all journeys begin.
	double later = 0;
	// The journey begins at these Unix seconds instead.
	std::optional<int64_t> unixTime;
	// Without this no live event is listed. `support/services/LiveEvents.h` starts a journey with one.
	bool events = false;
	// Whether the CRM hands out the gifts and segments of `data/services`, or what the test has put in their place.
	bool gifts = false;
};

// The whole game, started as the program starts it, with the local services and a clock that follows the frames. It
// goes on from whatever lies in the data folder. Its services live as long as the process, so a test makes one journey,
// or several in Lives.
class Journey {
public:
	static constexpr float FRAME = 1 / 30.0f;
	// Called at the end of every frame, from the very first one on.
	static inline std::function<void()> afterFrame;

	explicit Journey(Departure departure = {});
	~Journey();

	static void Run(float seconds, float frame = FRAME);
	// Runs the game until it is so; false when it never is.
	static bool Wait(const std::function<bool()> &happened, float seconds = 60);
	// Runs the game until no request is under way.
	static void AwaitReplies();
	// The wall clock jumps ahead, and no frame runs.
	static void SkipTime(double seconds);

	// Waits until the board or the map can be used.
	void Arrive();
	void Enter(const std::string &levelID);
	void LeaveForMap();
	static engine::Ref<Level> Current();
	// "map", or the level's id.
	static std::string Place();

	// On any free living cell.
	static engine::Ref<DrawnObject> Put(const std::string &kind);
	// What is saved of a level, as text. It leaves out the clocks that run, and the ship that an entry may bring.
	static std::string TextOf(SaveData_Level record);
	// What would be saved now.
	static std::string Record();
	// The errors that were reported since the last question.
	std::vector<std::string> Reports() { return m_errors.Take(); }

private:
	Errors m_errors;
};
