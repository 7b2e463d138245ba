/*
 * Fills and answers the dialog that asks whether to buy an upgrade. InitFromDefinition takes the
 * kinds, bonus, price and two callbacks from the definition, fills the widgets and then shows the
 * dialog. Answer runs one callback and hides the dialog, and does so only while it is showing. The
 * definition is kept between the two steps because the popup queue needs it to remove the right
 * entry.
 */
#include "board/behaviours/Component_Lumo_ModalUpgradeConfirm.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

namespace {

constexpr engine::Color WHITE{1, 1, 1, 1};
constexpr engine::Color RED{1, 0, 0, 1};
// Red letters need a light edge on a green button.
constexpr engine::Color EDGE_OF_RED{1, 0.94f, 0.88f, 1};

// Puts the level in brackets on a line below the name; with a pattern of "Level {0}", a level 3
// kind ends in "(Level 3)".
std::string NameAndLevel(const MatchObjectDefinition &kind) {
	return kind.Name() + "\n(" +
		   engine::Format(ScriptLocalization::Script::ObjectLevelLabel_WithNumber(), kind.ItemLevel) + ")";
}

} // namespace

void Component_Lumo_ModalUpgradeConfirm::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// The cast gives null for a definition of another type and for a null one; the dialog then
	// stays unfilled and is not shown from here.
	auto *record = dynamic_cast<UpgradeConfirmationDefinition *>(definition.get());
	if (!record)
		return;
	DrawnObject::CreateIcon_ForLumo(record->FromDefinition->PrefabName, FromItem, true);
	DrawnObject::CreateIcon_ForLumo(record->ToDefinition->PrefabName, ToItem, true);
	DrawnObject::CreateIcon_ForLumo(record->BonusItem->PrefabName, BonusItem, true);
	// The bonus is written as name and count, so a quantity of 2 ends in "x2".
	BonusDescription->SetText(engine::Format("{0} x{1}", record->BonusItem->Name(), record->BonusQuantity));
	FromDescription->SetText(NameAndLevel(*record->FromDefinition));
	ToDescription->SetText(NameAndLevel(*record->ToDefinition));

	// The shared pointer also keeps the record alive after the caller lets go of its own.
	m_definition = definition;
	_onPurchaseConfirmed = record->ConfirmCallback;
	_onPurchaseDeclined = record->CloseCallback;
	UpgradeCostLabel->SetText(engine::ToText(record->UpgradeCost));
	// This is judged once, when the dialog is filled, so gems gained while it is open don't change
	// the colour. It is only a hint here: an unaffordable price doesn't stop the dialog from
	// showing.
	bool isAffordable = Currencies::CanAfford(CurrencyID::Premium, record->UpgradeCost);
	UpgradeCostLabel->SetColor(isAffordable ? WHITE : RED);
	if (!isAffordable)
		UpgradeCostLabel->SetEffectColor(EDGE_OF_RED);
	// Showing comes last, when texts, icons and callbacks are in place, since Answer accepts a
	// click as soon as the dialog shows.
	Get<Component_Lumo_UITransition>()->Show();
}

// Takes the callback to run, so that both answers share the same guard and the same clean-up.
void Component_Lumo_ModalUpgradeConfirm::Answer(const engine::Callback<> &answer) {
	engine::Ref<Component_Lumo_UITransition> transition = Get<Component_Lumo_UITransition>();
	// A click on a dialog that no longer shows is dropped, so a second click after hiding doesn't
	// run a callback again.
	if (!transition->IsShowing())
		return;
	// The question is answered, and doesn't come back when the answer brings another dialog.
	PopupManager::RemoveFromQueue(m_definition);
	// The callback runs while this dialog is still up; hiding starts only after it returns.
	answer();
	transition->Hide();
}

void Component_Lumo_ModalUpgradeConfirm::Describe(engine::Description<Component_Lumo_ModalUpgradeConfirm> &d) {
	using View = Component_Lumo_ModalUpgradeConfirm;
	// The names given here tie the widgets and button actions of the template to these members, so
	// renaming one means changing the template too.
	d.Field("FromItem", &View::FromItem);
	d.Field("ToItem", &View::ToItem);
	d.Field("FromDescription", &View::FromDescription);
	d.Field("ToDescription", &View::ToDescription);
	d.Field("BonusItem", &View::BonusItem);
	d.Field("BonusDescription", &View::BonusDescription);
	d.Field("UpgradeCostLabel", &View::UpgradeCostLabel);
	d.Operation("OnClick", &View::OnClick);
	d.Operation("OnClose", &View::OnClose);
}
REGISTER_COMPONENT(Component_Lumo_ModalUpgradeConfirm)
