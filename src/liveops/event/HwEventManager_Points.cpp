// What the player does becomes points, and the points win prizes.

#include "app/Game.h"
#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/book/GameData.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/GameActionTypeID.h"
#include "liveops/SpareOrb.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "liveops/event/ui/EventScreens.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/records/SaveData_Retention.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"

#include <algorithm>
#include <climits>

using engine::Ref;
using Bar = Component_Lumo_EventBar;
using Multiplier = HweventActionRewardMultiplier;

namespace HwEventManager {

namespace {

constexpr float SIZE_OF_PRIZE_ORB = 1.5f;
constexpr float HIGHLIGHT_Z_PUSH = 1.5f;
// In this time a player can open what has fallen on the island, and collect what it holds.
constexpr double SECONDS_TO_COLLECT = 20;

// DropPrizeInCamp fills this, and HighlightReceivedRewards empties it.
std::vector<Ref<DrawnObject>> _requiresHighlight;
// Prizes that were won away from the camp. They join the bring-home rewards when the points are next saved.
std::vector<std::string> s_prizesForHome;
// Set when points reach a new tier, and cleared by StorePrizes after its write.
bool s_hasUnsavedPrizes = false;
// Set by OnGoalCompleted and taken by StorePrizes, so the mission's reward is given there and not
// in the middle of completing a goal.
bool s_isMissionDone = false;

// Callers add or multiply in 64 bits first. 2,000,000,000 + 500,000,000 then ends at INT_MAX
// (2,147,483,647) instead of overflowing.
int Saturated(int64_t points) {
	return int(std::clamp<int64_t>(points, INT_MIN, INT_MAX));
}

// Needs an event with at least one tier, as the last tier's threshold decides.
bool HasWonEveryTier(const HwEventDefinition &event, const SaveData_Event &saved) {
	return saved.m_eventProgress >= event.GetRewardTiers().back().scoreThreshold;
}

// Only the first rule for the action counts. A factor of 0 starts the product anew.
int ProductOfRule(GameActionTypeID action, const auto &applies) {
	if (!eventDefinition)
		return 0;
	const std::vector<HwEventActionReward> &rules = eventDefinition->GetActionRewards();
	auto rule = std::ranges::find(rules, action, &HwEventActionReward::Action);
	if (rule == rules.end())
		return 0;
	// 0 also stands for "nothing applied yet". Factors 3 and 2 give 3, then 6, while 5, 0 and 4
	// give 5, 0 and then 4. If no multiplier applies, the action is worth 0.
	int value = 0;
	for (const Multiplier &multiplier : rule->Multipliers)
		if (applies(multiplier))
			value = Saturated(int64_t(multiplier.CurrencyMultiplier) * (value != 0 ? value : 1));
	return value;
}

bool IsOfBreedWithRarity(const MatchObjectDefinition &kind, RarityID rarity) {
	return std::ranges::any_of(GameData::breeds, [&](const DragonBreed &breed) {
		return breed.id == kind.m_locKey_Chain && breed.rarity == rarity;
	});
}

// Points that were earned nowhere on the board drop their prize near the middle of the screen.
void DropPrizeInCamp(const std::string &kind, std::optional<engine::Vec2> place) {
	// A spare orb takes the prize in, so no further object is needed on the board. That orb is
	// then highlighted like a new one.
	if (Ref<LootOrb> spare = SpareOrbNear(place.value_or(Globals::GetScreenCenter_WorldSpace().XY()))) {
		spare->AddTreasure(kind);
		_requiresHighlight.push_back(spare->Get<DrawnObject>());
		return;
	}
	Ref<DrawnObject> orb = LootOrb::Create(kind);
	orb->ScaleRestingScale(SIZE_OF_PRIZE_ORB);
	orb->RestoreLocalScale();
	orb->SetLabel("Script/Event_OrbRewardsLabel");
	orb->CustomLootBundle()->IsLevelReward = true;
	if (place)
		orb->SetRootPosition(*place);
	else
		Level::DropLevelLootOrb(orb);
	_requiresHighlight.push_back(orb);
}

std::vector<std::string> AddPoints(const HwEventDefinition &event, int points, std::optional<engine::Vec2> place) {
	std::shared_ptr<SaveData_Event> saved = GetEventSaveData(event);
	if (!saved || HasWonEveryTier(event, *saved))
		return {};
	// The level before and after decides what is paid: a rise from 1 to 3 pays the tiers at
	// indices 1 and 2. One large gain can therefore win several prizes.
	int oldLevel = event.GetEventProgress(saved->m_eventProgress).level;
	saved->m_eventProgress = Saturated(int64_t(saved->m_eventProgress) + points);
	int newLevel = event.GetEventProgress(saved->m_eventProgress).level;
	if (newLevel <= oldLevel) {
		PlayMeterGainedProgressAudio();
		return {};
	}

	s_hasUnsavedPrizes = true;
	std::vector<std::string> prizes;
	for (int index = oldLevel; index < newLevel; index++) {
		const HwEventRewardTier *tier = event.GetRewardTierAtIndex(index);
		// A missing tier is reported and passed over, so the tiers after it still pay.
		if (!tier) {
			Globals::RecordException("NullEventRewardTier",
									 engine::Format("Event reward tier at index {0} is null!", index));
			continue;
		}
		auto *kind = MatchObjectDefinition::Definitions.TryGetValue(tier->rewardId);
		if (!kind)
			continue;
		prizes.push_back(tier->rewardId);
		HwAnalyticsHelper::SendEventRewardEvent(event.GetEventName(), tier->level + 1, *kind);
		// With the camp at hand the prize becomes an object at once. Otherwise only its name is
		// kept, until SendPrizesHome takes it.
		if (Handover::IsCampAtHand())
			DropPrizeInCamp(tier->rewardId, place);
		else
			s_prizesForHome.push_back(tier->rewardId);
	}
	// Played once for the whole rise, however many tiers it passed.
	AudioManager::Play(&AudioManager::SFX_Moon_RewardObtained);
	return prizes;
}

// A merge scores when it starts. A save would hold its points and its inputs too, so it ends here without its slide.
void FinishMerges() {
	for (Ref<DrawnObject> leader : DrawnObject::GetAllDrawnObjects()) {
		// Only the leader of a running merge is handled, and its partners are reached through it.
		// This way each merge is finished once.
		if (!leader || leader->MatchState() != MatchStateID::Matching || !leader->IsMatchLeader())
			continue;
		for (Ref<DrawnObject> partner : leader->m_matchPartners)
			if (partner)
				partner->m_readyToBeDestroyedOnMatchComplete = true;
		leader->Update_Matching_CheckForFinaleReadiness();
	}
}

// 9 points or more get the long sound and 1 to 6 the short one. The medium one is left for 7 and
// 8, and for 0 or less.
void PlayMatch5Sound(int points) {
	AudioManager::Play(points >= 9                  ? &AudioManager::SFX_PointsEarned_Long_2
					   : points >= 1 && points <= 6 ? &AudioManager::SFX_PointsEarned_Short_2
													: &AudioManager::SFX_PointsEarned_Medium);
}

bool IsMissionDone() {
	if (!eventDefinition || !Game::InAnEventArea())
		return false;
	const Level &level = *Game::Instance->CurrentLevel;
	// Being in some event area isn't enough: it has to be the current event's own level, with the
	// goals of all chains complete.
	return level.ID == eventDefinition->GetLevelId() &&
		   level.Data->GoalsCompleteInAllChains() == level.Data->GoalChainTotalCount();
}

} // namespace

// ---- Whether it counts ----

bool IsBeingPlayed() {
	Ref<Level> level = Game::Instance->CurrentLevel;
	// The null check has to stay first, because the last term reads the level's ID.
	return level && Game::GameState == GameStateID::InLevel && !Game::IsChangingScenes &&
		   IsPlayerInEventLevelAndEventIsPlayable(level->ID);
}

bool IsIslandAtHand(const HwEventDefinition &event) {
	// IsBeingPlayed has to come first, since the terms after it use eventDefinition without a
	// check. With exactly 20 seconds left the island no longer counts as at hand.
	return IsBeingPlayed() && !Game::InAHomeArea() && eventDefinition->GetID() == event.GetID() &&
		   eventDefinition->GetTimeUntilEventEnds().TotalSeconds() > SECONDS_TO_COLLECT;
}

// ---- Earning ----

void OnGameAction(GameActionTypeID action, Ref<DrawnObject> target, int count) {
	if (!target || !IsBeingPlayed() || HwServices::GetTimerService()->isDirty())
		return;
	std::shared_ptr<SaveData_Event> saved = GetEventSaveDataForCurrentEvent();
	if (!saved || HasWonEveryTier(*eventDefinition, *saved))
		return;
	// For a combo the count is the step that picks the multipliers, and it isn't multiplied in.
	// For other actions it is: 3 objects worth 4 points each earn 12.
	int points = action == GameActionTypeID::MatchCombo
					 ? GetActionRewardValue(action, count)
					 : Saturated(int64_t(count) * GetActionRewardValue(action, *target->Definition));
	if (points == 0)
		return;

	// Both totals are taken right around the payment. The bar then animates this gain alone, even
	// if more points arrive before the floating text completes.
	int before = saved->m_eventProgress;
	RecieveEventCurrency(points, target->X(), target->Y());
	int after = saved->m_eventProgress;
	// The callback holds the event of this moment, so ShowIncrease can tell whether another one
	// has become current since.
	if (Ref<FloatingText> text = FloatingText::CreateEventCurrencyAtLocation(target->DrawnObjectPosition(), points))
		text->AddCompleteCallback([event = eventDefinition, before, after] { ShowIncrease(*event, before, after); });
	FloatingText::MuteFor(1);
	if (action == GameActionTypeID::Match5Groups)
		PlayMatch5Sound(points);
	HwAnalyticsHelper::SendEventScoreEvent(eventDefinition->GetEventName(), engine::ToText(action),
										   target->Definition->PrefabName, points, after);
}

// A step of 0 in the data fits every step. With factor 2 for step 0 and factor 5 for step 3, a
// combo of 3 is worth 10 and a combo of 2 is worth 2.
int GetActionRewardValue(GameActionTypeID action, int step) {
	return ProductOfRule(action, [&](const Multiplier &m) { return m.ActionStep == 0 || m.ActionStep == step; });
}

int GetActionRewardValue(GameActionTypeID action, const MatchObjectDefinition &definition) {
	// Each filter has a value that lets everything through: no name, level 0, ANY or NONE. A
	// multiplier applies only when all four filters pass.
	return ProductOfRule(action, [&](const Multiplier &m) {
		return (!m.PrefabName || *m.PrefabName == definition.PrefabName) &&
			   (m.Level == 0 || m.Level == definition.ItemLevel) &&
			   (m.Category == CategoryID::ANY || definition.HasCategory(m.Category)) &&
			   (m.BreedRarity == RarityID::NONE || IsOfBreedWithRarity(definition, m.BreedRarity));
	});
}

// ---- Paying ----

std::vector<std::string> RecieveEventCurrency(int points, float x, float y) {
	// The prizes are not saved here. They wait for the next StorePrizes.
	return eventDefinition ? AddPoints(*eventDefinition, points, engine::Vec2(x, y)) : std::vector<std::string>();
}

void GrantEventCurrency(const HwEventDefinition &event, int points) {
	std::shared_ptr<SaveData_Event> saved = GetEventSaveData(event);
	int before = saved ? saved->m_eventProgress : 0;
	AddPoints(event, points, std::nullopt);
	// Points that are granted outright are stored at once, unlike those earned by playing.
	StorePrizes();
	Handover::Garnish([&] {
		// In the event's level the bar shows the gain. Elsewhere the orbs that were dropped get
		// their particles instead.
		if (IsBeingPlayed())
			ShowIncrease(event, before, GetCurrentEventCurrency());
		else
			HighlightReceivedRewards();
	});
}

void SendPrizesHome() {
	// The list is emptied as it is handed over, so a second call can't send the same prizes again.
	SaveLoad::AddItemsToSavedBringHomeRewards(std::exchange(s_prizesForHome, {}));
}

void StorePrizes() {
	// The flag is cleared before the reward is given, because a reward in event points comes back
	// into StorePrizes through GrantEventCurrency.
	if (std::exchange(s_isMissionDone, false))
		TryGiveEndMissionReward();
	if (!s_hasUnsavedPrizes)
		return;
	Handover::InOneWrite([] {
		// Merges are finished before the prizes are handed over, within the same write.
		if (IsBeingPlayed())
			FinishMerges();
		SendPrizesHome();
	});
	s_hasUnsavedPrizes = false;
}

void OnGoalCompleted() {
	// An earlier true is kept until StorePrizes takes it, even if the player has left the level by
	// then.
	s_isMissionDone |= IsMissionDone();
}

bool TryGiveEndMissionReward() {
	std::shared_ptr<SaveData_Event> saved = GetEventSaveDataForCurrentEvent();
	if (!saved || !eventDefinition->HasFinalMissionRewards() || saved->m_userReceivedFinalMissionReward ||
		IsIslandOutdated())
		return false;
	Handover::InOneWrite([&] {
		// Marked before anything is paid and in the same write as the rewards, so a nested call
		// finds the mark and can't pay a second time.
		saved->m_userReceivedFinalMissionReward = true;
		// Event points go through the tiers and may win prizes of their own, while coins and
		// objects join the bring-home rewards. For objects the amount must be above 0, since a
		// negative one would turn into a huge size_t.
		for (const HwEventRewardItem &item : eventDefinition->GetFinalMissionRewards()) {
			if (item.IsEventCurrency())
				GrantEventCurrency(*eventDefinition, item.Amount);
			else if (item.IsSoftCurrency())
				SaveLoad::AddItemsToSavedBringHomeRewards(HwTimedEventOfferManager::GetCoinRewards(item.Amount));
			else if (item.Amount > 0)
				SaveLoad::AddItemsToSavedBringHomeRewards(std::vector(size_t(item.Amount), item.PrefabName));
		}
	});
	// Outside the event area the reward is given all the same, just without its screen.
	if (Game::InAnEventArea() && !Game::IsChangingScenes)
		PopupManager::Show(EventScreens::k_finalMission, PopupAdditionMode::STACK);
	return true;
}

// ---- Showing ----

void RefreshEventUI() {
	if (eventDefinition)
		RefreshEventUI(eventDefinition->GetEventProgress(GetCurrentEventCurrency()));
}

void RefreshEventUI(const HwEventProgress &progress) {
	if (!Bar::Exists())
		return;
	Bar::Instance()->SetReward(progress.rewardId);
	Bar::Instance()->SetCurrentRewardProgress(progress.progressInCurrentTier, progress.pointsInCurrentTier);
	Bar::Instance()->SetOverallRewardProgress(progress.level);
}

void ShowIncrease(const HwEventDefinition &event, int pointsBefore, int pointsAfter) {
	// The bar shows the current event, so a gain for any other event isn't animated.
	if (Bar::Exists() && eventDefinition && eventDefinition->GetID() == event.GetID())
		Bar::Instance()->AnimateIncrease(event.GetEventProgress(pointsBefore), event.GetEventProgress(pointsAfter),
										 event.GetRewardTiers());
}

void HighlightReceivedRewards() {
	// The list is taken out first, so orbs that fail here are not tried again on the next call. An
	// exception ends the loop, and the remaining orbs go without particles but keep their prizes.
	std::vector<Ref<DrawnObject>> orbs = std::exchange(_requiresHighlight, {});
	try {
		for (; !orbs.empty(); orbs.pop_back())
			if (Ref<DrawnObject> orb = orbs.back())
				orb->AttachParticles(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact),
									 HIGHLIGHT_Z_PUSH);
	} catch (const std::exception &e) {
		Globals::ReportError(e, "Failed to highlight an in-camp event reward");
	}
}

// AddPoints plays this when a gain reaches no new tier. Without an event the sound is the same as
// for an event away from home.
void PlayMeterGainedProgressAudio() {
	if (!eventDefinition || !Level::IsHomeLevel(eventDefinition->GetLevelId()))
		AudioManager::Play(&AudioManager::SFX_Moon_GaugeUp);
	else
		AudioManager::Play(&AudioManager::SFX_Bundle_ModularPointsBanked);
}

} // namespace HwEventManager
