#pragma once

// What all tests of the live event share.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "liveops/event/HwEventManager.h"
#include "save/records/SaveData_Retention.h"
#include "support/Tapping.h"
#include "support/services/LiveEvents.h"
#include "support/services/Spy.h"

#include <gmock/gmock.h>

using Texts = std::vector<std::string>;

// The values of these keys in the events of that name, since the last question for it.
inline Texts Heard(Spy &spy, const std::string &name, const char *keys) {
	Texts values;
	for (auto &[heardName, report] : spy.heard)
		if (heardName == name) {
			values.push_back(report.Values(keys));
			heardName.clear();
		}
	return values;
}

inline Texts LootOf(engine::Ref<DrawnObject> thing) {
	Texts kinds;
	for (engine::Def<MatchObjectDefinition> kind : thing->CustomLootBundle()->Kinds())
		kinds.push_back(kind->PrefabName);
	return kinds;
}

// The island has some lamps of its own on dead land.
inline std::vector<engine::Ref<DrawnObject>> LivingThingsOf(const std::string &kind) {
	std::vector<engine::Ref<DrawnObject>> things = ThingsOf(kind);
	std::erase_if(things, [](engine::Ref<DrawnObject> thing) { return thing->Dead(); });
	return things;
}

// What lies on dead land stays, for taking it away would heal that land.
inline void ClearLivingLand() {
	Journey::Run(0.1f);
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->RequiresCellPlacement() && !thing->Dead())
			thing->DestroyDrawnObject();
	Journey::Run(0.1f);
}

inline std::vector<engine::Ref<DrawnObject>> Orbs() {
	std::vector<engine::Ref<DrawnObject>> orbs = DrawnObject::GetAllDrawnObjects();
	std::erase_if(orbs, [](engine::Ref<DrawnObject> thing) {
		// Merges may leave orbs with sparks of life.
		return !thing->HasCategory(CategoryID::LootOrbs) || LootOf(thing).at(0).starts_with("Life_Particle");
	});
	return orbs;
}

inline bool IsOnLivingLand(engine::Ref<DrawnObject> thing) {
	engine::Ref<Cell> cell = Board::Instance()->GetCell(thing->X(), thing->Y());
	return cell && !cell->Dead() && !cell->Fogged();
}

// To the tick. The server's clock may differ from the device's by the second in which its answer came.
inline void SkipToServerTime(int64_t time) {
	EventJourney::SkipTo(time - int64_t(HwServices::GetTimerService()->RemoteLocalTimeDelta()));
}

// The player goes back to the map, where the round that the clock says is fetched.
inline void FetchOnMapAt(EventJourney &journey, int64_t time) {
	if (journey.Place() == "map")
		journey.Enter("Level_Start_1");
	journey.SkipTo(time);
	journey.LeaveForMap();
	journey.WaitForFetch();
}
