// Each row of the panel tells more about itself when it is tapped.

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "foundation/values/Timer.h"
#include "level/LevelData.h"
#include "save/records/SaveData_Level.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"

namespace Script = ScriptLocalization::Script;
using engine::Replace;

namespace {

// The tap handlers below choose the texts, the picture and the rays, and leave the making and
// showing of the dialog to this.
void Tell(const std::string &title, const std::string &body, const std::string &button,
		  engine::Def<MatchObjectDefinition> picture, bool rays) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(title, body, button, true, picture, rays,
																			 nullptr, nullptr),
					   PopupAdditionMode::STACK);
}

// Looks up the kind that serves as a dialog's picture. RewardHealProgressClicked also takes a name
// from the result, and tests it first.
engine::Def<MatchObjectDefinition> Kind(std::string_view name) {
	return MatchObjectDefinition::Definitions[name];
}

} // namespace

// One row with two meanings: in a home area it tells the total dragon power, in a level the
// fastest time. The home branch returns, so a tap opens one dialog.
void Component_Lumo_LevelInfoPanel::TimeDragonPowerClicked() {
	const LevelData &level = *m_currentLevelData;
	// The panel must have its level by now, as the reference is taken without a test.
	if (level.IsAHomeArea) {
		std::string body = Script::Dialog_LevelInfo_DragonPower_None();
		// HomeStats can be missing. The text for no tally, set above, then stays as it is.
		if (level.HomeStats)
			body = Replace(Script::Dialog_LevelInfo_DragonPower_TallyA() + " " +
							   Script::Dialog_LevelInfo_DragonPower_TallyB(),
						   "{DRAGONPOWER}", Globals::FormatWithCommas(level.HomeStats->m_dragonPower));
		Tell(Script::TotalDragonPower(), body, Script::Button_Right(), Kind("LevelInfo_DragonPowerIcon"), true);
		return;
	}
	std::string body = Script::Dialog_LevelInfo_FastestTime_None();
	// BestTime is read only for a level that has been completed; otherwise the text for no time
	// stays. The bracketed codes enclose just the time, so the exclamation mark falls outside
	// them.
	if (level.EverCompleted())
		body = Script::Dialog_LevelInfo_FastestTime_Tally() + " [A804FF]" +
			   Timer::GetDisplayString(level.BestTime, false) + "[-]!";
	Tell(Script::Dialog_LevelInfo_FastestTime_Title(), body, Script::Button_Okay(), Kind("LevelInfo_Time"), false);
}

// Both kinds of place share the button and the picture here, so the branches choose title and body
// and a single Tell follows. The number comes from the running score of HomeStats in a home area,
// and from HighScore in a level.
void Component_Lumo_LevelInfoPanel::PointsClicked() {
	const LevelData &level = *m_currentLevelData;
	std::string title, body;
	if (level.IsAHomeArea) {
		title = Script::Dialog_LevelInfo_HomeScore_Title();
		body = level.HomeStats ? Replace(Script::Dialog_LevelInfo_HomeScore_Tally(), "{HIGHSCOREPOINTS}",
										 Globals::FormatWithCommas(level.HomeStats->m_runningScore))
							   : Script::Dialog_LevelInfo_HomeScore_None();
	} else {
		title = Script::Dialog_LevelInfo_Points_Title();
		body = level.EverCompleted() ? Replace(Script::Dialog_LevelInfo_Points_Tally(), "{HIGHSCOREPOINTS}",
											   Globals::FormatWithCommas(level.HighScore))
									 : Script::Dialog_LevelInfo_Points_None();
	}
	Tell(title, body, Script::Button_Okay(), Kind("TriPhase_6_Root"), false);
}

// In a home area this tells how much land is healed, in a level how many wins are still needed for
// the next reward and what that reward is.
void Component_Lumo_LevelInfoPanel::RewardHealProgressClicked() {
	const LevelData &level = *m_currentLevelData;
	if (level.IsAHomeArea) {
		std::string body = Script::Dialog_LevelInfo_HealedLand_None();
		if (level.HomeStats)
			body = Replace(Script::Dialog_LevelInfo_HealedLand_Tally(), "{TOTALHEALEDLAND}",
						   engine::ToText(level.HomeStats->m_healedLand));
		Tell(Script::Dialog_LevelInfo_HealedLand_Title(), body, Script::Button_Okay(), Kind("HomeInfo_HealLand"),
			 false);
		return;
	}
	// The count picks the sentence: 1 takes the singular, while 3, and 0 as well, take the plural.
	int wins = level.GetWinsNeededForNextReward();
	engine::Def<MatchObjectDefinition> reward = Kind(level.GetProgressRewardPrefabName());
	std::string body =
		wins == 1 ? Script::Dialog_MultiWinReward_Body_Singular() : Script::Dialog_MultiWinReward_Body_Plural();
	body = Replace(body, "{WINSNEEDED}", engine::ToText(wins));
	// A reward without a definition leaves its name blank in the sentence instead of being read
	// through an empty reference.
	body = Replace(body, "{REWARDNAME}", reward ? reward->Name() : "");
	Tell(Script::Dialog_MultiWinReward_Progress(), body, Script::Button_Sweet(), reward, true);
}

// The slot is an index into EggDrawnObjectIcons, and at() refuses one outside the list. A slot
// that exists but holds no object is reported, and no dialog opens.
void Component_Lumo_LevelInfoPanel::ShowItemInfoForClickedRewardOrDragon(int slot) {
	engine::Ref<DrawnObject> shown = EggDrawnObjectIcons.at(size_t(slot))->DrawnObj();
	if (!shown) {
		Globals::ReportError("Trying to show info for a null DrawnObject in the Reward Items / Best Dragons array.");
		return;
	}
	engine::Def<MatchObjectDefinition> kind = shown->Definition;
	// Rays show for what is rarer than Common. A kind without a rarity counts as not rare, and
	// that test has to come first, since the second reads through Rarity_.
	bool isRare = kind->Rarity_ && kind->Rarity_->Rareness > RarityID::Common;
	Tell(kind->Name(), kind->DescriptionShort_Base(), Script::Button_Okay(), kind, isRare);
}
