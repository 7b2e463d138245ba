/*
 * Runs HTTP requests through curl's multi interface, driven by repeated calls of Web::Poll. Send
 * queues a WebTransfer and hands out its shared WebReply; Poll prepares what waits, lets curl work
 * and passes each finished transfer to End, which closes the reply or has Redirect queue the
 * request again. curl's callbacks fill the reply during Poll. All of this shares s_web without a
 * lock, so the calls must not overlap between threads, and nothing moves while nobody polls.
 */
#include "engine/web/Web.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>

#include "engine/bytes/Base64.h"
#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/text/FirstWords.h"
#include "engine/text/Strings.h"

namespace engine {

// A request on its way. It lives until its reply is done; the caller may have lost interest long before.
struct WebTransfer {
	// Changes on the way: PrepareMethod turns the form into the body, and Redirect rewrites
	// address, method and headers. curl reads the body from here, so it must stay untouched while
	// the handle lives.
	WebRequest request;
	// Shared with the caller. Once it is done, Poll drops the transfer.
	std::shared_ptr<WebReply> reply = std::make_shared<WebReply>();
	// Null means waiting to be started, either for the first time or after a redirect.
	CURL *handle = nullptr;
	curl_slist *headers = nullptr;
	curl_mime *parts = nullptr;
	// curl writes its message here, so the buffer has to outlive the handle.
	char error[CURL_ERROR_SIZE] = "";
	int redirects = 0;
	// Tells End that TakeBody broke off the transfer itself, which curl reports as a mere write
	// error.
	bool isTooLarge = false;

	explicit WebTransfer(WebRequest request) : request(std::move(request)) {}
	// curl keeps pointers to this object and its members, so it can't be copied and is held by
	// unique_ptr.
	WebTransfer(const WebTransfer &) = delete;
	~WebTransfer() { Release(); }

	void Prepare();
	void End(std::string_view error);
	void End(CURLcode result);

private:
	void Release();
	long Status() const;
	// Makes the request the one that the answer leads to, which the next poll starts.
	void Redirect(std::string address, long status);
	void PrepareMethod();
	void PrepareHeaders();
	void PrepareParts();

	static size_t TakeBody(char *bytes, size_t, size_t size, void *transfer);
	static size_t TakeHeader(char *bytes, size_t, size_t size, void *transfer);
	static int TakeProgress(void *transfer, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t);
};

namespace {

// Applies to connecting and to a stalled transfer, when the request sets no time limit of its own.
constexpr long SILENCE_IN_SECONDS = 60;
constexpr int MAX_REDIRECTS = 10;
// The page that comes with a redirect may have this size, however small the reply must be.
constexpr size_t REDIRECT_LIMIT = 64 * 1024;
constexpr size_t MAX_HEADERS = 1000;
constexpr long BUFFER_SIZE = 256 * 1024;
constexpr const char *FORM = "application/x-www-form-urlencoded";

struct State {
	CURLM *multi = nullptr;
	std::vector<std::unique_ptr<WebTransfer>> transfers;
	// When set, this overrides any look at the networks; when empty, HasNetwork decides.
	std::optional<bool> reachable;
	bool hasNetwork = false;
	double nextLookAtNetworks = 0;
	std::string authorities;
	void (*beforeEachPoll)() = nullptr;
} s_web;

// One piece of an address, as curl will read it. It is empty for a text that is no address.
std::string PieceOf(const std::string &address, CURLUPart which) {
	std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
	char *text = nullptr;
	if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) == CURLUE_OK)
		curl_url_get(url.get(), which, &text, CURLU_DEFAULT_PORT);
	// Scheme and host don't depend on case, so lower case makes the pieces comparable. With the
	// default port filled in, an https address with port 443 equals one that names no port.
	std::string piece = ToLower(text ? text : "");
	curl_free(text);
	return piece;
}

bool HaveOneHost(const std::string &a, const std::string &b) {
	return std::ranges::all_of(std::array{CURLUPART_SCHEME, CURLUPART_HOST, CURLUPART_PORT},
							   [&](CURLUPart which) { return PieceOf(a, which) == PieceOf(b, which); });
}

bool NamesContentType(const WebRequest &request) {
	return std::ranges::any_of(request.headers,
							   [](const auto &header) { return EqualsIgnoreCase(header.first, "Content-Type"); });
}

// Other statuses of the 300s, such as 304, lead nowhere and are handed to the caller as they are.
bool IsRedirect(long status) {
	return status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
}

