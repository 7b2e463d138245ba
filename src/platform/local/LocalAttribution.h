#pragma once

#include "platform/Attribution.h"

#include <vector>

// This machine's attribution kit. It notes what it is to track, and calls back only when somebody does so in its name.
namespace LocalAttribution {

const std::vector<Attribution::Event> &Tracked();
// A null pointer while nobody listens.
Attribution::Listener *Listener();

} // namespace LocalAttribution
