#pragma once

#include "engine/core/Callback.h"

// A price and its goods, or a claim and its reward, change hands here. They are stored together or not at all, in the
// frame in which it happens.
//
//	Handover::InOneWrite([&] {
//		Ref<DrawnObject> chest = DrawnObject::CreateInFreeCell(…);
//		Currencies::Charge(…);
//		Handover::Garnish([&] { CameraManager::Instance->Follow(chest); });
//	});
namespace Handover {

// Runs `change`, and then stores in one write the essential files, the level that is being played if it is one that
// saves, and whatever `change` has saved or cleared itself. What `change` has set in the key-value store is written
// right after that, however often it asks for a flush: a kill in between leaves a claim open, and never takes its
// goods. A call inside another one joins it.
//
// Making the level's record runs the creation hooks of new objects, so `change` must leave them complete.
//
// False, after a report, when `change` has thrown or the write has failed. What was changed stays changed either way.
// It is stored now or with the next save, and what it has set in the key-value store still comes after it.
bool InOneWrite(const engine::Callback<> &change);

// Stores the game as it is. Ask this before the player pays with money: what is paid for lies only in memory until it
// is stored, and nobody gives it a second time. False, after a second at most, when the disk refuses.
bool CanBeStored();

// Runs what only shows or tells of a handover: a dialog, a sound, the camera, an analytics event. What it throws is
// reported, and keeps nothing from being given or stored.
void Garnish(const engine::Callback<> &show);

// Tells whether objects that are meant for the camp can be put on its board now. Elsewhere, and while the scene
// changes, they go to SaveLoad::AddItemToSavedBringHomeRewards.
bool IsCampAtHand();

} // namespace Handover
