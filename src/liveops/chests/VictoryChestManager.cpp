/*
 * Holds the slots for victory chests and works out how each one stands. A slot stores the name of
 * its kind, whether unlocking has begun and when, and the time left is derived from the UTC clock
 * at each call. Because a chest can change by time alone, views have to ask again, while
 * UpdatedChests serves to tell listeners at once.
 */
#include "liveops/chests/VictoryChestManager.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/text/Format.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HwDate.h"

#include <algorithm>

namespace Script = ScriptLocalization::Script;
using engine::TimeSpan;

engine::Event<> VictoryChestManager::UpdatedChests;

VictoryChestVO::VictoryChestVO() : m_timeUnlockStarted(engine::DateTime::FromFileTime(0)) {}

VictoryChestState VictoryChestVO::GetState() const {
	// Emptiness is tested first, since an empty slot has no kind to take a time from. The flag
	// comes before IsReady, because a start time means nothing until unlocking has begun.
	if (!IsNotEmpty())
		return VictoryChestState::Empty;
	if (!m_hasStartedUnlocking)
		return VictoryChestState::Locked;
	return IsReady() ? VictoryChestState::Ready : VictoryChestState::Unlocking;
}

engine::Def<MatchObjectDefinition> VictoryChestVO::Kind() const {
	engine::Def<MatchObjectDefinition> *kind = MatchObjectDefinition::Definitions.TryGetValue(m_chestPrefabName);
	return kind ? *kind : nullptr;
}

TimeSpan VictoryChestVO::TimeToUnlockFromDefinition() const {
	// The slot must hold a known kind, since Kind() gives none for any other name.
	return TimeSpan::FromSeconds(Kind()->TimedUnlockSeconds);
}

TimeSpan VictoryChestVO::TimeSinceUnlockStarted() const {
	return HwDate::UtcNow() - m_timeUnlockStarted;
}

int VictoryChestVO::TimeToUnlockInSeconds() const {
	double left = (TimeToUnlockFromDefinition() - TimeSinceUnlockStarted()).TotalSeconds();
	// Limited while still a double, because a cast of a value outside the range of int is
	// undefined. A chest of 300 seconds begun 400 seconds ago gives 0, not -100.
	return int(std::clamp<double>(left, 0, std::numeric_limits<int>::max()));
}

std::string VictoryChestVO::GetFormattedTimeRemaining() const {
	return VictoryChestManager::FormatTimeSpanWithUnits(TimeToUnlockFromDefinition() - TimeSinceUnlockStarted());
}

float VictoryChestVO::GetRemainingTimePercentage() const {
	double whole = TimeToUnlockFromDefinition().TotalSeconds();
	// The share that has passed, despite the name: 150 of 600 seconds give 0.25. It goes above 1
	// when overdue, and a kind without a wait counts as done.
	return whole > 0 ? float(TimeSinceUnlockStarted().TotalSeconds() / whole) : 1;
}

void VictoryChestVO::SetEmpty() {
	*this = VictoryChestVO(k_Empty, HwDate::UtcNow(), false);
}

namespace VictoryChestManager {

std::array<VictoryChestVO, chestCount> chestsInventory;

engine::Def<const VictoryChestVO> GetChestCurrentlyUnlocking() {
	// Finds the first slot in that state and points to the slot itself, not to a copy.
	auto slot = std::ranges::find(chestsInventory, VictoryChestState::Unlocking, &VictoryChestVO::GetState);
	return slot == chestsInventory.end() ? nullptr : &*slot;
}

void ChestIsNowReady() {
	UpdatedChests.Fire();
}

void Debug_ReduceUnlockTimeInUnlockingChest() {
	for (VictoryChestVO &slot : chestsInventory)
		if (slot.IsUnlocking())
			slot.m_timeUnlockStarted = HwDate::UtcNow() - slot.TimeToUnlockFromDefinition() + TimeSpan::FromSeconds(30);
}

std::string FormatTimeSpanWithUnits(TimeSpan timeSpan) {
	if (timeSpan <= TimeSpan())
		return engine::Format(Script::Time_Second_Unit(), 0);
	// Hours aren't split into days: 26 hours and 5 minutes give 26, 5 and 0.
	return FormatHours(timeSpan) + ' ' + engine::Format(Script::Time_Minute_Unit(), timeSpan.Minutes()) + ' ' +
		   engine::Format(Script::Time_Second_Unit(), timeSpan.Seconds());
}

std::string FormatHours(TimeSpan timeSpan) {
	// The cast drops the part of an hour, so 1.9 hours give 1.
	return engine::Format(Script::Time_Hour_Unit(), int(timeSpan.TotalHours()));
}

void DeleteChestsInventory() {
	// Replaces every slot with a default one. UpdatedChests isn't fired here.
	chestsInventory = {};
}

} // namespace VictoryChestManager
