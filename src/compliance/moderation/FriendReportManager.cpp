/*
 * Holds the report reasons in one table and looks up their localization terms by id. The list for
 * the player and the text for a ban or warning both draw on it, and an unknown id falls back to
 * text that the caller supplied.
 */
#include "compliance/moderation/FriendReportManager.h"

#include "compliance/moderation/UserStateData.h"
#include "foundation/text/ScriptLocalization.h"

namespace {

// A row added here appears in the list, in this order, and in the lookups.
constexpr struct {
	const char *id, *text, *term;
} REASONS[] = {
	{"inappropriate_name", "Inappropriate or rude name", "Dialogs/Report_Option2"},
	{"offensive_camp", "Offensive Camp", "Dialogs/Report_Option5"},
	{"other", "Other", "Dialogs/Report_Option_Others"},
};

const char *TermOf(std::string_view id) {
	// The string_view makes this compare characters, not pointers.
	for (const auto &reason : REASONS)
		if (reason.id == id)
			return reason.term;
	return nullptr;
}

} // namespace

std::vector<ReportReason> FriendReportManager::REPORT_REASONS() {
	std::vector<ReportReason> reasons;
	for (const auto &reason : REASONS)
		reasons.push_back({reason.id, reason.text, ""});
	return reasons;
}

std::string FriendReportManager::GetReasonLocalizationKey(const std::string &id) {
	// The id doubles as the text, so an unknown "abc" comes back as "abc".
	return GetReasonLocalizationKey(ReportReason{id, id, ""});
}

std::string FriendReportManager::GetReasonLocalizationKey(const ReportReason &reason) {
	const char *term = TermOf(reason.id);
	return term ? term : reason.text;
}

std::string FriendReportManager::GetReportReason(const UserStateData &userStateData) {
	const char *term = TermOf(userStateData.reasonId);
	return term ? ScriptLocalization::Get(term) : userStateData.reasonId;
}
