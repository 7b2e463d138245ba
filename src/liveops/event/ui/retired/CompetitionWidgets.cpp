/*
 * Drives a leaderboard's window, the prizes of its tiers and a label of the player's lives. One
 * table of five tiers serves two views: the reward row takes its scroll range from it, and the
 * welcome item its title and sprite names. The reward row and the label of lives check their
 * values every frame, while the other views change only when they are called.
 */
#include "liveops/event/ui/retired/CompetitionWidgets.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"

#include <algorithm>

using Leaderboard = HwCompetitionLeaderboardModal;
using RewardRow = HwCompetitionLeaderboardRewardItem_View;
using StickyItem = Component_Lumo_StickyRewards_Item;
using WelcomeItem = Component_Lumo_CompetitionWelcomeRewardItem;
namespace Script = ScriptLocalization::Script;

namespace {

// A tier's number is its index in the table, from the highest down, so the order of the entries
// matters to both users.
struct Tier {
	// Becomes part of sprite names, so it has to match the atlas and isn't translated.
	const char *word;
	// A function and not a text, so the title is fetched when it is needed.
	const std::string &(*title)();
	// The list's clip offsets at which the tier's prize is in view. Both ends count.
	float firstOffset, lastOffset;
};
// The ranges overlap, so several prizes can be in view together: at offset 0 all but Bronze are,
// and at 800 only Diamond is.
constexpr Tier TIERS[] = {
	{"Diamond", Script::Competition_Dec_2017_Tier_Diamond, -120, 920},
	{"Platinum", Script::Competition_Dec_2017_Tier_Platinum, -305, 750},
	{"Gold", Script::Competition_Dec_2017_Tier_Gold, -540, 505},
	{"Silver", Script::Competition_Dec_2017_Tier_Silver, -850, 194},
	{"Bronze", Script::Competition_Dec_2017_Tier_Bronze, -1230, -177},
};
constexpr int TIER_COUNT = int(std::size(TIERS));

// A tier outside the table counts as in view at any offset. That test comes first, which keeps the
// index within the array.
bool IsInView(int tier, float offset) {
	return tier < 0 || tier >= TIER_COUNT || (offset >= TIERS[tier].firstOffset && offset <= TIERS[tier].lastOffset);
}

} // namespace

// ---- The leaderboard ----

REGISTER_COMPONENT(HwCompetitionLeaderboardItem_View)

void Leaderboard::Show(const std::string &) {
	Get<Component_Lumo_UITransition>()->Show();
}

void Leaderboard::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

void Leaderboard::CloseWindow() {
	// Can be called without knowing whether there is a window: while Instance is empty nothing
	// happens.
	if (Instance)
		Instance->Hide();
}

void Leaderboard::Describe(engine::Description<Leaderboard> &d) {
	d.Operation("Hide", &Leaderboard::Hide);
}
REGISTER_COMPONENT(HwCompetitionLeaderboardModal)

void RewardRow::Start() {
	// Neither reference is set by the template. The picture is looked for below this object and
	// the list above it.
	m_icon = Object()->GetBelow<Component_Lumo_DrawnObjectIcon>(true);
	m_scrollView = Object()->GetAbove<engine::ScrollView>();
}

void RewardRow::Update() {
	// Before Init, or outside a scroll view, the picture keeps the state it has.
	if (m_isInitialised && m_scrollView)
		SetShown(m_icon, IsInView(tier, m_scrollView->Panel_()->ClipOffset().y));
}

void RewardRow::Describe(engine::Description<RewardRow> &d) {
	d.Field("tier", &RewardRow::tier);
}
REGISTER_COMPONENT(HwCompetitionLeaderboardRewardItem_View)

// ---- Prizes ----

void StickyItem::SetHighlight(bool isOn) {
	m_highlight->SetActive(isOn);
	// Only switching on gives the punch, and a repeated call with true gives it again.
	if (isOn)
		m_icon->Punch();
}

void StickyItem::SetRewardIcon(const std::string &prefabName) {
	ShowHudIcon(m_icon, prefabName, false);
}

void StickyItem::Describe(engine::Description<StickyItem> &d) {
	d.Field("icon", &StickyItem::m_icon);
	d.Field("highlight", &StickyItem::m_highlight);
}
REGISTER_COMPONENT(Component_Lumo_StickyRewards_Item)

void WelcomeItem::Init(const std::string &prefabName, int count, bool) {
	ShowHudIcon(m_icon, prefabName, false);
	// The prefab name has to be that of a known kind, since the entry is used without a test.
	m_description->SetText(MatchObjectDefinition::Definitions[prefabName]->Name());
	m_count->SetText(engine::Format("X{0}", count));
}

void WelcomeItem::InitForEventOver(const std::string &prefabName, int count, int, int level) {
	// A level outside the table takes the nearest end: -1 gives Diamond and 7 gives Bronze.
	const Tier &tier = TIERS[std::clamp(level, 0, TIER_COUNT - 1)];
	// Level 2 gives LeaderboardTierLabelGold here, and LeaderboardTierLabelGoldPoint for the
	// arrow.
	m_headerSprite->SetSpriteName(engine::Format("LeaderboardTierLabel{0}", tier.word));
	m_headerArrow->SetSpriteName(engine::Format("LeaderboardTierLabel{0}Point", tier.word));
	m_header->SetText(tier.title());
	// Init leaves the header alone, so the tier set above stays.
	Init(prefabName, count, false);
}

void WelcomeItem::Describe(engine::Description<WelcomeItem> &d) {
	d.Field("icon", &WelcomeItem::m_icon);
	d.Field("description", &WelcomeItem::m_description);
	d.Field("count", &WelcomeItem::m_count);
	d.Field("header", &WelcomeItem::m_header);
	d.Field("headerSprite", &WelcomeItem::m_headerSprite);
	d.Field("headerArrow", &WelcomeItem::m_headerArrow);
}
REGISTER_COMPONENT(Component_Lumo_CompetitionWelcomeRewardItem)

// ---- Lives ----

void Currency_Lives::Update() {
	// Read anew every frame, so no other code has to report a change of lives.
	m_label->SetText(engine::Format("{0}", Currencies::Life()));
}

void Currency_Lives::Describe(engine::Description<Currency_Lives> &d) {
	d.Field("label", &Currency_Lives::m_label);
}
REGISTER_COMPONENT(Currency_Lives)
