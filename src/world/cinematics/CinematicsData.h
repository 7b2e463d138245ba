#pragma once

#include "foundation/collections/UberDictionary.h"
#include "world/cinematics/CinematicTimingID.h"

#include <string>

// A moment in which the camera shows the player something, from the sheet of cinematics.
class CinematicsData {
public:
	using Timing = CinematicTimingID;

	static constexpr const char *kDataResourceFileName = "_Data_Cinematics";
	static inline UberDictionary<std::string, engine::Def<CinematicsData>> CinematicsDefinitions{
		"Cinematics Definitions", "CinematicsData"};

	static void LoadData();

	std::string ID;
	// The animation that fills the screen; empty for a flight of the camera.
	std::string screenTakeoverId;
	Timing CinematicsTiming = Timing::Before;
	float ScreenPositionX = 0;
	float ScreenPositionY = 0;
	float Zoom = 0;
	std::string TargetName;
	std::string LevelId;
	float TransitionDuration = 0;
	// How long it holds after the flight. At 0 it waits until something else ends it.
	float CinematicDuration = 0;
	std::string CustomAnimationId;
};
