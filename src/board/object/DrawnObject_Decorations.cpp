// What a new object wears and gives once it is there: points, locks, arrows, particles, a word of advice.

#include "app/Game.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/TapsLeft_Visualizer.h"
#include "board/object/DrawnObject.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/SceneObject.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "ui/text/FloatingTextManager.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>
#include <cctype>

using engine::Ref;
using engine::Vec3;

// Once found, the visualizer is kept and later calls return at once. An object without children is
// left for a later call.
void DrawnObject::TryInitTapVisualizer() {
	if (m_tapVisualizer || !Definition->TapBehavior || Object()->ChildCount() == 0)
		return;
	m_tapVisualizer = Object()->GetBelow<TapsLeft_Visualizer>();
	if (m_tapVisualizer)
		m_tapVisualizer->TapAmountChanged();
}

// ---- Rewards of a merge ----

void DrawnObject::TryGiveCreationPoints() {
	int score = Definition->CreationScore;
	if (!CreatedByMatch || score < 1)
		return;
	// The first merge of a chain adds no share. With a score of 10, a multiplier of 0.25 and a
	// depth of 3, the share is 0.5 and the points are 10 + 5 = 15. Fractions of a point are
	// dropped.
	float shareOfChain = float(ChainReactionDepth - 1) * Game::k_additionalMultiplierPerChainDepthForCreationPoints;
	int points = score + int(shareOfChain * float(score));
	if (FloatingTextManager::Exists() && !FloatingTextManager::Instance()->PointsAmountPrefabs.empty())
		FloatingText::CreateObjectMatchedPointsText(points,
													FloatingTextManager::Instance()->PointsAmountPrefabs.front(), this);
	CurrentLevel()->UpdatePointsCount(points);
	// The full depth counts here, not the depth less one, so even the first merge gets one step of
	// the increase.
	if (Globals::Chance(Game::k_chanceForBonusPointsOnMatch +
						Game::k_chanceIncreasePerChainDepth * float(ChainReactionDepth)))
		DropBonusPoints();
}

void DrawnObject::DropBonusPoints() {
	bool isAllowedHere =
		Game::InAHomeArea() ? Globals::DropBonusPoints_InHomeLevels : Globals::DropBonusPoints_InAwayLevels;
	// The table belongs to the kind, and a kind without one drops nothing. Too few stars, an event
	// area or the switch for home or away levels also stop the drop before the table is rolled.
	engine::Def<LootTable> loot = Definition->ChainBonusLootTable();
	if (LevelDataManager::TotalStarsEarned() < Globals::DropBonusPoints_MinStars || Game::InAnEventArea() || !loot ||
		!isAllowedHere)
		return;
	// The table may come up with an empty name, which means no drop this time.
	if (std::string kind = loot->DropPrefab(); !kind.empty())
		CreateAtPointAndSwoopToFreeCell(kind, DrawnObjectPosition2D());
}

void DrawnObject::TryCreateChainBonusEssence() {
	// Only the master output of a merge pays out, so one merge with several outputs gives one orb.
	// The chain must have reached depth 2, and the board must still have dead cells.
	if (Game::InAnEventArea_Type2_ScorePuzzle() || !Board::Exists() || !Board::Instance()->HasDeadCells() ||
		!CreatedByMatch || !WasTheMasterMatchOutput || ChainReactionDepth <= 1)
		return;
	const char *kind = PrefabDB::kPrefabNames_LifeParticles.at(ChainReactionDepth < 4 ? 0 : 1);
	// Depths 2 and 3 give many of the first kind, from 4 on there are fewer of the second. Depth 4
	// gives exactly one, so the amount falls there while the kind changes.
	int count = ChainReactionDepth == 2   ? Globals::RandomInt(2, 5)
				: ChainReactionDepth == 3 ? Globals::RandomInt(6, 9)
				: ChainReactionDepth == 4 ? 1
										  : Globals::RandomInt(2, 3);
	Ref<DrawnObject> orb = LootOrb::Create(std::string(kind));
	Ref<LootOrb> loot = orb ? orb->Get<LootOrb>() : nullptr;
	if (!loot) {
		Globals::ReportError("Null Loot Orb Component in TryCreateChainBonusEssence()");
		return;
	}
	orb->SetRootPosition(Vec3(Position2D(), Z()));
	orb->SetLabel(ScriptLocalization::Script::ComboBonus());
	// The orb was created with one treasure inside, so the loop starts at 1. For a count of 4 it
	// adds three more.
	for (int i = 1; i < count; i++)
		loot->AddTreasure(kind);
	Globals::SwoopDropToFreeMetaCell(orb);
}

// ---- Locks ----

