// How things go to the ship, and how the merchant pays for them.

#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/LootBundle.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Easing.h"
#include "engine/random/RandomStream.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "liveops/SpareOrb.h"
#include "liveops/egg_bank/EggDrops.h"
#include "liveops/quest/DailyQuestManager.h"
#include "liveops/quest/Modal_DailyQuest.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Ref;
using engine::Vec2;

namespace {

constexpr float WAIT_FOR_DIALOG = 0.5f;
constexpr float FLIGHT_SECONDS = 1;

Ref<Modal_DailyQuest> Dialog() {
	return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->DailyQuestModal : nullptr;
}

// False when the dialog wasn't on the screen.
bool HideDialog() {
	if (!Dialog() || !Dialog()->IsShowing())
		return false;
	Dialog()->Hide();
	return true;
}

// On a full board an orb comes in the rucksack's place, and holds the same.
Ref<DrawnObject> DropRucksack(const char *rucksack, Vec2 place, DailyQuestManager::Kind content, int count) {
	if (!content || count < 1)
		return nullptr;
	std::vector<LootBundle::SavedObject> records;
	for (int i = 0; i < count; i++)
		records.push_back(DrawnObject::Create_SaveData(content));
	if (Ref<LootOrb> orb = SpareOrbNear(place)) {
		orb->AddTreasures(records);
		return orb->m_drawnObject;
	}
	Ref<DrawnObject> dropped = DrawnObject::CreateAtPointAndSwoopToFreeCell(rucksack, place);
	dropped->CustomLootBundle()->Clear();
	dropped->CustomLootBundle()->AddLoot(records);
	return dropped;
}

} // namespace

void DailyQuestManager::OnTap() {
	if (!Dialog() || !HasQuest())
		return;
	// The next tap on a ship that stayed selected would only let go of it.
	if (Ref<DrawnObject> ship = GetShip(); ship && ship->Selected())
		ship->Deselect();
	Dialog()->Show();
}

// ---- Giving ----

void DailyQuestManager::CollectAvailableItemsFromCamp() {
	float delay = HideDialog() ? WAIT_FOR_DIALOG : 0;
	Ref<DrawnObject> ship = GetShip();
	int count = HasQuest() && ship ? GetCountOfRequestedItemAvailableInCamp() : 0;
	if (count > 0)
		CollectItems(count, ship, DrawnObject::DrawnObjectLists[GetRequestedItemDefinition()], delay);
}

// A thing is reserved at once, as an enemy would reserve it: that keeps fingers, merges and dragons off. It holds on to
// its square until it arrives, and so a save on the way has it where it stood.
void DailyQuestManager::CollectItems(int count, Ref<DrawnObject> ship, const std::vector<Ref<DrawnObject>> &objs,
									 float delay) {
	for (Ref<DrawnObject> thing : std::vector(objs)) {
		if (count < 1)
			break;
		if (thing && thing->Selected()) {
			thing->ClearMatchPartners();
			thing->Deselect();
		}
		if (!thing || !CanBeGiven(*thing))
			continue;
		thing->SetMatchState(MatchStateID::ReservedByEnemy);
		m_underWay.push_back(thing);
		thing->Root()->StartRoutine(FlyToShip(thing, ship, delay));
		count--;
	}
}

engine::Routine DailyQuestManager::FlyToShip(Ref<DrawnObject> thing, Ref<DrawnObject> ship, float delay) {
	if (delay > 0)
		co_await engine::Seconds{delay};
	Vec2 start = thing->Position2D();
	Ref<engine::SceneObject> trail = Globals::CreateFromPrefab(PrefabDB::kPrefabName_DailyQuest_ItemTrail_FX);
	trail->SetParent(thing->Root());
	trail->SetLocalPosition({});
	for (float share = 0; ship && share < 1;) {
		co_await engine::NextFrame{};
		share = std::min(share + engine::Clock::Delta() / FLIGHT_SECONDS, 1.0f);
		if (ship)
			thing->SetRootPosition(start + (ship->DrawnCenter().XY() - start) *
											   engine::Eased(engine::EaseType::InOutCubic, share));
	}

	// A camp that is being left is already saved, with the thing in it.
	std::shared_ptr<DailyQuestManager> quests = Game::Instance->DailyQuestManager_;
	if (std::erase(quests->m_underWay, thing) > 0 && ship && quests->HasQuest() && Handover::IsCampAtHand()) {
		quests->OnItemArrived(thing, ship->DrawnCenter());
		co_return;
	}
	engine::Destroy(trail);
	thing->SetRootPosition(thing->m_metaCell ? thing->m_metaCell.Center : start);
	thing->UpdateZ(true);
	thing->SetMatchState(MatchStateID::Idle);
}

void DailyQuestManager::OnItemArrived(Ref<DrawnObject> thing, engine::Vec3 place) {
	quest.activeQuestInfo->collectedItemCount++;
	thing->DestroyDrawnObject(DeathReasonID::ReachedTarget);
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_DailyQuest_ItemHit_FX, place);
	AudioManager::Play(&AudioManager::SFX_Mirt_ItemHitsShip);
	if (IsCompleted())
		AudioManager::Play(&AudioManager::SFX_Mirt_QuestConditionComplete);
}

// ---- Paying ----

bool DailyQuestManager::ThrowDiceForBonus() const {
	return Active().bonusChance > float(engine::SecondRandom().Range(0, 100));
}

void DailyQuestManager::CompleteQuest() {
	HideDialog();
	Ref<DrawnObject> ship = GetShip();
	if (!ShouldShowCompleteQuestButton() || !ship || !Handover::IsCampAtHand())
		return;
	Handover::InOneWrite([&] {
		Vec2 place = ship->DrawnCenter().XY();
		DailyQuestActiveInfo done = Active();
		Ref<DrawnObject> reward = DropRucksack(PrefabDB::kPrefabName_DailyQuest_Rucksack, place,
											   GetRewardItemDefinition(), done.rewardItemCount);
		bool isLucky = ThrowDiceForBonus();
		quest.numOfQuestsCompleted++;
		quest.previousQuestId = done.questId;
		quest.activeQuestInfo.reset();

		if (isLucky)
			reward = DropRucksack(PrefabDB::kPrefabName_DailyQuest_Rucksack_Bonus, place,
								  GetItemDefinition(done.bonusItemId), done.bonusItemCount);
		DropJeweledEggs(HwEggBankItemDropEvent::Mirt, place, reward);
		Handover::Garnish([&] {
			HwAnalyticsHelper::SendDailyQuestEvent(done.questId, "collect");
			AudioManager::Play(&AudioManager::SFX_Mirt_TapCollectReward);
		});
	});
}
