#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

class LootOrb;

// A board that stays full uses up even the squares that it keeps for orbs. A reward then joins the orb that lies
// nearest to that place, and this is that orb. None while a square is free, or when the board has no orb.
engine::Ref<LootOrb> SpareOrbNear(engine::Vec2 place);
