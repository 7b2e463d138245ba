#pragma once

// Things on the board of a journey, and a finger on them.

#include "engine/core/Ref.h"

#include <string>
#include <vector>

class DrawnObject;

// Takes away all that stands on a square, so that a test meets only what it brings itself.
void ClearBoard();
// Brings a thing onto a free square and waits until it is at rest there.
engine::Ref<DrawnObject> PutAtRest(const std::string &kind);
// Looks at it, and gives it a tap that is no second one. The tap has just happened when this returns.
void TapThing(engine::Ref<DrawnObject> thing);
// Those of that kind that are on the board and not on their way out.
std::vector<engine::Ref<DrawnObject>> ThingsOf(const std::string &kind);
// What the texts that rise over the board say.
std::vector<std::string> RisingWords();
