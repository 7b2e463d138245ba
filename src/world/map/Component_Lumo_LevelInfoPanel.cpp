/*
 * Fills and runs the panel that shows a level or camp of the world map before the player enters
 * it. ShowForLevel stores the ID, location and data of the level, and the setters read these, so
 * they must be in place before UpdateLevelInfo runs. UpdateLevelInfo builds the standard rows, and
 * SetUpForChallengeLevel then hides them again for a challenge, so the two go in that order. A
 * change of language repeats both, while Update watches only the button for rewarded videos.
 * Pressing "Play" hands the stored level to WorldMapManager, which handles the entry and the
 * energy.
 */
#include "world/map/Component_Lumo_LevelInfoPanel.h"

#include "ads_crm/ads/HwAds.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/UITouch.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "foundation/values/Timer.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/challenge/ChallengeBlocks.h"
#include "liveops/chests/VictoryChestManager.h"
#include "save/records/SaveData_Level.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/TapDelay.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

namespace Script = ScriptLocalization::Script;
using engine::Ref;

namespace {

// One of two labels shows the text, the other is hidden.
void ShowOneOf(const Ref<engine::Label> &shown, const Ref<engine::Label> &hidden, const std::string &text) {
	hidden->Object()->SetActive(false);
	shown->Object()->SetActive(true);
	shown->SetText(text);
}

} // namespace

// The chest room and the settings can be used while the panel is open.
void Component_Lumo_LevelInfoPanel::Awake() {
	VictoryChestManager::UpdatedChests.Add({this, &Component_Lumo_LevelInfoPanel::SetVictoryChests});
	LanguageManager::LanguageChanged.Add({this, &Component_Lumo_LevelInfoPanel::FollowLanguage});
}

void Component_Lumo_LevelInfoPanel::FollowLanguage() {
	// This also keeps the code below from reading m_currentLevelData before ShowForLevel has set
	// it.
	if (!Transitioner->IsShowing())
		return;
	UpdateLevelInfo();
	// UpdateLevelInfo has just turned the standard rows on and rewritten the play button, so a
	// challenge must be set up once more.
	SetUpForChallengeLevel(m_currentLevelData->IsChallenge);
}

void Component_Lumo_LevelInfoPanel::ShowForLevel(const std::string &levelID) {
	// Who is about to press "Play" means the level that stood here before.
	if (Object()->IsActive() && !IsShowingFor(levelID)) {
		// This must happen before m_currentLevelID changes, because IsShowingFor compares the new
		// level with the one still stored. Showing the same level again skips the delay.
		engine::UITouch::CancelAll();
		Transitioner->DelayTaps();
		PlayDelay->Begin();
	}
	m_currentLevelID = levelID;
	m_currentLocation = WorldMapManager::Instance()->GetLocationForLevelID(levelID);
	m_currentLevelData = LevelDataManager::LevelData[levelID];
	UpdateLevelInfo();
	Transitioner->Show(false);
	// Comes before the check on the next line, which reads the count of watched videos.
	Game::Instance->player.ResetRvChaliceCount();
	rewardedVideoButton->SetActive(WouldVideosPayForEntry());
	SetUpForChallengeLevel(m_currentLevelData->IsChallenge);
}

void Component_Lumo_LevelInfoPanel::LetPlayAtOnce() {
	PlayDelay->End();
}

// With a cost of 7 and 4 energy, 3 are missing. Two videos left at 2 energy each bring 4, so the
// button is offered; at 1 each they bring 2, and it isn't. A player who has enough energy already
// gets false, as nothing is missing.
bool Component_Lumo_LevelInfoPanel::WouldVideosPayForEntry() const {
	if (!BrightmarrowAppConfig::REWARDED_VIDEO_ENABLED() || !HwAds::CanShowRewardedVideo())
		return false;
	int missing = GetCost() - Currencies::Energy();
	int videosLeft = BrightmarrowAppConfig::RV_CHALICE_DAILY_THRESHOLD() - Game::Instance->player.rvChaliceWatchCount;
	return missing > 0 && videosLeft * BrightmarrowAppConfig::RV_CHALICE_REWARD() >= missing;
}

// Only takes the button away, once no video can be shown or the energy suffices. It doesn't bring
// it back if the energy falls again; ShowForLevel decides that anew.
void Component_Lumo_LevelInfoPanel::Update() {
	if (rewardedVideoButton->IsActiveSelf() && (!HwAds::CanShowRewardedVideo() || Currencies::Energy() >= GetCost()))
		rewardedVideoButton->SetActive(false);
}

bool Component_Lumo_LevelInfoPanel::IsShowingFor(const std::string &levelID) const {
	return levelID == m_currentLevelID && Transitioner->IsShowing();
}

