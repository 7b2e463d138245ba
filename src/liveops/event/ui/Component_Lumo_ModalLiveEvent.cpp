/*
 * Lays out an event's prize track, fills it to the player's progress and shows one prize in
 * detail, with the dialog's texts and buttons around it. InitFromDefinition takes the current
 * event, Init builds the track, SetProgress fills it and Show reveals the dialog. Dividers must
 * come before rewards and progress, because these measure by the track width and the segment count
 * stored there. Discs, reward ids and segments share the tier as their index. Update then follows
 * the clock until the event is finished.
 */
#include "liveops/event/ui/Component_Lumo_ModalLiveEvent.h"

#include "app/Game.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "liveops/event/ui/RewardDiscs.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Tween.h"

#include <algorithm>

using engine::Format;
using engine::Ref;
using engine::SceneObject;
using EventState = HwEventDefinition::EventState;
using View = Component_Lumo_ModalLiveEvent;
namespace Script = ScriptLocalization::Script;

namespace {

// The frame of the progress container takes this much of its width.
constexpr int FRAME_WIDTH = 26;

const std::string &HowToPlay(HwEventType type) {
	switch (type) {
	case HwEventType::MergeCombo:
		return Script::Event_HowTo_MergeCombo();
	case HwEventType::Merge5:
		return Script::Event_HowTo_Merge5();
	default:
		return Script::Event_HowTo_Grind();
	}
}

// Moves the object sideways, until it stands over that place of the other one.
void LineUp(Ref<SceneObject> object, Ref<SceneObject> other, float x = 0) {
	engine::Vec3 place = object->LocalPosition();
	// The place goes through world space, since the two objects may hang under different parents.
	// Only x is taken over.
	object->SetLocalPosition({object->Parent()->ToLocal(other->ToWorld({x, 0, 0})).x, place.y, place.z});
}

} // namespace

// ---- The dialog ----

void View::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	m_event = HwEventManager::eventDefinition;
	if (!m_event)
		return;
	Init(*m_event);
	HwEventProgress progress = m_event->GetEventProgress(HwEventManager::GetCurrentEventCurrency());
	// Once everything is won, the level equals the maximum and lies past the last disc: with a
	// maximum of 5, level 5 becomes index 4. The test for isAllWon below needs the level as it
	// was.
	SetProgress(std::min(progress.level, m_event->GetMaxLevel() - 1), progress.progressInCurrentTier,
				progress.pointsInCurrentTier);
	bool isAllWon = progress.level >= m_event->GetMaxLevel();
	SetShown(m_rewardsCollected, isAllWon);
	SetShown(m_progressContainer, !isAllWon);
	Show();
}

void View::Init(const HwEventDefinition &event) {
	m_howToPlay->SetText(HowToPlay(event.GetEventType()));
	InitProgressDividers(event.GetRewardTierSegments(), true);
	InitRewards(event.GetRewardsIds(), true, false);
	m_title->SetText(Format(Script::Event_Title(), event.EventName()));
	m_requirementLabel->SetText(Format(Script::Event_Popup_Requirements_Not_Met(), event.GetDragonPowerThreshold()));
	EventScreens::ShowCurrency(m_currencyIcon, event);
}

void View::Show() {
	// The label promises entry only if a tap would enter at this moment. OnAffirmativeButtonClick
	// asks again, so a tap after the event's end just closes the dialog.
	m_buttonLabel->SetText(CanEnter() ? Script::Level_Play() : Script::Button_Okay());
	SetShown(m_requirement, !HwEventManager::AreEventsUnlockedForPlayer());
	SetActiveReward(m_currentTier, m_isTierCompleted);
	// Sets the time before the dialog appears, so that the template's text isn't seen first.
	Update();
	Get<Component_Lumo_UITransition>()->Show();
}

void View::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

// Another event may have come since the dialog was opened.
bool View::CanEnter() const {
	Ref<Level> level = Game::Instance->CurrentLevel;
	// A player who already stands in the event's level can't enter it again. Outside a level the
	// pointer may be null, hence the test before its ID is read.
	return m_event && m_event == HwEventManager::eventDefinition && m_event->GetEventState() == EventState::Live &&
		   HwEventManager::AreEventsUnlockedForPlayer() && !(level && level->ID == m_event->GetLevelId());
}

bool View::IsShowing() const {
	return Get<Component_Lumo_UITransition>()->IsShowing();
}

