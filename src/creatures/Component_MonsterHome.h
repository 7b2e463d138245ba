#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_Monster.h"

// The home of dragons, where they sleep and rest. No object is one yet.
class Component_MonsterHome : public engine::Component {
public:
	// The one that shows how its dragons can be woken.
	static inline engine::Ref<Component_MonsterHome> FocusedHome;

	static void Application_UnSuspended() { NotBuilt("dragons"); }

	// A dragon that only relaxes inside comes out.
	void Tapped() { NotBuilt("dragons"); }
	// All come out as tired as they went in. The answer is how many.
	int EjectAllMonstersWithoutRest() {
		NotBuilt("dragons");
		return 0;
	}

	SaveData_MonsterHome GetSaveDataObject() const {
		NotBuilt("dragons");
		return {};
	}
	void InitFromSaveData(const SaveData_MonsterHome &) { NotBuilt("dragons"); }
};
