#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/collections/UberDictionary.h"

#include <string>

// Whether a cinematic plays before its tip or after it.
enum class CinematicTimingID { Before, After };
ENUM_NAMES(CinematicTimingID, Before, After)

// A moment in which the camera shows the player something, from the sheet of cinematics.
class CinematicsData {
public:
	using Timing = CinematicTimingID;

	static constexpr const char *kDataResourceFileName = "_Data_Cinematics";
	static inline UberDictionary<std::string, engine::Def<CinematicsData>> CinematicsDefinitions{
		"Cinematics Definitions", "CinematicsData"};

	// Load script 32.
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
	float CinematicDuration = 0;
	std::string CustomAnimationId;
};
