/*
 * Runs the dialog that asks for a rating and passes the answer on. Start fills in the reward text,
 * the backdrop and the icons; Show and Hide leave the visible part to the transition. The three
 * answers go through TakeAnswer first, then tell RatingPackage, record the choice and hide the
 * dialog. Yes and No also remove the rate button from the map, while a reminder leaves it there.
 */
#include "world/map/Component_Lumo_ModalRateApp.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "platform/RatingPackage.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace {

// The handler is asked for only in the world. Elsewhere the mistake is reported and the caller
// carries on, so the answer itself isn't lost.
void HideRateButton() {
	if (Game::InWorld())
		WorldMap_UIEventHandler::Instance()->HideRateButton();
	else
		Globals::ReportError("The rate dialog was answered outside the world map.");
}

} // namespace

void Component_Lumo_ModalRateApp::Start() {
	m_rewardAmountLabel->SetText("+" + engine::ToText(k_RATE_REWARD));
	GuiManager::StretchBackdropSpriteAcrossScreen(m_screenBackdrop, UIPanelManager::Instance()->ModalPanel->Object());
	// The dragon is made only if its icon holds none yet; the premium icon below is made without
	// such a test.
	if (!m_dragonIcon->HasDrawnObject())
		DrawnObject::CreateIcon_ForLumo("Dragon_Crimson_1_Root", m_dragonIcon, true);
	DrawnObject::CreateIcon_ForLumo(Currencies::CurrencyIconPrefabs[CurrencyID::Premium], m_premiumIcon, false);
}

void Component_Lumo_ModalRateApp::Show() {
	m_uiTransitioner->Show();
}

void Component_Lumo_ModalRateApp::Hide() {
	m_uiTransitioner->Hide();
}

// The gate for the three answers. Each of them ends by hiding the dialog, so a second tap during
// the fade finds it no longer showing and is dropped before it sends an event or tells
// RatingPackage again.
bool Component_Lumo_ModalRateApp::TakeAnswer(const char *button) {
	if (!m_uiTransitioner->IsShowing())
		return false;
	HwAnalyticsHelper::SendUIEvent("RateApp", button);
	return true;
}

// Hides the rating dialog before the message of success is shown, so the two don't compete for the
// screen.
void Component_Lumo_ModalRateApp::Event_Button_Yes() {
	namespace Script = ScriptLocalization::Script;
	if (!TakeAnswer("Yes"))
		return;
	HideRateButton();
	RatingPackage::Tell(RatingPackage::Answer::Rate);
	Track::RatingPopUp_Okay();
	Hide();
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(Script::Dialog_Rate_Success_Title(),
																			 Script::Dialog_Rate_Success_Body()),
					   PopupAdditionMode::STACK);
}

// Takes the same steps as Yes, with its own answer and record, but shows no message afterwards.
void Component_Lumo_ModalRateApp::Event_Button_No() {
	if (!TakeAnswer("No"))
		return;
	HideRateButton();
	RatingPackage::Tell(RatingPackage::Answer::Decline);
	Track::RatingPopUp_Never();
	Hide();
}

// Leaves the map's rate button alone, so the player can still come back to it. The close box ends
// up here as well, and so counts as a reminder and not as a refusal.
void Component_Lumo_ModalRateApp::Event_Button_RemindMe() {
	if (!TakeAnswer("RemindMe"))
		return;
	RatingPackage::Tell(RatingPackage::Answer::RemindLater);
	Track::RatingPopUp_RemindMe();
	Hide();
}

void Component_Lumo_ModalRateApp::Describe(engine::Description<Component_Lumo_ModalRateApp> &d) {
	using View = Component_Lumo_ModalRateApp;
	d.Field("m_uiTransitioner", &View::m_uiTransitioner);
	d.Field("m_screenBackdrop", &View::m_screenBackdrop);
	d.Field("m_dragonIcon", &View::m_dragonIcon);
	d.Field("m_premiumIcon", &View::m_premiumIcon);
	d.Field("m_rewardAmountLabel", &View::m_rewardAmountLabel);
	d.Operation("Event_Button_Yes", &View::Event_Button_Yes);
	d.Operation("Event_Button_No", &View::Event_Button_No);
	d.Operation("Event_Button_RemindMe", &View::Event_Button_RemindMe);
	d.Operation("Event_CloseBoxPressed", &View::Event_CloseBoxPressed);
}
REGISTER_COMPONENT(Component_Lumo_ModalRateApp)
