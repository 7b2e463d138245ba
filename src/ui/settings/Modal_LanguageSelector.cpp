/*
 * Fills a grid with one row for each language on offer, marks the current one and hands the
 * player's choice to LanguageManager. A tapped row looks up the dialog above it and passes itself
 * along; the dialog remembers that row and redraws the highlights. The choice lives only in
 * m_currentSelection until Event_SaveAndExit reads it, so closing by the cancel box drops it. Rows
 * must exist before the current language can be looked up among them.
 */
#include "ui/settings/Modal_LanguageSelector.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/LanguageManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/sound/AudioManager.h"

#include <utility>

using engine::Ref;

// A row grows a little under the mouse, and mustn't bring a scroll bar with that.
static constexpr float ROOM_TO_SWELL = 8;

// ---- A row ----

void LanguageSelectorItem::SetInfo(const std::string &languageName) {
	label_languageName->SetText(languageName);
	// The shown name is also the key to the code, so it has to be one of the names on offer.
	LanguageCode = LanguageManager::LanguagesOnOffer()[languageName];
}

void LanguageSelectorItem::Event_Tapped() {
	CacheDialog();
	m_languageSelectorDialog->Event_LanguageSelected(this);
}

// Searches up the tree on the first tap only. The rows are created under the dialog's grid, which
// is how the search can reach it.
void LanguageSelectorItem::CacheDialog() {
	if (!m_languageSelectorDialog)
		m_languageSelectorDialog = Object()->GetAbove<Modal_LanguageSelector>();
}

void LanguageSelectorItem::ShowSelectionHighlight() {
	m_selectionHighlight->SetActive(true);
}

void LanguageSelectorItem::HideSelectionHighlight() {
	m_selectionHighlight->SetActive(false);
}

void LanguageSelectorItem::Describe(engine::Description<LanguageSelectorItem> &d) {
	d.Field("label_languageName", &LanguageSelectorItem::label_languageName);
	d.Field("m_selectionHighlight", &LanguageSelectorItem::m_selectionHighlight);
	d.Operation("Event_Tapped", &LanguageSelectorItem::Event_Tapped);
}
REGISTER_COMPONENT(LanguageSelectorItem)

// ---- The dialog ----

void Modal_LanguageSelector::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	// The order matters: the selection is searched for among the rows, and the highlight compares
	// each row with the selection.
	AddLanguageSelections();
	SetCurrentLanguage();
	HighlightCurrentLanguage();
}

void Modal_LanguageSelector::AddLanguageSelections() {
	// Rows are made once. A repeated call keeps them, and only the selection and the highlight are
	// refreshed.
	if (!GridChildren.empty())
		return;
	for (const auto &[name, code] : LanguageManager::LanguagesOnOffer()) {
		Ref<engine::SceneObject> row =
			engine::Instantiate(PrefabDB::GetPrefab("LanguageSelectorItem"), m_grid->Object());
		GridChildren.push_back(row->Get<LanguageSelectorItem>());
		GridChildren.back()->SetInfo(name);
	}
	m_grid->Reposition();
	// Read after Reposition, so that the height is that of the laid-out rows: a grid 400 high
	// gives a list of 408.
	m_list->SetHeight(m_grid->Size().y + ROOM_TO_SWELL);
	m_needsReposition = true;
}

void Modal_LanguageSelector::Update() {
	// Reads and clears the flag in one go, so the scroll position is reset once after a fill and
	// the player can scroll freely from then on.
	if (std::exchange(m_needsReposition, false))
		m_grid->Object()->Parent()->Get<engine::ScrollView>()->ResetPosition();
}

// If no row has the current code, the selection stays as it was. On a first opening that means
// empty: no row is lit, and saving changes nothing.
void Modal_LanguageSelector::SetCurrentLanguage() {
	for (const Ref<LanguageSelectorItem> &row : GridChildren)
		if (row->LanguageCode == LanguageManager::CurrentLangaugeCode()) {
			m_currentSelection = row;
			return;
		}
}

void Modal_LanguageSelector::HighlightCurrentLanguage() {
	for (const Ref<LanguageSelectorItem> &row : GridChildren)
		if (row == m_currentSelection)
			row->ShowSelectionHighlight();
		else
			row->HideSelectionHighlight();
}

void Modal_LanguageSelector::Event_LanguageSelected(Ref<LanguageSelectorItem> languageItem) {
	m_currentSelection = languageItem;
	HighlightCurrentLanguage();
	AudioManager::Play(&AudioManager::SFX_OptionToggleOn);
}

void Modal_LanguageSelector::Event_SaveAndExit() {
	// The label's text goes out as the language's name, so the label has to keep showing exactly
	// the name given to SetInfo.
	if (m_currentSelection)
		LanguageManager::PlayerSelectedNewLanguage(m_currentSelection->label_languageName->Text());
	m_transitioner->Hide();
}

void Modal_LanguageSelector::Event_CancelCloseBox() {
	m_transitioner->Hide();
}

void Modal_LanguageSelector::Describe(engine::Description<Modal_LanguageSelector> &d) {
	d.Field("m_transitioner", &Modal_LanguageSelector::m_transitioner);
	d.Field("m_grid", &Modal_LanguageSelector::m_grid);
	d.Field("m_list", &Modal_LanguageSelector::m_list);
	d.Operation("Event_SaveAndExit", &Modal_LanguageSelector::Event_SaveAndExit);
	d.Operation("Event_CancelCloseBox", &Modal_LanguageSelector::Event_CancelCloseBox);
}
REGISTER_COMPONENT(Modal_LanguageSelector)
