#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "engine/web/Web.h"
#include "framework/SceneAttachment.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

enum class HttpError { None, Client, Timeout };
ENUM_NAMES(HttpError, None, Client, Timeout)

// How a request ended. The text is the body, or what went wrong; the payload is the body of an answer that was an
// error.
struct HttpResult {
	std::string ResponseAsText;
	HttpError Error = HttpError::None;
	std::string ResponseAsBytes;
	std::string ErrorPayload;
	// What went wrong, for the log. It holds no key or token that the answer may have.
	std::string Reason;
	// Empty unless the headers were asked for.
	engine::WebFields ResponseHTTPHeader;
};
using HttpResponseHandler = engine::Callback<const HttpResult &>;

// Web requests that call back once, in a later frame.
class IHttpAdapter {
public:
	virtual ~IHttpAdapter() = default;
	virtual void Get(const std::string &url, HttpResponseHandler callback, bool onlyBytes = false,
					 bool includeHTTPHeader = false) = 0;
	virtual void Post(const std::string &url, std::string payload, HttpResponseHandler callback,
					  bool includeHTTPHeader = false, engine::WebFields headers = {}) = 0;
	virtual void Put(const std::string &url, std::string payload, HttpResponseHandler callback,
					 bool includeHTTPHeader = false, engine::WebFields headers = {}) = 0;
};

// Sends requests with the engine's web client. The time-out of Get and Post counts scaled time.
class HttpAdapterCorvaImpl final : public IHttpAdapter {
public:
	HttpAdapterCorvaImpl(std::shared_ptr<ICoroutineController> coroutineController, float timeoutValue)
		: m_coroutineController(std::move(coroutineController)), m_timeoutValue(timeoutValue) {}

	void Get(const std::string &url, HttpResponseHandler callback, bool onlyBytes = false,
			 bool includeHTTPHeader = false) override;
	void Post(const std::string &url, std::string payload, HttpResponseHandler callback, bool includeHTTPHeader = false,
			  engine::WebFields headers = {}) override;
	void Put(const std::string &url, std::string payload, HttpResponseHandler callback, bool includeHTTPHeader = false,
			 engine::WebFields headers = {}) override;

	// The most bytes that a reply may have.
	size_t replyLimit = engine::WebRequest().replyLimit;

private:
	static engine::Routine Request(engine::WebRequest request, HttpResponseHandler callback, bool onlyBytes,
								   bool includeHTTPHeader, float timeoutValue);
	static engine::Routine PutRequest(engine::WebRequest request, HttpResponseHandler callback, bool includeHTTPHeader);

	std::shared_ptr<ICoroutineController> m_coroutineController;
	float m_timeoutValue;
};

// A reply to wait for: `co_await reply`, then `reply->Result()`.
class HttpReply {
public:
	explicit HttpReply(std::shared_ptr<engine::WebReply> reply) : m_reply(std::move(reply)) {}

	bool Done() const { return m_reply->Done(); }
	// The answer, whatever its status; throws HwException 10009 when none came.
	const engine::WebReply &Result() const;

private:
	std::shared_ptr<engine::WebReply> m_reply;
};

// Web requests that routines wait for.
class IHttpAdapterAsync {
public:
	virtual ~IHttpAdapterAsync() = default;
	virtual void SetDefaultRequestHeaders(engine::WebFields headers) = 0;
	virtual std::shared_ptr<HttpReply> Get(const std::string &url) = 0;
	virtual std::shared_ptr<HttpReply> Post(const std::string &url, std::string payload,
											engine::WebFields headers = {}) = 0;
	virtual std::shared_ptr<HttpReply> Put(const std::string &url, std::string payload,
										   engine::WebFields headers = {}) = 0;
	virtual std::shared_ptr<HttpReply> Send(const std::string &method, const std::string &url, std::string payload,
											engine::WebFields headers = {}) = 0;
};

// Sends requests with the engine's web client, with the same headers on each. Certificates are always checked in full;
// the flag changes nothing.
class HttpAdapterAsyncImpl final : public IHttpAdapterAsync {
public:
	explicit HttpAdapterAsyncImpl(float timeoutValue, bool manualCertificateValidationFlag = false);

	// An empty list leaves the headers that stand.
	void SetDefaultRequestHeaders(engine::WebFields headers) override {
		if (!headers.empty())
			m_defaultHeaders = std::move(headers);
	}
	std::shared_ptr<HttpReply> Get(const std::string &url) override;
	std::shared_ptr<HttpReply> Post(const std::string &url, std::string payload,
									engine::WebFields headers = {}) override;
	std::shared_ptr<HttpReply> Put(const std::string &url, std::string payload,
								   engine::WebFields headers = {}) override;
	std::shared_ptr<HttpReply> Send(const std::string &method, const std::string &url, std::string payload,
									engine::WebFields headers = {}) override;

	// The most bytes that a reply may have.
	size_t replyLimit = engine::WebRequest().replyLimit;

private:
	float m_timeoutValue;
	engine::WebFields m_defaultHeaders;
};
