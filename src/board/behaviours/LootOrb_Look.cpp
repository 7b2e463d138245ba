// What a loot orb looks like, and what it shows inside.

#include "board/behaviours/LootOrb.h"
#include "board/kinds/LootBundle.h"
#include "board/object/DrawnObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;
using engine::Vec3;

// An empty orb shows nothing inside.
void LootOrb::ShowItem() {
	std::shared_ptr<LootBundle> loot = m_drawnObject->CustomLootBundle();
	// The index may lie past the first item, since RefreshLootSprite() moves it on before it calls
	// this.
	if (loot->HasLoot())
		SetTreasureSprite(PrefabDB::GetSpriteRendererFromPrefab(loot->GetPrefabAtIndex(m_lootSpriteIndex)));
}

void LootOrb::RefreshLootSprite() {
	int count = m_drawnObject->CustomLootBundle()->Count();
	// A single item has no successor to show, and a count of 0 would divide by zero in the step
	// below.
	if (count <= 1)
		return;
	// The index wraps round: with 3 items it runs 0, 1, 2 and then (2 + 1) % 3 = 0.
	m_lootSpriteIndex = (m_lootSpriteIndex + 1) % count;
	ShowItem();
}

void LootOrb::SetTreasureSprite(Ref<engine::SpriteRenderer> lootRenderer) {
	if (!treasureRenderer || !lootRenderer)
		return;
	Ref<engine::SceneObject> orb = Object();
	Ref<engine::SceneObject> inner = treasureRenderer->Object();
	// Without a parent, local scale is world scale, so the orb's own scale cannot distort the
	// sizes set below. The picture is hung back under the orb at the end.
	inner->SetParent(nullptr);
	inner->SetLocalScale({1, 1, 1});
	treasureRenderer->sprite = lootRenderer->sprite;
	Ref<engine::Material> material = lootRenderer->SharedMaterial();
	// An orb filled with death shows its loot in the material for that dead level instead of the
	// loot's own.
	if (Ref<Component_FilledWithDeath> death = m_drawnObject->DeathComponent)
		material = DeadLevel::GetSharedMaterialForSpriteAtDeadLevel(lootRenderer, death->m_deadLevel);
	treasureRenderer->SetSharedMaterial(material);
	treasureRenderer->color = lootRenderer->color;

	const Vec3 &resting = m_drawnObject->m_restingScale;
	Ref<engine::BoxCollider> box = Get<engine::BoxCollider>();
	// The target width follows the resting scale, not the current one: a box 0.8 wide at a resting
	// scale of 1.5 gives 1.2. Without a box the width counts as 1.
	Globals::SetLocalScaleToXOnLargestSide(inner, (box ? box->Size().x : 1) * resting.x);
	Vec3 place = orb->Position() + m_originalPositionOfInnerSprite.Times({resting.x, resting.y, 0});
	place.z = m_originalPositionOfInnerSprite.z;
	inner->SetPosition(place);
	// Pictures hang by their foot; it is their middle that belongs there.
	Vec3 aside = place - treasureRenderer->WorldBounds().Center();
	// If the foot is put at y = 6 and the middle then lies at 7, aside.y is -1 and the foot moves
	// to 5, which brings the middle to 6.
	inner->SetPosition({place.x + aside.x, place.y + aside.y, place.z});

	inner->SetParent(orb);
	Vec3 local = inner->LocalPosition();
	inner->SetLocalPosition({local.x, local.y, 0.01f});
	Tween::PunchScale(inner, "LootOrbTreasureCycle", 1, k_lootCycleScalePunch);
}

void LootOrb::RefreshOrbSprite() {
	m_orbSpriteRefreshed = true;
	Ref<engine::SpriteRenderer> look =
		PrefabDB::GetSpriteRendererFromPrefab(GetDesiredOrbSpritePrefabNameAndSetTapAudioOverrideIfNeeded());
	Ref<engine::SpriteRenderer> own = m_drawnObject->Renderer().As<engine::SpriteRenderer>();
	if (look && own)
		own->sprite = look->sprite;
}

std::string LootOrb::GetDesiredOrbSpritePrefabNameAndSetTapAudioOverrideIfNeeded() {
	int sum = m_drawnObject->CustomLootBundle()->GetItemLevelSumOfLoot();
	size_t look = 0;
	// Stops at the first maximum that the sum does not exceed. With maxima 10, 20 and 30, a sum of
	// 20 gives index 1 and a sum of 99 stays at the last, 2.
	while (look + 1 < k_itemLevelMaxesForLootOrbSprites.size() && sum > k_itemLevelMaxesForLootOrbSprites[look])
		look++;
	if (look >= 2 && AudioManager::Exists())
		m_drawnObject->OnTapAudioOverride = AudioManager::Instance()->SFX_PopHighLevelLootOrb;
	return PrefabDB::kPrefabNames_LootOrbs.at(look);
}
