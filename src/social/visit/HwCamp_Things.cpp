// The things and dragons of a visited camp. Each is made as a board object, and loses all but its looks before anything
// can ask for it: a board object that began its life would be counted, discovered and saved as the visitor's own.

#include "board/behaviours/LootOrb.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/looks/SpriteChoosers.h"
#include "board/object/DrawnObject.h"
#include "creatures/looks/DragonMotion.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/ids/RarityID.h"
#include "foundation/values/Chance.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/bundles/AssetMap.h"
#include "level/land/Component_FilledWithDeath.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "social/visit/HwCamp.h"
#include "social/visit/HwFlying.h"
#include "ui/motion/FacingFlips.h"

#include <cmath>

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr const char *MERCHANTS_SHIP = "Mirt_Ship";

constexpr int MOST_DRAGONS = 20;
// A flock of more than this is shown by its best.
constexpr size_t SMALL_FLOCK = 40;
// Level 5 itself already counts as high, and 4 is the last low one.
constexpr int HIGH_ITEM_LEVEL = 5;

// A name from a friend's save makes nothing but a kind of the board: any other template could act as it awakes.
bool CanBeShown(const std::string &name) {
	if (!MatchObjectDefinition::Definitions.ContainsKey(name) || !PrefabDB::PrefabExists(name))
		return false;
	// An asset that belongs to no bundle can be shown. One from a bundle is shown only if that
	// bundle is already loaded; nothing is fetched for the sake of a visit.
	IAssetBundleService *bundles = HwServices::GetAssetBundleService();
	engine::Def<const AssetMapBundle> bundle = bundles->GetBundleInfoForAsset(name);
	return !bundle || bundles->IsAssetBundleLoaded(bundle->name);
}

bool HasPlace(const SaveData_DrawnObject &record) {
	const engine::Vec3 &place = record.m_position;
	// A save may hold a position that is no number or is infinite, and neither can be drawn.
	// Records whose position had to be repaired are left out too.
	return !record.m_wasPositionRepaired && std::isfinite(place.x) && std::isfinite(place.y) && std::isfinite(place.z);
}

bool IsPartOfThePicture(const engine::Component &component) {
	return dynamic_cast<const engine::Renderer *>(&component) || dynamic_cast<const engine::Animator *>(&component) ||
		   dynamic_cast<const engine::ClipMask *>(&component);
}

// Whatever would give the object its look in its first frame does so now.
void KeepOnlyThePicture(DrawnObject &object) {
	object.DestroyComponent();
	// The behaviours are collected first and destroyed later, as destroying them during the walk
	// would change the lists being walked. All looks are settled before the first behaviour goes,
	// so none misses another that it may need.
	std::vector<Ref<engine::Component>> behaviours;
	object.Root()->Visit([&](const SceneObject &part) {
		for (engine::Component *component : part.Components())
			if (!IsPartOfThePicture(*component))
				behaviours.emplace_back(component);
		return true;
	});
	for (const Ref<engine::Component> &behaviour : behaviours) {
		if (auto lock = behaviour.As<LockedChestTestGraphicSwap>())
			lock->Init();
		else if (auto wings = behaviour.As<DragonMotion>())
			wings->Hover();
	}
	for (const Ref<engine::Component> &behaviour : behaviours)
		engine::DestroyNow(behaviour);
}

} // namespace

Ref<DrawnObject> HwCamp::CreateCopy(const SaveData_DrawnObject &record) {
	if (!HasPlace(record) || !CanBeShown(record.m_prefabName))
		return nullptr;
	Ref<SceneObject> made = Globals::CreateFromPrefab(record.m_prefabName);
	Ref<DrawnObject> object = made ? made->GetBelow<DrawnObject>(true) : nullptr;
	// What was made without a DrawnObject is destroyed at once, so a failed copy leaves nothing in
	// the scene. Callers must expect null.
	if (!object) {
		engine::DestroyNow(made);
		return nullptr;
	}
	object->Root()->SetParent(Object());
	object->Root()->SetPosition(record.m_position);
	return object;
}

void HwCamp::LoadObject(const SaveData_DrawnObject &record) {
	const std::vector<std::string> &loot = record.m_customLootData.m_lootPrefabNames;
	bool isOrb = record.m_prefabName.starts_with("Loot_Orb");
	// An orb shows its first piece of loot, so it is left out when it has none or when that piece
	// can't be shown. The use of loot.front() further down relies on this check.
	if (record.m_prefabName == MERCHANTS_SHIP || (isOrb && (loot.empty() || !CanBeShown(loot.front()))))
		return;
	Ref<DrawnObject> object = CreateCopy(record);
	if (!object)
		return;
	// The orb's sprite and the dead look must be set before KeepOnlyThePicture, which destroys the
	// very components that set them.
	if (Ref<LootOrb> orb = isOrb ? object->Get<LootOrb>() : nullptr)
		orb->SetTreasureSprite(PrefabDB::GetSpriteRendererFromPrefab(loot.front()));
	if (record.m_wasDeadWhenSaved)
		object->Object()->Add<Component_FilledWithDeath>()->InitDeadLevel(1, object->Root(), false);
	KeepOnlyThePicture(*object);
}

