/*
 * Fills one row of the take-home menu and handles its ticking. SetInfo writes the labels, icons
 * and marks, lets SetVictoryChestInfo override them for a chest, and ends by testing whether the
 * price can be paid. A press goes through Event_Pressed, which ticks or unticks the row, moves the
 * price between the purse and the menu's GemsOnHold, and then has the whole list test its prices
 * again, since the rows share one purse. A chest that finds a free slot is collected while the row
 * is being filled and takes no ticks.
 */
#include "ui/menus/Component_Lumo_BringHomeMenuItem.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/AsTyped.h"

#include <algorithm>

using engine::Ref;
using engine::SceneObject;
using Menu = Component_Lumo_BringHomeMenu;
using Row = Component_Lumo_BringHomeMenuItem;

namespace {

// This is 43200 seconds. A chest that takes exactly twelve hours already gets the mark, for the
// test is "at least".
constexpr float LUCKY_UNLOCK_SECONDS = 12 * 3600;
constexpr float SECONDS_BEFORE_FLIGHT = 1;

// A kind without a rarity counts as NONE, so callers need no test of their own.
RarityID RarenessOf(const MatchObjectDefinition &kind) {
	return kind.Rarity_ ? kind.Rarity_->Rareness : RarityID::NONE;
}

// Goals that ask the player to create the thing don't count, and empty entries are passed over.
// Without data for the camp's level the answer is false.
bool IsWantedByCampGoal(const MatchObjectDefinition &kind) {
	engine::Def<LevelData> camp = LevelDataManager::Get(Globals::k_homeLevelID);
	return camp && std::ranges::any_of(camp->ActiveStarGoals, [&](engine::Def<Goal> goal) {
			   return goal && goal->PrefabName == kind.PrefabName && goal->GoalType != GameActionTypeID::Create;
		   });
}

} // namespace

// ---- Filling ----

void Row::SetInfo(Ref<DrawnObject> obj, bool free, int count) {
	SetInfo(obj, obj->Definition, free, count);
}

// The kind and the free flag are stored first because the helpers called further down read them
// from the row, not from the arguments.
void Row::SetInfo(Ref<DrawnObject> obj, Kind def, bool free, int count) {
	m_count = count;
	m_drawnObjectInstance = obj;
	m_drawnObjectDef = def;
	m_free = free;

	m_labelName->SetText(def->Name());
	if (def->Rarity_)
		def->Rarity_->FormatRarityLabel(m_labelName);
	SetRarityLabel(def->Rarity_);
	const Ref<SceneObject> stars[] = {m_singleStarDecoration, m_doubleStarDecoration, m_tripleStarDecoration,
									  m_quadrupleStarDecoration, m_fiveStarDecoration};
	// At most one decoration is shown: Uncommon gives i = 0 and the single star, and each step of
	// rarity above it the next entry, up to five stars at Uncommon + 4.
	for (int i = 0; i < int(std::size(stars)); i++)
		SetShown(stars[i], int(RarenessOf(*def)) == int(RarityID::Uncommon) + i);
	m_labelLevel->SetText(def->HasVisibleLevel()
							  ? ScriptLocalization::Script::ObjectLevelLabel() + " " + engine::ToText(def->VisibleLevel)
							  : "");
	m_labelDesc->SetText(def->DescriptionShort_Base());
	m_labelCost->SetText(engine::ToText(def->TakeHomeCost, "n0"));
	m_countLabel->SetText("x " + engine::ToText(count));
	SetShown(m_objCount, count > 1);
	DrawnObject::CreateIcon_ForLumo(def->PrefabName, m_drawnMainIcon, true);
	DrawnObject::CreateIcon_ForLumo(Currencies::CurrencyIconPrefabs[m_currencyType], m_drawnCurrencyIcon, false, true);
	// Rays begin one step above Uncommon, just where the exclamation marks of SetRarityLabel
	// begin.
	SetShown(m_rays, RarenessOf(*def) > RarityID::Uncommon);
	// The mark of a free row stands where the price would.
	SetShown(m_labelCost, !free);
	SetShown(m_drawnCurrencyIcon, !free);
	SetShown(m_labelFree, free);
	// This has to follow the lines above, because for a chest it hides the rarity label and may
	// hide or rewrite the price they have just set.
	SetVictoryChestInfo();
	ShowWhoWantsIt();

	// Only a single thing from the board can show a dragon's name. A reward comes without an
	// object, so its label stays hidden.
	Ref<Monster> dragon = obj ? obj->AsMonster() : nullptr;
	bool isNamed = dragon && !dragon->FirstName.empty() && count == 1;
	SetShown(m_dragonNameLabel, isNamed);
	if (isNamed)
		m_dragonNameLabel->SetText(AsTyped(dragon->FirstName));
	// This comes last, since a chest may have changed its price on the way.
	UpdateAffordability();
}

