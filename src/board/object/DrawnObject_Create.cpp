// New objects by the name of their kind, and a place for them.

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/bundles/AssetMap.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/QDUtils.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/motion/Tween.h"

using engine::Def;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

using Kind = Def<MatchObjectDefinition>;

// What is given instead of things that don't belong where the player is.
Kind RollProxy() {
	// Used for the level egg and for kinds barred from events alike. It gives null when the loot
	// table is missing, and also when the drawn name has no definition, so callers must be ready
	// for no kind.
	Def<LootTable> proxies = Globals::TryGetLoot(LootTable::k_LOOT_FOR_HOME_EGG_PROXY_BELOW_MIN_DP);
	return proxies ? MatchObjectDefinition::TryGetDef(proxies->DropPrefab()) : nullptr;
}

// The sources are tried in order: the board's own egg names, then the level's data, then the
// default egg. The level's data is asked only when there is no board or its list is empty; a board
// name without a definition goes straight to the default.
Kind LevelsOwnEgg() {
	Kind egg;
	if (Board::Exists() && !Board::Instance()->LevelEggPrefabNames.empty())
		egg = MatchObjectDefinition::TryGetDef(Globals::RandomElement(Board::Instance()->LevelEggPrefabNames));
	else if (Ref<Level> level = DrawnObject::CurrentLevel(); level && level->Data)
		egg = level->Data->GetRandomEggRewardDef();
	return egg ? egg : MatchObjectDefinition::TryGetDef(Globals::k_DEFAULT_EGG);
}

// Camps get a chest that holds the egg; the strong ones sometimes a better chest.
Kind ChooseLevelEgg() {
	Kind egg = LevelsOwnEgg();
	bool isEvent = Game::InAnEventArea() || Game::InAChallengeArea();
	// The egg itself comes out when it names no chest for camps, or when the player is neither at
	// home nor in an event or challenge. With no egg this returns null.
	if (!egg || egg->LEVEL_EGG_HomeProxy.empty() || (!isEvent && !Game::InAHomeArea()))
		return egg;
	int power = DrawnObject::TotalDragonPower;
	// An event or challenge takes the loot table whatever the power is. At home it is for players
	// still below the egg's minimum.
	if (isEvent || power < egg->LEVEL_EGG_Proxy_MinDragonPower)
		return RollProxy();
	// The product is cut down to a whole number. A minimum of 25 and a multiplier of 1.5 give
	// 37.5, so the better chest is possible from 37 on.
	int powerForTier2 =
		int(Globals::k_minDragonPowerMultiplierToDropT2ProxyChest() * float(egg->LEVEL_EGG_Proxy_MinDragonPower));
	// The chance comes last in the condition, so it is rolled only when a better chest is named
	// and the power suffices. A failed roll still gives the ordinary chest.
	bool isTier2 = !egg->LEVEL_EGG_HomeProxy_Tier2.empty() && power >= powerForTier2 &&
				   Globals::Chance(Globals::k_chanceOfTier2HomeEggProxyChest);
	return MatchObjectDefinition::TryGetDef(isTier2 ? egg->LEVEL_EGG_HomeProxy_Tier2 : egg->LEVEL_EGG_HomeProxy);
}

// The level egg's name is a placeholder that is settled first and has its own rule for events.
// Another name stands for itself, unless its kind is barred from events and the player is in one.
Kind ChooseKind(std::string_view prefabName) {
	if (prefabName == Globals::k_LEVEL_EGG)
		return ChooseLevelEgg();
	Kind kind = MatchObjectDefinition::TryGetDef(prefabName);
	return kind && Game::InAnEventArea() && kind->HasCategory(CategoryID::NotInEvents) ? RollProxy() : kind;
}

// Particles around a new object, and a thump.
void AddArrivalEffects(Ref<DrawnObject> object, Ref<engine::Template> particles, bool shakeCamera,
					   float particleZPush) {
	// Called once the object has its place or is on its way there, because the particles are made
	// at its current position.
	object->AttachParticles(particles, particleZPush);
	if (shakeCamera)
		Tween::ShakeCamera_VerticalImpact();
}

// What has no room waits in an orb, so that no drop is lost.
Ref<DrawnObject> CreateInOrb(std::string_view prefabName, Vec2 place) {
	// The orb is given the name as it was asked for, not a kind. It gets its position before the
	// swoop starts, so that it flies from there to its cell.
	Ref<DrawnObject> orb = LootOrb::Create(std::string(prefabName));
	if (!orb)
		return nullptr;
	orb->SetRootPosition(place);
	ObjectAnim::PlayNewObjectAppear(orb);
	Globals::SwoopDropToFreeMetaCell(orb);
	return orb;
}

} // namespace

