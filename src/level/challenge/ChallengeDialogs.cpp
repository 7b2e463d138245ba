/*
 * Runs the dialogs of a challenge: the intro, the countdown, the offer of time, the question on
 * leaving and the way to the shop. Where a dialog gets a definition, it keeps that record and
 * turns the player's answer into one of the record's actions. Two guards stop a second answer: the
 * intro and the offer empty their record before they call it, while the exit dialog and the shop's
 * tutorial act only if Close found them still showing. The countdown takes no record and closes
 * itself when it reaches zero.
 */
#include "level/challenge/ChallengeDialogs.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/widgets/Afterimage.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/ChallengeExitDefinition.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/challenge/Challenges.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/TapDelay.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Tween.h"
#include "ui/tips/TomeTip.h"

#include <utility>

namespace Script = ScriptLocalization::Script;
using engine::Format;
using engine::Ref;

namespace {

// How long the countdown's last word fades over the running level.
constexpr float SECONDS_OF_GO = 0.7f;

// Hides the dialog. False when it was on its way out already, for then it has had its answer.
bool Close(engine::Component &dialog) {
	// The transition is used without a check, so a dialog that calls Close must have this
	// component.
	Ref<Component_Lumo_UITransition> transition = dialog.Get<Component_Lumo_UITransition>();
	// This is read before Hide, so the result tells how things stood before this call.
	bool wasShowing = transition->IsShowing();
	transition->Hide();
	return wasShowing;
}

// The back key and a tap outside hide the dialog themselves, and then tell the listener.
void ListenToClosers(engine::Component &dialog, const engine::Callback<> &listener) {
	// Both closers are optional, and a dialog that has neither simply gets no listener.
	if (Ref<Component_Lumo_CloseWithExternalTap> closer = dialog.Get<Component_Lumo_CloseWithExternalTap>())
		closer->Event_ToCallWhenHideIsActivated = listener;
	if (Ref<Component_Lumo_CloseWithBackButton> closer = dialog.Get<Component_Lumo_CloseWithBackButton>())
		closer->HideCallback = listener;
}

std::string HowMuchTime(int seconds) {
	// The text depends on the whole minutes: 45 gives seconds alone, 90 gives 1 minute and 30
	// seconds, 60 takes the singular form and 120 the plural with 2.
	if (seconds < 60)
		return Format(Script::GetTime_HowMuch(), seconds);
	if (seconds % 60 != 0)
		return Format(Script::GetTime_HowMuch_MinutesSeconds(), seconds / 60 % 60, seconds % 60);
	return Format(seconds == 60 ? Script::GetTime_HowMuch_JustMinute() : Script::GetTime_HowMuch_JustMinutes(),
				  seconds / 60);
}

} // namespace

// ---- The intro ----

void Component_Lumo_ModalChallengeIntro::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// The record is kept before the level is checked, so the close action still runs for an intro
	// that had no level to describe.
	m_definition = std::move(definition);
	Ref<Level> level = Game::Instance->CurrentLevel;
	if (!level || !level->Data)
		return;
	Title->SetText(Script::Challenge_Start_Goal());
	Make->SetText(Script::Challenge_Start_Make());
	DrawnObject::CreateIcon_ForLumo(level->Data->LevelCompletion_PrefabName, ItemTarget, false);
	ItemTargetCount->SetText(Format("x{0}", level->Data->LevelCompletion_PrefabAmount));
	TimeLimit->SetText(
		Component_Lumo_LevelTimer::FormatTimeSpan(HwChallengeLevelController::Instance()->totalTimeInSeconds));
}

void Component_Lumo_ModalChallengeIntro::Start() {
	// The closers hide the dialog themselves, so they need just NotifyClose and not Hide.
	ListenToClosers(*this, {this, &Component_Lumo_ModalChallengeIntro::NotifyClose});
}

void Component_Lumo_ModalChallengeIntro::Hide() {
	// The result of Close is not needed here, because NotifyClose guards itself by the record.
	Close(*this);
	NotifyClose();
}

void Component_Lumo_ModalChallengeIntro::NotifyClose() {
	// The member is emptied before the callback runs, so a callback that leads back here finds
	// nothing to call. The local copy keeps the record alive until the callback returns.
	if (auto definition = std::exchange(m_definition, nullptr))
		definition->CloseCallback();
}

