// The hooks of what comes by the clock: the merchant's ship, the daily chest, alarm clocks and jeweled eggs.
#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "liveops/SpareOrb.h"
#include "liveops/alarms/Component_AlarmBonus.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/egg_bank/Component_Lumo_EggBankButton.h"
#include "liveops/egg_bank/EggDrops.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

using engine::Ref;

namespace {

Ref<DrawnObject> DropWithImpact(const std::string &kind, Ref<DrawnObject> from, bool shakeCamera) {
	engine::Vec2 place = from->DrawnCenter().XY();
	return DrawnObject::CreateAtPointAndSwoopToFreeCell(
		kind, place, SpareOrbNear(place), PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact),
		shakeCamera);
}

void GiveDailyChest(Ref<DrawnObject> plinth) {
	// The player's eye goes to the chest, and a plinth that stayed selected would swallow the next tap.
	if (plinth->Selected())
		plinth->Deselect();
	std::string kind = HwDailyChestsManager::TryClaimChest();
	Ref<DrawnObject> chest = DropWithImpact(kind, plinth, true);
	if (chest)
		Handover::Garnish([&] {
			// On a full board it lies in an orb, which goes by the chest's name here.
			FloatingText::CreateInfoText("+" + MatchObjectDefinition::TryGetDef(kind)->Name() + "!",
										 InfoTextColorID::Green, chest, true, true, true, true,
										 TextAppearLocationID::Above);
			AudioManager::Play(&AudioManager::SFX_Moon_GachaHit);
			CameraManager::Instance->SetFollowTarget(chest, true);
		});
	for (int eggs = DropJeweledEggs(HwEggBankItemDropEvent::DailyChest, plinth->DrawnCenter().XY(), chest); eggs > 0;
		 eggs--) {
		Handover::Garnish([] {
			AudioManager::Play(&AudioManager::JeweledEggAppears);
			TomeTip::ShowGameTip(GameTipTypeID::Tip_EggBank);
		});
	}
}

Ref<engine::SceneObject> EggBankButton() {
	return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->Egg_Bank : nullptr;
}

void PlayOverButton(const char *particles) {
	if (Ref<engine::SceneObject> button = EggBankButton())
		Globals::CreateUIParticles(particles, button);
}

// Several eggs may be in the air, and only the one that took the last place opens the dialog.
void EggEntersBank(Ref<DrawnObject> egg, bool tookLastPlace) {
	egg->TrySetToSetToDying(DeathReasonID::ReachedTarget, true);
	bool isFull = tookLastPlace && HwEggBankManager::IsFull();
	if (isFull && InLevel_UIEventHandler::Exists()) {
		// The board rests under the dialog, and the egg would hang in the air until that is closed.
		Globals::SetVisibility(egg->m_root, VisibilityID::Invisible);
		InLevel_UIEventHandler::Instance()->ShowEggBank();
	}
	AudioManager::Play(isFull ? &AudioManager::JeweledEggCollectedFinal : &AudioManager::JeweledEggCollected);
	PlayOverButton(PrefabDB::kPrefabName_JeweledEggHudHitFX);
	Tween::ShakeCamera_VerticalImpact();
}

void EggBouncesOff(Ref<DrawnObject> egg) {
	Ref<Component_Lumo_EggBankButton> button =
		EggBankButton() ? EggBankButton()->Get<Component_Lumo_EggBankButton>() : nullptr;
	if (button)
		button->ShowFullStatus();
	egg->TryFlyToUIAtScreenLocation(button ? button->BounceOffMarker : nullptr, nullptr);
	AudioManager::Play(&AudioManager::JeweledEggBounce);
	PlayOverButton(PrefabDB::kPrefabName_EggBankHudBounceFX);
}

} // namespace

void Component_OnTapBehavior::CustomCall_OnTapMirtShip() {
	if (InLevel_UIEventHandler::Exists() && Game::Instance->DailyQuestManager_)
		Game::Instance->DailyQuestManager_->OnTap();
}

void Component_OnTapBehavior::CustomCall_OnTapAlarmBonus() {
	Ref<Component_AlarmBonus> alarm = Get<Component_AlarmBonus>();
	if (alarm && InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->ShowTimedBonusObjectOffer(alarm->alarmClock, alarm->GetTimeRemaining());
}

void Component_OnTapBehavior::CustomCall_OnDailyChestPlinthTapped() {
	if (HwDailyChestsManager::CanClaimChest() && Handover::IsCampAtHand())
		Handover::InOneWrite([&] { GiveDailyChest(m_owner); });
}

void Component_OnTapBehavior::CustomCall_JeweledEggTapped() {
	if (!TryFlyTo(EggBankButton()))
		return;
	_actionSuccess = HwEggBankManager::AddEgg(false);
	// The callback is the egg's own, for this component goes with the last tap.
	m_owner->m_hitUICallback = {m_owner,
								[egg = m_owner, isBanked = _actionSuccess, isLast = HwEggBankManager::IsFull()] {
									HwEggBankManager::ConfirmUpdate();
									isBanked ? EggEntersBank(egg, isLast) : EggBouncesOff(egg);
								}};
	HwAnalyticsHelper::SendEggBankEvent("collect", DrawnObject::CurrentLevel()->ID, m_owner->Definition,
										int64_t(m_owner->GUID()));
	if (_actionSuccess)
		DropWithImpact(Globals::CoinFlip() ? "Magic_Coin_5_Root" : "Magic_Coin_4_Root", m_owner, false);
	else
		Currencies::Credit(CurrencyID::Emblems, m_owner->Definition->GetSellValue(Game::InAnEventArea()));
}