// ---- Dragons ----

void HwCamp::LoadDragon(const SaveData_DrawnObject &record) {
	Ref<DrawnObject> dragon = CreateCopy(record);
	if (!dragon)
		return;
	// Both are fetched first, because KeepOnlyThePicture ends the DrawnObject they are reached
	// through. The new behaviours are added after it, or they would be stripped as well. Wandering
	// acts on the root and bobbing on the body, so neither motion overwrites the other.
	Ref<SceneObject> root = dragon->Root(), body = dragon->Object();
	KeepOnlyThePicture(*dragon);

	Ref<HwWanderer> wanderer = root->Add<HwWanderer>();
	wanderer->Init(2, 0.65f, {2.5f, 5.5f}, [this] { return GetDragonDestination(); });
	// With no clear square there is nothing to pick a destination from, so the dragon just bobs
	// where it is.
	if (!visibleIndices.empty())
		wanderer->StartWandering();
	Ref<HwFlying> flyer = body->Add<HwFlying>();
	flyer->Init(0.22f, 2, {0, 1});
	flyer->StartFlying();
	body->Add<HwRotator>();
}

HwDestination HwCamp::GetDragonDestination() const {
	return {iso.GetPosition3D(HwRandomExtensions::Random(visibleIndices).ToVector2())};
}

HwCamp::Records HwCamp::ChooseDragons(const SaveData_OwnedMonsters &monsters) {
	Records all, chosen;
	for (const auto &[guid, dragon] : monsters.OwnedMonsters)
		all.push_back(dragon);
	auto takeFirst = [&chosen](const Records &list, int count) {
		// The count is capped by the length of the list but must not be negative. The shares below
		// come to 6 + 6 + 1 + 1 + 4 + 2 = 20, so the last call never asks for less than none.
		// Shares that round up to more than MOST_DRAGONS together would break that.
		chosen.insert(chosen.end(), list.begin(), list.begin() + std::min(count, int(list.size())));
	};
	if (all.size() > SMALL_FLOCK) {
		DragonCatalog catalog = CreateCatalog(all);
		// The pairs refer to the catalog's own lists, so shuffling leaves the order of "all"
		// untouched.
		const std::pair<Records &, int> percentages[] = {
			{catalog.highRarity.highLevels, 30}, {catalog.highRarity.lowLevels, 30}, {catalog.lowRarity.highLevels, 5},
			{catalog.lowRarity.lowLevels, 5},    {catalog.others.highLevels, 20},    {catalog.others.lowLevels, 10},
		};
		for (const auto &[list, percentage] : percentages) {
			RandomExtensions::Shuffle(list);
			takeFirst(list, GetDragonCount(percentage, MOST_DRAGONS));
		}
	}
	// A small flock is taken from here alone. For a large one this fills the gaps of short groups:
	// if one gave 2 of its 6, four more come from the front of the whole flock, without the
	// catalog's conditions.
	takeFirst(all, MOST_DRAGONS - int(chosen.size()));
	return chosen;
}

HwCamp::DragonCatalog HwCamp::CreateCatalog(const Records &dragons) {
	DragonCatalog catalog;
	for (const auto &dragon : dragons) {
		// IsValid is asked before the definition is used here and in AddToGroup, which both follow
		// the pointer unchecked.
		if (!dragon->m_exists_monsterData || !dragon->m_monsterData.IsAtHome() || !dragon->IsValid() ||
			!PrefabDB::PrefabExists(dragon->m_prefabName))
			continue;
		RarityID rarity = dragon->GetDefIfValid()->RarityID_;
		// Only Event counts as high and only Common as low; every other rarity goes to the others.
		if (rarity == RarityID::Event)
			AddToGroup(catalog.highRarity, dragon);
		else if (rarity == RarityID::Common)
			AddToGroup(catalog.lowRarity, dragon);
		else
			AddToGroup(catalog.others, dragon);
	}
	return catalog;
}

void HwCamp::AddToGroup(DragonGroup &group, const std::shared_ptr<SaveData_DrawnObject> &dragon) {
	(dragon->GetDefIfValid()->ItemLevel < HIGH_ITEM_LEVEL ? group.lowLevels : group.highLevels).push_back(dragon);
}

int HwCamp::GetDragonCount(int percentage, int limit) {
	// Rounds up, so that a small share never vanishes: 5 percent of 20 is 1, and 5 percent of 10
	// would be 0.5 and also gives 1.
	return int(std::ceil(float(percentage) * float(limit) / 100));
}