// The game's own services answer on this machine, where no proxy leads.
std::string HostsWithoutProxy() {
	// The option for curl replaces the environment's no_proxy, so its hosts are appended here to
	// stay in force.
	const char *others = std::getenv("no_proxy");
	return std::string("localhost,127.0.0.1,::1") + (others && *others ? "," : "") + (others ? others : "");
}

bool HasNetwork() {
	ifaddrs *all = nullptr;
	// If the system can't list its networks, requests are allowed to try.
	if (getifaddrs(&all) != 0)
		return true;
	bool found = false;
	for (ifaddrs *one = all; one; one = one->ifa_next) {
		// An interface may come without an address, and only IP addresses count. The loopback is
		// up without any network, so it is left out below.
		bool isIP = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
		found |= isIP && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
	}
	freeifaddrs(all);
	return found;
}

void StartTransfers() {
	if (!s_web.multi) {
		curl_global_init(CURL_GLOBAL_DEFAULT);
		s_web.multi = curl_multi_init();
	}
	for (auto &transfer : s_web.transfers) {
		// A transfer with a handle is already under way. Redirect leaves a null handle and an open
		// reply, so its transfer is started again here.
		if (transfer->handle || transfer->reply->Done())
			continue;
		// An empty optional doesn't equal false, so requests are refused only after
		// SetReachable(false).
		if (s_web.reachable == false) {
			transfer->End("There is no network.");
			continue;
		}
		// A request that can't be prepared ends with its own error, and the others still start.
		try {
			transfer->Prepare();
			curl_multi_add_handle(s_web.multi, transfer->handle);
		} catch (const Exception &exception) {
			transfer->End(exception.what());
		}
	}
}

} // namespace

// The handle leaves the multi handle before it is freed, and the lists it points to go after it.
// Each pointer is nulled, so the destructor can call this again after a redirect.
void WebTransfer::Release() {
	if (handle && s_web.multi)
		curl_multi_remove_handle(s_web.multi, handle);
	curl_easy_cleanup(std::exchange(handle, nullptr));
	curl_slist_free_all(std::exchange(headers, nullptr));
	curl_mime_free(std::exchange(parts, nullptr));
}

long WebTransfer::Status() const {
	long status = 0;
	curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
	return status;
}

// curl could follow by itself, but would take the request's headers to any host, and send a PUT on without its body.
void WebTransfer::Redirect(std::string address, long status) {
	// Ten redirects are followed; the eleventh ends the request.
	if (++redirects > MAX_REDIRECTS)
		return End("The server redirects too often.");
	if (PieceOf(request.url, CURLUPART_SCHEME) == "https" && PieceOf(address, CURLUPART_SCHEME) != "https")
		return End("What began encrypted must go on encrypted.");
	// After 301, 302 or 303 a POST goes on as a GET without a body. 307 and 308 repeat it whole,
	// and other methods keep method and body.
	bool dropsBody = request.method == "POST" && status <= 303;
	if (dropsBody) {
		request.method = "GET";
		request.body.clear();
		request.parts.clear();
	}
	// Compared before request.url is overwritten. On another host all headers go except
	// Content-Type, which stays as long as the body does; on the same host only the Content-Type
	// of a dropped body goes.
	bool leavesHost = !HaveOneHost(request.url, address);
	std::erase_if(request.headers, [&](const auto &header) {
		return EqualsIgnoreCase(header.first, "Content-Type") ? dropsBody : leavesHost;
	});
	// The limit covers the whole chain: 10 seconds with 3 spent leave 7. It stays above 0, since 0
	// would mean no limit. The time must be read before Release frees the handle.
	if (request.timeOutInSeconds > 0) {
		double spent = 0;
		curl_easy_getinfo(handle, CURLINFO_TOTAL_TIME, &spent);
		request.timeOutInSeconds = std::max(0.001f, request.timeOutInSeconds - float(spent));
	}
	// The caller holds this very reply, so it is emptied in place. Release then nulls the handle,
	// which marks the transfer as waiting.
	request.url = std::move(address);
	*reply = WebReply();
	Release();
}

