// The help desk of this machine: a window with questions and answers, and a field to write in. Nobody reads what is
// written there. Each message gets the same answer, which is unread until the window is opened again.

#include "engine/core/Description.h"
#include "engine/core/Routine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/files/Preferences.h"
#include "engine/input/ReservedKey.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "platform/HelpDesk.h"

#include <nlohmann/json.hpp>

namespace Preferences = engine::Preferences;
using engine::Json;
using engine::Ref;

namespace {

// The first key holds the player's messages as a JSON array, the second how many of their answers are unread.
constexpr const char *MESSAGES = "HelpDesk.Messages";
constexpr const char *UNREAD = "HelpDesk.Unread";
constexpr size_t MOST_MESSAGES = 20;

HelpDesk::Listener s_listener;

Json Messages() {
	Json stored = engine::TryReadJson(Preferences::GetText(MESSAGES)), messages = Json::array();
	if (stored.is_array())
		std::ranges::copy_if(stored, std::back_inserter(messages), &Json::is_string);
	return messages;
}

void SetUnread(int count) {
	Preferences::SetInt(UNREAD, count);
	Preferences::Save();
}

// A new scene's listeners come in its first frame.
engine::Routine TellUnread() {
	co_await engine::NextFrame{};
	co_await engine::NextFrame{};
	s_listener.unreadMessagesCounted(engine::ToText(Preferences::GetInt(UNREAD)));
}

} // namespace

// Like another app's window it lies over everything, has the back key to itself, and stays when the game changes its
// scene.
class LocalHelpWindow : public engine::Component {
public:
	static void Show(const Json &configuration);

	void Send();
	void Close();

	static void Describe(engine::Description<LocalHelpWindow> &d);

private:
	void OnEnable() override { engine::Input::ReserveKey(engine::Key::Back); }
	void Update() override;
	void OnDisable() override { engine::Input::ReserveKey(std::nullopt); }
	// Adds a speech bubble of that template. One without a text says what its template does.
	void AddBubble(const char *templateName, const std::string &text = {});
	engine::Routine ScrollToEnd();

	static inline Ref<LocalHelpWindow> s_open;
	Ref<engine::Label> m_metadata;
	Ref<engine::Grid> m_conversation;
	Ref<engine::TextInput> m_field;
};

void LocalHelpWindow::Show(const Json &configuration) {
	if (s_open)
		return;
	s_open = engine::Instantiate("LocalHelpWindow")->Get<LocalHelpWindow>();
	std::vector<std::string> lines;
	for (const auto &[name, value] : configuration.at(HelpDesk::KEY__METADATA).items())
		lines.push_back(name + ": " +
						(value.is_string()         ? value.get<std::string>()
						 : value.is_number_float() ? engine::ToText(value.get<double>(), "0.##")
												   : engine::PrintJson(value)));
	s_open->m_metadata->SetText(engine::Join(lines, "\n"));
	for (const Json &message : Messages()) {
		s_open->AddBubble("LocalHelpMessage", message);
		s_open->AddBubble("LocalHelpAnswer");
	}
	if (Preferences::GetInt(UNREAD) != 0)
		SetUnread(0);
	engine::UITouch::CancelAll();
}

void LocalHelpWindow::Update() {
	if (engine::Input::ReservedKeyReleased())
		Close();
}

void LocalHelpWindow::Send() {
	std::string message(engine::Trim(m_field->Value()));
	m_field->SetValue("");
	m_field->Select();
	if (message.empty())
		return;
	Json messages = Messages();
	bool isFirst = messages.empty();
	if (messages.size() >= MOST_MESSAGES)
		messages.erase(0);
	messages.push_back(message);
	Preferences::SetText(MESSAGES, engine::PrintJson(messages));
	SetUnread(Preferences::GetInt(UNREAD) + 1);
	AddBubble("LocalHelpMessage", message);
	if (isFirst)
		s_listener.conversationStarted(message);
}

// The window stands until the frame ends, and so the key that closes it does nothing else.
void LocalHelpWindow::Close() {
	if (std::exchange(s_open, nullptr) != this)
		return;
	engine::Destroy(Object());
	s_listener.sessionEnded();
}

void LocalHelpWindow::AddBubble(const char *templateName, const std::string &text) {
	constexpr float MARGINS = 56;
	Ref<engine::SceneObject> bubble = engine::Instantiate(templateName, m_conversation->Object());
	Ref<engine::Label> label = bubble->GetBelow<engine::Label>();
	if (!text.empty())
		label->SetText(text);
	bubble->Get<engine::Widget>()->SetHeight(label->Height() + MARGINS);
	m_conversation->Reposition();
	StartRoutine(ScrollToEnd(), "ScrollToEnd");
}

// The list goes to its start by itself late in its first frame.
engine::Routine LocalHelpWindow::ScrollToEnd() {
	co_await engine::NextFrame{};
	co_await engine::NextFrame{};
	if (Ref<engine::ScrollView> view = m_conversation->Object()->GetAbove<engine::ScrollView>(); view->ShouldMove())
		view->SetDragAmount(0, 1);
}

void LocalHelpWindow::Describe(engine::Description<LocalHelpWindow> &d) {
	d.Field("metadata", &LocalHelpWindow::m_metadata);
	d.Field("conversation", &LocalHelpWindow::m_conversation);
	d.Field("field", &LocalHelpWindow::m_field);
	d.Operation("Send", &LocalHelpWindow::Send);
	d.Operation("Close", &LocalHelpWindow::Close);
}
REGISTER_COMPONENT(LocalHelpWindow)

// Each scene is told of an unread answer anew, so that its mark outlasts a level and a restart.
void HelpDesk::Start(Listener listener) {
	s_listener = std::move(listener);
	void (*remind)(const std::string &, int) = [](const std::string &, int) {
		if (Preferences::GetInt(UNREAD) > 0)
			RequestUnreadMessagesCount();
	};
	engine::Scenes::Loaded().Add(remind);
}

void HelpDesk::ShowFAQs(const Json &configuration) {
	LocalHelpWindow::Show(configuration);
}

void HelpDesk::RequestUnreadMessagesCount() {
	engine::Routines::Start(TellUnread());
}
