// The grubbets' towers: how they are counted, struck by a win, and tapped, and what the guide says of them.

#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Colliders.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Format.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "social/ui/Component_Lumo_FriendNode.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "world/map/HwIvroHud.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"
#include "world/towers/Component_GrubbetTower.h"
#include "world/towers/Component_LevelLootChest_InWorld.h"

using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

// Follows the grubbets' towers from a won level to their fall. For each type one map counts the
// levels won and another the towers fallen; a tower whose index lies between the two counts waits
// for taps. RefreshTowerActiveState raises the first count, ShootGrubbetTowerPulse shows the
// strike, and taps then lead to DestroyTower, which raises the second. Init must fill the counts
// before InitGrubbetTowers hides the towers already fallen. The guide's bubble reads the same
// counts.
constexpr float ARROW_HEIGHT = 1.2f;
constexpr float PULSE_SECONDS = 2;

// What the guide asks for, as long as towers of that type stand. The first that holds is said.
struct Quest {
	const char *type, *sprite, *term;
	// The guide keeps it to himself until this level is won.
	const char *afterLevel = nullptr;
};
// The order is the priority: while a camp tower stands, the guide says nothing of the chest, the
// stars or Mirt.
constexpr Quest QUESTS[] = {
	{WorldMapManager::k_campTower, "Icon - Home", "Script/ToUnlockCampV2"},
	{WorldMapManager::k_rewardsTower, "Icon - Chest", "Script/ToUnlockRewards"},
	{WorldMapManager::k_starTower, "Icon - Star - Full", "Script/ToUnlockLevelQuests"},
	{WorldMapManager::k_mirtTower, "RewardObjectMirt", "Script/ToSaveMirt", "Level_Outskirts_1"},
};

// Looks a type up without adding it, as operator[] would, so a type not yet known counts as 0.
int CountOf(const WorldMapManager::TowerCounts &counts, const std::string &type) {
	auto found = counts.find(type);
	return found == counts.end() ? 0 : found->second;
}

} // namespace

// ---- Counting ----

void WorldMapManager::Init() {
	grubbetTowersActiveByType.clear();
	// EverCompleted adds 1 or 0, so a type gets its entry even when none of its levels has been
	// won.
	for (const engine::Def<LevelData> &level : LevelDataManager::LevelsThatDestroyGrubbetTowers)
		grubbetTowersActiveByType[level->GrubbetTowerID] += level->EverCompleted();
	// Both counts start out equal, so no tower waits for taps: two camp levels won mean two camp
	// towers fallen.
	grubbetTowersDestroyedByType = grubbetTowersActiveByType;
}

void WorldMapManager::RefreshTowerActiveState() {
	// Kept from before the recount, to tell whether this very call struck another chest tower.
	int chestTowers = CountOf(grubbetTowersActiveByType, k_rewardsTower);
	for (auto &[type, count] : grubbetTowersActiveByType)
		count = 0;
	for (const engine::Def<LevelData> &level : LevelDataManager::LevelsThatDestroyGrubbetTowers)
		if (auto found = grubbetTowersActiveByType.find(level->GrubbetTowerID);
			found != grubbetTowersActiveByType.end())
			found->second += level->EverCompleted();
	int struck = CountOf(grubbetTowersActiveByType, k_rewardsTower);
	// Indexes begin at 0, so no level at index struck means that the last chest tower was hit.
	// With two such levels, going from 1 to 2 stores the chest, and a repeated call sees no growth
	// and stores nothing.
	if (struck > chestTowers &&
		!LevelDataManager::GetLevelThatDestroysGrubbetTowerOfTypeAtIndex(k_rewardsTower, struck))
		StoreChainedChest();
}

int WorldMapManager::CountTowers(const std::string &type) const {
	auto found = grubbetTowers.find(type);
	return found == grubbetTowers.end() ? 0 : int(found->second.size());
}

// None beyond the last: a sheet from the network may name more levels than the map has towers.
WorldMapManager::Tower WorldMapManager::TowerAt(const std::string &type, int index) const {
	return index >= 0 && index < CountTowers(type) ? grubbetTowers.at(type).at(size_t(index)) : nullptr;
}

int WorldMapManager::GetRemainingTowers(const std::string &type) const {
	return CountTowers(type) - CountOf(grubbetTowersDestroyedByType, type);
}

std::string WorldMapManager::GetTowersDestroyedProgress(const std::string &type) const {
	return engine::Format("{0}/{1}", CountOf(grubbetTowersDestroyedByType, type), CountTowers(type));
}