void Row::SetRarityLabel(engine::Def<const Rarity> rarity) {
	if (!rarity || rarity->Rareness == RarityID::NONE) {
		SetShown(m_rarityLabel, false);
		return;
	}
	// Each step above Uncommon adds one exclamation mark: two steps above give the name and "!!",
	// while Uncommon and anything lower give 0 and the bare name.
	int excitement = std::max(0, int(rarity->Rareness) - int(RarityID::Uncommon));
	// A label without exclamation marks stands still, so its sway is removed.
	if (Ref<Component_GameObjBaseAnimTween> sway = m_rarityLabel->Get<Component_GameObjBaseAnimTween>();
		sway && !excitement)
		engine::DestroyNow(sway);
	rarity->FormatRarityLabel(m_rarityLabel, rarity->Name() + std::string(size_t(excitement), '!'));
}

// At most one of the two marks is shown, and the quest goes before the goal. The goal's mark is
// further limited to kinds no rarer than Uncommon.
void Row::ShowWhoWantsIt() {
	const auto &quests = Game::Instance->DailyQuestManager_;
	bool isForQuest = quests && quests->HasQuest() && quests->GetRequestedItemDefinition() == m_drawnObjectDef;
	SetShown(m_mirtNeeds, isForQuest);
	SetShown(m_goalNeeds, !isForQuest && RarenessOf(*m_drawnObjectDef) <= RarityID::Uncommon &&
							  IsWantedByCampGoal(*m_drawnObjectDef));
}

// ---- A victory chest ----

void Row::SetVictoryChestInfo() {
	// This is the shared definition and not a copy, so a price written to it below is the one that
	// Price reads.
	MatchObjectDefinition &kind = *m_drawnObjectDef;
	SetShown(m_labelVictoryChestCollected, false);
	if (kind.TimedUnlockSeconds == -1)
		return;
	// TrackSelectedPurchases reads this flag to send the extra event for a chest that was bought.
	m_isVictoryChest = true;
	Globals::RemoveAllParticleSystemsFrom(m_drawnMainIcon->Object());
	m_button->SetNormalColor({1, 1, 1, 1});
	// With a free slot the chest costs nothing and is taken at once. Otherwise it is for sale at
	// its tap price, or at its usual take-home price if the tap price is 0.
	if (VictoryChestManager::IsThereFreeSpace()) {
		AutoCollectVictoryChest();
	} else if (kind.OnTapGemCost() != 0) {
		kind.TakeHomeCost = kind.OnTapGemCost();
		m_labelCost->SetText(engine::ToText(kind.TakeHomeCost, "n0"));
	}
	SetShown(m_rarityLabel, false);
	SetShown(m_victoryChestTimedUnlock, true);
	// Half an hour would read as no hours at all.
	engine::TimeSpan wait = engine::TimeSpan::FromSeconds(kind.TimedUnlockSeconds);
	m_victoryChestTimedUnlock->SetText(
		wait.TotalHours() < 1 ? engine::Format(ScriptLocalization::Script::Time_Minute_Unit(), wait.Minutes())
							  : VictoryChestManager::FormatHours(wait));
	SetShown(m_lucky, kind.TimedUnlockSeconds >= LUCKY_UNLOCK_SECONDS);
}

