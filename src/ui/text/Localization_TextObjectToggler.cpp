/*
 * Keeps texts and objects in step with the current language. Localization_Follower compares the
 * current code with the one it applied last, and on a difference calls the derived class's
 * FollowLanguage. The toggler then switches between its rich and plain text objects and builds the
 * text anew from its key, if it has one. Text goes to both kinds, so the one switched on later
 * already holds it.
 */
#include "ui/text/Localization_TextObjectToggler.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/text/TextMesh.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"

using engine::Ref;

void Localization_Follower::Update() {
	// The count goes up after the comparison, so counts 0 to 19 return and the check runs at every
	// 21st update. While polling is off, the count stands still.
	if (!m_pollForLanguageUpdate || m_currentPollStep++ < k_pollEveryNUpdates)
		return;
	m_currentPollStep = 0;
	CheckForLanguageChange();
}

void Localization_Follower::CheckForLanguageChange() {
	// The noted code starts out empty, so the first check applies the current language.
	if (LanguageManager::CurrentLangaugeCode() != m_thisObjectsMostRecentLanguageCode)
		UpdateForNewLanguage(LanguageManager::CurrentLangaugeCode());
}

void Localization_Follower::UpdateForNewLanguage(const std::string &newLanguage) {
	// The argument is only noted. FollowLanguage asks LanguageManager itself, so the manager must
	// have changed before this is called.
	m_thisObjectsMostRecentLanguageCode = newLanguage;
	FollowLanguage();
}

void Localization_TextObjectToggler::Awake() {
	// Returning before the first check matters, because FollowLanguage uses m_scrivane without
	// testing it.
	if (m_corvaTextObjs.empty() || !m_scrivane) {
		Globals::ReportError(
			m_corvaTextObjs.empty()
				? "Localization_TextObjectToggler has no m_corvaTextObjs set. This needs at least one "
				  "Corva Text Mesh."
				: "Localization_TextObjectToggler has a null m_scrivane set. This is required to be set.");
		Object()->SetActive(false);
		return;
	}
	CheckForLanguageChange();
}

void Localization_TextObjectToggler::FollowLanguage() {
	bool isRich = LanguageManager::CurrentLanguageSupportsScrivane();
	m_scrivane->Object()->SetActive(isRich);
	for (const Ref<engine::TextMesh> &text : m_corvaTextObjs)
		text->Object()->SetActive(!isRich);
	UpdateStringsBasedOnCurrentLanguage();
}

void Localization_TextObjectToggler::UpdateStringsBasedOnCurrentLanguage() {
	// Without a key the text came from SetText, if at all, and stays as it is in every language.
	if (m_locKey.empty())
		return;
	// The parts are joined before the replacement, so a sign in the added parts is filled in too.
	// "Level {#}" with "7" becomes "Level 7"; with an empty replacement the sign stays in the
	// text.
	std::string text = m_unlocalizedPrepend + ScriptLocalization::Get(m_locKey) + m_unlocalizedAppend;
	if (!m_unlocalizedReplace.empty())
		text = engine::Replace(text, k_REPLACE_NUMBER_SIGN, m_unlocalizedReplace);
	Show(text);
}

void Localization_TextObjectToggler::Show(const std::string &text) {
	if (m_scrivane)
		m_scrivane->SetText(text);
	for (const Ref<engine::TextMesh> &plain : m_corvaTextObjs)
		plain->SetText(text);
}

void Localization_TextObjectToggler::SetText_ByLocKey(const std::string &locKey, const std::string &unlocalizedPrepend,
													  const std::string &unlocalizedAppend,
													  const std::string &unlocalizedReplace) {
	m_locKey = locKey;
	// An empty key leaves the shown text alone and only stops later language changes from
	// rewriting it.
	if (locKey.empty())
		return;
	m_unlocalizedPrepend = unlocalizedPrepend;
	m_unlocalizedAppend = unlocalizedAppend;
	m_unlocalizedReplace = unlocalizedReplace;
	UpdateStringsBasedOnCurrentLanguage();
}

void Localization_TextObjectToggler::SetText(const std::string &text, const std::string &unlocalizedPrepend,
											 const std::string &unlocalizedAppend) {
	// The key is left as it was. If one is set, the next language change writes its translation
	// over this text, with the added parts given here.
	m_unlocalizedPrepend = unlocalizedPrepend;
	m_unlocalizedAppend = unlocalizedAppend;
	Show(unlocalizedPrepend + text + unlocalizedAppend);
}

std::string Localization_TextObjectToggler::GetText() const {
	if (m_scrivane)
		return m_scrivane->Text();
	return m_corvaTextObjs.empty() || !m_corvaTextObjs.front() ? "" : m_corvaTextObjs.front()->Text();
}

bool Localization_TextObjectToggler::IsScrivaneActive() const {
	return m_scrivane && m_scrivane->Object()->IsActiveSelf();
}

bool Localization_TextObjectToggler::IsCorvaTextMeshActive() const {
	return !m_corvaTextObjs.empty() && m_corvaTextObjs.front() && m_corvaTextObjs.front()->Object()->IsActiveSelf();
}

Ref<engine::SceneObject> Localization_TextObjectToggler::GetActiveTextObject() const {
	if (IsScrivaneActive())
		return m_scrivane->Object();
	return IsCorvaTextMeshActive() ? m_corvaTextObjs.front()->Object() : nullptr;
}

void Localization_TextObjectToggler::Describe(engine::Description<Localization_TextObjectToggler> &d) {
	d.Field("m_scrivane", &Localization_TextObjectToggler::m_scrivane);
	d.Field("m_corvaTextObjs", &Localization_TextObjectToggler::m_corvaTextObjs);
	d.Field("m_pollForLanguageUpdate", &Localization_TextObjectToggler::m_pollForLanguageUpdate);
	// A key given in a template is shown on waking, without a call to SetText_ByLocKey.
	d.Field("m_locKey", &Localization_TextObjectToggler::m_locKey);
}
REGISTER_COMPONENT(Localization_TextObjectToggler)

void Localization_ObjectHiderShower::FollowLanguage() {
	// With the default values the object is hidden in English and shown in other languages.
	Object()->SetActive(LanguageManager::CurrentLanguageIsEnglish() ? m_showInEnglish : m_showInNonEnglish);
}

void Localization_ObjectHiderShower::Describe(engine::Description<Localization_ObjectHiderShower> &d) {
	d.Field("m_pollForLanguageUpdate", &Localization_ObjectHiderShower::m_pollForLanguageUpdate);
	d.Field("m_showInEnglish", &Localization_ObjectHiderShower::m_showInEnglish);
	d.Field("m_showInNonEnglish", &Localization_ObjectHiderShower::m_showInNonEnglish);
}
REGISTER_COMPONENT(Localization_ObjectHiderShower)
