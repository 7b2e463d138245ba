/*
 * Fills the dialog with the running event's final rewards and the player's progress through the
 * level's goals. The dialog takes the event from HwEventManager and the level from Game, then
 * hands one reward to each row. A row first works out the picture and the name, and only if that
 * succeeds does it switch itself on and choose its badges. An item that can't be resolved
 * therefore leaves its row as it was.
 */
#include "liveops/event/ui/Modal_FinalEventMissionReward.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"

#include <algorithm>

using engine::Format;
using Item = Modal_FinalEventMissionReward_Item;
using View = Modal_FinalEventMissionReward;
namespace Script = ScriptLocalization::Script;

namespace {

// Gives an empty text when no kind has that prefab name, so the card still shows, with a blank
// name.
std::string ChainNameOf(const std::string &prefabName) {
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(prefabName);
	return kind ? kind->ChainName() : "";
}

} // namespace

// ---- One item ----

void Item::SetItem(const HwEventRewardItem &item) {
	if (!ShowKind(item))
		return;
	Object()->SetActive(true);
	SetShown(m_spriteIcon, item.IsEventCurrency());
	SetShown(m_levelGroup, item.ShowLevel);
	SetShown(m_uniqueBadge, item.IsUnique);
	m_amount->SetText(Format("+{0}", item.Amount));
	// An amount of 3 reads "+3", while a single item gets no number.
	SetShown(m_amount, item.Amount > 1);
	// The three badges exclude each other: both flags give the double badge alone, one flag gives
	// its own, and neither gives none.
	SetShown(m_doubleBadge, item.isInCamp && item.isInEventLevel);
	SetShown(m_campBadge, item.isInCamp && !item.isInEventLevel);
	SetShown(m_eventLevelBadge, !item.isInCamp && item.isInEventLevel);
}

bool Item::ShowKind(const HwEventRewardItem &item) {
	if (item.IsSoftCurrency()) {
		ShowHudIcon(m_icon, "Category_Coins_Root", true);
		m_name->SetText(ChainNameOf("Magic_Coin_1_Root"));
		return true;
	}
	// The currency's picture and name belong to the running event, so without an event the item
	// fails.
	if (item.IsEventCurrency()) {
		std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
		if (event) {
			EventScreens::ShowCurrency(m_spriteIcon, *event);
			m_name->SetText(ChainNameOf(event->GetEventResourceId()));
		}
		return bool(event);
	}
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(item.PrefabName);
	if (kind) {
		ShowHudIcon(m_icon, item.PrefabName, true);
		// The level is written even for an item whose ShowLevel is false; SetItem then hides the
		// group.
		m_level->SetText(Format("({0} {1})", Script::ObjectLevelLabel(), kind->VisibleLevel));
		m_name->SetText(kind->Name());
	}
	return bool(kind);
}

void Item::Describe(engine::Description<Item> &d) {
// One word gives both names: icon becomes the text "icon" and the member m_icon, so the two have
// to be renamed together.
#define FIELD(name) d.Field(#name, &Item::m_##name)
	FIELD(icon);
	FIELD(spriteIcon);
	FIELD(levelGroup);
	FIELD(level);
	FIELD(name);
	FIELD(amount);
	FIELD(uniqueBadge);
	FIELD(doubleBadge);
	FIELD(campBadge);
	FIELD(eventLevelBadge);
#undef FIELD
}
REGISTER_COMPONENT(Modal_FinalEventMissionReward_Item)

// ---- The dialog ----

void View::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	if (!event || !Game::InLevelOrHome())
		return;
	const LevelData &level = *Game::Instance->CurrentLevel->Data;
	int done = level.GoalsCompleteInAllChains(), total = level.GoalChainTotalCount();
	SetShown(m_rewardsCollected, done == total);
	SetShown(m_progressContainer, done != total);
	// With 3 of 12 goals the bar stands at 0.25 and the text has "3/12". A level without goals has
	// 0 of 0, which counts as collected, so the division never meets a zero total.
	if (done != total) {
		m_progressFill->SetValue(float(done) / float(total));
		m_progressLabel->SetText(Format(Script::YourProgress(), Format("{0}/{1}", done, total)));
	}
	const std::vector<HwEventRewardItem> &rewards = event->GetFinalMissionRewards();
	// The shorter list decides: rewards beyond the last row aren't shown, and rows beyond the last
	// reward aren't touched.
	for (size_t i = 0; i < std::min(rewards.size(), m_rows.size()); i++)
		m_rows[i]->SetItem(rewards[i]);
	// Runs after the rows have been switched on, so that the grid places those now shown. It needs
	// at least one row, as at(0) throws on an empty list.
	m_rows.at(0)->Object()->Parent()->Get<engine::Grid>()->Reposition();
	HwEventManager::SetRewardPopupAutoShown(true);
}

void View::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

void View::Describe(engine::Description<View> &d) {
	d.Field("progressContainer", &View::m_progressContainer);
	d.Field("progressFill", &View::m_progressFill);
	d.Field("progressLabel", &View::m_progressLabel);
	d.Field("rewardsCollected", &View::m_rewardsCollected);
	d.Field("rows", &View::m_rows);
	d.Operation("Hide", &View::Hide);
}
REGISTER_COMPONENT(Modal_FinalEventMissionReward)
