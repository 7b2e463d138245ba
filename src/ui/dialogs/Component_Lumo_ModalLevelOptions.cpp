/*
 * Runs the dialog for leaving or restarting the current level. Show softens the music, puts a
 * price of leaving into the body if there is one, and starts the fade-in; Hide brings the music
 * back unless m_suppressMusicFadeIn is set, and starts the fade-out. The handlers for map and camp
 * record the level for the back key, request the change and then hide the dialog. A reset first
 * asks in a popup, whose callback puts the level into its resetting state.
 */
#include "ui/dialogs/Component_Lumo_ModalLevelOptions.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UISprite.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/LabelTerm.h"
#include "world/map/WorldMapManager.h"

using engine::Ref;

namespace {

constexpr engine::Color GREY{0.78f, 0.78f, 0.78f, 1};

void SwitchOff(Ref<engine::Button> button, Ref<engine::Label> label) {
	button->SetEnabled(false);
	label->SetColor(GREY);
}

void SendEvent(const char *button) {
	HwAnalyticsHelper::SendUIEvent("LevelOptions", button);
}

// The back key leads here again.
void PushLevelOnBackPath() {
	// Levels in such an event area are left out, so the back key gets no entry for them.
	if (!Game::InAnEventArea_Type2_ScorePuzzle())
		AndroidBackPathItem::AddLevel(Game::Instance->CurrentLevel->ID);
}

// At the end of a level the dialog still fades for a moment, and a hasty second click could leave the win behind.
bool HasLevelEnded() {
	return Game::Instance->CurrentLevel->State() != LevelStateID::Playing;
}

// Empty without a music manager, so callers test the result before they fade.
Ref<Component_PlayingAudio> Music() {
	return MusicManager::Exists() ? MusicManager::AudioPlayer() : nullptr;
}

} // namespace

void Component_Lumo_ModalLevelOptions::Start() {
	// By itself the key only hides it, and the music would stay soft.
	if (Ref<Component_Lumo_CloseWithBackButton> closer = Get<Component_Lumo_CloseWithBackButton>())
		closer->HideCallback = {this, &Component_Lumo_ModalLevelOptions::Hide};
	if (UIPanelManager::Exists() && UIPanelManager::Instance()->ModalPanel)
		GuiManager::StretchBackdropSpriteAcrossScreen(m_screenBackdrop,
													  UIPanelManager::Instance()->ModalPanel->Object());
	if (!Game::Instance->IsCampUnlocked()) {
		SwitchOff(m_buttonLoadHome, m_buttonLoadHomeLabel);
		m_buttonLoadHome_arrowSprite->SetEnabled(false);
	}
}

// Works one way only: true leaves the button as it is and does not switch it on again.
void Component_Lumo_ModalLevelOptions::SetResetButtonEnabled(bool isEnabled) {
	if (!isEnabled)
		SwitchOff(m_buttonReset, m_buttonResetLabel);
}

void Component_Lumo_ModalLevelOptions::Show() {
	if (Ref<Component_PlayingAudio> music = Music())
		music->FadeToSoft(1);
	int price = WorldMapManager::GetEnergyCostOfReturn(*Game::Instance->CurrentLevel->Data, false);
	// With a price of 0 the body keeps the text it already has.
	if (Ref<LabelTerm> body = m_labelBody->Get<LabelTerm>(); body && price > 0)
		body->SetTerm("Hud/Options_Body_Price", engine::ToText(price));
	m_uiTransitioner->Show();
	// In such an area the body text is made invisible and the reset is taken away, so only the
	// other buttons remain.
	if (Game::InAnEventArea_Type2_ScorePuzzle()) {
		m_labelBody->SetAlpha(0);
		m_buttonReset->Object()->SetActive(false);
	}
}

void Component_Lumo_ModalLevelOptions::Hide() {
	if (Ref<Component_PlayingAudio> music = Music(); music && !m_suppressMusicFadeIn)
		music->FadeIn(1, false);
	m_uiTransitioner->Hide();
}