void WebTransfer::Prepare() {
	handle = curl_easy_init();
	if (!handle)
		throw Exception("A web request could not be made.");
	curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
	// Poll gets from a finished handle back to its transfer through this pointer.
	curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
	curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, error);
	// Each redirect is prepared here anew, so it is held to the same protocols.
	curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
	curl_easy_setopt(handle, CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
	curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
	// The end of a request would wait for its thread, which may still be asking a name server that is silent.
	curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
	curl_easy_setopt(handle, CURLOPT_BUFFERSIZE, BUFFER_SIZE);
	if (!s_web.authorities.empty())
		curl_easy_setopt(handle, CURLOPT_CAINFO, s_web.authorities.c_str());

	// The limit is for the whole request. curl takes 0 for no limit, so 0.0004 seconds become 1
	// millisecond.
	if (request.timeOutInSeconds > 0) {
		curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, std::max(1L, long(request.timeOutInSeconds * 1000)));
	} else {
		// Without a limit a download may last as long as bytes arrive; it ends after 60 seconds at
		// less than one byte per second.
		curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, SILENCE_IN_SECONDS);
		curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, SILENCE_IN_SECONDS);
		curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
	}

	curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, TakeBody);
	curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
	curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, TakeHeader);
	curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
	curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, TakeProgress);
	curl_easy_setopt(handle, CURLOPT_XFERINFODATA, this);
	// curl calls TakeProgress only when this is switched off.
	curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);

	// The method comes first, because it may add the form's Content-Type to the headers written
	// next.
	PrepareMethod();
	PrepareHeaders();
}

void WebTransfer::PrepareMethod() {
	// Parts take precedence over a form.
	if (!request.parts.empty()) {
		PrepareParts();
	} else if (!request.form.empty()) {
		if (!NamesContentType(request))
			request.headers.emplace_back("Content-Type", FORM);
		// The form is emptied as it is read; otherwise a redirect that keeps the body would append
		// it a second time. Fields a = "1 2" and b = "x" become "a=1%202&b=x".
		for (const auto &[name, value] : std::exchange(request.form, {}))
			request.body += (request.body.empty() ? "" : "&") + Web::Escape(name) + "=" + Web::Escape(value);
	}
	if (request.method == "HEAD")
		curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
	else if (request.parts.empty() && (request.method != "GET" || !request.body.empty())) {
		// The size is given because a body may contain zero bytes. curl keeps only a pointer to
		// the body and doesn't copy it.
		curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
		curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.c_str());
	}
	// This changes just the method's name; the body is still sent the way a POST sends it.
	if (request.method != "GET" && request.method != "POST" && request.method != "HEAD")
		curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
}

void WebTransfer::PrepareParts() {
	parts = curl_mime_init(handle);
	for (const WebPart &part : request.parts) {
		curl_mimepart *mime = curl_mime_addpart(parts);
		curl_mime_name(mime, part.name.c_str());
		// curl copies the content, so request.parts stays whole for a redirect that has to send it
		// again.
		curl_mime_data(mime, part.content.data(), part.content.size());
		if (!part.fileName.empty())
			curl_mime_filename(mime, part.fileName.c_str());
		if (!part.contentType.empty())
			curl_mime_type(mime, part.contentType.c_str());
	}
	curl_easy_setopt(handle, CURLOPT_MIMEPOST, parts);
}