void View::Update() {
	// The upsell and the double popup don't set m_event, so for them this method ends here.
	if (!m_timeLeft || !m_event)
		return;
	m_timeLeft->SetText(HwEventDefinition::FormatTimeSpan(m_event->GetTimeUntilEventEnds()));
	// The exchange is reached only when the event is finished, so the texts change once and not in
	// every frame.
	if (m_event->GetEventState() == EventState::Finished && !std::exchange(m_isOver, true)) {
		m_howToPlay->SetText(Script::Event_Event_Over_Popup_Desc());
		m_buttonLabel->SetText(Script::Button_Okay());
		m_timeLeft->Object()->Parent()->SetActive(false);
	}
}

void View::OnAffirmativeButtonClick() {
	if (!IsShowing())
		return;
	Hide();
	if (CanEnter())
		HwEventManager::EnterEvent();
}

void View::OnCancelButtonClick() {
	if (!IsShowing())
		return;
	Hide();
	EventScreens::SendStep("confirm_cancel");
}

// ---- The track ----

float View::EndOfSegment(int tier) const {
	// Measured from the middle of the track, hence the half. With a width of 400 and four tiers,
	// tier 0 ends at 400 * (1/4 - 0.5) = -100 and tier 3 at 200, the right end.
	return float(m_trackWidth) * (float(tier + 1) / float(_tierSegments.size()) - 0.5f);
}

void View::InitProgressDividers(const std::vector<int> &tierSegments, bool showDividers) {
	_tierSegments = tierSegments;
	m_trackWidth = int(m_progressContainer->Width()) - FRAME_WIDTH;
	// Emptying the list first lets the method run again without piling up dividers.
	for (const Ref<SceneObject> &divider : std::exchange(m_dividers, {}))
		engine::Destroy(divider);
	// The last segment ends at the frame and gets no divider, so four tiers have three.
	for (int i = 0; i + 1 < int(tierSegments.size()); i++) {
		Ref<SceneObject> divider =
			m_dividers.emplace_back(engine::Instantiate(m_dividerTemplate, m_progressContainer->Object()));
		divider->SetLocalPosition({EndOfSegment(i), 0, 0});
		divider->SetActive(showDividers);
	}
}

void View::InitRewards(const std::vector<std::string> &rewardIds, bool addCallbacks, bool setSlotDiscs) {
	_rewardIds = rewardIds;
	for (const Ref<Disc> &disc : std::exchange(m_discs, {}))
		engine::Destroy(disc->Object());
	// The slots are components of the disc objects destroyed above, so these references have to go
	// too.
	m_slots.clear();
	for (const std::string &rewardId : rewardIds) {
		Ref<SceneObject> object = engine::Instantiate(m_discTemplate, m_rewardsContainer);
		Ref<Disc> disc = object->Get<Disc>();
		// The tier is the disc's index, and later picks its entry in _rewardIds when the disc is
		// clicked.
		disc->tier = int(m_discs.size());
		m_discs.push_back(disc);
		LineUp(object, m_progressContainer->Object(), EndOfSegment(disc->tier));
		if (setSlotDiscs)
			m_slots.push_back(object->Get<Component_Lumo_LiveEvent_RewardDisc_Slot>());
		if (addCallbacks)
			disc->ClickCallback = {this, &View::OnClickReward};
		disc->ShowUncompleted();
		disc->RemoveHighlight();
		disc->SetRewardIcon(rewardId);
	}
}

void View::SetProgress(int tierIndex, int current, int target) {
	m_currentTier = tierIndex;
	// A tier of 0 out of 0 counts as completed, which agrees with Fill drawing it full.
	m_isTierCompleted = current == target;
	if (m_progressLabel)
		m_progressLabel->SetText(Format("{0}/{1}", current, target));
	if (m_progressFill)
		Fill(m_progressFill, tierIndex, current, target);
	SetActiveReward(m_currentTier, m_isTierCompleted);
}

// Whole numbers keep a pixel from getting lost. A tier of no points is full.
void View::Fill(Ref<engine::UISprite> fill, int tiers, int share, int shareOutOf) {
	// With a width of 400, four tiers, one of them done and 30 of 60 points, made is 200 and the
	// width (200 + 400) / 4 = 150. The products are 64-bit so that large point counts don't
	// overflow.
	int64_t made = shareOutOf > 0 ? int64_t(m_trackWidth) * share / shareOutOf : m_trackWidth;
	int64_t width = (made + int64_t(m_trackWidth) * tiers) / std::max<int64_t>(1, int64_t(_tierSegments.size()));
	width = std::clamp<int64_t>(width, 0, m_trackWidth);
	fill->SetWidth(float(width));
	fill->SetEnabled(width > 0);
	// The sprite is placed by its middle, so it moves left by half of what it lacks. A width of
	// 150 out of 400 gives -125, and the sprite reaches from -200 to -50.
	fill->Object()->SetLocalPosition({float(width - m_trackWidth) / 2, fill->Object()->LocalPosition().y, 0});
}

