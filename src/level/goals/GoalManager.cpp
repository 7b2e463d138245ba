/*
 * Feeds what happens in a level into the goals that it concerns. Game actions arrive through the
 * two handlers that Init adds, other events through functions of their own. Both end either in
 * SatisfyOnce, which adds one to a goal's count, or in SetSatisfactionCount, which replaces the
 * count with a measured total. The event functions first ask ProgressAllowed, which joins the
 * disable lock with the level's state, while the two refreshes ask IsPastItsWin instead. The goals
 * are read from the current level on each call, so without a level nothing counts.
 */
#include "level/goals/GoalManager.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GameActionHandler.h"
#include "level/goals/Goal.h"
#include "save/records/SaveData_Level.h"
#include "social/HwFriendUtils.h"
#include "social/HwUserModel.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/Lumo_TomeTipDialog.h"

#include <algorithm>

GoalManager::Goals GoalManager::AllGoals;

using engine::Def;
using engine::Ref;
using engine::ToText;
using Objects = DrawnObject::DrawnObjects;

namespace {

// Null before there is a game or while no level is current. Code that has passed ProgressAllowed
// may use the result unchecked.
Ref<Level> CurrentLevel() {
	return Game::Instance ? Game::Instance->CurrentLevel : nullptr;
}

// What the win itself heals and grows counts for no goal, nor when the won level is loaded again.
bool IsPastItsWin() {
	Ref<Level> level = CurrentLevel();
	// A level with LevelComplete set still counts while its state is Complete and it allows
	// progress. In any other state, such as Playing after a reload, it is past its win.
	return level && level->LevelComplete && !(level->State() == LevelStateID::Complete && level->AllowGoalProgress());
}

// A goal that completes may change the list; those of the moment get their turn.
template <class F>
void ForOpenStarGoals(GameActionTypeID type, F act) {
	// StarGoals returns a copy, so act may change the level's own list without breaking this loop.
	// Completion is tested as each goal's turn comes, which passes over one that an earlier act
	// has closed.
	for (Def<Goal> goal : GoalManager::StarGoals())
		if (!goal->Complete() && goal->GoalType == type)
			act(goal);
}

void SatisfyAll(GameActionTypeID type) {
	ForOpenStarGoals(type, [](Def<Goal> goal) { goal->SatisfyOnce(); });
}

void SatisfyTimes(Def<Goal> goal, int times) {
	// Single steps let the goal check itself after each one. With 2 of 3 done and 4 times to go,
	// the first step completes it and the rest only raise the hidden count to 6.
	for (int i = 0; i < times; i++)
		goal->SatisfyOnce();
}

void CountByKind(GameActionTypeID action, Ref<DrawnObject> target, int count) {
	if (!GoalManager::ProgressAllowed())
		return;
	ForOpenStarGoals(action, [&](Def<Goal> goal) {
		if (goal->PrefabName == target->Definition->PrefabName)
			SatisfyTimes(goal, count);
	});
}

void CountByCategory(GameActionTypeID action, Ref<DrawnObject> target, int count) {
	if (!GoalManager::ProgressAllowed())
		return;
	ForOpenStarGoals(action, [&](Def<Goal> goal) {
		CategoryID category = goal->TargetCategory;
		// ANY takes every target and NONE takes none, which leaves goals that name a prefab to
		// CountByKind. A goal with both a fitting prefab and a fitting category would count one
		// action twice, as both handlers run.
		if (category == CategoryID::ANY || (category != CategoryID::NONE && target->Definition->HasCategory(category)))
			SatisfyTimes(goal, count);
	});
}

int CountLiving(const Objects &objects) {
	// Null entries, the dead, icons and keyholes are left out: a list of 5 with one dead object
	// and one icon gives 3.
	return int(std::ranges::count_if(objects, [](const Ref<DrawnObject> &object) {
		return object && !object->Dead() && object->State() != MatchStateID::Icon &&
			   object->State() != MatchStateID::Keyhole;
	}));
}

void TellFriendsAboutDragonPower(int dragonPower) {
	auto me = HwFriendUtils::GetMyProfile();
	// Only a change of power is sent. Newly discovered dragons travel with it and don't cause an
	// update by themselves.
	if (!me || me->DragonPower == dragonPower)
		return;
	HwUserModel changed = *me;
	changed.DragonPower = dragonPower;
	changed.DragonsDiscovered = Monster::GetTotalDragonsDiscovered();
	HwFriendUtils::UpdateMyProfile(changed);
}

bool IsPremiumLand(GameActionTypeID type) {
	return type == GameActionTypeID::PremiumLand || type == GameActionTypeID::PremiumLand2 ||
		   type == GameActionTypeID::PremiumLand3;
}

Def<Goal> FirstGoalOfType(GameActionTypeID type) {
	// The first goal in the order of the sheet wins; the result is null if none has the type.
	auto found = std::ranges::find_if(GoalManager::AllGoals, [type](Def<Goal> goal) { return goal->GoalType == type; });
	return found == GoalManager::AllGoals.end() ? nullptr : *found;
}

} // namespace

