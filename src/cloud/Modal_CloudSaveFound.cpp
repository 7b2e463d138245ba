/*
 * Shows the device's game beside the cloud's and carries out the player's choice between them. One
 * mismatch record drives it all: Compare stores and draws it, and an answer takes it out of the
 * dialog, so the handlers that need it can act on it just once. Taking the cloud's game runs from
 * RetrieveClicked through two questions to Retrieve and ends in OnRestored; keeping the local game
 * passes the record to another popup. The steps after the dialog has closed are free functions
 * that hold the record in their captures, so they need nothing from the dialog.
 */
#include "cloud/Modal_CloudSaveFound.h"

#include "app/Game.h"
#include "cloud/HUD_Button_CloudSettings.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "foundation/QDConsts.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "social/ISocialModuleFriendService.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/text/LabelTerm.h"

namespace Script = ScriptLocalization::Script;
using namespace QDConsts;
using engine::Replace;
using Mismatch = std::shared_ptr<HwCloudSaveMismatch>;

namespace {

constexpr const char *SCREEN = CLOUD_FUNNEL_SCREEN__SAVE_FOUND;

// A version that can't be read may be any, also a newer one.
bool IsCompatible(const std::string &cloudVersion) {
	try {
		// An equal version passes, an older app does not. The empty text is ruled out first and
		// never reaches the comparison.
		return !cloudVersion.empty() && HwUtils::CompareAppVersions(HwApp::AppVersion(), cloudVersion) >= 0;
	} catch (const engine::Exception &) {
		// Text that the comparison rejects with an exception counts as incompatible, so the caller
		// shows the other form instead of failing.
		return false;
	}
}

// Both counts must be greater, and strictly so. With 10 stars and 500 power against 8 and 500,
// neither game gets the suffix; against 8 and 400 the first one does. As the two headers are made
// with the roles swapped, at most one of them can carry it.
std::string Header(const std::string &name, const HwSaveMetaData &game, const HwSaveMetaData &other) {
	bool isAhead = other.stars < game.stars && other.dragonPower < game.dragonPower;
	return isAhead ? name + " " + Script::CloudSave_SaveFound_MostProgress() : name;
}

void ShowProgress(const HwSaveMetaData &game, engine::Label &stars, engine::Label &dragonPower) {
	stars.SetText(Replace(Script::CloudSave_StarProgress(), "{STARCOUNT}", engine::ToText(game.stars)));
	dragonPower.SetText(
		Replace(Script::CloudSave_DragonPowerProgress(), "{DPCOUNT}", engine::ToText(game.dragonPower)));
}

// ---- Taking the cloud's game ----

void TellRetrieveFailed() {
	// Both ways to fail come after Retrieve has put the transition up, so it is taken down here
	// before the message is shown.
	Game::Instance->HideScreenTransition();
	CloudDialog::Tell(Script::Cloud_Modal_RetrieveSaveFailed_Header(), Script::Cloud_Modal_RetrieveSaveFailed_Body());
}

// The reload comes at once, for the old game must not be saved over the new one.
void OnRestored(bool isRestored) {
	if (!isRestored) {
		CloudDialog::SendStep(CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_FAIL, SCREEN);
		return TellRetrieveFailed();
	}
	Game::Instance->ReloadFromSave();
	CloudDialog::SendStep(CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SUCCESS, SCREEN);
	HUD_Button_CloudSettings::Refresh();
}

// Sets the time limit for the friend service. It answers no after the wait even when an answer has
// come already, so the callback itself has to tell a first answer from a later one.
engine::Routine SayNoInTime(engine::Callback<bool> answer) {
	co_await engine::RealSeconds{Modal_CloudSaveFound::PATIENCE};
	answer(false);
}

// Reached only after both questions were confirmed. The device must first be accepted as a
// secondary one; the cloud's game is loaded after that, never before.
void Retrieve(const Mismatch &mismatch) {
	Game::Instance->ShowScreenTransition("");
	CloudDialog::SendStep(CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CONFIRM2, SCREEN);
	// The first answer counts, and takes the mismatch with it.
	engine::Callback<bool> onAnswer = [waiting = mismatch](bool isSecondaryDevice) mutable {
		// The exchange empties the capture, so calling this callback again stops at the test
		// below. The local pointer keeps the record alive while ResolveMismatch is given a
		// reference to it.
		Mismatch taken = std::exchange(waiting, nullptr);
		if (!taken)
			return;
		if (isSecondaryDevice) {
			CloudDialog::Cloud().ResolveMismatch(*taken, HwCloudSaveMismatch::Action::LoadFromRemote, OnRestored);
			return;
		}
		// A refusal and a timeout both arrive as false and can't be told apart here. Either way
		// the cloud's game is not loaded, and the cloud service is deactivated before the player
		// is told.
		CloudDialog::Cloud().Deactivate();
		TellRetrieveFailed();
	};
	// The timer starts before the request goes out, so the wait is limited from the outset.
	engine::Routines::Start(SayNoInTime(onAnswer), "RetrieveCloudSave");
	// A record without a friend tag does not stop the request: an empty text is sent, and the
	// answer decides.
	HwServices::GetFriendService()->SetAsSecondaryDevice(mismatch->remoteMetadata.friendTag.value_or(""), onAnswer);
}

// The second question. The record lives on in the callback while the question is open, and only
// this callback leads to Retrieve.
void AskOnceMore(const Mismatch &mismatch) {
	CloudDialog::SendStep(CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CONFIRM, SCREEN);
	CloudDialog::Ask({Script::RetrieveCloudSave_Confirmed_Header(), Script::RetrieveCloudSave_Confirmed_Body(),
					  Script::Button_Continue(), SCREEN, CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CANCEL2},
					 [mismatch] { Retrieve(mismatch); });
}

} // namespace

