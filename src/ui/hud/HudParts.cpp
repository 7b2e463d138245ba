#include "ui/hud/HudParts.h"

#include "board/object/DrawnObject.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"

void ShowHudIcon(engine::Ref<Component_Lumo_DrawnObjectIcon> icon, const std::string &prefabName, bool anchorToBottom) {
	if (!icon->HasDrawnObject() || icon->PrefabNameOfDrawnObject() != prefabName)
		DrawnObject::CreateIcon_ForLumo(prefabName, icon, anchorToBottom, true);
}
