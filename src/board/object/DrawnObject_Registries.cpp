// How live objects get their numbers, and the lists through which the rest of the game finds them.

#include "board/kinds/MatchObjectDefinition.h"
#include "board/merge/ChainMatchInfo.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
using engine::ToText;

namespace {

// Gives live objects their numbers and keeps the shared registries through which they are found: a
// map by GUID, lists by trait and category, and one list for each definition. Joining and leaving
// test the same Definition flags, so a flag that changes in between leaves an entry behind or
// causes a report. A new object enters the GUID map together with the lists, a loaded one earlier,
// while its record is read. A scene change empties all registries at once.
bool Leave(DrawnObject::DrawnObjects &list, const DrawnObject &object) {
	// Compares addresses, so it finds this very object and not one that looks alike.
	auto place = std::ranges::find_if(list, [&](const Ref<DrawnObject> &entry) { return entry == &object; });
	if (place == list.end())
		return false;
	list.erase(place);
	return true;
}

// Call it after the list has changed, because the total is read from the list itself.
void PrintHarvestables(std::string_view change, const DrawnObject &object) {
	if (DEBUG::PrintHarvestableCount)
		Globals::LogCorvaMessage(std::string(change) + "Harvestable [" + object.GUID_String() + "] (" +
								 object.ToString() + "). >> Total: " + ToText(DrawnObject::Harvestables.size()));
}

// Gives for example "True -- 120/119" for an object made in frame 119 and initialized in frame
// 120.
std::string Frames(const DrawnObject &object) {
	return std::string(object.m_initialized ? "True" : "False") + " -- " + ToText(object.initializationFrame) + "/" +
		   ToText(object.instantiationFrame);
}

// Stays silent for objects with m_destroyedImmediately set, which may go before they ever joined a
// list.
void ReportMissing(const std::string &from, const DrawnObject &object, bool sayObject = true) {
	if (!object.m_destroyedImmediately)
		Globals::ReportError(
			"Object wasn't found in " + from +
			" in RemoveFromCategoryLists().\nThis is okay for objects with m_destroyedImmediately set, "
			"but it wasn't set for" +
			(sayObject ? " this object: " : ": ") + object.ToString() + ". IsInitialized? " + Frames(object));
}

} // namespace

// ---- Numbers ----

void DrawnObject::SetGuid() {
	// A loaded object keeps its number and lifts the counter above it. With the counter at 5, a
	// loaded 9 makes the highest 9 and the counter 10, so the next new object gets 10. A loaded
	// number below the highest changes nothing, for the counter is past it already.
	if (!LoadedFromSave) {
		ResetToNewGuid();
	} else if (m_guid > s_highestGuidFound) {
		s_highestGuidFound = m_guid;
		s_guidCounter = std::max(s_guidCounter, s_highestGuidFound + 1);
	}
}

void DrawnObject::ResetToNewGuid() {
	// Number and text change together, as logs and reports show the text.
	m_guid = s_guidCounter++;
	m_guidString = ToText(m_guid);
}

void DrawnObject::AddToGuidMap() {
	// A loop, because the fresh number may be taken as well. Whoever registered first keeps the
	// number, and the newcomer changes its own, even if it came from a save.
	while (GuidMap.ContainsKey(m_guid)) {
		std::string oldGuid = m_guidString;
		ResetToNewGuid();
		Globals::RecordLog("Trying to add dupe GUID to GUID map: " + m_root->Name() + ", resetting guid " + oldGuid +
						   " -> " + m_guidString);
	}
	GuidMap.Set(m_guid, this);
}

Ref<DrawnObject> DrawnObject::TryGetFromGuidMap(uint64_t guid) {
	const Ref<DrawnObject> *object = GuidMap.TryGetValue(guid);
	auto report = [&](const std::string &what, const std::string &fault) {
		Globals::ReportError(what + " based on GUID: " + ToText(guid) + " in GuidMap, but " + fault);
	};
	// Three failures are told apart for the report: no entry, an entry that was never set, and an
	// entry whose object is gone. The caller gets null for each of them.
	if (!object)
		report("Trying to look up object", "it's not there.");
	else if (!object->WasSet())
		report("Got DrawnObject", "the value at that map location was null.");
	else if (!*object)
		report("Got DrawnObject", "its scene object is gone.");
	return object && *object ? *object : nullptr;
}