// Holds from the third fallen tower on. It doesn't ask how many stand on the map, so it needs no
// InitGrubbetTowers before it.
bool WorldMapManager::IsMirtRescued() {
	return CountOf(grubbetTowersDestroyedByType, k_mirtTower) > 2;
}

// ---- On the map ----

void WorldMapManager::InitGrubbetTowers() {
	// The first tower of a list gives the type for the whole list, so a list must not be empty.
	for (const Towers *towers : {&campGrubbetTowers, &chestGrubbetTowers, &starGrubbetTowers, &mirtGrubbetTowers})
		grubbetTowers[towers->at(0)->type] = *towers;
	for (const auto &[type, towers] : grubbetTowers) {
		// Keeps a count made by Init and adds 0 for a type without one; RefreshTowerActiveState
		// updates only the types it finds here.
		grubbetTowersActiveByType.try_emplace(type, 0);
		for (int i = 0; i < grubbetTowersDestroyedByType[type]; i++)
			SetShown(TowerAt(type, i), false);
	}
	SetShown(levelLootChest, !AreAllTowersDestroyed(k_rewardsTower));
	SetShown(mirtsShip, !AreAllTowersDestroyed(k_mirtTower));
	if (Location camp = GetLocationForLevelID(k_campLevelID))
		camp->ToggleLockedState(!isWorldMapV2CampUnlocked());
	// The handle is kept so that a pulse can stop these arrows before they show.
	m_delayedArrows = StartRoutine(ShowArrowsLater());
}

engine::Routine WorldMapManager::ShowArrowsLater() {
	co_await engine::Seconds{1};
	ShowArrowsOverActiveTowers();
}

void WorldMapManager::ShowArrowsOverActiveTowers() {
	// With three struck and one fallen, the towers at index 2 and 1 get their arrows.
	for (const auto &[type, towers] : grubbetTowers)
		for (int i = grubbetTowersActiveByType[type] - 1; i >= grubbetTowersDestroyedByType[type]; i--)
			// Of two that wait, the later one may have been toppled first.
			if (Tower tower = TowerAt(type, i); tower && !tower->HasFallen()) {
				// Taps on a tower are ignored until this is set.
				tower->isActive = true;
				ShowArrowOnTower(tower);
			}
}

Ref<engine::SceneObject> WorldMapManager::ShowArrowOnTower(Tower tower) {
	// The arrow is made once and then reused, so calling this again for the same tower merely puts
	// it back in place.
	if (!tower->arrow)
		tower->arrow = engine::Instantiate(towerArrowPrefab);
	tower->arrow->SetPosition(tower->Object()->Position() + Vec3(0, ARROW_HEIGHT, 0));
	return tower->arrow;
}

// ---- The pulse ----

void WorldMapManager::ShootGrubbetTowerPulse(const std::string &type) {
	// The newest strike is the last one counted: two won levels give index 1. With none won the
	// index is -1, TowerAt returns none, and the error below is logged.
	int index = CountOf(grubbetTowersActiveByType, type) - 1;
	Tower tower = TowerAt(type, index);
	engine::Def<LevelData> level = LevelDataManager::GetLevelThatDestroysGrubbetTowerOfTypeAtIndex(type, index);
	auto source = level ? worldMapLocationById.find(level->LevelID) : worldMapLocationById.end();
	if (!tower || source == worldMapLocationById.end()) {
		engine::Log::Error("No tower of the type " + type + " waits for a pulse from a place of the map.");
		return;
	}
	// ShootPulse shows the arrows itself at its end; the delayed ones could otherwise appear
	// before the pulse has hit.
	m_delayedArrows.Stop();
	StartRoutine(ShootPulse(source->second->Object()->Position().XY(), tower));
}

