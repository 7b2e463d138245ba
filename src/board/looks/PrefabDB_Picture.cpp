/*
 * Makes a temporary in-world icon for a prefab name to look up a sprite renderer below it, and
 * gives null if there is no icon.
 */
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "foundation/assets/PrefabDB.h"

engine::Ref<engine::SpriteRenderer> PrefabDB::GetSpriteRendererFromPrefab(std::string_view name) {
	engine::Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForInWorld(name);
	if (!icon)
		return nullptr;
	engine::Ref<engine::SpriteRenderer> picture = icon->Object()->GetBelow<engine::SpriteRenderer>(true);
	icon->DestroyDrawnObject_Immediate();
	return picture;
}