void Component_Lumo_ModalChallengeIntro::Describe(engine::Description<Component_Lumo_ModalChallengeIntro> &d) {
	using View = Component_Lumo_ModalChallengeIntro;
	d.Field("Title", &View::Title);
	d.Field("Make", &View::Make);
	d.Field("TimeLimit", &View::TimeLimit);
	d.Field("ItemTarget", &View::ItemTarget);
	d.Field("ItemTargetCount", &View::ItemTargetCount);
	d.Operation("Hide", &View::Hide);
}
REGISTER_COMPONENT(Component_Lumo_ModalChallengeIntro)

// ---- The countdown ----

void Component_Lumo_ModalChallengeCountdown::Start() {
	// The first number shows at once, and the timer then measures how long it stays. The numbers
	// 3, 2 and 1 last a second each, so the last word comes after about three seconds without a
	// tip.
	ShowCount();
}

void Component_Lumo_ModalChallengeCountdown::Update() {
	// A count of 0 means that the countdown is over, and this stops it from going below. While a
	// tip shows, the timer gets no time, so the current number stays and its second goes on later.
	if (m_count == 0 || TomeTip::AnyTutorialShowing())
		return;
	// exchange returns the old value, so the alpha is set once, in the first update that no tip
	// holds up. Until then the widget keeps the alpha that it came with.
	if (!std::exchange(m_madeVisible, true))
		m_widget->SetAlpha(1);
	m_timer.Update(engine::Clock::Delta());
	if (!m_timer.Done())
		return;
	m_timer.Reset();
	m_count--;
	ShowCount();
	if (m_count == 0) {
		// The afterimage is taken after ShowCount has written the last word and before the dialog
		// starts to hide, so that it shows this word.
		engine::LeaveAfterimage(m_widget->Object(), SECONDS_OF_GO);
		Close(*this);
	}
}

void Component_Lumo_ModalChallengeCountdown::ShowCount() {
	// Zero is the one count that shows a word instead of a number.
	CountdownText->SetText(m_count > 0 ? Format("{0}!", m_count) : Script::Challenge_Start_Go());
	Tween::PunchScale(CountdownText->Object(), "PunchCountdown");
}

void Component_Lumo_ModalChallengeCountdown::Describe(engine::Description<Component_Lumo_ModalChallengeCountdown> &d) {
	d.Field("CountdownText", &Component_Lumo_ModalChallengeCountdown::CountdownText);
	d.Field("m_widget", &Component_Lumo_ModalChallengeCountdown::m_widget);
}
REGISTER_COMPONENT(Component_Lumo_ModalChallengeCountdown)

// ---- More time ----

void Component_Lumo_ModalBuyTime::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// The whole offer is worked out here once: price, added time and hint are not refreshed while
	// the dialog stands.
	m_definition = std::move(definition);
	Ref<HwChallengeLevelController> clock = HwChallengeLevelController::Instance();
	int price = clock->GetTimeBoostCost();
	SpecialFreeBadge->SetActive(price == 0);
	// At a price of 0 the label shows the first regular price between strike tags, next to the
	// badge for a free offer. Otherwise it shows the plain price.
	GemCostLabel->SetText(price == 0 ? Format("[s] {0} [/s]", HwChallengeLevelController::FIRST_PRICE)
									 : engine::ToText(price));
	// The cast drops a fraction of a second, as the text deals in whole ones.
	TimeAddedLabel->SetText(HowMuchTime(int(clock->GetTimeAwarded())));
	// What costs nothing needs no second look.
	if (price == 0)
		m_priceDelay->End();
	// The hint differs with the clock: one text when the time has run out, another when it is
	// merely low.
	m_hint->SetText(ScriptLocalization::Get(clock->IsTimeUp() ? "Challenge/BuyTime_Up" : "Challenge/BuyTime_Low"));
}

void Component_Lumo_ModalBuyTime::Start() {
	// Closing by the back key or a tap outside counts as declining, so it runs the same close
	// action as the button.
	ListenToClosers(*this, {this, &Component_Lumo_ModalBuyTime::OnCancel});
}

void Component_Lumo_ModalBuyTime::LateUpdate() {
	// The key is also asked for here, through the rules that this offer shares with the victory
	// dialog. A call after the first answer finds no record and merely hides.
	if (Challenges::TakeBackKey(*Object()))
		OnCancel();
}

