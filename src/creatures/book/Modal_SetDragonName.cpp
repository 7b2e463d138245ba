/*
 * Lets the player type a name for one dragon, checks it, and hands the result to whoever opened
 * the dialog. InitFromDefinition has to come first, since it stores the definition that both
 * buttons work with. Okay checks the typed characters, adds quotation marks, asks the profanity
 * check, and only then writes the name to the dragon and calls back. Close calls back with no
 * name. A text with a forbidden character is kept as the definition's Draft, so that a later
 * InitFromDefinition with the same definition can put it back into the field.
 */
#include "creatures/book/Modal_SetDragonName.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "compliance/ProfanityCheck.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Description.h"
#include "engine/text/Utf.h"
#include "engine/widgets/TextInput.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/text/AsTyped.h"

#include <utf8proc.h>

using engine::Ref;
namespace Script = ScriptLocalization::Script;

namespace {

constexpr const char *RENAME_HEADER = "Dialogs/Modal_RenameDragon_Header";

// Goes by the Unicode category, whose first letter is the major class: "Lu" and "Lo" pass as
// letters and "Po" as punctuation, while the dollar sign ("Sc") fails. Of the numbers only decimal
// digits pass. NextCharacter moves the position on, so the loop has no step of its own. An empty
// name passes.
bool IsValidName(std::string_view name) {
	for (size_t at = 0; at < name.size();) {
		char32_t character = engine::NextCharacter(name, at);
		std::string_view category = utf8proc_category_string(utf8proc_int32_t(character));
		if (category[0] != 'L' && category[0] != 'P' && category != "Nd" && !engine::IsWhiteSpace(character))
			return false;
	}
	return true;
}

// The marks of other languages count too.
std::string Quoted(std::string name) {
	// Without this an empty name would turn into a bare pair of marks and no longer count as
	// missing.
	if (name.empty())
		return name;
	// Each end is tested by itself, so marks that the player typed aren't doubled: a name with
	// only an opening mark gets just the closing one.
	if (!name.starts_with('"') && !name.starts_with("„") && !name.starts_with("“") && !name.starts_with("”"))
		name.insert(0, "\"");
	if (!name.ends_with('"') && !name.ends_with("“") && !name.ends_with("”"))
		name += '"';
	return name;
}

// A name that filled the field has grown by its quotation marks since. It loses them again, and none of its letters.
std::string Fitted(std::string name, int limit) {
	// With a limit of 10, a name of ten letters is stored as 12 characters and comes back to 10
	// here. Only the straight marks that Quoted adds are taken off.
	if (engine::CountCharacters(name) <= size_t(limit))
		return name;
	if (name.ends_with('"'))
		name.pop_back();
	if (name.starts_with('"'))
		name.erase(0, 1);
	return name;
}

} // namespace

// A dragon may be merged or sent away while its dialog waits.
bool SetDragonNamePopupDefinition::IsMoot() const {
	return !Dragon || Dragon->IsDying();
}

std::string Modal_SetDragonName::k_NO_NAME_FLAG() {
	return Script::TapToSetName();
}

void Modal_SetDragonName::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto record = std::dynamic_pointer_cast<SetDragonNamePopupDefinition>(definition);
	if (!record)
		return;
	if (!record->Dragon) {
		Globals::ReportError("Trying to rename a dragon, but the dragon is either null or destroyed.");
		return;
	}
	// Stored only when the dragon exists, because CurrentDragon and both buttons read it from here
	// on.
	m_definition = record;
	Header->SetText(record->IsFirstDragon ? Script::FirstDragon_Header() : ScriptLocalization::Get(RENAME_HEADER));
	FirstDragonLabel->Object()->SetActive(record->IsFirstDragon);
	DrawnObject::CreateIcon_ForLumo(record->Dragon->Definition->PrefabName, DragonIconObj, true);
	// Needs m_definition for the old name, and empties the field, so the draft can only go in
	// afterwards.
	ResetInputDefaults();
	if (record->Draft)
		Input->SetValue(*record->Draft);
	Input->Select();
}

void Modal_SetDragonName::ResetInputDefaults() {
	std::string name = CurrentDragon() ? CurrentDragon()->FirstName : k_NO_NAME_FLAG();
	// The old name is seen until the player types another, which would otherwise join it.
	Input->SetValue("");
	Input->SetPlaceholder(Fitted(name, Input->Limit()));
}

void Modal_SetDragonName::Event_OkayPressed() {
	// The press counts only while the dialog is showing and its dragon still exists. Otherwise
	// nothing is changed or called back.
	Ref<Monster> dragon = CurrentDragon();
	if (!dragon || !Transitioner->IsShowing())
		return;
	// An emptied field shows the old name, which then stays.
	std::string typed = NameInputText->Text();
	// Tested before the dialog is hidden, so that the complaint is stacked over it and the player
	// can try again.
	if (!IsValidName(typed)) {
		m_definition->Draft = typed;
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(ScriptLocalization::Get(RENAME_HEADER),
																				 Script::String_Not_Valid(),
																				 Script::Button_Okay()),
						   PopupAdditionMode::STACK);
		return;
	}
	std::string name = Quoted(typed);
	Transitioner->Hide();
	// The dialog is already hiding when the filter refuses a name. The dragon keeps its old name,
	// and this method returns without calling back.
	if (ProfanityCheck::IsProfane(name)) {
		ResetInputDefaults();
		ProfanityCheck::ShowNameNotAllowedModal(name);
		return;
	}
	if (dragon->Selected())
		dragon->SetLabel(AsTyped(name));
	dragon->FirstName = name;
	m_definition->Callback(name);
}

void Modal_SetDragonName::Event_ClosePressed() {
	if (!Transitioner->IsShowing())
		return;
	Transitioner->Hide();
	// Closing needs no living dragon, only a definition to call back through.
	if (m_definition)
		m_definition->Callback(std::nullopt);
}

void Modal_SetDragonName::Describe(engine::Description<Modal_SetDragonName> &d) {
	using View = Modal_SetDragonName;
	d.Field("Header", &View::Header);
	d.Field("FirstDragonLabel", &View::FirstDragonLabel);
	d.Field("NameInputText", &View::NameInputText);
	d.Field("Input", &View::Input);
	d.Field("Transitioner", &View::Transitioner);
	d.Field("DragonIconObj", &View::DragonIconObj);
	d.Operation("Event_OkayPressed", &View::Event_OkayPressed);
	d.Operation("Event_ClosePressed", &View::Event_ClosePressed);
}
REGISTER_COMPONENT(Modal_SetDragonName)