void WebTransfer::PrepareHeaders() {
	// The server need not be asked whether it wants the body.
	headers = curl_slist_append(headers, "Expect:");
	// Left to itself, curl calls every body a form.
	if (request.parts.empty() && !NamesContentType(request))
		headers = curl_slist_append(headers, "Content-Type:");
	// The exception reaches StartTransfers, which ends the request before anything is sent. A
	// header X without a value is handed over as "X;", and curl then sends "X:".
	for (const auto &[name, value] : request.headers) {
		if (name.find_first_of("\r\n:") != name.npos || value.find_first_of("\r\n") != value.npos)
			throw Exception("A web request has a header that would begin another one.");
		// curl leaves out a header without a value unless it ends so.
		headers = curl_slist_append(headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
	}
	// curl doesn't copy the list, so it is kept until Release.
	curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
}

size_t WebTransfer::TakeBody(char *bytes, size_t, size_t size, void *transfer) {
	WebTransfer &self = *static_cast<WebTransfer *>(transfer);
	// The status is known by now, as the headers come before the body.
	size_t limit = IsRedirect(self.Status()) ? REDIRECT_LIMIT : self.request.replyLimit;
	self.isTooLarge = self.reply->m_body.size() + size > limit;
	// Taking fewer bytes than offered makes curl break off. With a limit of 1000 and 900 bytes
	// stored, a piece of 200 is refused whole.
	if (self.isTooLarge)
		return 0;
	self.reply->m_body.append(bytes, size);
	return size;
}

size_t WebTransfer::TakeHeader(char *bytes, size_t, size_t size, void *transfer) {
	WebReply &reply = *static_cast<WebTransfer *>(transfer)->reply;
	std::string_view line(bytes, size);
	// curl delivers one line per call. The first colon splits it, so a value may contain more, and
	// the blank line at the end has none and is skipped.
	size_t colon = line.find(':');
	// Each answer on the way, such as a proxy's, begins with its status.
	if (line.starts_with("HTTP/"))
		reply.m_headers.clear();
	else if (colon != line.npos)
		reply.m_headers.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
	// Returning 0 breaks off the transfer at header 1001 of one answer.
	return reply.m_headers.size() <= MAX_HEADERS ? size : 0;
}

int WebTransfer::TakeProgress(void *transfer, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
	// The total is 0 while the size is unknown, and then the progress stays as it was.
	if (total > 0)
		static_cast<WebTransfer *>(transfer)->reply->m_progress = float(double(now) / double(total));
	// Any other value would make curl abort.
	return 0;
}

void WebTransfer::End(std::string_view error) {
	reply->m_error = error;
	reply->m_done = true;
}

void WebTransfer::End(CURLcode result) {
	long status = Status();
	char *address = nullptr;
	// The address is complete even if the server sent a relative one. It belongs to the handle, so
	// Redirect receives a copy before Release.
	curl_easy_getinfo(handle, CURLINFO_REDIRECT_URL, &address);
	// A 303 asks for a GET, whose success would say nothing of what a PUT has sent.
	bool mayFollow = status != 303 || request.method == "GET" || request.method == "HEAD" || request.method == "POST";
	// A redirect that isn't followed falls through and ends as a reply with its own status.
	if (result == CURLE_OK && address && IsRedirect(status) && mayFollow && request.followsRedirects)
		return Redirect(address, status);

	reply->m_status = int(status);
	// Comes before the general case, which would report curl's write error instead.
	if (isTooLarge) {
		reply->m_body.clear();
		return End("The reply is larger than it may be.");
	}
	reply->m_timedOut = result == CURLE_OPERATION_TIMEDOUT;
	if (result == CURLE_OK)
		reply->m_progress = 1;
	// curl's detailed message is preferred; without one the general text for the code serves. An
	// empty error says just that the transfer worked, whatever the status.
	End(result == CURLE_OK ? "" : *error ? error : curl_easy_strerror(result));
}

std::string_view WebReply::Header(std::string_view name) const {
	// The first header of that name wins. The view points into the reply and must not outlive it.
	for (const auto &[key, value] : m_headers)
		if (EqualsIgnoreCase(key, name))
			return value;
	return {};
}

std::string WebReply::Failure() const {
	// An error of the transfer itself goes before the status; an answer without one reads like
	// "Status 404".
	return Succeeded() || !m_error.empty() ? m_error : "Status " + std::to_string(m_status);
}

std::string WebReply::Reason() const {
	// The body is quoted only when the server answered with a failure, as a broken transfer has
	// its own error.
	std::string words = Succeeded() || !m_error.empty() ? "" : FirstWords(m_body);
	return words.empty() ? Failure() : Failure() + ": " + words;
}

void WebReply::Cancel(std::string_view error) {
	// A finished reply keeps its error. A running one is dropped by the next Poll, which also
	// takes its handle from curl.
	if (!m_done)
		m_error = error;
	m_done = true;
}

std::shared_ptr<WebReply> Web::Send(WebRequest request) {
	// Nothing is sent before the next Poll.
	s_web.transfers.push_back(std::make_unique<WebTransfer>(std::move(request)));
	return s_web.transfers.back()->reply;
}

std::shared_ptr<WebReply> Web::Get(std::string_view url, float timeOutInSeconds) {
	WebRequest request;
	request.url = url;
	request.timeOutInSeconds = timeOutInSeconds;
	return Send(std::move(request));
}

std::shared_ptr<WebReply> Web::PostForm(std::string_view url, WebFields form, float timeOutInSeconds) {
	WebRequest request;
	request.url = url;
	request.method = "POST";
	// An empty form is one too.
	request.headers = {{"Content-Type", FORM}};
	request.form = std::move(form);
	request.timeOutInSeconds = timeOutInSeconds;
	return Send(std::move(request));
}

std::shared_ptr<WebReply> Web::PostJson(std::string_view url, std::string_view json, float timeOutInSeconds) {
	WebRequest request;
	request.url = url;
	request.method = "POST";
	request.headers = {{"Content-Type", "application/json"}};
	request.body = json;
	request.timeOutInSeconds = timeOutInSeconds;
	return Send(std::move(request));
}

void Web::Poll(int waitMilliseconds) {
	// Runs even when nothing is queued, so requests it sends start in this same Poll.
	if (s_web.beforeEachPoll)
		s_web.beforeEachPoll();
	if (s_web.transfers.empty())
		return;
	// Cancelled transfers go before curl works again, so that nothing more is written into their
	// replies.
	std::erase_if(s_web.transfers, [](const auto &transfer) { return transfer->reply->Done(); });
	StartTransfers();
	int running = 0;
	// Waits at most this long, and less when something happens on a connection.
	if (waitMilliseconds > 0)
		curl_multi_poll(s_web.multi, nullptr, 0, waitMilliseconds, nullptr);
	curl_multi_perform(s_web.multi, &running);
	int left = 0;
	while (CURLMsg *message = curl_multi_info_read(s_web.multi, &left)) {
		char *transfer = nullptr;
		curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
		// End may release the handle through Redirect, which makes the message invalid, so nothing
		// is read from it afterwards.
		reinterpret_cast<WebTransfer *>(transfer)->End(message->data.result);
	}
	// Redirected transfers aren't done, so they stay for the next Poll.
	std::erase_if(s_web.transfers, [](const auto &transfer) { return transfer->reply->Done(); });
}

void Web::BeforeEachPoll(void (*function)()) {
	s_web.beforeEachPoll = function;
}

size_t Web::Running() {
	// Requests still waiting to start count too; cancelled ones don't.
	return size_t(std::count_if(s_web.transfers.begin(), s_web.transfers.end(),
								[](const auto &transfer) { return !transfer->reply->Done(); }));
}

void Web::Shutdown() {
	// Replies are cancelled first, so callers who still hold one see it done. The transfers must
	// go while the multi handle exists, since Release removes their handles from it. A later Poll
	// with requests makes a new one.
	for (auto &transfer : s_web.transfers)
		transfer->reply->Cancel();
	s_web.transfers.clear();
	curl_multi_cleanup(s_web.multi);
	s_web.multi = nullptr;
}

std::string Web::Escape(std::string_view text) {
	std::string result;
	result.reserve(text.size());
	// Works byte by byte, so a character of two UTF-8 bytes becomes two groups, such as é as
	// %C3%A9. A blank is %20, not a plus.
	for (char c : text) {
		bool plain =
			(c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || Contains("-._~", {&c, 1});
		if (plain)
			result += c;
		else
			result += "%" + ToUpper(ToHex({&c, 1}));
	}
	return result;
}

std::string Web::Unescape(std::string_view text) {
	std::string result;
	for (size_t i = 0; i < text.size(); i++) {
		// Where FromHex yields nothing, the % is kept as it stands. "a%20b" becomes "a b", and a
		// plus stays a plus.
		std::string byte = text[i] == '%' ? FromHex(text.substr(i + 1, 2)).value_or("") : "";
		result += byte.empty() ? text[i] : byte[0];
		i += 2 * byte.size();
	}
	return result;
}

bool Web::IsThisMachine(std::string_view address) {
	// The parsed host is compared, so "localhost" in a path doesn't count. curl gives an IPv6 host
	// in its brackets.
	std::string host = PieceOf(std::string(address), CURLUPART_HOST);
	return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

bool Web::Reachable(std::string_view address) {
	// The set answer goes before everything, even for this machine. Otherwise true means that some
	// network is up, not that the address answers.
	if (s_web.reachable)
		return *s_web.reachable;
	if (IsThisMachine(address))
		return true;
	// Every reported event asks, and the system takes long to list its networks.
	if (double now = Clock::Stopwatch(); now >= s_web.nextLookAtNetworks) {
		s_web.hasNetwork = HasNetwork();
		s_web.nextLookAtNetworks = now + 1;
	}
	return s_web.hasNetwork;
}

void Web::SetReachable(std::optional<bool> reachable) {
	s_web.reachable = reachable;
}

void Web::SetAuthorities(std::string_view pemFile) {
	// Read in Prepare, so it affects requests started afterwards.
	s_web.authorities = pemFile;
}

} // namespace engine
