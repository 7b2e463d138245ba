#pragma once

#include "engine/core/Engine.h"
#include "engine/web/Web.h"
#include "support/Dragons.h"

// A new player with everything switched on, who has met each service once and saved a camp with a dragon in it.
class CampJourney : public Journey {
public:
	CampJourney() : Journey({.place = "map", .tips = false, .offers = true, .events = true, .gifts = true}) {
		Enter("Level_Home");
		Hatch();
		Run(1);
		engine::Engine::Pause(true);
		engine::Engine::Pause(false);
		Wait([] { return engine::Web::Running() == 0; });
	}
};