// ---- Lists ----

int DrawnObject::GetObjectCountOfType(Def<MatchObjectDefinition> definition) {
	// A plain lookup, so asking for a kind that has no objects does not create an empty list.
	const DrawnObjects *list = DrawnObjectLists.TryGetValue(definition);
	return list ? int(list->size()) : 0;
}

void DrawnObject::AddToCategoryLists() {
	// A loaded object joined the map in InitFromSaveData. Adding it again would find its own
	// number taken and give it a new one.
	if (!LoadedFromSave)
		AddToGuidMap();
	if (Definition->HarvestLoot()) {
		Harvestables.push_back(this);
		PrintHarvestables("+", *this);
	}
	if (Definition->Stealable)
		Stealables.push_back(this);
	if (Definition->EnemyBreakable)
		EnemyBreakables.push_back(this);
	// What is dead already does not join, which is why RemoveFromCategoryLists accepts that a dead
	// object is missing here.
	if (Definition->DragonBreakable && !Dead())
		LivingDragonBreakables.push_back(this);
	if (Constructible.WasSet())
		Buildables.push_back(this);
	if (!Definition->RequiresCellPlacement)
		OffGridObjects.push_back(this);
	for (CategoryID category : Definition->Categories)
		CategoryObjects.GetOrAdd(category).push_back(this);
	DrawnObjectLists.GetOrAdd(Definition).push_back(this);
}

void DrawnObject::RemoveFromCategoryLists() {
	if (!Definition)
		return;
	// Removed only if the entry is this object, since another one may hold the same number and
	// must stay findable.
	if (const Ref<DrawnObject> *entry = GuidMap.TryGetValue(m_guid); entry && *entry == this)
		GuidMap.Remove(m_guid);
	else
		ReportMissing("the GUID Map", *this);
	if (Definition->HarvestLoot()) {
		if (Leave(Harvestables, *this))
			PrintHarvestables("---", *this);
		else
			ReportMissing("a harvestable list", *this);
	}
	if (Constructible.WasSet() && !Leave(Buildables, *this))
		ReportMissing("a buildables list", *this);
	if (Definition->EnemyBreakable && !Leave(EnemyBreakables, *this))
		ReportMissing("a breakables list", *this, false);
	// Leave comes before the test for Dead(), so an object that died after joining is still taken
	// out, and only a living one that is missing gets reported.
	if (Definition->DragonBreakable && !Leave(LivingDragonBreakables, *this) && !Dead())
		ReportMissing("a breakables list", *this);
	if (Definition->Stealable && !Leave(Stealables, *this))
		ReportMissing("a stealables list", *this);
	// Absence from this list is not reported, unlike with the lists above.
	if (!Definition->RequiresCellPlacement)
		Leave(OffGridObjects, *this);
	for (CategoryID category : Definition->Categories) {
		// A category without a list is passed over in silence; a list that lacks the object is
		// reported.
		DrawnObjects *list = CategoryObjects.TryGetValue(category);
		if (list && !Leave(*list, *this) && !m_destroyedImmediately)
			Globals::ReportError(ToString() + " is trying to remove itself from list for CategoryID " +
								 engine::ToText(category) + ", but it's not there. IsInitialized? " + Frames(*this));
	}
	DrawnObjects *alike = DrawnObjectLists.TryGetValue(Definition);
	if (!alike || !Leave(*alike, *this))
		ReportMissing("a category list, or the category list wasn't found,", *this);
}

void DrawnObject::SceneChangeCleanup() {
	// The GUID counter is not reset with the lists, so numbers go on rising into the next scene.
	for (DrawnObjects *list : {&Harvestables, &OffGridObjects, &Buildables, &Stealables, &EnemyBreakables,
							   &LivingDragonBreakables, &Newborns})
		list->clear();
	CategoryObjects.Clear();
	DrawnObjectLists.Clear();
	GuidMap.Clear();
	ChainMatchInfo::ChainMatchInfos.Clear();
	s_dropTargetHighlight = nullptr;
	s_dropTargetMostRecentTarget = nullptr;
}

void DrawnObject::LogAdhoc(std::string_view message) {
	Globals::LogCorvaMessage("(" + ToText(float(engine::Clock::Now())) + ") [DrawnObject] " + std::string(message));
}