void Component_Lumo_ModalLevelOptions::Event_WorldButtonPressed() {
	if (HasLevelEnded())
		return;
	SendEvent("WorldButton");
	PushLevelOnBackPath();
	Game::Instance->Request_LoadWorldMap();
	// Has to come before Hide, which reads it; otherwise the music would swell again while the
	// level is being left.
	m_suppressMusicFadeIn = true;
	Hide();
}

void Component_Lumo_ModalLevelOptions::Event_CampButtonPressed() {
	if (HasLevelEnded())
		return;
	SendEvent("CampButton");
	// Done before the request, while CurrentLevel is still the level being left.
	PushLevelOnBackPath();
	Game::Instance->Request_LoadHome(false);
	m_suppressMusicFadeIn = true;
	Hide();
}

void Component_Lumo_ModalLevelOptions::Event_ResetLevelButtonPressed() {
	namespace Script = ScriptLocalization::Script;
	SendEvent("ResetLevelButton");
	// Asks with true where Show asks with false, so the price of a reset can differ from that of
	// leaving.
	int price = WorldMapManager::GetEnergyCostOfReturn(*Game::Instance->CurrentLevel->Data, true);
	std::string body = price > 0 ? engine::Format(ScriptLocalization::Get("Hud/Reset_Body_Price"), price)
								 : Script::Dialog_ResetLevel_Body();
	// The popup calls back into this dialog. The Hide below only fades it out and does not destroy
	// it, so the callback still has its object.
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   Script::Dialog_ResetLevel_Title(), body, Script::Button_Reset(), true,
						   engine::Callback(this, &Component_Lumo_ModalLevelOptions::Event_ResetLevelConfirmed)),
					   PopupAdditionMode::STACK);
	Hide();
}

// The flag counts for calls of Hide that come after it, not for the one that made way for the
// popup.
void Component_Lumo_ModalLevelOptions::Event_ResetLevelConfirmed() {
	Game::Instance->CurrentLevel->SetState(LevelStateID::Resetting);
	m_suppressMusicFadeIn = true;
}

void Component_Lumo_ModalLevelOptions::Event_CloseBoxPressed() {
	SendEvent("Close");
	Hide();
}

void Component_Lumo_ModalLevelOptions::Describe(engine::Description<Component_Lumo_ModalLevelOptions> &d) {
	d.Field("m_uiTransitioner", &Component_Lumo_ModalLevelOptions::m_uiTransitioner);
	d.Field("m_screenBackdrop", &Component_Lumo_ModalLevelOptions::m_screenBackdrop);
	d.Field("m_buttonLoadHome", &Component_Lumo_ModalLevelOptions::m_buttonLoadHome);
	d.Field("m_buttonReset", &Component_Lumo_ModalLevelOptions::m_buttonReset);
	d.Field("m_buttonLoadHome_arrowSprite", &Component_Lumo_ModalLevelOptions::m_buttonLoadHome_arrowSprite);
	d.Field("m_buttonLoadHomeLabel", &Component_Lumo_ModalLevelOptions::m_buttonLoadHomeLabel);
	d.Field("m_buttonResetLabel", &Component_Lumo_ModalLevelOptions::m_buttonResetLabel);
	d.Field("m_labelBody", &Component_Lumo_ModalLevelOptions::m_labelBody);
	// Event_ResetLevelConfirmed is not listed, since the popup gets it as a callback and not by
	// name.
	d.Operation("Event_WorldButtonPressed", &Component_Lumo_ModalLevelOptions::Event_WorldButtonPressed);
	d.Operation("Event_CampButtonPressed", &Component_Lumo_ModalLevelOptions::Event_CampButtonPressed);
	d.Operation("Event_ResetLevelButtonPressed", &Component_Lumo_ModalLevelOptions::Event_ResetLevelButtonPressed);
	d.Operation("Event_CloseBoxPressed", &Component_Lumo_ModalLevelOptions::Event_CloseBoxPressed);
}
REGISTER_COMPONENT(Component_Lumo_ModalLevelOptions)