std::string Component_Lumo_LevelInfoPanel::GetCurrentLevelID() const {
	return Object()->IsActive() ? m_currentLevelID : "";
}

int Component_Lumo_LevelInfoPanel::GetCost() const {
	return WorldMapManager::GetEnergyCost(m_currentLevelID);
}

void Component_Lumo_LevelInfoPanel::PlayLevelButtonClicked() {
	// The ID is empty until ShowForLevel has run for the first time.
	if (m_currentLevelID.empty()) {
		Globals::ReportError("Trying to enter level when LevelInfoPanel's current level ID is set to an empty string.");
		return;
	}
	WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(m_currentLevelID, true, Transitioner, m_currentLocation);
}

// ---- What it shows ----

void Component_Lumo_LevelInfoPanel::UpdateLevelInfo() {
	// A challenge shown earlier may have left these rows off. A caller that shows a challenge has
	// to call SetUpForChallengeLevel afterwards.
	for (const Ref<engine::SceneObject> &row : StandardUI)
		row->SetActive(true);
	SetLevelName();
	SetEggIconsOrBestDragons();
	SetTimeOrDragonPower();
	SetLandHealedOrWinProgressToReward();
	SetHighScore();
	SetVictoryChests();
	SetPlayButtonText();
	SetCost(GetCost());
}

void Component_Lumo_LevelInfoPanel::SetLevelName() {
	// Both the location and its toggler may be null; the name is then shown as empty text.
	Ref<Localization_TextObjectToggler> name = m_currentLocation ? m_currentLocation->TextToggler_LevelName : nullptr;
	if (name)
		name->CheckForLanguageChange();
	bool isCamp = m_currentLevelData->IsAHomeArea;
	ShowOneOf(isCamp ? Label_CampName : Label_LevelName, isCamp ? Label_LevelName : Label_CampName,
			  name ? name->GetText() : "");
}

// The panel is used again for level after level, so all icons, rarity labels and notes are cleared
// first. SetEggIcons and SetBestDragons then turn on only what they need.
void Component_Lumo_LevelInfoPanel::SetEggIconsOrBestDragons() {
	for (const Ref<Component_Lumo_DrawnObjectIcon> &icon : EggDrawnObjectIcons)
		icon->AttachDrawnObject(nullptr, false);
	for (const Ref<engine::SceneObject> &icon : EggIconObjects)
		icon->SetActive(false);
	for (const Ref<engine::Label> &label : EggRarityLabels)
		label->Object()->SetActive(false);
	RewardsLockIconObj->SetActive(false);
	Label_NoIndigenousEggs->Object()->SetActive(false);
	Obj_LabelRewards->SetActive(m_currentLevelData->IsALevel());
	Obj_LabelBestDragons->SetActive(m_currentLevelData->IsAHomeArea);
	if (m_currentLevelData->IsAHomeArea)
		SetBestDragons();
	else
		SetEggIcons();
}

void Component_Lumo_LevelInfoPanel::SetEggIcons() {
	// While rewards are locked, the lock stands in place of both the heading and the eggs.
	if (!LevelDataManager::UnlockedRewardsYet()) {
		RewardsLockIconObj->SetActive(true);
		Obj_LabelRewards->SetActive(false);
		return;
	}
	const LevelData &level = *m_currentLevelData;
	// The free egg takes the slot at index 1, the two chances those at 0 and 2. The label depends
	// on the free egg alone, so it shows even if a chance is filled.
	Label_NoIndigenousEggs->Object()->SetActive(!level.FreeRewardEgg);
	if (level.FreeRewardEgg)
		SetEggIcon(1, level.FreeRewardEgg->PrefabName);
	if (level.FreeReward_Chance1)
		SetEggIcon(0, level.FreeReward_Chance1->PrefabName);
	if (level.FreeReward_Chance2)
		SetEggIcon(2, level.FreeReward_Chance2->PrefabName);
}

void Component_Lumo_LevelInfoPanel::SetBestDragons() {
	const auto &stats = m_currentLevelData->HomeStats;
	// A camp without stats, or without a first dragon, gets the same label as a level without a
	// free egg.
	if (!stats || stats->m_bestDragon1.empty()) {
		Label_NoIndigenousEggs->Object()->SetActive(true);
		return;
	}
	SetEggIcon(1, stats->m_bestDragon1);
	// The dragons are taken in order: without a second one, the third isn't looked at. They fill
	// the slots 1, 0 and 2.
	if (stats->m_bestDragon2.empty())
		return;
	SetEggIcon(0, stats->m_bestDragon2);
	if (!stats->m_bestDragon3.empty())
		SetEggIcon(2, stats->m_bestDragon3);
}