// ---- Two games side by side ----

void CloudSaveComparison::Compare(Mismatch mismatch) {
	// Stored before the test, so a null record also clears the one held before. The labels then
	// keep their texts, and callers must look at mismatchData before they use it.
	mismatchData = std::move(mismatch);
	if (!mismatchData)
		return;
	const HwSaveMetaData &cloud = mismatchData->remoteMetadata, &local = mismatchData->localMetadata;
	// The text is filled in two passes, the date first and the time into its result. A day 5 is
	// written 05, while an hour 9 stays 9.
	std::string when = Replace(Script::CloudSave_SaveFound_When(), "{DATE}", cloud.date.Text("dd/MM/yyyy"));
	Label_CloudDate->SetText(Replace(when, "{TIME}", cloud.date.Text("H:mm")));
	Label_CloudHeader->SetText(Header(Script::CloudSave(), cloud, local));
	Label_LocalHeader->SetText(Header(Script::CurrentGame(), local, cloud));
	ShowProgress(cloud, *Label_CloudStars, *Label_CloudDragonPower);
	ShowProgress(local, *Label_LocalStars, *Label_LocalDragonPower);
}

// Closing decides nothing. The record is dropped whatever Hide returns, so a late press on another
// button finds none and does nothing.
void CloudSaveComparison::CloseClicked() {
	Hide();
	mismatchData = nullptr;
}

void CloudSaveComparison::KeepLocalClicked() {
	using Choice = CloudSaveMismatchPopupDefinition;
	// Hide comes first, so the dialog closes even when there is no record to act on. When Hide
	// returns false the record stays in place.
	if (!Hide() || !mismatchData)
		return;
	SendStep(CLOUD_FUNNEL_EVENT_TYPE__KEEP_LOCAL_SAVE, SCREEN);
	// Nothing is resolved yet: the record moves into the definition of the next popup, and the
	// exchange leaves this dialog without one.
	PopupManager::Show(std::make_shared<Choice>(Choice::Type::LOCAL_CHOICE, std::exchange(mismatchData, nullptr)),
					   PopupAdditionMode::REPLACE);
	HUD_Button_CloudSettings::Refresh();
}

void CloudSaveComparison::CheckForUpdatesClicked() {
	HwUtils::OpenBrightmarrowStorePage();
}

void CloudSaveComparison::Describe(engine::Description<CloudSaveComparison> &d) {
	using View = CloudSaveComparison;
	d.Base<CloudDialog>();
	d.Field("Label_CloudDate", &View::Label_CloudDate);
	d.Field("Label_CloudHeader", &View::Label_CloudHeader);
	d.Field("Label_CloudStars", &View::Label_CloudStars);
	d.Field("Label_CloudDragonPower", &View::Label_CloudDragonPower);
	d.Field("Label_LocalHeader", &View::Label_LocalHeader);
	d.Field("Label_LocalStars", &View::Label_LocalStars);
	d.Field("Label_LocalDragonPower", &View::Label_LocalDragonPower);
	d.Operation("CloseClicked", &View::CloseClicked);
	d.Operation("KeepLocalClicked", &View::KeepLocalClicked);
	d.Operation("CheckForUpdatesClicked", &View::CheckForUpdatesClicked);
}
REGISTER_COMPONENT(CloudSaveComparison)

