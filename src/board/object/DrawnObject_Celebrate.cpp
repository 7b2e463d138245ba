// What a merge is worth seeing and hearing.

#include "app/Game.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/bundles/HwProgressionDupeController.h"
#include "engine/core/SceneObject.h"
#include "engine/particles/ParticleSystem.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/HwIvroHud.h"

using engine::Def;
using engine::Ref;
using engine::Vec3;

namespace {
// Turns a finished merge into particles, sound, camera work, floating text and guide expressions.
// The ordinary effects scale with or depend on the item's level, while wonders and tier 2 nests
// get a longer show. For those, MatchCreated_HandleSpecialCelebrations picks the definition to
// honour, from the object itself or from its loot bundle, and hands it to
// MatchCreated_CelebrateSpecialObject, which moves the camera at once and queues the rest on
// timers. Singletons such as the event handler and the audio manager may be absent, so they are
// mostly checked before use.
constexpr int TIER_2_NEST_LEVEL = 6;
constexpr float WONDER_ZOOM = 3.5f;
constexpr float NEST_ZOOM = 2;
} // namespace

// ---- Every merge ----

void DrawnObject::CreateMatchParticlesFor(Ref<DrawnObject> obj) {
	int level = obj->Definition->ItemLevel;
	Vec3 place = obj->m_root->Position();
	Ref<engine::SceneObject> burst = Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_MatchLow, place);
	if (Ref<engine::ParticleSystem> particles = burst ? burst->GetBelow<engine::ParticleSystem>(true) : nullptr) {
		// Level 1 keeps the prefab's size and each further level adds a fifth of it, so level 6
		// doubles it.
		particles->startSize = particles->startSize * (1 + 0.2f * float(level - 1));
		// Extra particles grow with the square of the level: none at level 1, 3 at level 2, 24 at
		// level 5.
		if (int extra = level * level - 1; extra >= 1)
			particles->Emit(extra);
	}
	if (!Game::InAHomeArea() || !obj->IsAMonster())
		return;
	// Parented to the animated target, so the second burst moves along with the new monster.
	if (Ref<engine::SceneObject> impact =
			Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_ShopBuyImpact, place))
		impact->SetParent(obj->m_localPositionAnimTarget);
}

// A clip of the item's own replaces the shared merge sound, whose choice depends on the level.
void DrawnObject::PlayMatchCreatedSound() {
	if (Definition->SFX_UniqueAppearByMatchingSound())
		TryPlayUniqueAppearSound();
	else if (AudioManager::Exists())
		AudioManager::Instance()->PlayAt_ItemLevelBased(AudioManager::Instance()->SFX_Bundle_Match3_Object,
														BundlePlayTypeID::BasedOnItemLevel, DrawnObjectPosition(),
														Definition->ItemLevel);
}

// Does nothing when the item has no clip, so callers need not check first.
void DrawnObject::TryPlayUniqueAppearSound() {
	Ref<engine::AudioClip> clip = Definition->SFX_UniqueAppearByMatchingSound();
	if (clip && AudioManager::Exists())
		AudioManager::Instance()->PlayAt(clip, DrawnObjectPosition());
}

void DrawnObject::TreatAsBonusDrop(Ref<DrawnObject> bonusDrop) {
	FloatingText::CreateInfoText(ScriptLocalization::Script::Bonus(), InfoTextColorID::Green, bonusDrop, true, false,
								 false, false, TextAppearLocationID::Above);
}

// ---- Rare ones ----

