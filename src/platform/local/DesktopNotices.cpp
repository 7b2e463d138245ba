#include "platform/local/DesktopNotices.h"

#include <libnotify/notify.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <string_view>
#include <thread>
#include <vector>

namespace {

// The thread, its work, and what it has shown. The thread may still be at work when the program ends, so nothing of
// this is ever destroyed.
class Messenger {
public:
	static Messenger &Instance() {
		static Messenger &s_messenger = *new Messenger;
		return s_messenger;
	}

	std::future<bool> Do(std::packaged_task<bool()> work) {
		std::future<bool> answer = work.get_future();
		std::lock_guard lock(m_lock);
		m_work.push_back(std::move(work));
		m_hasWork.notify_one();
		return answer;
	}

	// For the thread alone.
	std::vector<NotifyNotification *> shown;

private:
	Messenger() {
		notify_init("Wyrmhold");
		std::thread(&Messenger::Work, this).detach();
	}

	void Work() {
		for (;;) {
			std::unique_lock lock(m_lock);
			m_hasWork.wait(lock, [this] { return !m_work.empty(); });
			std::packaged_task<bool()> next = std::move(m_work.front());
			m_work.pop_front();
			lock.unlock();
			next();
		}
	}

	std::mutex m_lock;
	std::condition_variable m_hasWork;
	std::deque<std::packaged_task<bool()>> m_work;
};

// Most services read markup in a text, and would drop what stands behind a "<". The others show it as it is.
std::string Escaped(const std::string &text) {
	bool isMarkup = false;
	GList *abilities = notify_get_server_caps();
	for (GList *ability = abilities; ability; ability = ability->next)
		isMarkup |= std::string_view(static_cast<char *>(ability->data)) == "body-markup";
	g_list_free_full(abilities, g_free);
	if (!isMarkup)
		return text;
	char *markup = g_markup_escape_text(text.c_str(), -1);
	std::string escaped = markup;
	g_free(markup);
	return escaped;
}

} // namespace

std::future<bool> DesktopNotices::Show(const std::string &title, const std::string &text, const std::string &iconFile) {
	Messenger &messenger = Messenger::Instance();
	return messenger.Do(std::packaged_task<bool()>([=, &messenger] {
		NotifyNotification *notice = notify_notification_new(title.c_str(), Escaped(text).c_str(), iconFile.c_str());
		// Some desktops show no other picture of a program that they don't list.
		char *picture = g_filename_to_uri(iconFile.c_str(), nullptr, nullptr);
		notify_notification_set_hint(notice, "image-path", picture ? g_variant_new_take_string(picture) : nullptr);
		bool isShown = notify_notification_show(notice, nullptr);
		if (isShown)
			messenger.shown.push_back(notice);
		else
			g_object_unref(notice);
		return isShown;
	}));
}

void DesktopNotices::TakeBackAll() {
	Messenger &messenger = Messenger::Instance();
	messenger.Do(std::packaged_task<bool()>([&messenger] {
		for (NotifyNotification *notice : messenger.shown) {
			notify_notification_close(notice, nullptr);
			g_object_unref(notice);
		}
		messenger.shown.clear();
		return true;
	}));
}