// ---- A game was found ----

void Modal_CloudSaveFound::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	SendStep(CLOUD_FUNNEL_EVENT_TYPE__REMOTE_SAVE_FOUND, SCREEN);
	// A null definition or one of another type makes the cast yield null. Compare then gets no
	// record, and the method ends below before it touches the two forms.
	auto *record = dynamic_cast<CloudSaveMismatchPopupDefinition *>(definition.get());
	Compare(record ? record->Mismatch : nullptr);
	if (!mismatchData)
		return;
	// A reference into the record, valid because mismatchData holds the record until the method
	// ends.
	const std::string &version = mismatchData->remoteMetadata.appVersion;
	bool isCompatible = IsCompatible(version);
	// The two subheaders and the two areas switch together on one flag, so exactly one form is
	// visible.
	SubHeader_Normal->Object()->SetActive(isCompatible);
	SubHeader_Incompatible->Object()->SetActive(!isCompatible);
	SetShown(CloudArea_Normal, isCompatible);
	SetShown(CloudArea_Incompatible, !isCompatible);
	if (isCompatible)
		return;
	engine::Ref<LabelTerm> term = SubHeader_Incompatible->Get<LabelTerm>();
	// The term is switched off before the label gets its text by hand. Its key is still needed
	// below, to fetch the template that the version is put into.
	term->SetEnabled(false);
	SubHeader_Incompatible->SetText(
		Replace(ScriptLocalization::Get(term->Term()), "{VER}", version.empty() ? "?" : version));
}

void Modal_CloudSaveFound::RetrieveClicked() {
	// The order matters: Hide is called last, so a press without a record or with an incompatible
	// version leaves the dialog open. The version is tested here again, not just when the areas
	// are shown.
	if (!mismatchData || !IsCompatible(mismatchData->remoteMetadata.appVersion) || !Hide())
		return;
	SendStep(CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE, SCREEN);
	// From here the record belongs to the callback, which hands it to AskOnceMore. If the question
	// is not confirmed, no step towards loading is taken.
	Ask({Script::RetrieveCloudSave_Header(), Script::RetrieveCloudSave_Body(),
		 Script::RetrieveCloudSave_ConfirmButton(), SCREEN, CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CANCEL},
		[mismatch = std::exchange(mismatchData, nullptr)] { AskOnceMore(mismatch); });
}

void Modal_CloudSaveFound::Describe(engine::Description<Modal_CloudSaveFound> &d) {
	using View = Modal_CloudSaveFound;
	d.Base<CloudSaveComparison>();
	d.Field("SubHeader_Normal", &View::SubHeader_Normal);
	d.Field("SubHeader_Incompatible", &View::SubHeader_Incompatible);
	d.Field("CloudArea_Normal", &View::CloudArea_Normal);
	d.Field("CloudArea_Incompatible", &View::CloudArea_Incompatible);
	d.Operation("RetrieveClicked", &View::RetrieveClicked);
}
REGISTER_COMPONENT(Modal_CloudSaveFound)

// ---- A newer app is needed ----

void Modal_CloudSaveVersionIncompatible::Show(Mismatch mismatch) {
	// The parameter is moved from here, so the lines below must read the member. Without a record
	// the cloud's version is left blank, while this app's version is shown all the same.
	Compare(std::move(mismatch));
	Label_CloudVersion->SetText(mismatchData ? mismatchData->remoteMetadata.appVersion : "");
	Label_LocalVersion->SetText(HwApp::AppVersion());
	m_transition->Show();
}

void Modal_CloudSaveVersionIncompatible::Describe(engine::Description<Modal_CloudSaveVersionIncompatible> &d) {
	using View = Modal_CloudSaveVersionIncompatible;
	d.Base<CloudSaveComparison>();
	d.Field("Label_CloudVersion", &View::Label_CloudVersion);
	d.Field("Label_LocalVersion", &View::Label_LocalVersion);
}
REGISTER_COMPONENT(Modal_CloudSaveVersionIncompatible)
