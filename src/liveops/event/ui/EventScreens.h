#pragma once

#include "engine/core/Callback.h"
#include "ui/dialogs/PopupAdditionMode.h"

#include <string>

class HwEventDefinition;
namespace engine {
class Component;
class UISprite;
} // namespace engine

// What the screens of the live event have in common, and what both HUDs do for it.
namespace EventScreens {

inline constexpr const char *k_entry = "ModalEventEntry";
inline constexpr const char *k_liveEvent = "ModalDialog_LiveEvent";
inline constexpr const char *k_offer = "ModalTimedOffer";
inline constexpr const char *k_gacha = "ModalGachaShop";
inline constexpr const char *k_finalMission = "ModalFinalEventMissionReward";

// The event's button of either HUD was tapped.
void ButtonClicked();
// The device's clock may be set to anything during a pause. After one, the HUD asks for the server's time and for a
// new event.
void OnApplicationPause(engine::Component &hud, bool paused);
// Whether the server hasn't confirmed the time since the last pause.
bool IsOffline();
// A message also counts as closed when the end of the scene or of the game takes it away. Its callback asks this.
bool IsSceneEnding();
// Tells analytics of a step on the way into the current event, if there is one.
void SendStep(const std::string &step);

// Shows a dialog that a tap beside it doesn't close.
void ShowFirmly(const std::string &prefabName, PopupAdditionMode mode);
// Shows the event's own dialog, after which no promo comes in this scene.
void ShowLiveEvent(PopupAdditionMode mode);
// Stacks a message under the event's title.
void Tell(const HwEventDefinition &event, const std::string &body, engine::Callback<> closed = nullptr);
// Stacks the message that the player has won this prize.
void AnnouncePrize(const std::string &prefabName, engine::Callback<> closed = nullptr);

// Gives the widget a sprite of the event's atlas once that has loaded. Without an atlas the widget keeps its own.
void ShowSprite(engine::Ref<engine::UISprite> widget, const HwEventDefinition &event, const std::string &spriteName);
// Does so with the icon of the event's currency.
void ShowCurrency(engine::Ref<engine::UISprite> widget, const HwEventDefinition &event);

} // namespace EventScreens
