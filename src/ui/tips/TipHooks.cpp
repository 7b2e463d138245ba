// The hooks that open tips.
#include "app/Game.h"
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/CustomCalls.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "foundation/assets/PrefabNames.h"
#include "level/Level.h"
#include "ui/tips/Component_TomeTipObj.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;

void Component_OnTapBehavior::CustomCall_TomeTipTapped() {
	if (Ref<Component_TomeTipObj> tip = Get<Component_TomeTipObj>())
		tip->DrawnObjectTapped();
}

// The dragon that hatches in this level teaches the double tap, if there is a flower to try it on.
void CustomCalls::Created_DragonGrass_1_Root(Ref<DrawnObject>) {
	if (Game::GameState != GameStateID::InLevel || DrawnObject::CurrentLevel()->ID != "Level_Grasslands_1")
		return;
	auto stands = [](const char *name) {
		engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(name);
		return kind && DrawnObject::GetObjectCountOfType(kind) > 0;
	};
	if (stands(PrefabDB::kPrefabName_LifeFlower2) || stands(PrefabDB::kPrefabName_LifeFlower3))
		TomeTip::ShowDialog("Tip_DoubleTap");
}