void Component_Lumo_LevelInfoPanel::SetEggIcon(size_t slot, const std::string &kind) {
	// Valid slots are those within the lists, as at() throws beyond their end. The rarity label
	// stays hidden if the kind has no definition or no rarity.
	EggIconObjects.at(slot)->SetActive(true);
	engine::Def<MatchObjectDefinition> definition = MatchObjectDefinition::Definitions[kind];
	if (definition && definition->Rarity_) {
		EggRarityLabels.at(slot)->Object()->SetActive(true);
		definition->Rarity_->FormatRarityLabel(EggRarityLabels[slot], definition->Rarity_->Name());
	}
	// The template may arrive after the panel has moved on to another level. The callback
	// therefore carries the ID of the level that asked, and drops the answer if it no longer
	// matches, or else an old egg would appear in the new level's slot.
	PrefabDB::GetPrefabAsync<engine::Template>(
		kind, {Ref(this), [this, slot, kind, levelID = m_currentLevelID](const Ref<engine::Template> &found) {
				   if (found && levelID == m_currentLevelID)
					   DrawnObject::CreateIcon_ForLumo(kind, EggDrawnObjectIcons.at(slot), false);
			   }});
}

// A camp shows its dragon power here, or 0 without stats. A level shows its best time, or a dash
// until it has been completed.
void Component_Lumo_LevelInfoPanel::SetTimeOrDragonPower() {
	const LevelData &level = *m_currentLevelData;
	ClockIconObj->SetActive(level.IsALevel());
	DragonPowerIconObj->SetActive(level.IsAHomeArea);
	if (level.IsAHomeArea)
		Label_BestTime->SetText(engine::ToText(level.HomeStats ? level.HomeStats->m_dragonPower : 0));
	else
		Label_BestTime->SetText(level.EverCompleted() ? Timer::GetDisplayString(level.BestTime, false) : " - ");
}

void Component_Lumo_LevelInfoPanel::SetLandHealedOrWinProgressToReward() {
	const LevelData &level = *m_currentLevelData;
	// Camps need stats for this row and levels need progress rewards. The early return below
	// matters for camps, since the code after it reads HomeStats without another test.
	bool hasProgress = level.IsAHomeArea ? level.HomeStats != nullptr : level.HasProgressRewards();
	Slot3Container->SetActive(hasProgress);
	if (!hasProgress)
		return;
	std::string icon, text;
	float progress = 0;
	if (level.IsAHomeArea) {
		// With 30 healed and 70 unhealed the text reads "30 / 100" and the bar stands at 0.3. A
		// camp with no land at all gets 0 instead of a division by zero.
		int healed = level.HomeStats->m_healedLand;
		int all = healed + level.HomeStats->m_unhealedLand;
		icon = "HomeInfo_HealLand";
		text = engine::Format("{0} / {1}", healed, all);
		progress = all > 0 ? float(healed) / float(all) : 0;
	} else {
		icon = level.GetProgressRewardPrefabName();
		text = engine::Format("{0} / {1} {2}", level.GetProgressToProgressReward(),
							  level.GetTotalWinsNeededForThisProgressReward(), Script::Level_Wins());
		progress = level.GetProgressPercentToProgressReward();
	}
	DrawnObject::CreateIcon_ForLumo(icon, DrawnIcon3, false);
	Label_ItemsCollected->SetText(text);
	Slot3ProgressSlider->FillSprite()->SetColor(level.IsAHomeArea ? Color_ProgressBarDuskBlue
																  : Color_ProgressBarLightBlue);
	Slot3ProgressSlider->SetValue(progress);
}

void Component_Lumo_LevelInfoPanel::SetHighScore() {
	const LevelData &level = *m_currentLevelData;
	if (level.IsAHomeArea)
		Label_HighScore->SetText(Globals::FormatWithCommas(level.HomeStats ? level.HomeStats->m_runningScore : 0));
	else
		Label_HighScore->SetText(level.EverCompleted() ? Globals::FormatWithCommas(level.HighScore) : " - ");
}

void Component_Lumo_LevelInfoPanel::SetPlayButtonText() {
	const LevelData &level = *m_currentLevelData;
	std::string text;
	// A save file decides first, so a completed level that has one offers to continue and not to
	// play again.
	if (Level::LevelSaveFileExists(m_currentLevelID))
		text = level.IsAHomeArea ? ScriptLocalization::Get("Script/Camp_Enter") : Script::Level_Continue();
	else if (level.EverCompleted())
		text = Script::Level_PlayAgain();
	else
		text = level.IsAHomeArea ? ScriptLocalization::Get("Script/Camp_Build") : Script::Level_Play();
	bool isFree = level.EnergyCost < 1;
	ShowOneOf(isFree ? Label_PlayButtonText_NoEnergyRing : Label_PlayButtonText,
			  isFree ? Label_PlayButtonText : Label_PlayButtonText_NoEnergyRing, text);
}

