#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using WebFields = std::vector<std::pair<std::string, std::string>>;

// One part of a form with files. Without a file name it is a plain field.
struct WebPart {
	std::string name;
	std::string content;
	std::string fileName;
	std::string contentType;
};

struct WebRequest {
	std::string url;
	std::string method = "GET";
	WebFields headers;
	std::string body;
	// Either of these makes the body.
	WebFields form;
	std::vector<WebPart> parts;
	// For the whole request. At 0 it may take as long as bytes keep coming, and fails after a minute without one.
	float timeOutInSeconds = 0;
	// A reply with more bytes than this, once unpacked, fails as soon as they have come.
	size_t replyLimit = 16 << 20;
	// Without this a redirect is the answer.
	bool followsRedirects = true;
};

// What came back. It changes only inside Web::Poll, so a frame sees one state of it.
class WebReply {
public:
	bool Done() const { return m_done; }
	// Whether the request is done, with a status from 200 to 299.
	bool Succeeded() const { return m_done && m_error.empty() && m_status >= 200 && m_status < 300; }

	// Why no whole answer came: no connection, a time-out, a wrong certificate. Empty otherwise, whatever the status.
	const std::string &Error() const { return m_error; }
	// Words why it has not succeeded, whether for an error or for its status. Empty after a success.
	std::string Failure() const;
	// The same for a log, with the first words of the answer but none that may be a key.
	std::string Reason() const;
	bool TimedOut() const { return m_timedOut; }
	// The status is 0 until the server has answered.
	int Status() const { return m_status; }
	const WebFields &Headers() const { return m_headers; }
	// The value of a header by its name in any case; empty when there is none.
	std::string_view Header(std::string_view name) const;
	const std::string &Body() const { return m_body; }

	// How much of the answer has come, from 0 to 1. It stays 0 while the server names no length.
	float Progress() const { return m_progress; }
	uint64_t BytesReceived() const { return m_body.size(); }

	// Ends the request at once, with that error.
	void Cancel(std::string_view error = "Cancelled");

private:
	friend struct WebTransfer;

	WebFields m_headers;
	std::string m_body;
	std::string m_error;
	float m_progress = 0;
	int m_status = 0;
	bool m_done = false;
	bool m_timedOut = false;
};

// Requests over HTTP and HTTPS. They run beside the game and are driven by Poll, all on the main thread.
// Certificates and host names are always checked. A request follows redirects, but its own headers stay with its host.
// After 301, 302 and 303 a POST goes on as a GET; a PUT, PATCH or DELETE goes on whole, or ends with the status 303.
namespace Web {

// Never fails at once: whatever is wrong shows in the reply, after the next Poll.
std::shared_ptr<WebReply> Send(WebRequest request);
std::shared_ptr<WebReply> Get(std::string_view url, float timeOutInSeconds = 0);
std::shared_ptr<WebReply> PostForm(std::string_view url, WebFields form, float timeOutInSeconds = 0);
std::shared_ptr<WebReply> PostJson(std::string_view url, std::string_view json, float timeOutInSeconds = 0);

// The engine calls this once a frame. A test's frames are shorter than any answer takes, so it may wait for one.
void Poll(int waitMilliseconds = 0);
// Poll calls this function first, so that a server on this machine hears of the game before its requests arrive.
void BeforeEachPoll(void (*function)());
// Requests that are not done yet.
size_t Running();
// Cancels what is still running, and closes connections that servers would wait for.
void Shutdown();

// Percent-encodes all but letters, digits and "-._~".
std::string Escape(std::string_view text);
// Undoes what Escape has done. A percent sign without two digits stays.
std::string Unescape(std::string_view text);

// Whether the address leads to this machine itself.
bool IsThisMachine(std::string_view address);
// Whether a request to the address can get there: it is of this machine, or the device has a network.
bool Reachable(std::string_view address);
// Overrides that; while it is set to false, every request fails. None gives the device's own answer again.
void SetReachable(std::optional<bool> reachable);
// Trusts this file of certificates in place of the system's.
void SetAuthorities(std::string_view pemFile);

} // namespace Web
} // namespace engine
