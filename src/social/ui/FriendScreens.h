#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"

#include <memory>
#include <string>
#include <vector>

class Component_Lumo_FriendScrollItem;
class DrawnObject;
class HwUserModel;
class ISocialModuleFriendService;
namespace engine {
class SceneObject;
class Template;
} // namespace engine

// What the tabs and panels of the friend hub do alike.
namespace FriendScreens {

using Row = engine::Ref<Component_Lumo_FriendScrollItem>;
using User = std::shared_ptr<HwUserModel>;

// None where the services don't run, as in the gallery.
ISocialModuleFriendService *Service();
// Stacks a message with one button over the hub.
void Tell(const std::string &header, const std::string &body);
// Tells the makers what the player has done about that user.
void SendEvent(const std::string &type, const User &user);
// Asks for a visit to the user's camp. When that is refused, the player is told and the callback runs.
void Visit(const User &user, engine::Callback<> refused);
// Offers to block or report the user, if that is a friend.
void Report(User user);
// Stores what the server has handed out, as one orb in the camp. A player who has left the camp meanwhile finds it
// there at the next entry, and then there is no orb yet.
engine::Ref<DrawnObject> Receive(const std::vector<std::string> &kinds);

Row MakeRow(engine::Ref<engine::Template> prefab, engine::Ref<engine::SceneObject> parent);
// Puts a row at its place in a list whose first row lies at that height.
void PlaceRow(Row row, float top, int index, bool glides = false);
// Lets a row slide out of its list, destroys it and then calls back.
void SlideOut(Row row, engine::Callback<> gone);

constexpr float ROW_STEP = 152;

} // namespace FriendScreens