void GoalManager::Init() {
	// Both handlers get every action, and each picks its own goals, by prefab or by category.
	GameActionHandler::OnAction.Add(&CountByKind);
	GameActionHandler::OnAction.Add(&CountByCategory);
}

GoalManager::Goals GoalManager::StarGoals() {
	Ref<Level> level = CurrentLevel();
	return level && level->Data ? level->Data->ActiveStarGoals : Goals();
}

GoalManager::Goals GoalManager::FogGoals() {
	Ref<Level> level = CurrentLevel();
	return level && level->Data ? level->FogGoals().Values() : Goals();
}

// ---- Whether goals count ----

void GoalManager::DisableGoalProgression() {
	// Calls nest: two of them take the lock from 0 to -2, and goals count again only after two
	// calls of EnableGoalProgression.
	s_progressAllowedLock--;
}

void GoalManager::EnableGoalProgression() {
	s_progressAllowedLock++;
	// Score goals follow a total, so they can catch up on points won while goals were disabled.
	// Single steps missed in that time aren't made up for. Under an outer disable this call does
	// nothing.
	ScoreUpdated();
}

bool GoalManager::ProgressAllowed() {
	Ref<Level> level = CurrentLevel();
	// Outside the InLevel state the level has no say, and the lock alone decides.
	return level && s_progressAllowedLock >= 0 &&
		   (Game::GameState != GameStateID::InLevel || level->AllowGoalProgress());
}

// ---- Land ----

void GoalManager::HealLandCell() {
	if (!ProgressAllowed())
		return;
	// The cell counts before the refresh. The other way round, healing the last cell would skip a
	// goal that this very cell completes.
	SatisfyAll(GameActionTypeID::HealLandCell);
	RefreshActiveGoals();
}

void GoalManager::AllLandHealed() {
	if (ProgressAllowed() && CurrentLevel()->State() == LevelStateID::Playing)
		SatisfyAll(GameActionTypeID::HealAllLand);
}

void GoalManager::MatchOnDeadLand(Ref<DrawnObject> obj) {
	if (!ProgressAllowed())
		return;
	// These goals take any match on dead land. Those of the MatchOnDeadLand type also need the
	// prefab or the category of obj to fit, which the two counters check.
	SatisfyAll(GameActionTypeID::HealDeadLandWithMatch);
	CountByKind(GameActionTypeID::MatchOnDeadLand, obj, 1);
	CountByCategory(GameActionTypeID::MatchOnDeadLand, obj, 1);
}

void GoalManager::RefreshActiveGoals() {
	if (IsPastItsWin())
		return;
	// This count is measured from the living cells, so it can fall again while the goal is open.
	ForOpenStarGoals(GameActionTypeID::HaveHealedLand,
					 [](Def<Goal> goal) { goal->SetSatisfactionCount(int(Board::Instance()->LivingCells.size())); });
	// What can't be reached any more counts as done.
	for (Def<Goal> goal : StarGoals()) {
		bool needsDeadLand =
			goal->GoalType == GameActionTypeID::HealLandCell || goal->GoalType == GameActionTypeID::HealAllLand;
		// A goal with 6 of 10 cells healed is skipped when no dead land is left, which sets it to
		// 10 and completes it.
		if (needsDeadLand && !goal->Complete() && Board::Instance()->IsAllLandHealed_ExcludingFoggedPremium())
			goal->Skip();
	}
}

// ---- Things on the board ----

void GoalManager::GrubbetKilled() {
	if (ProgressAllowed())
		SatisfyAll(GameActionTypeID::KillGrubbets);
}

void GoalManager::HaveObjects(Ref<DrawnObject> newObj) {
	if (!ProgressAllowed())
		return;
	// The total comes from the list of the kind instead of going up by one, so a second call for
	// the same object changes nothing.
	ForOpenStarGoals(GameActionTypeID::Have, [&](Def<Goal> goal) {
		if (goal->PrefabName != newObj->Definition->PrefabName)
			return;
		if (const Objects *objects = DrawnObject::DrawnObjectLists.TryGetValue(newObj->Definition))
			goal->SetSatisfactionCount(CountLiving(*objects));
	});
	// The same for goals that ask for a category. The star goals are read again here, so one that
	// was completed by the first pass isn't touched.
	ForOpenStarGoals(GameActionTypeID::Have, [&](Def<Goal> goal) {
		if (goal->TargetCategory == CategoryID::NONE || !newObj->Definition->HasCategory(goal->TargetCategory))
			return;
		if (const Objects *objects = DrawnObject::CategoryObjects.TryGetValue(goal->TargetCategory))
			goal->SetSatisfactionCount(CountLiving(*objects));
		else
			Globals::ReportError(
				"Checking goal " + goal->ToString() + " for targetCategory " + ToText(goal->TargetCategory) +
				" which the new object " + newObj->ToString() +
				" has, but DrawnObject.CateogryObjects doesn't have a list of those category objects!");
	});
}