engine::Routine WorldMapManager::ShootPulse(Vec2 source, Tower tower) {
	constexpr float RISE = 1.5f;
	// The tower can be tapped while the pulse is still in flight, though its arrow comes later.
	tower->isActive = !tower->HasFallen();
	Vec2 goal = tower->Object()->Position().XY();
	float dx = goal.x - source.x;
	// Both bends lie above their ends and lean towards each other: from (0, 0) to (4, 0) the
	// points are (1, 1.5), (3, 1.5) and (4, 0). With no sideways distance both lean to the right.
	std::vector<Vec2> curve = {source + Vec2(dx >= 0 ? 1 : -1, RISE), goal + Vec2(dx > 0 ? -1 : 1, RISE), goal};
	Ref<engine::SceneObject> pulse = engine::InstantiateAt(towerPulsePrefab, Vec3(source));
	AudioManager::Play(&AudioManager::SFX_GrubbetTowerHitByEnergyFull);
	co_await engine::Tweens::MoveAlong(pulse, curve, {.time = PULSE_SECONDS, .ease = engine::EaseType::InOutQuad},
									   true);
	engine::Destroy(pulse);
	co_await ShowEffect(towerPulseHitPrefab, tower->Object()->Position(), 1);
	ShowArrowsOverActiveTowers();
}

// A caller that awaits this is held up for the given seconds; one that passes it to StartRoutine
// goes on at once.
engine::Routine WorldMapManager::ShowEffect(Ref<engine::Template> effect, Vec3 place, float seconds) {
	Ref<engine::SceneObject> shown = engine::InstantiateAt(effect, place);
	co_await engine::Seconds{seconds};
	engine::Destroy(shown);
}

// ---- Taps ----

void WorldMapManager::CheckForGrubbetTowerTap() {
	const std::vector<engine::Touch> &touches = engine::Input::Touches();
	// Only the moment the first finger comes down counts, so holding or dragging it adds no taps.
	if (touches.empty() || touches.front().phase != engine::TouchPhase::Began)
		return;
	Vec3 point = engine::Camera::Main()->ScreenToWorld(Vec3(touches.front().position));
	Ref<engine::Collider> hit = engine::Picking::HitAt(point.XY());
	if (!hit)
		return;
	if (Tower tower = hit->Get<Component_GrubbetTower>(); tower && tower->isActive)
		OnGrubbetTowerTap(tower);
	if (auto node = hit->Get<Component_Lumo_FriendNode>(); node && !node->enableLumoInput)
		node->OnNodeTapped();
}

void WorldMapManager::OnGrubbetTowerTap(Tower tower) {
	// Taps past k_tapsToDestroy are dropped, so hitting a falling tower again doesn't start
	// DestroyTower anew.
	if (++tower->tapCount > Component_GrubbetTower::k_tapsToDestroy)
		return;
	Tween::ShakeCamera();
	if (tower->HasFallen()) {
		// The tower must not hold on to an arrow that is destroyed, since ShowArrowOnTower reuses
		// whatever it finds there.
		engine::Destroy(std::exchange(tower->arrow, nullptr));
		tower->HideTapText();
		StartRoutine(DestroyTower(tower));
		return;
	}
	AudioManager::Play(&AudioManager::SFX_Bundle_GrubbetTowerDamaged);
	AudioManager::Play(&AudioManager::SFX_GrubbetTowerTappedByPlayer_Overlay1);
	tower->CycleTapText();
	tower->animation->PlayTapAnim();
	StartRoutine(ShowEffect(towerTapPrefab, tower->Object()->Position(), 1));
}

// ---- The guide ----

void WorldMapManager::ShowIvroQuestBubble() {
	Ref<HwIvroHud> guide = WorldMap_UIEventHandler::Instance()->ivroHud;
	// Hidden first, so no old bubble stays when none of the quests holds any more.
	guide->HideGenericBubble();
	for (const Quest &quest : QUESTS) {
		if (AreAllTowersDestroyed(quest.type) || (quest.afterLevel && !IsLevelCompleted(quest.afterLevel)))
			continue;
		// With three towers and one fallen, the text gets 2 for those that remain and the progress
		// reads 1/3.
		guide->ShowGenericBubble(quest.sprite,
								 engine::Format(ScriptLocalization::Get(quest.term), GetRemainingTowers(quest.type)),
								 GetTowersDestroyedProgress(quest.type));
		return;
	}
}

// The bubble's text was translated when it was shown, so an open one is built again in the new
// language.
void WorldMapManager::FollowLanguage() {
	if (WorldMap_UIEventHandler::Instance()->ivroHud->IsGenericBubbleShowing())
		ShowIvroQuestBubble();
}

void WorldMapManager::OnIvroHudTap() {
	Ref<HwIvroHud> guide = WorldMap_UIEventHandler::Instance()->ivroHud;
	if (guide->IsGenericBubbleShowing())
		guide->HideGenericBubble();
	else
		ShowIvroQuestBubble();
	guide->PlayRandomSound(HwIvroHud::Expression::Happy);
}
