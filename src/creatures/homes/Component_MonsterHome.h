#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_Monster.h"

#include <vector>

class Monster;

enum class HomeEnterReasonID { Sleep, Relax };

// The home of dragons, where they sleep and rest. No object is one yet.
class Component_MonsterHome : public engine::Component {
public:
	// Where a dragon goes when it comes out.
	enum class ExitHomeMovementTypeID { OverlapHome, SwoopNearby, SwoopToAnywhere };

	// The one that shows how its dragons can be woken.
	static inline engine::Ref<Component_MonsterHome> FocusedHome;

	static void Application_UnSuspended() { NotBuilt("dragons"); }

	// Both in the order in which they came in.
	std::vector<engine::Ref<Monster>> Sleepers;
	std::vector<engine::Ref<Monster>> Relaxers;

	void EnterHome(engine::Ref<Monster> dragon, HomeEnterReasonID reason, bool loadedFromSave) { NotBuilt("dragons"); }
	void ForceDragonOutOfHome(engine::Ref<Monster> dragon, ExitHomeMovementTypeID movement, bool setToWander) {
		NotBuilt("dragons");
	}
	std::vector<engine::Ref<Monster>> Wake_N_Sleepers(int numToWake, int bonusEnergy) {
		NotBuilt("dragons");
		return {};
	}
	float GetSleepSecondsLeftForAllOccupants() const {
		NotBuilt("dragons");
		return 0;
	}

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
