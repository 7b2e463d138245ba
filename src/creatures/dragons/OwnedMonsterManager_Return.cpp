// Dragons that a portal has called go back to the camp.

#include "creatures/dragons/Monster.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelDataManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"

namespace OwnedMonsterManager {

namespace {

bool CanBeResumed(const std::string &levelID) {
	return LevelDataManager::LevelData.ContainsKey(levelID) && Level::LevelSaveFileExists(levelID) &&
		   Level::IsSaveFileMapVersionCurrent(levelID);
}

} // namespace

void UnSummon(engine::Ref<Monster> monster) {
	if (!IsLoaded())
		return engine::Log::Error("[OwnedMonsters] Tried to unsummon monster before initializing");
	// What it has picked here stays here; taken along, it would be in both places.
	monster->TryForceDropCarriedItem(true);
	monster->m_currentLevelID = monster->m_homeLevelID;
	GetSaveData()->OwnedMonsters.Set(monster->GUID(), monster->GetSaveDataObject());
	HwSaveLoad::SaveMonsters(GetSaveData());

	engine::Vec3 place = monster->Root()->Position();
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_ParticlesUnSummon, place);
	AudioManager::PlayAt(&AudioManager::SFX_UnSummonDragon, place);
	FloatingText::CreateInfoText(ScriptLocalization::Script::Info_ReturningToCamp(), InfoTextColorID::Green, monster);
	DrawnObject::CreateMatchParticlesFor(monster);
	if (!monster->TrySetToSetToDying(DeathReasonID::UnSummoned, false, k_unSummonTime))
		monster->DestroyDrawnObject(DeathReasonID::UnSummoned);
}

// A level's save is dropped when the level has changed or its map is broken, and its guests would wait there for ever.
void RecallStrandedMonsters() {
	if (!IsLoaded())
		return;
	for (auto &[guid, record] : GetSaveData()->OwnedMonsters) {
		SaveData_Monster &dragon = record->m_monsterData;
		if (!dragon.m_homeLevelID.empty() && !dragon.IsAtHome() && !CanBeResumed(dragon.m_currentLevelID))
			dragon.m_currentLevelID = dragon.m_homeLevelID;
	}
}

} // namespace OwnedMonsterManager
