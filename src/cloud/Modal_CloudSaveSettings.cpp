/*
 * Fills the settings dialog of the cloud copy and keeps it current while it is open. Opening draws
 * everything once from the manager; after that Update refreshes the status and rewrites the
 * last-save line only when a sync starts or ends. The buttons close the dialog before they turn to
 * the Facebook adapter, so a failed login is told in a message of its own.
 */
#include "cloud/Modal_CloudSaveSettings.h"

#include "cloud/HwCloudSaveManager.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "foundation/QDConsts.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "social/IFacebook.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"

namespace Script = ScriptLocalization::Script;
using namespace QDConsts;

namespace {

// One step of the age text. The wordings are held as functions, so the table can be a constant and
// the text is fetched when it is needed.
struct Unit {
	int seconds;
	const std::string &(*singular)();
	const std::string &(*plural)();
};
// Must run from the largest unit to the smallest, for AgeOf takes the first that fits. The other
// way round, two days would read as 2880 minutes.
constexpr Unit UNITS[] = {
	{86400, Script::CloudSave_LastSave_Days_Singular, Script::CloudSave_LastSave_Days_Plural},
	{3600, Script::CloudSave_LastSave_Hours_Singular, Script::CloudSave_LastSave_Hours_Plural},
	{60, Script::CloudSave_LastSave_Minutes_Singular, Script::CloudSave_LastSave_Minutes_Plural},
};

// Fractions are cut off and smaller units are dropped: 7300 seconds make no full day but 2 hours,
// and 5400 seconds make 1 hour, in the singular. Under 60 seconds no unit fits and the text is
// "just now"; a time that lies in the future ends there too, since its count is never 1 or more.
std::string AgeOf(engine::DateTime localTime) {
	// The stored time is local, so it is turned into UTC first; otherwise the time zone's offset
	// would be counted as age.
	double seconds = (HwDate::UtcNow() - localTime.ToUtc()).TotalSeconds();
	for (const Unit &unit : UNITS)
		if (auto count = int64_t(seconds / unit.seconds); count >= 1)
			return count == 1 ? unit.singular() : engine::Replace(unit.plural(), "{0}", engine::ToText(count));
	return Script::CloudSave_LastSave_JustNow();
}

// The argument is ignored, so the player reads the same message for either value.
void OnLoginFailed(bool) {
	CloudDialog::SendStep(CLOUD_FUNNEL_EVENT_TYPE__FB_FAIL, CLOUD_FUNNEL_SCREEN__SETTINGS);
	CloudDialog::Tell(Script::Cloud_Modal_ConnectFB_Fail_Header(), Script::Cloud_Modal_ConnectFB_Fail_Body());
}

} // namespace

// The definition is not used; what is shown comes from the manager.
void Modal_CloudSaveSettings::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	SendStep(CLOUD_FUNNEL_EVENT_TYPE__OPEN_SETTINGS, CLOUD_FUNNEL_SCREEN__MAP);
	SetShown(Container_Connected_Facebook, Cloud().isActive());
	SetShown(Container_NotConnected, !Cloud().isActive());
	SetShown(Container_FirstTimeGemBonus, !Cloud().collectedFirstTimeGemBonus());
	Label_FirstTimeGemBounsAmount->SetText("+" + engine::ToText(HwCloudSaveManager::k_firstTimeConnectGemBonus));
	ShowStatus();
	ShowLastUpload();
}

void Modal_CloudSaveSettings::Update() {
	// Must be read before ShowStatus, which sets the spinner to the new state. Read afterwards,
	// the old and the new state would agree, and the last-save line would not change when a sync
	// ends.
	bool wasSyncing = Sync_Spinner->IsActiveSelf();
	ShowStatus();
	if (Cloud().isSyncing() != wasSyncing)
		ShowLastUpload();
}

void Modal_CloudSaveSettings::ShowStatus() {
	SetShown(Sync_Spinner, Cloud().isSyncing());
	SetShown(Container_SyncFailed_Icon, Cloud().IsFallingBehind());
	SetShown(Container_SyncFailed_Label, Cloud().IsFallingBehind());
}

void Modal_CloudSaveSettings::ShowLastUpload() {
	// Empty when no sync has succeeded so far; the preface then stands without an age. While a
	// sync runs, the age is not worked out at all.
	const std::optional<HwCloudSaveManager::SyncInfo> &last = Cloud().lastSuccessfullSync();
	Label_LastSave->SetText(Cloud().isSyncing()
								? Script::CloudSave_LastSave_SavingNow()
								: Script::CloudSave_LastSave_Preface() + " " + (last ? AgeOf(last->time) : ""));
}

// The map hears of a login that succeeds, and carries on from there.
void Modal_CloudSaveSettings::ConnectClicked() {
	// A false from Hide ends the handler, so no sound is played and no login starts.
	if (!Hide())
		return;
	AudioManager::Play(&AudioManager::SFX_OptionToggleOn);
	SendStep(CLOUD_FUNNEL_EVENT_TYPE__FB_CONNECT, CLOUD_FUNNEL_SCREEN__SETTINGS);
	HwServices::GetFacebookAdapter()->Login([] {}, OnLoginFailed);
}

void Modal_CloudSaveSettings::DisconnectClicked() {
	if (!Hide())
		return;
	// No callbacks are given, so the outcome is not reported here, and the sound does not wait for
	// it.
	HwServices::GetFacebookAdapter()->Logout(nullptr, nullptr);
	AudioManager::Play(&AudioManager::SFX_OptionToggleOff);
}

void Modal_CloudSaveSettings::Describe(engine::Description<Modal_CloudSaveSettings> &d) {
	using View = Modal_CloudSaveSettings;
	d.Base<CloudDialog>();
	d.Field("Container_NotConnected", &View::Container_NotConnected);
	d.Field("Container_Connected_Facebook", &View::Container_Connected_Facebook);
	d.Field("Container_FirstTimeGemBonus", &View::Container_FirstTimeGemBonus);
	d.Field("Sync_Spinner", &View::Sync_Spinner);
	d.Field("Container_SyncFailed_Icon", &View::Container_SyncFailed_Icon);
	d.Field("Container_SyncFailed_Label", &View::Container_SyncFailed_Label);
	d.Field("Label_FirstTimeGemBounsAmount", &View::Label_FirstTimeGemBounsAmount);
	d.Field("Label_LastSave", &View::Label_LastSave);
	d.Operation("CloseClicked", &View::CloseClicked);
	d.Operation("ConnectClicked", &View::ConnectClicked);
	d.Operation("DisconnectClicked", &View::DisconnectClicked);
}
REGISTER_COMPONENT(Modal_CloudSaveSettings)