void DrawnObject::MatchCreated_HandleSpecialCelebrations() {
	if (!Game::InLevelOrHome() || !InLevel_UIEventHandler::Exists())
		return;
	const LootBundle *loot = m_customLootBundle.get();
	Def<MatchObjectDefinition> wonder = Definition;
	// An object that is no wonder may still hold one in its bundle; without a bundle the result is
	// null.
	if (!HasCategory(CategoryID::Wonders))
		wonder = loot ? loot->CheckContentsFor_Category_AndGetDef(CategoryID::Wonders) : nullptr;
	if (wonder) {
		MatchCreated_CelebrateSpecialObject(wonder, "Script/MadeWonder", WONDER_ZOOM, false);
		// A wonder outranks a nest, so one merge never starts both shows.
		return;
	}
	Def<MatchObjectDefinition> nest = Definition;
	// A nest of another level does not count by itself, but its bundle is still searched.
	if (!HasCategory(CategoryID::Nests) || Definition->ItemLevel != TIER_2_NEST_LEVEL)
		nest = loot ? loot->CheckContentsFor_Tier2Nest_AndGetDef() : nullptr;
	if (nest)
		MatchCreated_CelebrateSpecialObject(nest, "Script/MadeT2Nest", NEST_ZOOM, true);
}

void DrawnObject::MatchCreated_CelebrateSpecialObject(Def<MatchObjectDefinition> definitionToCelebrate,
													  const std::string &victoryTextTerm, float zoom,
													  bool addLabelWithItemName) {
	if (!definitionToCelebrate) {
		Globals::ReportError("Trying to celebrate a created object, but the definition passed to "
							 "MatchCreated_CelebrateSpecialObject() was null. Running in: " +
							 ToString());
		return;
	}
	// For a bundle, this is the name of the prize inside, not of the bundle.
	if (addLabelWithItemName)
		SetLabel(definitionToCelebrate->Name());
	CameraManager::Instance->SetFollowTarget(this, true);
	if (Ref<HwCinematicController> cinematics = InLevel_UIEventHandler::Instance()->HwCinematicController_) {
		Vec3 view = CameraManager::Instance->Position();
		cinematics->TryStartCinematic(view.x, view.y, view.z, nullptr, false, 1, zoom);
		cinematics->EndCinematic(1.5f);
	}

	// The handler is looked up again when the timer fires, since it may have gone in those 2.5
	// seconds. The term is captured by value because the caller's string may not live that long.
	Globals::WaitThenDo(
		2.5f,
		[victoryTextTerm] {
			if (InLevel_UIEventHandler::Exists())
				InLevel_UIEventHandler::Instance()->ShowVictoryAnimation(ScriptLocalization::Get(victoryTextTerm));
		},
		true);
	// The position is copied now, so the three texts appear there even if the object has moved or
	// gone by then.
	Vec3 place = DrawnCenter();
	for (float seconds : {5.0f, 6.5f, 8.0f})
		Globals::WaitThenDo(seconds, [place] { FloatingText::CreateCelebrationText(place); }, true);
	Globals::WaitThenDo(8,
						{Ref<DrawnObject>(this),
						 [object = Ref<DrawnObject>(this)] {
							 object->AttachParticles(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact),
													 1.5f);
						 }},
						true);
}

void DrawnObject::MatchCreated_UpdateIvroHUD(Ref<DrawnObject> createdObject) {
	using Expression = HwIvroHud::Expression;
	if (Ref<HwIvroHud> guide =
			InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->ivroHud : nullptr) {
		int level = createdObject->Definition->ItemLevel;
		// These checks are not exclusive: a level 9 monster asks for Impressed first, then for
		// Excited or Happy, and a chain deeper than 1 adds Excited.
		if (level >= 8)
			guide->SetExpression(Expression::Impressed, 1);
		else if (level >= 4)
			guide->SetExpression(Globals::CoinFlip() ? Expression::Excited : Expression::Surprised, 0.5f);
		if (createdObject->IsAMonster())
			guide->SetExpression(Globals::CoinFlip() ? Expression::Excited : Expression::Happy, 0.7f);
		if (createdObject->ChainReactionDepth > 1)
			guide->SetExpression(Expression::Excited, 0.5f);
	}
	// Independent of the guide, so a case is created even where no guide is shown.
	if ((Game::InAnEventArea() || Game::InAHomeArea()) && HwProgressionDupeController::Exists())
		HwProgressionDupeController::Instance()->CreateCase(createdObject);
}
