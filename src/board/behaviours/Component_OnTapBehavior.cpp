#include "board/behaviours/Component_OnTapBehavior.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/TapsLeft_Visualizer.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "level/goals/GameActionHandler.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/motion/Flasher.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

void Component_OnTapBehavior::Awake() {
	m_owner = Get<DrawnObject>();
	m_behavior = m_owner->Definition->TapBehavior;
	m_tapBehaviorSuccess = m_owner->m_lootLeftToDrop == 0;
}

void Component_OnTapBehavior::Tap() {
	if (Game::InAnEventArea_Type2_ScorePuzzle() && m_owner->Definition->PrefabName != "ScorePuzzle_Generator")
		return;
	// After a tap that found no room, the next one goes on with what is still owed.
	if (m_behavior->CreateOnTap() && m_tapBehaviorSuccess)
		m_owner->m_lootLeftToDrop = m_behavior->CreationCount_Range.Random();
	m_tapBehaviorSuccess = true;
	if (m_behavior->CreateOnTap() && m_behavior->UseLootOrb)
		DropIntoLootOrbs();
	else if (m_behavior->CreateOnTap())
		DropIntoFreeCells();

	Ref<engine::AudioClip> sound = m_owner->OnTapAudioOverride ? m_owner->OnTapAudioOverride : m_behavior->AudioClip();
	if (sound)
		AudioManager::Instance()->PlayAt(sound, m_owner->DrawnObjectPosition());
	if (!m_behavior->_onTapParticlesRef.Name().empty())
		engine::InstantiateAt(m_behavior->OnTapParticles(), m_owner->DrawnObjectPosition());
	// The hook may destroy the object, which can still be read until the frame ends.
	if (m_behavior->Event_CustomTapFunction)
		(this->*m_behavior->Event_CustomTapFunction)();

	if (m_tapBehaviorSuccess)
		ReportTap();
	if (!m_owner->HasTapsAvailable()) {
		if (m_behavior->DieOnTap)
			m_owner->TrySetToSetToDying(DeathReasonID::Tapped);
		engine::Destroy(Ref<engine::Component>(this));
	}
}

void Component_OnTapBehavior::ReportTap() {
	GameActionHandler::RegisterAction(GameActionTypeID::Activate, m_owner, 1);
	if (!m_owner->IsDying()) {
		if (m_owner->m_tapsLeft > 0)
			ObjectAnim::PlayTapBehaviorJitter(m_owner);
		if (m_owner->m_tapVisualizer)
			m_owner->m_tapVisualizer->TapAmountChanged();
	}
	if (Rarity::IsRare(m_owner->Definition->Rarity_) && DrawnObject::CurrentLevel())
		HwAnalyticsHelper::SendUseEvent(DrawnObject::CurrentLevel()->ID, m_owner->Definition, int64_t(m_owner->GUID()),
										Game::InAHomeArea());
}

// The flight begins before the object is let go, or it could settle into a merge with what it was just paid for.
bool Component_OnTapBehavior::TryFlyTo(Ref<engine::SceneObject> target, engine::Callback<> arrived) {
	if (m_owner->IsFlyingToUI() || !m_owner->TryFlyToUIAtScreenLocation(target, std::move(arrived))) {
		RefundTap();
		return false;
	}
	m_owner->ClearMatchPartners();
	m_owner->Deselect();
	Flasher::FlashWhite(m_owner);
	return true;
}

// A template has nothing to set in it.
void Component_OnTapBehavior::Describe(engine::Description<Component_OnTapBehavior> &d) {}
