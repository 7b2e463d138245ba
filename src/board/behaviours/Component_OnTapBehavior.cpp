#include "board/behaviours/Component_OnTapBehavior.h"

#include "analytics/HwAnalyticsHelper.h"
#include "app/Game.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/Placement.h"
#include "board/object/TapsLeft_Visualizer.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "foundation/NotBuilt.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "level/goals/GameActionHandler.h"
#include "ui/motion/Flasher.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;

void Component_OnTapBehavior::Awake() {
	m_owner = Get<DrawnObject>();
	m_behavior = m_owner->Definition->TapBehavior;
}

void Component_OnTapBehavior::Tap() {
	if (Game::InAnEventArea_Type2_ScorePuzzle() && m_owner->Definition->PrefabName != "ScorePuzzle_Generator")
		return;
	if (m_behavior->CreateOnTap()) {
		// After a tap that found no room, the next one goes on with what is still owed.
		if (m_tapBehaviorSuccess)
			m_lootLeftToDrop = m_behavior->CreationCount_Range.Random();
		m_tapBehaviorSuccess = true;
		NotBuilt("board life"); // Drops into orbs, the three bonuses and "claim_rewards".
		DropIntoFreeCells();
	}

	Ref<engine::AudioClip> sound = m_owner->OnTapAudioOverride ? m_owner->OnTapAudioOverride : m_behavior->AudioClip();
	if (sound)
		AudioManager::Instance()->PlayAt(sound, m_owner->DrawnObjectPosition());
	if (!m_behavior->_onTapParticlesRef.Name().empty())
		engine::InstantiateAt(m_behavior->OnTapParticles(), m_owner->DrawnObjectPosition());
	if (m_behavior->Event_CustomTapFunction)
		(this->*m_behavior->Event_CustomTapFunction)();

	if (m_tapBehaviorSuccess) {
		GameActionHandler::RegisterAction(GameActionTypeID::Activate, m_owner, 1);
		if (m_owner->m_tapsLeft > 0)
			ObjectAnim::PlayTapBehaviorJitter(m_owner);
		if (m_owner->m_tapVisualizer)
			m_owner->m_tapVisualizer->TapAmountChanged();
		if (Rarity::IsRare(m_owner->Definition->Rarity_) && DrawnObject::CurrentLevel())
			HwAnalyticsHelper::SendUseEvent(DrawnObject::CurrentLevel()->ID, m_owner->Definition,
											int64_t(m_owner->GUID()), Game::InAHomeArea());
	}
	if (m_owner->m_tapsLeft < 1 && !m_owner->Definition->InfiniteTaps) {
		if (m_behavior->DieOnTap)
			m_owner->TrySetToSetToDying(DeathReasonID::Tapped);
		engine::Destroy(Ref<engine::Component>(this));
	}
}

void Component_OnTapBehavior::DropIntoFreeCells() {
	if (m_owner->HasCustomLoot())
		m_lootLeftToDrop = m_owner->CustomLootBundle()->Count();
	for (; m_lootLeftToDrop > 0; m_lootLeftToDrop--) {
		Ref<DrawnObject> item = m_owner->HasCustomLoot() ? m_owner->CustomLootBundle()->TryDrop_CheckFreeCells()
														 : m_behavior->CreateOnTap()->TryDrop_CheckFreeCells(m_owner);
		if (!item) {
			m_tapBehaviorSuccess = false;
			m_owner->Deselect();
			RefundTap();
			return;
		}
		AddDropParticles(item);
		Flasher::FlashWhite(m_owner);
		SwoopOut(item);
	}
}

void Component_OnTapBehavior::AddDropParticles(Ref<DrawnObject> item) {
	bool isTreasure = m_owner->HasCategory(CategoryID::TreasureChests) || m_owner->HasCategory(CategoryID::LootOrbs);
	bool isPrecious = item->HasCategory(CategoryID::Eggs) || item->HasCategory(CategoryID::Nests) ||
					  item->HasCategory(CategoryID::Dragons);
	if (isTreasure && isPrecious)
		item->AttachParticles(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact), 1.5f);
}

void Component_OnTapBehavior::SwoopOut(Ref<DrawnObject> item) {
	engine::Vec2 start =
		item->Definition->SpawnAtSpawnersRoot ? m_owner->Position2D() : m_owner->DrawnObjectPosition2D();
	item->SetRootPosition(start.x, start.y, m_owner->Z());
	Globals::SwoopDropToFreeMetaCell(item);
}

void Component_OnTapBehavior::RefundTap() {
	if (m_owner->Definition->InfiniteTaps)
		return;
	FloatingText::CreateInfoText(ScriptLocalization::Script::Info_NotEnoughSpace(), InfoTextColorID::Red, m_owner);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_LandFull);
	m_owner->m_tapsLeft++;
	if (m_owner->m_tapVisualizer)
		m_owner->m_tapVisualizer->TapAmountChanged();
	m_owner->RefreshShrinkScaleFromTapOrHarvest();
}

void Component_OnTapBehavior::Describe(engine::Description<Component_OnTapBehavior> &d) {}
