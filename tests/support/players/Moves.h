#pragma once

// What the scripted players see of a board, and how their finger gets at a thing.

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

#include <optional>
#include <unordered_set>

class DrawnObject;
class MatchObjectDefinition;
class MetaCell;

namespace Moves {

// The seconds of a frame while a player waits for the board. Who plays for days makes it longer.
inline float frame = 1 / 30.0f;

// Things of one kind that touch each other.
using Group = std::unordered_set<engine::Ref<DrawnObject>>;

Group GroupOf(engine::Ref<DrawnObject> thing);
// What one of that kind would touch if it lay there, while the carried thing is in the air.
Group AlikeAround(engine::Def<MatchObjectDefinition> kind, const MetaCell &place, engine::Ref<DrawnObject> carried);
// What can't be carried is worth going to.
int WorthOf(const Group &group);
// Whether a tap gives something, and costs no gems.
bool IsWorthATap(const DrawnObject &thing);

// Near the edges of the screen the interface may be in the way.
void LookAt(engine::Vec2 place);
// What a finger meets there, if anything.
engine::Ref<DrawnObject> ThingAt(engine::Vec2 point);
// A point of the world at which a finger meets the thing, unless others or the interface hide all of it.
std::optional<engine::Vec2> GripOf(engine::Ref<DrawnObject> thing);
// Both look first, and return when the board has answered. False when the thing is hidden.
bool Carry(engine::Ref<DrawnObject> thing, engine::Vec2 to);
bool Tap(engine::Ref<DrawnObject> thing, int times = 1);

} // namespace Moves
