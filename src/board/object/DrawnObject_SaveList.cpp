// Which objects are saved with their level, and which may be taken home from it.

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "save/records/SaveData_DrawnObject.h"

#include <algorithm>

using engine::Ref;

namespace {

// A dragon on its way home is on its way out only here.
bool IsFlyingHome(const DrawnObject &object) {
	return object.IsAMonster() && object.m_deathReason == DeathReasonID::UnSummoned;
}

} // namespace

// What shrinks is left out of a save, but all that comes of its end would come only later: the smaller tree that a
// used-up one leaves, and the room in the purse that goes with a sold store. So it ends now.
void DrawnObject::FinishDying() {
	for (Ref<DrawnObject> object : GetAllDrawnObjects())
		if (object && object->_matchState == MatchStateID::Dying && !IsFlyingHome(*object))
			engine::Guarded("FinishDying", [&] { object->TriggerDeathLootTableAndKillMe(); });
	InitializeNewborns();
}

// Objects join the registries in the frame after they were made. What a merge has just made would be missing, and what
// went into it is gone. When the window is closed, the next frame has begun, but nothing has moved in it.
void DrawnObject::InitializeNewborns() {
	for (size_t i = 0; i < Newborns.size(); i++)
		if (Ref<DrawnObject> object = Newborns[i]; object && object->Object()->IsActive() && !object->m_initialized &&
												   object->instantiationFrame + 1 >= engine::Clock::FrameCount())
			object->MainInitialization();
	Newborns.clear();
}

DrawnObject::DrawnObjects DrawnObject::GetSaveList() {
	FinishDying();
	DrawnObjects list;
	for (auto &[kind, objects] : DrawnObjectLists)
		for (Ref<DrawnObject> object : objects) {
			if (!object)
				Globals::RecordException("NullDrawnObjectInSaveList",
										 "Found a null drawnObject in DrawnObjectLists.Values for obj " +
											 kind->PrefabName);
			else if (object->ShouldSaveToLevelFile())
				list.push_back(object);
		}
	return list;
}

std::vector<std::shared_ptr<SaveData_DrawnObject>> DrawnObject::GetSaveDataForAllDrawnObjects() {
	DrawnObjects list = GetSaveList();
	if (DEBUG::PrintSaveLoadMessages)
		Globals::LogCorvaMessage("SAVE: Getting Save List > " + engine::ToText(list.size()) + " DrawnObjects");
	std::vector<std::shared_ptr<SaveData_DrawnObject>> records;
	records.reserve(list.size());
	// One broken object must not cost the others, for the purse is stored with them.
	for (Ref<DrawnObject> object : list)
		engine::Guarded("The record of " + object->GUID_String(),
						[&] { records.push_back(object->GetSaveDataObject()); });
	return records;
}

DrawnObject::DrawnObjects DrawnObject::GetAllDrawnObjects() {
	DrawnObjects all;
	for (auto &[kind, objects] : DrawnObjectLists)
		std::ranges::copy_if(objects, std::back_inserter(all),
							 [](const Ref<DrawnObject> &object) { return bool(object); });
	return all;
}

bool DrawnObject::HasSavablePosition() const {
	return _matchState != MatchStateID::Icon && _matchState != MatchStateID::DrawOnly;
}

bool DrawnObject::ShouldSave() const {
	if (!HasSavablePosition() || _matchState == MatchStateID::BeingCarried)
		return false;
	// What flies to the purse was paid for at the tap.
	if (IsFlyingToUI())
		return false;
	if (IsDying() && !IsFlyingHome(*this))
		return false;
	return Definition && Definition->Saves;
}

bool DrawnObject::ShouldSaveToLevelFile() const {
	Ref<Monster> dragon = AsMonster();
	return dragon ? OwnedMonsterManager::ShouldSaveMonsterToNormalLevelFile(dragon) : ShouldSave();
}

// ---- Taking home ----

bool DrawnObject::CanBringHome() const {
	return HasSavablePosition() && !IsDying() && !IsFlyingToUI() && Definition->CanTakeHome;
}

DrawnObject::DrawnObjects DrawnObject::GetCanBringHomeList() {
	DrawnObjects list = GetAllDrawnObjects();
	std::erase_if(list, [](const Ref<DrawnObject> &object) { return !object->CanBringHome(); });
	std::ranges::stable_sort(list, Comparer_SortForTakeHomeFromLevel);
	return list;
}

bool DrawnObject::Comparer_SortForTakeHomeFromLevel(const Ref<DrawnObject> &a, const Ref<DrawnObject> &b) {
	if (a->IsAMonster() != b->IsAMonster())
		return a->IsAMonster();
	return a->Definition->CreationScore > b->Definition->CreationScore;
}
