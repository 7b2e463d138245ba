/*
 * Makes orbs that hold loot, keeps their sell value in step with it, and cycles the picture of
 * what is inside. The Create functions start from an empty orb and fill it through the Add
 * methods, which store the loot in the drawn object's custom bundle. Start later gives default
 * loot to an orb that is still empty. The picture then changes either through Update or, with the
 * optimisation on, through a routine that only a limited number of orbs may run at once.
 */
#include "board/behaviours/LootOrb.h"

#include "board/kinds/LootBundle.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/random/Random.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/BrightmarrowAppConfig.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

// ---- New orbs ----

namespace {

// Makes an empty orb, or none when there is no such kind.
Ref<LootOrb> CreateEmpty() {
	Ref<DrawnObject> object = DrawnObject::Create(PrefabDB::kPrefabName_LootOrb1);
	return object ? object->Get<LootOrb>() : nullptr;
}

} // namespace

Ref<DrawnObject> LootOrb::Create(LootTable &lootTable, int numItems) {
	Ref<LootOrb> orb = CreateEmpty();
	if (!orb)
		return nullptr;
	// A draw can come up empty and is skipped, so the orb may hold fewer things than numItems.
	// With zero or less it stays empty, and Start then tries the default loot.
	for (; numItems > 0; numItems--)
		if (std::string kind = lootTable.DropPrefab(); !kind.empty())
			orb->AddTreasure(kind);
	return orb->m_drawnObject;
}

Ref<DrawnObject> LootOrb::Create(LootBundle &lootBundle) {
	Ref<LootOrb> orb = CreateEmpty();
	if (!orb)
		return nullptr;
	if (lootBundle.HasLoot()) {
		orb->AddAllTreasures(lootBundle);
		// The loot has moved into the orb, so leaving it in the bundle would hand it out twice. If
		// no orb could be made, the bundle keeps everything.
		lootBundle.Clear();
	}
	return orb->m_drawnObject;
}

Ref<DrawnObject> LootOrb::Create(const std::vector<SavedObject> &drawnObjsSaveData) {
	Ref<LootOrb> orb = CreateEmpty();
	if (!orb)
		return nullptr;
	orb->AddTreasures(drawnObjsSaveData);
	return orb->m_drawnObject;
}

Ref<DrawnObject> LootOrb::Create(const std::string &soloDropPrefab) {
	Ref<LootOrb> orb = CreateEmpty();
	if (!orb)
		return nullptr;
	orb->AddTreasure(soloDropPrefab);
	return orb->m_drawnObject;
}

Ref<DrawnObject> LootOrb::CreateFromInstance(Ref<DrawnObject> existingObjectToCopy) {
	Ref<LootOrb> orb = CreateEmpty();
	if (!orb)
		return nullptr;
	// Stores the saved record rather than the kind's name, so the object's own state goes into the
	// orb with it.
	orb->AddTreasure(existingObjectToCopy->GetSaveDataObject());
	engine::Vec3 place = existingObjectToCopy->Root()->Position();
	orb->m_drawnObject->SetRootPosition(place.x, place.y, place.z);
	Globals::CreateFromPrefabAt("ParticleRoot_OpenChest1", place);
	AudioManager::PlayAt(&AudioManager::SFX_OpenLootOrb, place);
	return orb->m_drawnObject;
}

// ---- Filling ----

void LootOrb::AddTreasure(const std::string &treasureInsidePrefab) {
	m_drawnObject->CustomLootBundle()->AddLoot(treasureInsidePrefab);
	RefreshDynamicSellValue();
}

void LootOrb::AddTreasure(SavedObject drawnObjsSaveData) {
	m_drawnObject->CustomLootBundle()->AddLoot(std::move(drawnObjsSaveData));
	RefreshDynamicSellValue();
}

void LootOrb::AddAllTreasures(const LootBundle &lootBundle) {
	m_drawnObject->CustomLootBundle()->AddLoot(lootBundle);
	RefreshDynamicSellValue();
}

