/*
 * Connects three input boxes and a few fields set in the scene to the IssueReporter. Awake fills
 * in the address and Start hands over the login, so both are there before a button is used. One
 * event asks for the metadata at the address in the box. The other starts PostIssue, which takes a
 * picture, creates the issue, waits, and then attaches the picture and a short text, with a log
 * line at each step.
 */
#include "devtools/tracker/IssueReporter.h"
#include "engine/core/Description.h"
#include "engine/core/Guard.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/log/Log.h"
#include "engine/widgets/TextInput.h"
#include "platform/Deployment.h"

namespace Log = engine::Log;

// Shows how the IssueReporter is used, in the scene "Dev_IssueReporter": one button files an issue with a picture of
// the screen, and the other logs what the tracker knows. The login comes from the deployment's settings.
class JiraExample : public engine::Component {
public:
	void Event_GetFromJira();
	void Event_PostToJira() { StartRoutine(PostIssue()); }
	static std::string GetPathToScreenshotFiles() { return engine::Files::DataFolder(); }

	static void Describe(engine::Description<JiraExample> &d);

private:
	// This is only a first value: Event_GetFromJira reads the box again, so another address can be
	// typed in.
	void Awake() override { _inputUrl->SetValue(IssueReporter::kCreateMetaUrl()); }
	void Start() override;
	engine::Routine PostIssue();

	std::string _projectKey;
	std::string _issueType;
	std::string _fixVersion;
	std::string _assignee;
	engine::Ref<engine::TextInput> _inputUrl;
	engine::Ref<engine::TextInput> _inputSummary;
	engine::Ref<engine::TextInput> _inputDescription;
};

void JiraExample::Start() {
	// The login is kept by the IssueReporter and not by this component, so it applies to every
	// later request to the tracker.
	IssueReporter::SetAccountCredentials(Deployment::Get().tracker.username, Deployment::Get().tracker.password);
}

void JiraExample::Event_GetFromJira() {
	Log::Info("Getting Jira metadata, url=" + _inputUrl->Value());
	StartRoutine(IssueReporter::Coroutine_GetMetadata(
		_inputUrl->Value(), [](bool, const std::string &text) { Log::Info("Received Jira metadata: " + text); }));
}

engine::Routine JiraExample::PostIssue() {
	using namespace IssueReporter;
	Log::Info("[JiraExample] Capturing screenshot...");
	// PostIssue uses the same path twice, here to save the picture and below to attach it.
	std::string picture = GetPathToScreenshotFiles() + "/screenshot.png";
	engine::Guarded("Capturing a screenshot", [&] { engine::Graphics::SavePicture(picture); });

	Log::Info("[JiraExample] Creating issue...");
	auto outcome = std::make_shared<Outcome>();
	// The fields are filled by position, so their order must match IssueFields. The empty last one
	// is the parent, which is then left out of the request.
	co_await Coroutine_CreateIssue({_projectKey, _issueType, _fixVersion, _assignee, ""}, _inputSummary->Value(),
								   _inputDescription->Value(), Outcome::Into(outcome));
	if (!outcome->success) {
		Log::Error("[JiraExample] Failed to create new issue, skipping attachments.");
		co_return;
	}
	// The key is copied because the same outcome is used again for the attachments, whose reply
	// overwrites its text.
	std::string key = outcome->text;
	Log::Info("[JiraExample] Created issue, key=" + key);
	// Coroutine_CreateIssueWithAttachments does this same sequence in one call. Here the steps are
	// run singly, which leaves room for a log line between them.
	co_await WAIT_BEFORE_ATTACHING;

	Log::Info("[JiraExample] Attaching files to issue, key=" + key);
	co_await Coroutine_AttachFilesToIssue(key, {{"hello_jira.txt", "Hello, Jira issue " + key}}, {picture},
										  Outcome::Into(outcome));
	if (outcome->success)
		Log::Info("[JiraExample] Successfully attached files, response=" + outcome->text);
	else
		Log::Error("[JiraExample] Failed to attach files, reason=" + outcome->text);
}

void JiraExample::Describe(engine::Description<JiraExample> &d) {
	// The names given here lack the underscore that the fields have, so the two must be kept in
	// step by hand.
	d.Field("projectKey", &JiraExample::_projectKey);
	d.Field("issueType", &JiraExample::_issueType);
	d.Field("fixVersion", &JiraExample::_fixVersion);
	d.Field("assignee", &JiraExample::_assignee);
	d.Field("inputUrl", &JiraExample::_inputUrl);
	d.Field("inputSummary", &JiraExample::_inputSummary);
	d.Field("inputDescription", &JiraExample::_inputDescription);
	d.Operation("Event_GetFromJira", &JiraExample::Event_GetFromJira);
	d.Operation("Event_PostToJira", &JiraExample::Event_PostToJira);
}
REGISTER_COMPONENT(JiraExample)
