/*
 * Runs two dialogs about purchases: thanks for gems that have arrived, and the question before the
 * starter pack is bought. Each gets a definition record in InitFromDefinition, casts it to its own
 * type and fills its widgets from it. The question also keeps the record's two callbacks:
 * confirming runs one and disabling the dialog runs the other, so the close button itself just
 * starts the hiding.
 */
#include "economy/billing/PurchaseDialogs.h"

#include "board/object/DrawnObject.h"
#include "economy/Component_Lumo_ModalConfirmPurchase.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"

#include <utility>

// ---- Gems have arrived ----

using Thanks = Component_Lumo_ModalBoughtGems;

void Thanks::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// The cast gives null for a record of another type. That and a record without a pack both lead
	// to the error report below, and the dialog is shown either way.
	auto *record = dynamic_cast<BoughtGemsPopupDefinition *>(definition.get());
	_premiumPackDef = record ? record->Defintion : nullptr;
	if (_premiumPackDef) {
		const PremiumCurrencyPackDefinition &pack = *_premiumPackDef;
		BodyText->SetText(engine::Format(ScriptLocalization::Script::Dialog_BoughtGems_Body(), pack.NumberOfGems));
		engine::Log::Info("premium pack definition icon prefab : " + pack.IconPrefab());
		// Icon and particles are both optional, since the sheet may leave either blank.
		if (!pack.IconPrefab().empty())
			DrawnObject::CreateIcon_ForLumo(pack.IconPrefab(), IconContainer, false);
		if (pack.ParticlesOnGotGemsDialog)
			Globals::CreateParticlesOverUI(pack.ParticlesOnGotGemsDialog->Name(), WidgetToCreateParticlesOver,
										   WidgetToCreateParticlesOver->Object());
	} else {
		Globals::ReportError("BoughtGemsPopupDefinition was invoked with invalid definition: " +
							 PopupManager::JsonOf(*definition));
	}
	Transitioner->Show();
}

void Thanks::Event_Hide() {
	HwAnalyticsHelper::SendUIEvent("BoughtGems", "Hide");
	Transitioner->Hide();
}

void Thanks::Describe(engine::Description<Thanks> &d) {
	d.Field("BodyText", &Thanks::BodyText);
	d.Field("Transitioner", &Thanks::Transitioner);
	d.Field("IconContainer", &Thanks::IconContainer);
	d.Field("WidgetToCreateParticlesOver", &Thanks::WidgetToCreateParticlesOver);
	d.Operation("Event_Hide", &Thanks::Event_Hide);
}
REGISTER_COMPONENT(Component_Lumo_ModalBoughtGems)

// ---- The question before the starter pack ----

using Question = Component_Lumo_ModalConfirmStarterPackPurchase;

void Question::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto *record = dynamic_cast<ModalConfirmStarterPackDefinition *>(definition.get());
	if (!record)
		return Object()->SetActive(false);
	m_purchaseConfirmedCallback = record->ConfirmCallback;
	m_purchaseWindowCloseCallback = record->CloseCallback;
	// Kept for Start, which shows the backdrop and stretches it over the screen.
	m_obscureScreen = record->ObscureScreen;
	m_header->SetText(record->HeaderText);
	m_costLabel->SetText(record->LocalizedCost);
	m_body_short->SetText(record->BodyText);
	// The text goes into the short label alone; the tall one is emptied so that it shows nothing
	// beside it.
	m_body_tall->SetText("");

	// The picture's parent is switched, so whatever else hangs under it goes away too when there
	// are no goods to show.
	SetShown(m_drawnFocalObject->Object()->Parent(), bool(record->FocalObjectDefinition));
	SetShown(m_spinningRays, record->ShowRaysForFocalObject);
	if (record->FocalObjectDefinition)
		Component_Lumo_ModalConfirmPurchase::ShowGoods(m_drawnFocalObject, record->FocalObjectDefinition);
	Component_Lumo_ModalConfirmPurchase::ReportIfUnanswerable(*record);
	// Falls back on the transition of this same object when the field was left unset, as both
	// buttons use it without a test.
	if (!m_uiTransitioner)
		m_uiTransitioner = Get<Component_Lumo_UITransition>();
}

void Question::Start() {
	SetShown(m_screenBackdrop, m_obscureScreen);
	if (m_obscureScreen)
		GuiManager::StretchBackdropSpriteAcrossScreen(m_screenBackdrop,
													  UIPanelManager::Instance()->ModalPanel->Object());
}

void Question::ConfirmButtonPressed() {
	// Once the dialog no longer counts as showing, a further tap does nothing. Hiding comes before
	// the callback, and the callback is taken out of its field before it runs.
	if (!m_uiTransitioner->IsShowing())
		return;
	m_uiTransitioner->Hide();
	std::exchange(m_purchaseConfirmedCallback, nullptr)();
}

void Question::CloseBoxPressed() {
	m_uiTransitioner->Hide();
}

// The close callback hangs on the object being disabled, not on a button, so it isn't limited to a
// refusal. It is read from a field after the call to Destroy, so the object must still be there at
// that point.
void Question::OnDisable() {
	engine::Destroy(Object());
	std::exchange(m_purchaseWindowCloseCallback, nullptr)();
}

void Question::Describe(engine::Description<Question> &d) {
	d.Field("m_uiTransitioner", &Question::m_uiTransitioner);
	d.Field("m_header", &Question::m_header);
	d.Field("m_body_tall", &Question::m_body_tall);
	d.Field("m_body_short", &Question::m_body_short);
	d.Field("m_costLabel", &Question::m_costLabel);
	d.Field("m_confirmButton", &Question::m_confirmButton);
	d.Field("m_screenBackdrop", &Question::m_screenBackdrop);
	d.Field("m_spinningRays", &Question::m_spinningRays);
	d.Field("m_drawnFocalObject", &Question::m_drawnFocalObject);
	d.Operation("ConfirmButtonPressed", &Question::ConfirmButtonPressed);
	d.Operation("CloseBoxPressed", &Question::CloseBoxPressed);
}
REGISTER_COMPONENT(Component_Lumo_ModalConfirmStarterPackPurchase)
