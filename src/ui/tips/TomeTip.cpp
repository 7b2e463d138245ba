/*
 * Finds tips by id and records the finished ones, all through two static containers, so the name
 * of a GameTipTypeID must match a tip's ID exactly.
 */
#include "ui/tips/TomeTip.h"

#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"

#include <algorithm>

UberDictionary<std::string, engine::Def<TomeTip>> TomeTip::tipsRegular{"Tips", "TomeTip"};
std::vector<std::string> TomeTip::TipsShownBefore;

using engine::Def;

// ---- A page ----

std::string TomeTipStep::Header() const {
	// An empty key gives empty text and never reaches the localization lookup.
	return m_locKey_header.empty() ? "" : ScriptLocalization::Get(m_locKey_header);
}

std::string TomeTipStep::Text() const {
	return m_locKey_body.empty() ? "" : ScriptLocalization::Get(m_locKey_body);
}

// ---- Asking for a tip ----

Def<TomeTip> TomeTip::GetTip(GameTipTypeID id) {
	std::string name(engine::EnumName(id));
	if (Def<TomeTip> *tip = tipsRegular.TryGetValue(name))
		return *tip;
	Globals::ReportError("Trying to show gameTip that isn't in the Tips Dictionary: " + name);
	return nullptr;
}

// An id that isn't in the dictionary gives false even if it was saved as shown, and GetTip reports
// it.
bool TomeTip::EverShown(GameTipTypeID id) {
	return GetTip(id) && std::ranges::find(TipsShownBefore, engine::EnumName(id)) != TipsShownBefore.end();
}

void TomeTip::SaveCompletedState() {
	// A tip that is read twice is still listed once.
	if (std::ranges::find(TipsShownBefore, ID) == TipsShownBefore.end())
		TipsShownBefore.push_back(ID);
}