void GoalManager::HomeLoaded_RefreshHaveObjectGoals() {
	if (IsPastItsWin())
		return;
	ForOpenStarGoals(GameActionTypeID::Have, [](Def<Goal> goal) {
		// There is no new object to go by, so each goal finds its own list, and a category goes
		// before a prefab. A goal without a list keeps the count that it has.
		const Objects *objects = nullptr;
		if (goal->TargetCategory != CategoryID::NONE)
			objects = DrawnObject::CategoryObjects.TryGetValue(goal->TargetCategory);
		else if (auto *kind = MatchObjectDefinition::Definitions.TryGetValue(goal->PrefabName))
			objects = DrawnObject::DrawnObjectLists.TryGetValue(*kind);
		if (objects)
			goal->SetSatisfactionCount(CountLiving(*objects));
	});
}

void GoalManager::CheckForLevelCompletion(const std::vector<Ref<DrawnObject>> &objects) {
	if (!ProgressAllowed())
		return;
	// Only null entries and objects with a DeathComponent are left out here, not icons or keyholes
	// as in CountLiving. If the level asks for 2, a list of three with one null and one dying
	// object gives 1 and doesn't win.
	auto living = std::ranges::count_if(
		objects, [](const Ref<DrawnObject> &object) { return object && !object->DeathComponent; });
	if (living >= CurrentLevel()->Data->LevelCompletion_PrefabAmount) {
		Game::Instance->LevelCompleted();
		HideTomeTip();
	}
}

void GoalManager::CheckForLevelCompletion(const DrawnObject &thing) {
	Ref<Level> level = CurrentLevel();
	if (level && level->Data && thing.Definition->PrefabName == level->Data->LevelCompletion_PrefabName)
		CheckForLevelCompletion(DrawnObject::DrawnObjectLists[thing.Definition]);
}

void GoalManager::HideTomeTip() {
	Ref<Lumo_TomeTipDialog> tip =
		InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->TomeTipWindowComponent : nullptr;
	if (tip && tip->IsShowing())
		tip->m_transitioner->Hide();
}

// ---- Numbers that goals follow ----

void GoalManager::ScoreUpdated() {
	if (ProgressAllowed())
		ForOpenStarGoals(GameActionTypeID::Score,
						 [](Def<Goal> goal) { goal->SetSatisfactionCount(CurrentLevel()->Points); });
}

void GoalManager::DragonPowerChanged() {
	if (!ProgressAllowed())
		return;
	int dragonPower = DrawnObject::TotalDragonPower;
	// Premium land goals follow the dragon power too, despite their own types. A falling total
	// lowers the count of an open goal, while a completed one stays complete.
	for (Def<Goal> goal : FogGoals())
		if (!goal->Complete() && (goal->GoalType == GameActionTypeID::DragonPower || IsPremiumLand(goal->GoalType)))
			goal->SetSatisfactionCount(dragonPower);
	if (Game::InHomeCampArea())
		TellFriendsAboutDragonPower(dragonPower);
}

// ---- Between levels ----

void GoalManager::ResetCurrentGoals() {
	// A goal may be among the stars and in a chain as well. Resetting it twice gives the same
	// result, so the lists are joined without a search for duplicates.
	Goals goals = StarGoals();
	std::ranges::copy(FogGoals(), std::back_inserter(goals));
	if (Ref<Level> level = CurrentLevel())
		for (GoalChainID chain : {GoalChainID::A, GoalChainID::B, GoalChainID::C})
			std::ranges::copy(level->Data->GoalChain(chain), std::back_inserter(goals));
	for (Def<Goal> goal : goals)
		goal->Reset();
}

void GoalManager::InitActiveGoalsWithSaveFileData(const std::string &levelID) {
	Def<LevelData> data = LevelDataManager::Get(levelID);
	// A filled star list means that the level's goals are already in use, and reading the save
	// would overwrite their current counts.
	if (!data || !data->ActiveStarGoals.empty())
		return;
	// A saved goal whose ID the level doesn't have is passed over, and a goal without a record
	// stays as it is.
	if (std::shared_ptr<SaveData_Level> save = Level::LoadSaveFileWithID(levelID))
		for (const SaveData_Goal &saved : save->m_goals)
			if (Def<Goal> *goal = data->AllGoalsIDMap.TryGetValue(saved.m_localID))
				(*goal)->InitFromSaveData(saved);
	// Comes after the saved state is in place, and also runs when there is no save.
	data->TryUpdateActiveGoalSetIfChainsExist();
}

Def<Goal> GoalManager::GetPremiumLandGoal() {
	// Searches the goals of all levels, so no level has to be loaded.
	return FirstGoalOfType(GameActionTypeID::PremiumLand);
}

Def<Goal> GoalManager::GetPremiumLandGoal2() {
	return FirstGoalOfType(GameActionTypeID::PremiumLand2);
}

Def<Goal> GoalManager::GetPremiumLandGoal3() {
	return FirstGoalOfType(GameActionTypeID::PremiumLand3);
}