// At a cost below 1 the energy sprite is hidden and the label keeps its former text.
void Component_Lumo_LevelInfoPanel::SetCost(int cost) {
	EnergySpriteObj->SetActive(cost >= 1);
	if (cost >= 1)
		Label_EnergyCost->SetText(engine::ToText(cost));
}

void Component_Lumo_LevelInfoPanel::SetUpForChallengeLevel(bool isChallengeLevel) {
	bool hasStages = BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE();
	// Both blocks are set each time, so the one left from an earlier challenge disappears when an
	// ordinary level follows.
	ChallengeLevelUI_v1->Object()->SetActive(isChallengeLevel && !hasStages);
	ChallengeLevelUI_v2->Object()->SetActive(isChallengeLevel && hasStages);
	if (!isChallengeLevel)
		return;
	for (const Ref<engine::SceneObject> &row : StandardUI)
		row->SetActive(false);
	// Replaces the text from SetPlayButtonText, which has already run by now.
	Label_PlayButtonText->SetText(Script::Challenge_PlayChallenge());
	if (hasStages)
		ChallengeLevelUI_v2->Init(*m_currentLevelData);
	else
		ChallengeLevelUI_v1->Init(*m_currentLevelData);
}

// Ties the names used in the description to the members. The level's ID, location and data aren't
// among them, as ShowForLevel fills those in.
void Component_Lumo_LevelInfoPanel::Describe(engine::Description<Component_Lumo_LevelInfoPanel> &d) {
	using P = Component_Lumo_LevelInfoPanel;
	d.Field("Label_LevelName", &P::Label_LevelName);
	d.Field("Label_CampName", &P::Label_CampName);
	d.Field("EggIconObjects", &P::EggIconObjects);
	d.Field("EggDrawnObjectIcons", &P::EggDrawnObjectIcons);
	d.Field("EggRarityLabels", &P::EggRarityLabels);
	d.Field("Label_NoIndigenousEggs", &P::Label_NoIndigenousEggs);
	d.Field("Label_BestTime", &P::Label_BestTime);
	d.Field("Label_HighScore", &P::Label_HighScore);
	d.Field("Label_ItemsCollected", &P::Label_ItemsCollected);
	d.Field("Label_PlayButtonText", &P::Label_PlayButtonText);
	d.Field("Label_PlayButtonText_NoEnergyRing", &P::Label_PlayButtonText_NoEnergyRing);
	d.Field("Obj_LabelRewards", &P::Obj_LabelRewards);
	d.Field("Obj_LabelBestDragons", &P::Obj_LabelBestDragons);
	d.Field("DragonPowerIconObj", &P::DragonPowerIconObj);
	d.Field("ClockIconObj", &P::ClockIconObj);
	d.Field("Slot3Container", &P::Slot3Container);
	d.Field("DrawnIcon3", &P::DrawnIcon3);
	d.Field("Slot3ProgressSlider", &P::Slot3ProgressSlider);
	d.Field("EnergySpriteObj", &P::EnergySpriteObj);
	d.Field("Label_EnergyCost", &P::Label_EnergyCost);
	d.Field("Transitioner", &P::Transitioner);
	d.Field("PlayDelay", &P::PlayDelay);
	d.Field("CameraScreenOffsetWidthMarker", &P::CameraScreenOffsetWidthMarker);
	d.Field("RewardsLockIconObj", &P::RewardsLockIconObj);
	d.Field("VictoryChestIcon", &P::VictoryChestIcon);
	d.Field("VictoryChestDescription", &P::VictoryChestDescription);
	d.Field("Label_Guaranteed", &P::Label_Guaranteed);
	d.Field("StandardUI", &P::StandardUI);
	d.Field("ChallengeLevelUI_v1", &P::ChallengeLevelUI_v1);
	d.Field("ChallengeLevelUI_v2", &P::ChallengeLevelUI_v2);
	d.Field("rewardedVideoButton", &P::rewardedVideoButton);
	d.Operation("PlayLevelButtonClicked", &P::PlayLevelButtonClicked);
	d.Operation("TimeDragonPowerClicked", &P::TimeDragonPowerClicked);
	d.Operation("PointsClicked", &P::PointsClicked);
	d.Operation("RewardHealProgressClicked", &P::RewardHealProgressClicked);
	// The names count from 1, while the slots behind them count from 0: Reward1Clicked asks for
	// slot 0.
	d.Operation("Reward1Clicked", &P::Reward1Clicked);
	d.Operation("Reward2Clicked", &P::Reward2Clicked);
	d.Operation("Reward3Clicked", &P::Reward3Clicked);
}
REGISTER_COMPONENT(Component_Lumo_LevelInfoPanel)