// The action comes before the hiding: a refusal stacks its message on the offer, and so the offer comes back.
void Component_Lumo_ModalBuyTime::OnConfirm() {
	// The record is let go before the purchase is tried, so if that leads to OnCancel, the close
	// action does not run as well.
	if (auto definition = std::exchange(m_definition, nullptr))
		definition->ConfirmCallback();
	Hide();
}

void Component_Lumo_ModalBuyTime::OnCancel() {
	if (auto definition = std::exchange(m_definition, nullptr))
		definition->CloseCallback();
	Hide();
}

void Component_Lumo_ModalBuyTime::Hide() {
	Close(*this);
}

void Component_Lumo_ModalBuyTime::Describe(engine::Description<Component_Lumo_ModalBuyTime> &d) {
	using View = Component_Lumo_ModalBuyTime;
	d.Field("TimeAddedLabel", &View::TimeAddedLabel);
	d.Field("GemCostLabel", &View::GemCostLabel);
	d.Field("SpecialFreeBadge", &View::SpecialFreeBadge);
	d.Field("m_hint", &View::m_hint);
	d.Field("m_priceDelay", &View::m_priceDelay);
	d.Operation("OnConfirm", &View::OnConfirm);
	d.Operation("OnCancel", &View::OnCancel);
}
REGISTER_COMPONENT(Component_Lumo_ModalBuyTime)

// ---- The way out ----

void Modal_ChallengeExit::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// A record of another type becomes null here, and the three buttons with an action then do no
	// more than close the dialog.
	m_definition = std::dynamic_pointer_cast<ChallengeExitDefinition>(definition);
}

void Modal_ChallengeExit::OnShopClicked() {
	// Close stands first so that the dialog hides even without a record. A second tap while it is
	// going away gets false and runs no action. The next two buttons work in the same way.
	if (Close(*this) && m_definition)
		m_definition->OnShopClicked();
}

void Modal_ChallengeExit::OnBuyTimeClicked() {
	if (Close(*this) && m_definition)
		m_definition->OnTimeClicked();
}

void Modal_ChallengeExit::OnExitAnywayClicked() {
	if (Close(*this) && m_definition)
		m_definition->OnExitClicked();
}

void Modal_ChallengeExit::OnCancelClicked() {
	// Staying in the level needs no action, so the record is not told.
	Close(*this);
}

void Modal_ChallengeExit::Describe(engine::Description<Modal_ChallengeExit> &d) {
	d.Operation("OnShopClicked", &Modal_ChallengeExit::OnShopClicked);
	d.Operation("OnBuyTimeClicked", &Modal_ChallengeExit::OnBuyTimeClicked);
	d.Operation("OnExitAnywayClicked", &Modal_ChallengeExit::OnExitAnywayClicked);
	d.Operation("OnCancelClicked", &Modal_ChallengeExit::OnCancelClicked);
}
REGISTER_COMPONENT(Modal_ChallengeExit)

// ---- The shop's tutorial ----

void Modal_ChallengeShopTutorial::OnShopClicked() {
	// A repeated tap ends here, so the shop is opened and the event sent once for one showing.
	if (!Close(*this))
		return;
	InLevel_UIEventHandler::Instance()->ShowUberShop();
	HwAnalyticsHelper::SendStoreFunnelEvent("shop", "storeOpen", nullptr, -1, "in_game");
}

void Modal_ChallengeShopTutorial::Describe(engine::Description<Modal_ChallengeShopTutorial> &d) {
	d.Operation("OnShopClicked", &Modal_ChallengeShopTutorial::OnShopClicked);
}
REGISTER_COMPONENT(Modal_ChallengeShopTutorial)

// ---- The welcome ----

void Component_Lumo_ModalChallengeWelcome::Awake() {
	engine::Log::Error("Competition events are deprecated!");
}

void Component_Lumo_ModalChallengeWelcome::Describe(engine::Description<Component_Lumo_ModalChallengeWelcome> &d) {
	d.Field("Description", &Component_Lumo_ModalChallengeWelcome::Description);
	d.Field("rewardItems", &Component_Lumo_ModalChallengeWelcome::rewardItems);
}
REGISTER_COMPONENT(Component_Lumo_ModalChallengeWelcome)