bool DrawnObject::IsLockedTimedBundleChest() const {
	const std::string &kind = Definition->PrefabName;
	// The prefix is compared with its capitals, before the name is put in lower case for the
	// shop's records.
	if (!kind.starts_with("TimedBundleChest_"))
		return false;
	std::string id = kind;
	// The letter is taken as unsigned because tolower has no defined result for negative values,
	// which a plain char can hold.
	std::ranges::transform(id, id.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
	return !ShopSaveManager::HasPurchasedTimedBundleChest(id);
}

bool DrawnObject::IsLockedStarterBundleObject() const {
	return HasCategory(CategoryID::StarterBundle_1) && !ShopSaveManager::DidPurchaseStarterPack;
}

void DrawnObject::TryAddLock() {
	// One reason is enough for a lock: a tap that costs, an unbought starter bundle or an unbought
	// timed chest. The check of m_lock keeps a repeated call from adding a second.
	if (m_lock || (!OnTapRequiresPayment() && !IsLockedStarterBundleObject() && !IsLockedTimedBundleChest()))
		return;
	m_lock = Globals::CreateFromPrefabAt("Lock", DrawnCenter());
	if (!m_lock) {
		Globals::ReportError("Tried to create lock on object: " + ToString() + " but it failed.");
		return;
	}
	// A carried object may be drawn at another size than at rest, and the lock must match. At a
	// scale of 0.6 against a resting 1.2, the lock is halved. A resting width of zero would divide
	// by zero and is left out.
	if (_matchState == MatchStateID::BeingCarried && m_restingScale.x != 0) {
		float shrunk = Object()->LocalScale().x / m_restingScale.x;
		m_lock->SetLocalScale(m_lock->LocalScale().Times({shrunk, shrunk, 1}));
	}
	m_lock->SetParent(Object());
	m_lock->SetLocalPosition({0, m_lock->LocalPosition().y, -2});
}

void DrawnObject::TryRemoveLock(bool playUnlockVFXandAudio) {
	if (!m_lock)
		return;
	if (playUnlockVFXandAudio) {
		AudioManager::PlayAt(&AudioManager::SFX_Unlock, DrawnObjectPosition());
		Globals::CreateFromPrefabAt("ParticleRoot_ChestUnlock", m_lock->Position());
	}
	// Detached first, so that the object no longer has it as a child, whenever the destruction
	// takes effect.
	m_lock->SetParent(nullptr);
	engine::Destroy(m_lock);
	m_lock = nullptr;
}

// ---- Arrows ----

void DrawnObject::TryAddTapArrow(bool showEvenIfItemTypeHadArrowBefore) {
	// One arrow at a time, and none on an object that is dead, carried or out of taps.
	if (Game::InAnEventArea_Type2_ScorePuzzle() || !Definition->TapBehavior || !HasTapsAvailable() || Dead() ||
		_matchState == MatchStateID::BeingCarried || m_tapArrow)
		return;
	// Normally the arrow is for kinds that were never tapped. The flag, set by ForceAddTapArrow,
	// passes over both conditions.
	if (showEvenIfItemTypeHadArrowBefore || (Definition->ShowTapArrowBeforeFirstTap && !Definition->EverTapped))
		AddArrow(PrefabDB::kPrefabName_TapArrow);
}

// Single and double tap arrows share the field m_tapArrow, so a caller must remove the old one
// first or lose hold of it.
bool DrawnObject::AddArrow(std::string_view prefabName) {
	m_tapArrow = Globals::CreateFromPrefabAt(prefabName, DrawnCenter());
	if (!m_tapArrow) {
		Globals::ReportError("Tried to create tap arrow on object: " + ToString() + " but it failed.");
		return false;
	}
	// The height is measured before the arrow joins the object, so the arrow can't add to it.
	// After the parent is set, x and z are fixed anew and only the height is kept.
	m_tapArrow->SetPosition({0, Globals::GetTotalBounds(Object()).max.y, 0});
	m_tapArrow->SetParent(m_root);
	m_tapArrow->SetLocalPosition({0, m_tapArrow->LocalPosition().y, -2});
	return true;
}

void DrawnObject::ForceAddTapArrow() {
	TryAddTapArrow(true);
}

void DrawnObject::TryRemoveTapArrow() {
	if (!m_tapArrow)
		return;
	m_tapArrow->SetParent(nullptr);
	engine::Destroy(m_tapArrow);
	m_tapArrow = nullptr;
}

bool DrawnObject::TryAddDoubleTapArrow() {
	// A refusal leaves an existing arrow as it was; only past this point is it replaced.
	if (Dead() || _matchState == MatchStateID::BeingCarried)
		return false;
	TryRemoveTapArrow();
	return AddArrow(PrefabDB::kPrefabName_DoubleTapArrow);
}

// ---- Words and sparks ----

void DrawnObject::TryAddWinObjectParticles() {
	Ref<Level> level = CurrentLevel();
	// Only the kind that completes this level gets them, unless its category says it brings its
	// own.
	if (!level->Data || Definition->PrefabName != level->Data->LevelCompletion_PrefabName ||
		HasCategory(CategoryID::AlreadyHasWinParticles))
		return;
	if (Ref<engine::SceneObject> particles =
			Globals::CreateFromPrefabAt("ParticleRoot_WinObject", DrawnObjectPosition()))
		particles->SetParent(m_root);
	AudioManager::Play(&AudioManager::SFX_MakeWinMatch);
}

namespace {
// The id is taken by value because the routine outlives its caller; a reference could point to
// nothing after the wait.
engine::Routine ShowDialogLater(std::string id) {
	co_await engine::Seconds{2.5f};
	TomeTip::ShowDialog(id);
}
} // namespace

void DrawnObject::TryShowCreationDialog() {
	if (!Definition->OnCreatedDialogID.empty())
		StartRoutine(ShowDialogLater(Definition->OnCreatedDialogID));
}

void DrawnObject::SetLabel(const std::string &newLabel) {
	// Empty text removes the label. Other text changes the one that exists, or makes one if there
	// is none.
	if (newLabel.empty()) {
		if (ObjectLabel)
			ObjectLabel->Destroy();
		ObjectLabel = nullptr;
	} else if (ObjectLabel) {
		ObjectLabel->SetLabel(newLabel);
	} else {
		ObjectLabel = Component_ObjectLabel::Create(this, newLabel);
	}
}

bool DrawnObject::HasLabel() const {
	return bool(ObjectLabel);
}
