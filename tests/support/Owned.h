#pragma once

// What the player of a journey has of a kind.

#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"

// Those on living land, and off the grid.
inline DrawnObject::DrawnObjects Living(const std::string &kind) {
	DrawnObject::DrawnObjects things = DrawnObject::GetAllDrawnObjects();
	std::erase_if(things, [&](engine::Ref<DrawnObject> thing) {
		return thing->Definition->PrefabName != kind || thing->Dead() || thing->IsDying();
	});
	return things;
}

// Those on living land, and those in any bag or orb.
inline int Owned(const std::string &kind) {
	int count = int(Living(kind).size());
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->HasCustomLoot())
			for (engine::Def<MatchObjectDefinition> inside : thing->CustomLootBundle()->Kinds())
				count += inside->PrefabName == kind;
	return count;
}
