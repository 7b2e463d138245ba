#pragma once

#include "Errors.h"
#include "engine/core/Ref.h"

#include <functional>
#include <string>
#include <vector>

class Cell;
class DrawnObject;
class Level;
struct SaveData_Level;

// The whole game without a picture, for somebody who is signed in already: from the first scene to wherever the player
// was. Services live as long as the process, so each test needs its own. With a folder that is there already, the game
// goes on from what an earlier one left in it.
class Journey {
public:
	static bool IsPossible();

	// A picture is drawn only for somebody who looks, and is 720 high. A stranger signs in first, and has not arrived
	// yet.
	explicit Journey(const std::string &folder = "", bool isDrawn = false, bool isStranger = false, int width = 1280);
	~Journey();

	// Until the board or the map can be used.
	void Arrive();
	void Run(float seconds, float frame = 1 / 30.0f);
	// Runs the game until it is so; false when it never is.
	static bool Wait(const std::function<bool()> &happened, float seconds = 60);
	void Enter(const std::string &levelID);
	void LeaveForMap();
	static engine::Ref<Level> Current();
	// "map", or the level's id.
	static std::string Place();

	static engine::Ref<DrawnObject> Put(const std::string &kind);
	// What is saved of a level, as text and without the clocks that run.
	static std::string TextOf(SaveData_Level record);
	// What would be saved now.
	static std::string Record();
	// What was reported since the last question.
	std::vector<std::string> Reports() { return m_errors.Take(); }

private:
	Errors m_errors;
};
