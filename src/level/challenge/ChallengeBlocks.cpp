/*
 * Fills the blocks that show a challenge's rewards and time limit from a LevelData. The holder
 * with several stages hands each one to its own reward block, which shows either a trophy or a
 * prize, while the holder with one stage draws its reward directly. Both routes meet in
 * ShowReward, and both holders take their time limit from Challenges::TimeLimitOf. Nothing is kept
 * between calls, so a change in the level shows after the next Init.
 */
#include "level/challenge/ChallengeBlocks.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "level/LevelData.h"
#include "level/challenge/Challenges.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"

namespace Script = ScriptLocalization::Script;
using engine::Def;
using engine::Ref;

namespace {

void ShowReward(Def<MatchObjectDefinition> reward, Ref<Component_Lumo_DrawnObjectIcon> icon, Ref<engine::Label> words) {
	// Both parts are switched in either case, so a block that is filled again gets them back after
	// it had no reward.
	SetShown(icon, bool(reward));
	SetShown(words, bool(reward));
	if (!reward)
		return;
	ShowHudIcon(icon, reward->PrefabName, false);
	// A dragon gets a second line in brackets with the word for its power and the number, and
	// other rewards show their name alone.
	words->SetText(reward->IsAMonsterDef()
					   ? engine::Format("{0}\n({1} {2})", reward->Name(), Script::DragonPower(), reward->DragonPower)
					   : reward->Name());
}

std::string TimeLimitText(float seconds) {
	return Script::Time_Limit() + " " + Component_Lumo_LevelTimer::FormatTimeSpan(seconds);
}

} // namespace

void Component_Lumo_ChallengeReward::Init(Def<MatchObjectDefinition> reward, bool isComplete, int timeTaken) {
	// Exactly one of the two containers is active, and further down just that one gets its
	// contents.
	TrophyContainer->SetActive(isComplete);
	PrizeContainer->SetActive(!isComplete);
	Get<engine::UISprite>()->SetSpriteName(isComplete ? "ChallengeHolder" : "ChallengeHolderActive");
	if (isComplete)
		TimeTakenLabel->SetText(Component_Lumo_LevelTimer::FormatTimeSpan(float(timeTaken)));
	else
		ShowReward(reward, RewardIcon, RewardDescription);
}

void Component_Lumo_ChallengeReward::Describe(engine::Description<Component_Lumo_ChallengeReward> &d) {
	using View = Component_Lumo_ChallengeReward;
	d.Field("PrizeContainer", &View::PrizeContainer);
	d.Field("TrophyContainer", &View::TrophyContainer);
	d.Field("RewardHeader", &View::RewardHeader);
	d.Field("RewardDescription", &View::RewardDescription);
	d.Field("RewardIcon", &View::RewardIcon);
	d.Field("TimeTakenLabel", &View::TimeTakenLabel);
}
REGISTER_COMPONENT(Component_Lumo_ChallengeReward)

void Component_Lumo_ChallengeUIHolder_v2::Init(const LevelData &levelData) {
	// Stages count from 0, so those below TimesWon are won: with TimesWon at 1, stage 0 shows its
	// trophy and the later ones show their prizes. The loop follows the list of blocks, so
	// LevelData is asked for as many stages as there are blocks.
	for (int i = 0; i < int(Rewards.size()); i++)
		Rewards[size_t(i)]->Init(levelData.GetChallengeReward(i), i < levelData.TimesWon,
								 int(levelData.GetChallengeTimeLimit(i)));
	ChallengeTimeLimit->SetText(TimeLimitText(Challenges::TimeLimitOf(levelData)));
}

void Component_Lumo_ChallengeUIHolder_v2::Describe(engine::Description<Component_Lumo_ChallengeUIHolder_v2> &d) {
	d.Field("ChallengeTimeLimit", &Component_Lumo_ChallengeUIHolder_v2::ChallengeTimeLimit);
	d.Field("Rewards", &Component_Lumo_ChallengeUIHolder_v2::Rewards);
}
REGISTER_COMPONENT(Component_Lumo_ChallengeUIHolder_v2)

void Component_Lumo_ChallengeUIHolder_v1::Init(const LevelData &levelData) {
	const ChallengeLevelData *stage = levelData.GetChallengeV2Data();
	// With no stage left, the null reward hides the icon and its words. The time limit is still
	// written, since TimeLimitOf has a value for that case too.
	ShowReward(stage ? stage->Reward : nullptr, RewardIcon, RewardDescription);
	ChallengeTimeLimit->SetText(TimeLimitText(Challenges::TimeLimitOf(levelData)));
}

void Component_Lumo_ChallengeUIHolder_v1::Describe(engine::Description<Component_Lumo_ChallengeUIHolder_v1> &d) {
	using View = Component_Lumo_ChallengeUIHolder_v1;
	d.Field("RewardHeader", &View::RewardHeader);
	d.Field("ChallengeTimeLimit", &View::ChallengeTimeLimit);
	d.Field("RewardDescription", &View::RewardDescription);
	d.Field("RewardIcon", &View::RewardIcon);
}
REGISTER_COMPONENT(Component_Lumo_ChallengeUIHolder_v1)