// The chest is in the inventory before the flight begins, so the tweens below are only for show,
// and nothing is lost if they are cut short.
void Row::AutoCollectVictoryChest() {
	VictoryChestManager::AddNewChestToInventory(m_drawnObjectDef->PrefabName);
	// Offer::AddVictoryChest reads this and offers no further chest in this level.
	Game::Instance->CurrentLevel->VictoryChestCollected = true;
	SetShown(m_drawnCurrencyIcon, false);
	SetShown(m_labelCost, false);
	SetShown(m_checkBox, false);
	// From here on Event_Pressed ignores the row, so the chest can't be ticked or paid for.
	m_victoryChestCollected = true;
	// The copy stays in the row when the main icon leaves, and MoveChest takes its place as the
	// start of the flight.
	DrawnObject::CreateIcon_ForLumo(m_drawnObjectDef->PrefabName, m_drawnMainIconDuplicated, true, true);
	SetShown(m_drawnMainIconDuplicated, true);

	Ref<SceneObject> icon = m_drawnMainIcon->Object();
	engine::Tweens::Value(icon, 0.0f, 1.0f, {this, &Row::MoveChest},
						  {.time = 0.5f, .delay = SECONDS_BEFORE_FLIGHT, .ease = engine::EaseType::InOutQuad});
	// Both tweens wait one second. The shrinking ends at 1.3 seconds and calls ChestArrived, the
	// movement ends at 1.5, so MoveChest still runs for a moment on an icon already hidden.
	engine::Tweens::ScaleTo(icon, {0.2f, 0.2f},
							{.time = 0.3f, .delay = SECONDS_BEFORE_FLIGHT, .onComplete = {this, &Row::ChestArrived}});
}

// Share runs from 0 at the row to 1 at the slots. Both ends are read anew at each call, so the
// path follows a row that is scrolled: from x = 100 to x = 300, a share of 0.25 gives 150.
void Row::MoveChest(float share) {
	Ref<SceneObject> slots = Component_Lumo_VictoryChestsEntryButton::GetChestTransform();
	if (!m_drawnMainIcon || !slots)
		return;
	// Among the rows it would be cut off at the edge of their window.
	Ref<SceneObject> icon = m_drawnMainIcon->Object();
	// The icon changes its parent once; after that it is no longer below the row and the test
	// fails.
	if (Ref<Menu> menu = Object()->GetAbove<Menu>(); menu && icon->IsBelow(*Object()))
		icon->SetParent(menu->Object());
	engine::Vec3 from = m_drawnMainIconDuplicated->Object()->Position();
	icon->SetPosition(from + (slots->Position() - from) * share);
}

void Row::ChestArrived() {
	// The icon may be gone by the time the tween ends.
	if (!m_drawnMainIcon)
		return;
	SetShown(m_drawnMainIcon, false);
	if (Ref<SceneObject> slots = Component_Lumo_VictoryChestsEntryButton::GetChestTransform())
		Tween::PunchScale(slots, "Punch Chest", 1.5f, 0.25f);
	SetShown(m_labelVictoryChestCollected, true);
	AudioManager::Play(&AudioManager::SFX_VictoryChestHitsHUD);
}

// ---- Ticking ----

int Row::Price() const {
	return m_free ? 0 : m_drawnObjectDef->TakeHomeCost;
}

// Taps count only while the menu is open, so the sum on hold can't change once the choice is made.
// A tick that fails leaves the count as it was.
void Row::Event_Pressed() {
	if (!Menu::IsOpen() || m_victoryChestCollected)
		return;
	if (m_selected) {
		DeselectThisItem();
		Menu::UpdateNumSelected(-1);
	} else if (TrySelectThisItem()) {
		Menu::UpdateNumSelected(1);
	}
	Menu::UpdateAffordabilityOfAllItems();
}

bool Row::TrySelectThisItem() {
	// A premium row stays enabled while gems can be bought, so a tap on one that is too dear is
	// normal and leads to the offer. In another currency UpdateAffordability should have disabled
	// the button, hence the report.
	if (!m_free && !Currencies::CanAfford(m_currencyType, Price())) {
		if (m_currencyType == CurrencyID::Premium)
			Currencies::ShowNotEnoughPremiumCurrency(false);
		else
			Globals::ReportError(
				"For some reason, this non-premium object was enabled in the Bring Home list when it "
				"was not affordable: " +
				(m_drawnObjectInstance ? m_drawnObjectInstance->ToString() : m_drawnObjectDef->EnglishName));
		return false;
	}
	m_selected = true;
	SetShown(m_iconCheckMark, true);
	Pay(Price());
	m_drawnMainIcon->Punch();
	AudioManager::Play(&AudioManager::SFX_ButtonClick1);
	PlaySting();
	return true;
}

// Pay gets the negative price, which undoes what the tick did to both the purse and GemsOnHold.
void Row::DeselectThisItem() {
	m_selected = false;
	SetShown(m_iconCheckMark, false);
	Pay(-Price());
	AudioManager::Play(&AudioManager::SFX_ButtonUnClick1);
}

