#pragma once

#include "foundation/Singleton.h"

#include <memory>

class DrawnObject;
class MatchObjectDefinition;
struct TimerData;

// Offers a second copy of what a merge has just made, in a glass case beside it. The case goes when its countdown ends.
// Once it is bought it is another kind of case, which a tap shatters.
//
// The case carries the kind of its copy as custom loot. Its dupe id names its timer, its status in the key-value store,
// and its mark among the purchases.
class HwProgressionDupeController : public Singleton<HwProgressionDupeController> {
public:
	using Case = engine::Ref<DrawnObject>;

	// Puts a copy of the object into a case beside it: by chance, and only when the board has room.
	void CreateCase(engine::Ref<DrawnObject> mainNewObject);

	// What the hooks of a case pass on, before it is bought and after.
	void OnProgressionDupeCaseCreation(Case glassCase);
	void CustomCall_ProgressionDupeDialogOpen(Case glassCase);
	void OnProgressionDupeCasePurchasedCreation(Case glassCase);
	void CustomCall_ProgressionDupePurchasedTap(Case glassCase);

	static std::string GetDupeId(Case glassCase);
	static std::string GetPrefabForWidthAndHeight(engine::Def<MatchObjectDefinition> kind, bool purchased);
	// The kind in the case. Empty, after a report, when a damaged save has left it without one.
	static std::string GetLoot(Case glassCase);
	static bool ShouldDupe(engine::Ref<DrawnObject> object);
	static void StopTimer(const std::string &id);

	// A scene has nothing to set in it.
	static void Describe(engine::Description<HwProgressionDupeController> &) {}

private:
	static void StartTimer(Case glassCase);
	static void AddListener(Case glassCase);
	static void UpdateObjectTimerBar(Case glassCase, std::shared_ptr<TimerData> timer);
	static void AttachProgressMeterTimer(Case glassCase);
	static void DestroyDupeCase(Case glassCase, const std::string &id, const TimerData &timer);
	static void CreateDupeIcon(Case glassCase);
	static engine::Routine AwardDupe(Case glassCase);
};
