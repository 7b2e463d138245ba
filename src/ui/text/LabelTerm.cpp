/*
 * Writes the translation of a term into the label on the same object. Enabling, SetTerm and a
 * changed language code all lead to Show, which notes the language it used so that Update can tell
 * when to run it again.
 */
#include "ui/text/LabelTerm.h"

#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"

void LabelTerm::SetTerm(const std::string &term, const std::string &argument) {
	m_term = term;
	m_argument = argument;
	Show();
}

void LabelTerm::OnEnable() {
	Show();
}

void LabelTerm::Update() {
	if (m_shownLanguage != LanguageManager::CurrentLangaugeCode())
		Show();
}

void LabelTerm::Show() {
	// Noted even if there is no label or term, so that Update doesn't try again each frame.
	m_shownLanguage = LanguageManager::CurrentLangaugeCode();
	if (engine::Ref<engine::Label> label = Get<engine::Label>(); label && !m_term.empty())
		label->SetText(m_argument.empty() ? ScriptLocalization::Get(m_term)
										  : engine::Format(ScriptLocalization::Get(m_term), m_argument));
}

void LabelTerm::Describe(engine::Description<LabelTerm> &d) {
	d.Field("term", &LabelTerm::m_term);
}

REGISTER_COMPONENT(LabelTerm)