// An amount below 0 is given back.
void Row::Pay(int amount) {
	// A tick at a price of 30 takes 30 from the purse and adds 30 to GemsOnHold; the untick passes
	// -30 and reverses both. A free row passes 0 and moves nothing.
	if (amount > 0)
		Currencies::Charge(m_currencyType, amount);
	else if (amount < 0)
		Currencies::Credit(m_currencyType, -amount);
	if (m_currencyType == CurrencyID::Premium)
		Menu::GemsOnHold += amount;
}

void Row::PlaySting() const {
	RarityID rareness = RarenessOf(*m_drawnObjectDef);
	if (rareness == RarityID::NONE || rareness > RarityID::Mythical)
		return;
	// The order must follow the rarities from Common to Epic, because the index is the distance
	// from Common. Anything from Epic up to Mythical shares the last sound.
	constexpr std::array STINGS = {&AudioManager::SFX_SpendLow, &AudioManager::SFX_SpendMed,
								   &AudioManager::SFX_SpendHigh, &AudioManager::SFX_SpendEpic};
	AudioManager::Play(STINGS[size_t(std::min(rareness, RarityID::Epic)) - size_t(RarityID::Common)]);
}

void Menu::UpdateAffordabilityOfAllItems() {
	for (Ref<Row> row : Lumo_MenuItems)
		row->UpdateAffordability();
}

void Row::UpdateAffordability() {
	// While gems can be bought, a tap on what is too dear leads to them.
	if (m_currencyType == CurrencyID::Premium && Game::CanMakePurchase())
		return;
	bool isAffordable = m_free || Currencies::CanAfford(m_currencyType, Price());
	// Button and colour change together, so when the button is already right there is nothing to
	// do.
	if (m_button->Enabled() == isAffordable)
		return;
	m_button->SetEnabled(isAffordable);
	m_labelCost->SetColor(isAffordable ? Currencies::Color_CurrencyText : Currencies::Color_CurrencyTextUnaffordable);
}

// Rows go only with their scene, so no tween that stops here is missed.
void Row::OnDestroy() {
	engine::Tweens::StopAll();
}

// Only what a template sets is listed. The kind, the count and the flags come from SetInfo and the
// player's taps.
void Row::Describe(engine::Description<Row> &d) {
	d.Field("m_button", &Row::m_button);
	d.Field("m_drawnMainIcon", &Row::m_drawnMainIcon);
	d.Field("m_drawnMainIconDuplicated", &Row::m_drawnMainIconDuplicated);
	d.Field("m_drawnCurrencyIcon", &Row::m_drawnCurrencyIcon);
	d.Field("m_labelName", &Row::m_labelName);
	d.Field("m_labelLevel", &Row::m_labelLevel);
	d.Field("m_labelDesc", &Row::m_labelDesc);
	d.Field("m_labelCost", &Row::m_labelCost);
	d.Field("m_rarityLabel", &Row::m_rarityLabel);
	d.Field("m_victoryChestTimedUnlock", &Row::m_victoryChestTimedUnlock);
	d.Field("m_labelVictoryChestCollected", &Row::m_labelVictoryChestCollected);
	d.Field("m_countLabel", &Row::m_countLabel);
	d.Field("m_objCount", &Row::m_objCount);
	d.Field("m_dragonNameLabel", &Row::m_dragonNameLabel);
	d.Field("m_labelFree", &Row::m_labelFree);
	d.Field("m_iconCheckMark", &Row::m_iconCheckMark);
	d.Field("m_singleStarDecoration", &Row::m_singleStarDecoration);
	d.Field("m_doubleStarDecoration", &Row::m_doubleStarDecoration);
	d.Field("m_tripleStarDecoration", &Row::m_tripleStarDecoration);
	d.Field("m_quadrupleStarDecoration", &Row::m_quadrupleStarDecoration);
	d.Field("m_fiveStarDecoration", &Row::m_fiveStarDecoration);
	d.Field("m_rays", &Row::m_rays);
	d.Field("m_mirtNeeds", &Row::m_mirtNeeds);
	d.Field("m_goalNeeds", &Row::m_goalNeeds);
	d.Field("m_lucky", &Row::m_lucky);
	d.Field("m_checkBox", &Row::m_checkBox);
	d.Operation("Event_Pressed", &Row::Event_Pressed);
}
REGISTER_COMPONENT(Component_Lumo_BringHomeMenuItem)
