/*
 * Sends web requests in two styles and turns what comes back into results or exceptions. The
 * callback adapter starts a coroutine for each request, which waits over frames and then hands an
 * HttpResult to the callback. The async adapter gives back an HttpReply at once, and its Result
 * throws if the request brought an error text. Both build their requests with MakeRequest, but
 * they keep time differently: Get and Post of the callback adapter count frames themselves, while
 * the others leave the time-out to the web client.
 */
#include "framework/web/HttpAdapter.h"

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/text/Strings.h"
#include "framework/HwException.h"

#include <algorithm>
#include <cmath>

using engine::WebReply;
using engine::WebRequest;

namespace {

// Leaves the time-out as WebRequest sets it; callers that want the client to keep time set it
// afterwards.
WebRequest MakeRequest(const char *method, const std::string &url, size_t replyLimit, std::string payload = {},
					   engine::WebFields headers = {}) {
	WebRequest request;
	request.url = url;
	request.method = method;
	request.replyLimit = replyLimit;
	request.body = std::move(payload);
	request.headers = std::move(headers);
	return request;
}

// A failed connection and an error status both become HttpError::Client. A good answer read with
// onlyBytes leaves the text empty, which spares a second copy of the body.
HttpResult ToResult(const WebReply &reply, bool onlyBytes, bool includeHTTPHeader) {
	HttpResult result;
	result.ResponseAsBytes = reply.Body();
	if (includeHTTPHeader)
		result.ResponseHTTPHeader = reply.Headers();
	if (reply.Succeeded()) {
		if (!onlyBytes)
			result.ResponseAsText = reply.Body();
	} else {
		result.Error = HttpError::Client;
		// On failure the text is a message and the body moves to ErrorPayload. A 404 without an
		// error text gives "The server answered with status 404".
		result.ResponseAsText =
			reply.Error().empty() ? "The server answered with status " + std::to_string(reply.Status()) : reply.Error();
		result.ErrorPayload = reply.Body();
		result.Reason = reply.Reason();
	}
	return result;
}

} // namespace

void HttpAdapterCorvaImpl::Get(const std::string &url, HttpResponseHandler callback, bool onlyBytes,
							   bool includeHTTPHeader) {
	m_coroutineController->Start(Request(MakeRequest("GET", url, replyLimit), std::move(callback), onlyBytes,
										 includeHTTPHeader, m_timeoutValue));
}

void HttpAdapterCorvaImpl::Post(const std::string &url, std::string payload, HttpResponseHandler callback,
								bool includeHTTPHeader, engine::WebFields headers) {
	m_coroutineController->Start(Request(MakeRequest("POST", url, replyLimit, std::move(payload), std::move(headers)),
										 std::move(callback), false, includeHTTPHeader, m_timeoutValue));
}

void HttpAdapterCorvaImpl::Put(const std::string &url, std::string payload, HttpResponseHandler callback,
							   bool includeHTTPHeader, engine::WebFields headers) {
	WebRequest request = MakeRequest("PUT", url, replyLimit, std::move(payload), std::move(headers));
	// The time-out is rounded up to whole seconds, so 2.5 becomes 3.
	request.timeOutInSeconds = std::ceil(m_timeoutValue);
	m_coroutineController->Start(PutRequest(std::move(request), std::move(callback), includeHTTPHeader));
}

// The parameters are taken by value and the method is static, because the coroutine runs on after
// Get or Post has returned. It must not lean on the caller's arguments or on the adapter.
engine::Routine HttpAdapterCorvaImpl::Request(WebRequest request, HttpResponseHandler callback, bool onlyBytes,
											  bool includeHTTPHeader, float timeoutValue) {
	std::shared_ptr<WebReply> reply = engine::Web::Send(std::move(request));
	float elapsed = 0;
	// The limit itself still counts as waiting. With a time-out of 1 and frames of 0.25, the loop
	// goes on at 1.0 and ends at 1.25.
	while (!reply->Done() && elapsed <= timeoutValue) {
		elapsed += engine::Clock::Delta();
		co_await engine::NextFrame{};
	}
	// Done is asked again, since the reply may have come in the very frame in which the time ran
	// out. The answer then wins over the time-out.
	if (reply->Done()) {
		callback(ToResult(*reply, onlyBytes, includeHTTPHeader));
	} else {
		reply->Cancel();
		HttpResult timeout;
		timeout.ResponseAsText = timeout.ErrorPayload = timeout.Reason = "Timeout";
		timeout.Error = HttpError::Timeout;
		callback(timeout);
	}
}

engine::Routine HttpAdapterCorvaImpl::PutRequest(WebRequest request, HttpResponseHandler callback,
												 bool includeHTTPHeader) {
	std::shared_ptr<WebReply> reply = engine::Web::Send(std::move(request));
	co_await reply;
	callback(ToResult(*reply, false, includeHTTPHeader));
}

const WebReply &HttpReply::Result() const {
	// Only an error text counts as a failure here. An error status without one is returned as an
	// answer, so callers must look at the status themselves.
	if (m_reply->Error().empty())
		return *m_reply;
	try {
		// The text becomes an engine exception first, because the helper takes an exception as the
		// cause.
		throw engine::Exception(m_reply->Error());
	} catch (const engine::Exception &cause) {
		throw HwExceptionHelper::CreateException(HwCoreErrors::HTTP_ADAPTER_EXCEPTION, cause);
	}
}

HttpAdapterAsyncImpl::HttpAdapterAsyncImpl(float timeoutValue, bool) : m_timeoutValue(timeoutValue) {}

std::shared_ptr<HttpReply> HttpAdapterAsyncImpl::Get(const std::string &url) {
	return Send("GET", url, {});
}

std::shared_ptr<HttpReply> HttpAdapterAsyncImpl::Post(const std::string &url, std::string payload,
													  engine::WebFields headers) {
	return Send("POST", url, std::move(payload), std::move(headers));
}

std::shared_ptr<HttpReply> HttpAdapterAsyncImpl::Put(const std::string &url, std::string payload,
													 engine::WebFields headers) {
	return Send("PUT", url, std::move(payload), std::move(headers));
}

std::shared_ptr<HttpReply> HttpAdapterAsyncImpl::Send(const std::string &method, const std::string &url,
													  std::string payload, engine::WebFields headers) {
	// A request's own headers stand above the adapter's.
	for (const auto &standing : m_defaultHeaders) {
		auto isSame = [&](const auto &own) { return engine::EqualsIgnoreCase(own.first, standing.first); };
		// Names are compared without regard to case, so a request's "content-type" keeps out a
		// standing "Content-Type". Added headers are compared too, so of two standing headers with
		// one name only the first can go in.
		if (std::ranges::none_of(headers, isSame))
			headers.push_back(standing);
	}
	WebRequest request = MakeRequest(method.c_str(), url, replyLimit, std::move(payload), std::move(headers));
	request.timeOutInSeconds = m_timeoutValue;
	return std::make_shared<HttpReply>(engine::Web::Send(std::move(request)));
}
