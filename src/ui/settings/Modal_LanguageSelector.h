#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <string>
#include <vector>

class Component_Lumo_UITransition;
class Modal_LanguageSelector;
namespace engine {
class Grid;
class Label;
class Widget;
} // namespace engine

// A row of the language selector: a language under its own name.
class LanguageSelectorItem : public engine::Component {
public:
	void SetInfo(const std::string &languageName);
	void Event_Tapped();
	void CacheDialog();
	void ShowSelectionHighlight();
	void HideSelectionHighlight();

	static void Describe(engine::Description<LanguageSelectorItem> &d);

	engine::Ref<engine::Label> label_languageName;
	std::string LanguageCode;

private:
	engine::Ref<engine::SceneObject> m_selectionHighlight;
	engine::Ref<Modal_LanguageSelector> m_languageSelectorDialog;
};

// Lists the languages. A tap marks one, and only the confirm button switches to it.
class Modal_LanguageSelector : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void AddLanguageSelections();
	void SetCurrentLanguage();
	void HighlightCurrentLanguage();
	void Event_LanguageSelected(engine::Ref<LanguageSelectorItem> languageItem);
	void Event_SaveAndExit();
	void Event_CancelCloseBox();

	static void Describe(engine::Description<Modal_LanguageSelector> &d);

	std::vector<engine::Ref<LanguageSelectorItem>> GridChildren;

private:
	void Update() override;

	engine::Ref<LanguageSelectorItem> m_currentSelection;
	bool m_needsReposition = false;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	engine::Ref<engine::Grid> m_grid;
	// The window of the list, which is as high as its rows.
	engine::Ref<engine::Widget> m_list;
};