void LootOrb::AddTreasures(const std::vector<SavedObject> &drawnObjsSaveData) {
	m_drawnObject->CustomLootBundle()->AddLoot(drawnObjsSaveData);
	RefreshDynamicSellValue();
}

void LootOrb::SetDefaultLootIfNeeded() {
	engine::Def<OnTapBehaviorDefinition> tap = m_drawnObject->Definition->TapBehavior;
	// Loot that was put in on purpose wins. The default is drawn only for an empty orb whose kind
	// has a table for taps.
	if (m_drawnObject->HasCustomLoot() || !tap || !tap->CreateOnTap())
		return;
	for (int count = tap->CreationCount_Range.Random(); count > 0; count--)
		if (std::string kind = tap->CreateOnTap()->DropPrefab(); !kind.empty())
			AddTreasure(kind);
	RefreshDynamicSellValue();
}

void LootOrb::RefreshDynamicSellValue() {
	// An empty orb keeps the sell value it had.
	if (m_drawnObject && m_drawnObject->HasCustomLoot())
		m_drawnObject->SetDynamicSellValue(m_drawnObject->CustomLootBundle()->GetSellValueOfLoot());
}

// ---- Life ----

void LootOrb::Awake() {
	// The Create functions fill the orb right after making it, so this reference must be set by
	// then and can't wait for Start.
	m_drawnObject = Get<DrawnObject>();
	if (treasureRenderer)
		m_originalPositionOfInnerSprite = treasureRenderer->Object()->LocalPosition();
	m_drawnObject->MakeImmuneToDeathOnCreation = true;
}

void LootOrb::Start() {
	// An icon gets no default loot, and switching it off keeps Update from running.
	if (m_drawnObject->IsIcon) {
		SetEnabled(false);
		return;
	}
	SetDefaultLootIfNeeded();
	ShowItem();
	RefreshDynamicSellValue();
	// Without the optimisation the component stays enabled, and Update does the cycling.
	if (!BrightmarrowAppConfig::UPDATE_OPTIMISATION_ENABLED())
		return;
	// A single thing has nothing to alternate with. While ten orbs hold a place, an eleventh gets
	// no routine and keeps its first picture, even if a place comes free later, as this is tested
	// only once.
	if (m_drawnObject->CustomLootBundle()->Count() >= 2 && _updatedOrbCount < MaxUpdatedOrbCount) {
		_updatedOrbCount++;
		m_countsAsUpdated = true;
		m_rotateContentVisuals = StartRoutine(RotateContentVisuals());
	}
	// The routine replaces Update, so the component is switched off whether or not it got a place.
	SetEnabled(false);
}

void LootOrb::Update() {
	if (m_drawnObject->CustomLootBundle()->Count() < 2)
		return;
	m_lootSpriteTimer.Update(engine::Clock::Delta());
	if (m_lootSpriteTimer.Done()) {
		RefreshLootSprite();
		m_lootSpriteTimer.Reset();
	}
	if (!m_orbSpriteRefreshed)
		RefreshOrbSprite();
}

engine::Routine LootOrb::RotateContentVisuals() {
	// A random first wait keeps orbs that appear together from changing in step. With a delay of 6
	// seconds, the first change comes after 6 to 12.
	co_await engine::Seconds{engine::Random::Range(0.0f, IconUpdateDelay)};
	while (true) {
		co_await engine::Seconds{IconUpdateDelay};
		RefreshLootSprite();
		if (!m_orbSpriteRefreshed)
			RefreshOrbSprite();
	}
}

void LootOrb::OnDestroy() {
	// Only an orb that took a place gives one back. Otherwise the shared count would sink too low
	// and let more than ten run.
	if (m_countsAsUpdated)
		_updatedOrbCount--;
	m_rotateContentVisuals.Stop();
}

void LootOrb::Describe(engine::Description<LootOrb> &d) {
	d.Field("treasureRenderer", &LootOrb::treasureRenderer);
}
REGISTER_COMPONENT(LootOrb)
