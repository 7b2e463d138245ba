/*
 * Shows the notices of warnings and bans. Each InitFromDefinition checks the kind of its record
 * and passes the state to ShowIncident, which acknowledges the incident and fills in the reason. A
 * ban with an end also starts a routine that refreshes the label every second and closes the
 * dialog when the time is up.
 */
#include "compliance/moderation/NoticeDialogs.h"

#include "ads_crm/crm/HwHelpshiftUtils.h"
#include "compliance/moderation/FriendReportManager.h"
#include "compliance/moderation/IPictoloomService.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/ServiceLocator.h"
#include "framework/timer/ITimerService.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"

#include <cmath>

namespace {

constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

int64_t ServerNow() {
	bool hasTimers = ServiceLocator::Instance().HasService<ITimerService>();
	return TimeUtils::GetEpochTimestamp() +
		   (hasTimers ? std::llround(HwServices::GetTimerService()->RemoteLocalTimeDelta()) : 0);
}

std::string TimeLeft(int64_t seconds) {
	// Each remainder drops the larger unit before dividing. For 90061 seconds that leaves 1 hour
	// and 1 minute beside the 1 day, and the last second isn't shown. For 3599 it gives 59 minutes
	// and 59 seconds.
	int64_t hours = seconds % DAY / HOUR, minutes = seconds % HOUR / MINUTE;
	if (seconds >= DAY)
		return engine::Format(ScriptLocalization::Get("Dialogs/Ban_Countdown_Days"), seconds / DAY, hours, minutes);
	if (seconds >= HOUR)
		return engine::Format(ScriptLocalization::Get("Dialogs/Ban_Countdown_Hours"), hours, minutes);
	return engine::Format(ScriptLocalization::Get("Dialogs/Ban_Countdown_Minutes"), minutes, seconds % MINUTE);
}

} // namespace

void IncidentNotice::ShowIncident(const UserStateData &state, const std::string &screen) {
	if (IPictoloomService *moderation = Moderation())
		moderation->SetUserInformed();
	// The reason comes from the given state, not from the service, where a warning reads as clear
	// once it has been acknowledged.
	reportReasonLabel->SetText(FriendReportManager::GetReportReason(state));
	// An incident without a reason gets no empty plate.
	reportReasonLabel->Object()->Parent()->SetActive(!state.reasonId.empty());
	HwAnalyticsHelper::SendUIEvent(screen, "visible");
}

void IncidentNotice::OnActionButtonClicked() {
	if (!IsOpen())
		return;
	HwHelpshiftUtils::ShowHelpshift();
	Close();
}

void IncidentNotice::Describe(engine::Description<IncidentNotice> &d) {
	d.Base<ModerationDialog>();
	d.Field("reportReasonLabel", &IncidentNotice::reportReasonLabel);
	d.Operation("OnActionButtonClicked", &IncidentNotice::OnActionButtonClicked);
}
REGISTER_COMPONENT(IncidentNotice)

void Component_Lumo_ModalReportReceived::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	if (auto record = std::dynamic_pointer_cast<ModalReportReceivedDefinition>(definition))
		ShowIncident(record->userStateData, "warn_received_popup");
}

void Component_Lumo_ModalReportReceived::Describe(engine::Description<Component_Lumo_ModalReportReceived> &d) {
	d.Base<IncidentNotice>();
}
REGISTER_COMPONENT(Component_Lumo_ModalReportReceived)

void Component_Lumo_ModalBanReceived::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto record = std::dynamic_pointer_cast<ModalBanReceivedDefinition>(definition);
	if (!record)
		return;
	const UserStateData &state = record->userStateData;
	ShowIncident(state, "ban_received_popup");
	// A permanent ban is tested first, since it needs no end time. A ban whose end is unknown
	// shows dots. Neither starts a countdown, so these notices stay until the player closes them.
	if (state.IsBannedPermanently()) {
		countDownLabel->SetText("∞");
	} else if (!state.expireTimestamp) {
		countDownLabel->SetText("...");
	} else {
		// The routine reads expireTime, so it has to be set before the start.
		expireTime = *state.expireTimestamp;
		m_countdown = StartRoutine(CountDown());
	}
}

engine::Routine Component_Lumo_ModalBanReceived::CountDown() {
	// The time left is worked out afresh on each pass, so late wake-ups don't add up to an error.
	while (UpdateCountdownLabel())
		co_await engine::Seconds{1};
	// The queue shows a dialog only after its set-up, and that would undo the close of a ban that has ended before.
	if (!IsOpen())
		co_await engine::NextFrame{};
	Close();
}

bool Component_Lumo_ModalBanReceived::UpdateCountdownLabel() {
	// One reading of the clock serves both the label and the result. At the end the label shows
	// zero, not a negative time, and the false ends the loop in CountDown.
	int64_t now = ServerNow();
	countDownLabel->SetText(TimeLeft(expireTime > now ? expireTime - now : 0));
	return expireTime > now;
}

void Component_Lumo_ModalBanReceived::Describe(engine::Description<Component_Lumo_ModalBanReceived> &d) {
	d.Base<IncidentNotice>();
	d.Field("countDownLabel", &Component_Lumo_ModalBanReceived::countDownLabel);
}
REGISTER_COMPONENT(Component_Lumo_ModalBanReceived)
