#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

// Where a new issue belongs. The last three may be empty.
struct IssueFields {
	std::optional<std::string> projectKey;
	std::optional<std::string> issueType;
	std::string fixVersion;
	std::string assignee;
	std::string parentIssueId;
};

// A client of the makers' issue tracker, for developers: it files issues and attaches files to them. The caller runs
// its routines, and stopping one cancels its request. A failure is logged and told to the callback, and never tried
// again.
namespace IssueReporter {

// Takes whether it went well, and then either the result or the reason. It may be none.
using Result = engine::Callback<bool, const std::string &>;
// Each has a file's name and its text.
using TextFiles = std::vector<std::pair<std::string, std::string>>;
using ImagePaths = std::vector<std::string>;

std::string kCreateMetaUrl();

// The login is sent to the tracker's own addresses alone.
void SetAccountCredentials(const std::string &username, const std::string &password);
std::string GetJsonFromIssueFields(const IssueFields &issueFields, const std::optional<std::string> &summary,
								   const std::optional<std::string> &description);

// The result of these three is the tracker's reply.
engine::Routine Coroutine_GetMetadata(std::string url, Result callback);
engine::Routine Coroutine_GetPermissions(Result callback);
engine::Routine Coroutine_AttachFilesToIssue(std::string issueKey, TextFiles textFiles, ImagePaths imageFiles,
											 Result callback);
// The result of these two is the new issue's key.
engine::Routine Coroutine_CreateIssue(IssueFields issueFields, std::string issueSummary, std::string issueDescription,
									  Result callback);
engine::Routine Coroutine_CreateIssueWithAttachments(IssueFields issueFields, std::string issueSummary,
													 std::string issueDescription, TextFiles textFiles,
													 ImagePaths imageFiles, Result callback);

// What a step has told, for a routine that goes on after it.
struct Outcome {
	// The callback keeps the outcome alive.
	static Result Into(std::shared_ptr<Outcome> outcome) {
		return [outcome](bool success, const std::string &text) { *outcome = {success, text}; };
	}

	bool success = false;
	std::string text;
};

// The tracker needs a moment before a new issue takes attachments.
inline constexpr engine::Seconds WAIT_BEFORE_ATTACHING{1};

} // namespace IssueReporter
