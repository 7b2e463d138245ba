#pragma once

#include <memory>

class HwNakamaSessionApi;

namespace HwServices {

// The one session at the game server, made when it is first asked for. After each of its sign-ins the game asks whether
// the player is a child, and tells the makers the player's id there.
std::shared_ptr<HwNakamaSessionApi> NakamaSession();

} // namespace HwServices