// The object may be of another kind than the name says, since ChooseKind can swap it. Callers that
// have reserved room by the name must compare sizes afterwards. Null comes back for an empty name,
// an unknown kind or a prefab that could not be made.
Ref<DrawnObject> DrawnObject::Create(std::string_view prefabName, Ref<engine::Template> particles,
									 float particleZPush) {
	if (prefabName.empty()) {
		Globals::ReportError("Tried to create drawnObject with null prefab!");
		return nullptr;
	}
	Kind kind = ChooseKind(prefabName);
	if (!kind)
		return nullptr;
	// From here on the chosen kind's name counts, not the one asked for. When its asset bundle
	// isn't loaded, a temporary object with the kind's size in tiles takes its place.
	if (!CanCreateObjectPrefab(kind->PrefabName))
		return CreateTemporaryObject(kind->PrefabName, kind->WidthInTiles, kind->HeightInTiles, kind);

	Ref<engine::SceneObject> instance = Globals::CreateFromPrefab(kind->PrefabName);
	Ref<DrawnObject> object = instance ? instance->GetBelow<DrawnObject>(true) : nullptr;
	if (!object)
		return nullptr;
	object->SetDefinition(kind);
	object->AttachParticles(particles, particleZPush);
	return object;
}

// An asset that belongs to no bundle counts as available. One that belongs to a bundle must wait
// until that bundle is loaded.
bool DrawnObject::CanCreateObjectPrefab(std::string_view prefabName) {
	if (prefabName.empty())
		return false;
	IAssetBundleService *bundles = HwServices::GetAssetBundleService();
	Def<const AssetMapBundle> bundle = bundles->GetBundleInfoForAsset(prefabName);
	return !bundle || bundles->IsAssetBundleLoaded(bundle->name);
}

// True for an unknown name, and for a kind that needs no cell while its bundle isn't loaded. A
// kind that needs a cell gives false even then, because Create can put a temporary object on the
// board for it.
bool DrawnObject::ShouldSpawnIntoLootOrb(std::string_view prefabName) {
	Kind kind = MatchObjectDefinition::TryGetDef(prefabName);
	return !kind || (!kind->RequiresCellPlacement && !CanCreateObjectPrefab(prefabName));
}

// Looks for room first, then creates, then places. Whatever stops the object from being made leads
// to an orb if allowLootOrb permits it, and otherwise to null.
Ref<DrawnObject> DrawnObject::CreateInFreeCell(std::string_view prefabName, Ref<engine::Template> particles,
											   bool shakeCamera, bool allowLootOrb, bool useSearchCenter,
											   Vec3 searchCenter, float particleZPush, bool forceLootOrb) {
	Kind kind = MatchObjectDefinition::TryGetDef(prefabName);
	if (!kind) {
		Globals::ReportError("Trying to create an object in a free cell, but there is no such kind: " +
							 std::string(prefabName));
		return nullptr;
	}
	Ref<Board> board = Board::Instance();
	Vec2 centre = (useSearchCenter ? searchCenter : Globals::GetScreenCenter_WorldSpace()).XY();
	MetaCell place;
	// A full board skips the search and leaves the place empty, which is read as too full further
	// down. Kinds that need no cell skip it too, but are created all the same.
	if (kind->RequiresCellPlacement && !board->BoardTooFullFor(kind)) {
		MetaCell around =
			board->GetMetaCell_CenteredOn(centre.x, centre.y, kind->WidthInTiles, kind->HeightInTiles, false);
		// The search starts from a meta cell of the object's own size around the centre. If there
		// is none, it starts from the bare point as a 1 by 1 area.
		place = around ? board->GetEmptyMetaCellNear(around, true, -1, kind->WidthInTiles, kind->HeightInTiles,
													 CellProximitySearchTypeID::PreferCloser,
													 CellAdjacencySearchTypeID::AllowAll, false, true)
					   : board->GetEmptyMetaCellNear(centre, 1, 1, true, -1, kind->WidthInTiles, kind->HeightInTiles,
													 CellProximitySearchTypeID::PreferCloser,
													 CellAdjacencySearchTypeID::AllowAll, false, true);
	}
	bool isTooFull = kind->RequiresCellPlacement && !place;
	// Create gets no particles here, because AddArrivalEffects adds them at the end; passing them
	// twice would show them twice. A forced orb still needs allowLootOrb, or nothing is made.
	Ref<DrawnObject> object = isTooFull || forceLootOrb ? nullptr : Create(prefabName);
	if (!object)
		return allowLootOrb ? CreateInOrb(prefabName, centre) : nullptr;

	// The place was found for the size of the kind asked for. If a 1 by 1 kind was swapped for one
	// of 2 by 2, the place no longer fits and the object has to find its own.
	if (object->RequiresCellPlacement() && place && object->Definition->IsSameSize(*kind)) {
		object->OccupyMetaCell(place);
		object->SetRootPosition(place.Center);
	} else if (object->RequiresCellPlacement()) {
		// Another kind came instead, of another size.
		object->SetRootPosition(centre);
		// The returned object replaces the old one, since an orb may have taken it in. The
		// animation and effects below must go to what is really there.
		object = Globals::SwoopDropToFreeMetaCell_OrShoveIntoOrb(object, true);
	} else {
		// Without a need for a cell, the object goes to a random living cell and the search centre
		// plays no part.
		object->SetRootPosition(board->GetRandomLivingCell(true)->Center());
	}
	ObjectAnim::PlayNewObjectAppear(object);
	AddArrivalEffects(object, particles, shakeCamera, particleZPush);
	if (QDUtils::IsGemLockedChest(*object) && CurrentLevel())
		HwAnalyticsHelper::SendChestEvent("get", CurrentLevel()->ID, object->Definition, int64_t(object->m_guid));
	return object;
}

