#pragma once

class HwNakamaSessionApi;

namespace HwServices {

// What follows each sign-in at the game server.
void OnNakamaAuthenticate(HwNakamaSessionApi &session);

} // namespace HwServices
