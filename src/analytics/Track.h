/*
 * Gives play code a set of named calls for level results, created objects, the rating dialog and
 * spent gems. Each passes the tag "analytics" to NotBuilt and ignores its arguments, so the calls
 * keep no state and need no order. The functions are inline because several sources may include
 * this header, and without that the linker would find duplicate definitions.
 */
#pragma once

#include "engine/core/Ref.h"
#include "foundation/NotBuilt.h"

#include <string>
#include <string_view>

// Declarations are enough, since the types serve only as arguments of Def and Ref. This keeps the
// heavy headers out of every includer.
class DrawnObject;
class LevelData;

// Tells the makers' metrics about play. In this edition nothing is sent.
namespace Track {
inline void LevelWin_FirstTime(engine::Def<LevelData>) {
	NotBuilt("analytics");
}
inline void LevelWin_Time(engine::Def<LevelData>, int /*minutes*/) {
	NotBuilt("analytics");
}
inline void LevelWin_Points(engine::Def<LevelData>, int /*points*/) {
	NotBuilt("analytics");
}
inline void LevelLose(engine::Def<LevelData>, int /*minutes*/) {
	NotBuilt("analytics");
}
inline void LevelReset(engine::Def<LevelData>, int /*minutes*/) {
	NotBuilt("analytics");
}
inline void LevelLoadSuccessful(const std::string & /*levelId*/) {
	NotBuilt("analytics");
}
inline void ErrorLoadingLevel(const std::string & /*levelId*/) {
	NotBuilt("analytics");
}
inline void ObjectCreated(const std::string & /*homeLevelId*/, engine::Ref<DrawnObject>, int /*count*/) {
	NotBuilt("analytics");
}
inline void DragonPowerIncreased(const std::string & /*homeLevelId*/, engine::Ref<DrawnObject>, int /*total*/) {
	NotBuilt("analytics");
}
inline void RatingPopUp_Okay() {
	NotBuilt("analytics");
}
inline void RatingPopUp_RemindMe() {
	NotBuilt("analytics");
}
inline void RatingPopUp_Never() {
	NotBuilt("analytics");
}
// The place is a view, not a copy, so its text must outlive the call.
inline void SpendGems(std::string_view /*where*/, int /*amount*/, const std::string & /*what*/) {
	NotBuilt("analytics");
}
inline void SpendGems_UnlockChest(int /*amount*/) {
	NotBuilt("analytics");
}
inline void SpendGems_SpeedUpBuild(int /*amount*/) {
	NotBuilt("analytics");
}
inline void SpendGems_RefillChalices(int /*amount*/) {
	NotBuilt("analytics");
}
} // namespace Track