// The short form: no orb to fill, no particles and no shaking of the camera.
Ref<DrawnObject> DrawnObject::CreateAtPointAndSwoopToFreeCell(std::string_view prefabName, Vec2 creationPoint) {
	return CreateAtPointAndSwoopToFreeCell(prefabName, creationPoint, nullptr, nullptr, false);
}

// Unlike CreateInFreeCell, this starts the object at the given point and lets it fly to its place.
Ref<DrawnObject> DrawnObject::CreateAtPointAndSwoopToFreeCell(std::string_view prefabName, Vec2 creationPoint,
															  Ref<LootOrb> lootOrb, Ref<engine::Template> particles,
															  bool shakeCamera, float particleZPush) {
	if (prefabName.empty()) {
		Globals::ReportError(
			"Trying to create a null prefab, most likely from requesting a prefab for an malformed ID.");
		return nullptr;
	}
	Kind kind = MatchObjectDefinition::TryGetDef(prefabName);
	bool isOrbsAlone = ShouldSpawnIntoLootOrb(prefabName);
	bool isTooFull = kind && Board::Instance()->BoardTooFullFor(kind);
	Ref<DrawnObject> object = isOrbsAlone || isTooFull ? nullptr : Create(prefabName);
	// An orb that was handed in takes the name as one more treasure, and its own object is
	// returned instead of a new one. Position, animation and effects are skipped, as the orb is
	// there already. Names that want an orb of their own don't go this way.
	if (!object && !isOrbsAlone && lootOrb) {
		lootOrb->AddTreasure(std::string(prefabName));
		return lootOrb->m_drawnObject;
	}
	if (!object)
		object = LootOrb::Create(std::string(prefabName));
	if (!object)
		return nullptr;
	object->SetRootPosition(creationPoint);
	ObjectAnim::PlayNewObjectAppear(object);
	CreateMatchParticlesFor(object);
	// A being without a cell flies to a spot near the creation point. The rest, new orbs included,
	// look for a free meta cell.
	if (object->IsABeing() && !object->RequiresCellPlacement())
		Globals::SwoopOffGridObjectToLocationInCellRadius(object, 2, creationPoint);
	else
		Globals::SwoopDropToFreeMetaCell(object);
	AddArrivalEffects(object, particles, shakeCamera, particleZPush);
	return object;
}

// Here nothing asks beforehand whether the board is full or whether the name wants an orb. The orb
// comes only when Create returns nothing.
Ref<DrawnObject> DrawnObject::CreateAndSwoopAndSetCustomLootBundle(std::string_view prefabName, Vec2 creationPoint,
																   std::string_view lootPrefabName,
																   Ref<engine::Template> particles, bool shakeCamera,
																   float particleZPush) {
	Ref<DrawnObject> object = Create(prefabName);
	if (!object)
		object = LootOrb::Create(std::string(prefabName));
	if (!object)
		return nullptr;
	object->CustomLootBundle()->AddLoot(std::string(lootPrefabName));
	object->SetRootPosition(creationPoint);
	ObjectAnim::PlayNewObjectAppear(object);
	CreateMatchParticlesFor(object);
	Globals::SwoopDropToFreeMetaCell(object);
	AddArrivalEffects(object, particles, shakeCamera, particleZPush);
	return object;
}

// Does nothing without a template, or while the root is missing or inactive. The particles hang on
// the root, so they move along with the object.
void DrawnObject::AttachParticles(Ref<engine::Template> particles, float zPush) {
	if (!particles || !m_root || !m_root->IsActive())
		return;
	Ref<engine::SceneObject> made = Globals::CreateFromPrefabAt(particles, {X(), Y(), GetProperZDepth() + zPush});
	if (made)
		made->SetParent(m_root);
}