void View::SetActiveReward(int tier, bool isCompleted) {
	if (m_discs.empty())
		return;
	for (const Ref<Disc> &disc : m_discs) {
		// For tier 2 still open, discs 0 and 1 are ticked and disc 2 is highlighted. Once it is
		// completed, disc 2 is ticked as well and none is highlighted.
		if (disc->tier < tier || (disc->tier == tier && isCompleted))
			disc->ShowCompleted();
		else
			disc->ShowUncompleted();
		if (disc->tier == tier && !isCompleted)
			disc->Highlight();
		else
			disc->RemoveHighlight();
	}
	bool hasPrize = tier >= 0 && tier < int(_rewardIds.size());
	SetShown(m_arrow, hasPrize);
	if (!hasPrize || !m_rewardImage)
		return;
	// ShowPrize dereferences the definition, so an id without one must not get there. The picture
	// is switched off instead, and ShowPrize's callback switches it on again.
	if (MatchObjectDefinition::TryGetDef(_rewardIds[size_t(tier)]))
		ShowPrize(tier, false);
	else
		m_rewardImage->SetEnabled(false);
}

// ---- The prize that is looked at ----

void View::OnClickReward(Ref<Disc> disc) {
	if (MatchObjectDefinition::TryGetDef(_rewardIds.at(size_t(disc->tier))))
		ShowPrize(disc->tier, true);
}

void View::ShowPrize(int tier, bool punch) {
	m_selectedTier = tier;
	const std::string &prize = _rewardIds.at(size_t(tier));
	SetSelectedRewardText(*MatchObjectDefinition::TryGetDef(prize));
	// The text changes at once, but the picture waits for its prefab. The lambda copies the id,
	// because _rewardIds may have been replaced by then.
	auto draw = [this, tier, prize, punch](Ref<engine::Template> prefab) {
		if (!prefab || tier != m_selectedTier)
			return;
		m_rewardImage->SetEnabled(true);
		if (Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForLumo(prize, m_rewardImage, false))
			Globals::RemoveShadows(icon);
		if (punch)
			Tween::PunchScale(m_rewardImage->Object()->Parent(), "Punch Event Reward", 1.5f, 0.25f);
		LineUp(m_arrow, m_discs.at(size_t(tier))->Object());
	};
	PrefabDB::GetPrefabAsync<engine::Template>(prize, {Ref(this), draw});
}

void View::SetSelectedRewardText(const MatchObjectDefinition &prize) {
	m_rewardName->SetText(prize.InfoPanelHeadlineText());
	bool tellsItsUse =
		prize.IsEgg || prize.HasCategory(CategoryID::StoneStorage) || prize.HasCategory(CategoryID::CoinStorage);
	// Dragons, eggs and storages are described by their power or use even if they have a rarity.
	// Other prizes show their rarity, or the short description if they have none.
	if (!prize.IsAMonsterDef() && !tellsItsUse && prize.Rarity_) {
		prize.Rarity_->FormatRarityLabel(m_rewardDescription, prize.Rarity_->Name());
		return;
	}
	m_rewardDescription->SetText(prize.IsAMonsterDef() ? Format("{0}: {1}", Script::DragonPower(), prize.DragonPower)
													   : prize.DescriptionShort_Base());
	// Set each time, since a prize shown earlier may have left its rarity's look on the label.
	m_rewardDescription->SetColor(Color_Default);
	m_rewardDescription->SetEffectColor({1, 1, 1, 1});
}

void View::Describe(engine::Description<View> &d) {
// The macro builds the registered name and the member from one word, so renaming a member also
// renames the field that templates refer to.
#define FIELD(name) d.Field(#name, &View::m_##name)
	FIELD(title);
	FIELD(howToPlay);
	FIELD(buttonLabel);
	FIELD(timeLeft);
	FIELD(progressLabel);
	FIELD(rewardName);
	FIELD(rewardDescription);
	FIELD(rewardImage);
	FIELD(currencyIcon);
	FIELD(rewardsContainer);
	FIELD(progressContainer);
	FIELD(progressFill);
	FIELD(discTemplate);
	FIELD(dividerTemplate);
	FIELD(arrow);
	FIELD(requirement);
	FIELD(requirementLabel);
	FIELD(rewardsCollected);
#undef FIELD
	d.Operation("OnAffirmativeButtonClick", &View::OnAffirmativeButtonClick);
	d.Operation("OnCancelButtonClick", &View::OnCancelButtonClick);
}
REGISTER_COMPONENT(Component_Lumo_ModalLiveEvent)
