#pragma once

// What the tests of chests and glass cases share.

#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/graphics/Camera.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "world/camera/CameraManager.h"

// Drags a third one onto two neighbours, on a board that is free around that square.
inline void MergeThree(const std::string &kind, int x, int y) {
	engine::Ref<DrawnObject> first = Lawn::PutAt(kind, x, y);
	Lawn::PutAt(kind, x + 1, y);
	engine::Ref<DrawnObject> third = Lawn::PutAt(kind, x + 3, y);
	CameraManager::Instance->CenterOn(first);
	Journey::Run(1);
	auto pixel = [](engine::Ref<DrawnObject> thing) {
		return CameraManager::Camera()->WorldToScreen(thing->DrawnCenter()).XY();
	};
	DragFromTo(pixel(third), pixel(first));
	Journey::Run(2);
}

// The kinds in all orbs of the board.
inline std::vector<std::string> InOrbs() {
	std::vector<std::string> kinds;
	for (engine::Ref<DrawnObject> orb : DrawnObject::GetAllDrawnObjects())
		if (orb->HasCategory(CategoryID::LootOrbs))
			for (engine::Def<MatchObjectDefinition> kind : orb->CustomLootBundle()->Kinds())
				kinds.push_back(kind->PrefabName);
	return kinds;
}
