#pragma once

#include "engine/core/SceneObject.h"

#include <string>

class Component_Lumo_DrawnObjectIcon;

// Shows or hides a part of the interface that the scene may lack.
inline void SetShown(engine::Ref<engine::SceneObject> part, bool isShown) {
	if (part)
		part->SetActive(isShown);
}
inline void SetShown(engine::Ref<engine::Component> part, bool isShown) {
	if (part)
		part->Object()->SetActive(isShown);
}

// Shows a kind as a picture in an icon widget, and makes it anew only when another one is there.
void ShowHudIcon(engine::Ref<Component_Lumo_DrawnObjectIcon> icon, const std::string &prefabName, bool anchorToBottom);

// Opens a dialog on the player's stars in all levels, and how many there are to win.
void TellStarsEarned();
