#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"
#include "liveops/egg_bank/HwEggBankItemDropManager.h"

class DrawnObject;

// Drops the jeweled eggs that come with a reward, and tells how many; none while the bank is switched off. A full board
// keeps only two squares for orbs, so the eggs that find no room share one: the reward's own, if it came in an orb.
int DropJeweledEggs(HwEggBankItemDropEvent source, engine::Vec2 from, engine::Ref<DrawnObject> reward);
