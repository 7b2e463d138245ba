/*
 * Tests Web against HTTP and HTTPS servers that run inside this program, on ports the system
 * picks. The servers answer from their own threads, while requests move on as the test thread
 * calls Web::Poll, mostly through Finish. Web's settings are shared by the whole program, so the
 * fixture resets them after each test. One host name is caught in getaddrinfo, which lets a test
 * hold a name lookup for as long as it needs.
 */
#include <httplib.h>

#include <dlfcn.h>
#include <netdb.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "engine/web/Web.h"

using namespace engine;
using testing::HasSubstr;

namespace {

// Stands for a name server that is asked for this host and says nothing until the test allows it.
struct SilentNameServer {
	static constexpr const char *HOST = "silent.example";
	// The lookup sets isAsked and isDone, the test sets mayAnswer. They are atomic because the
	// lookup may run on another thread. Once mayAnswer is true it stays so, and later lookups of
	// this host return at once.
	std::atomic<bool> isAsked = false, mayAnswer = false, isDone = false;
} s_nameServer;

} // namespace

// The libraries of this program look names up here.
extern "C" int getaddrinfo(const char *host, const char *service, const addrinfo *hints, addrinfo **found) {
	// The host may be null when just a service is looked up, and a null pointer must not reach the
	// comparison.
	if (host && host == std::string_view(SilentNameServer::HOST)) {
		s_nameServer.isAsked = true;
		// Blocks while the value is false; if it is true already, this returns at once.
		s_nameServer.mayAnswer.wait(false);
		s_nameServer.isDone = true;
		return EAI_AGAIN;
	}
	// RTLD_NEXT finds the definition after this one, the system's own. A call by name would end up
	// here again.
	static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
	return system(host, service, hints, found);
}

namespace {

// A server on this machine, which answers from a thread of its own.
template <class Server>
struct Running {
	Server server;
	int port = 0;
	std::thread thread;

	template <class... Arguments>
	explicit Running(Arguments... arguments) : server(arguments...) {}
	// Binding comes first, so the port is known before the thread starts. Returning once the
	// server runs means that requests, and a stop, find it ready. Handlers have to be added before
	// this.
	void Start() {
		port = server.bind_to_any_port("127.0.0.1");
		thread = std::thread([this] { server.listen_after_bind(); });
		while (!server.is_running())
			std::this_thread::yield();
	}
	~Running() {
		// A connection that stays open would keep the server waiting.
		Web::Shutdown();
		server.stop();
		// A server that was not started has no thread to join; destroying a joinable thread would
		// end the program.
		if (thread.joinable())
			thread.join();
	}
};

// Polls until the reply is done, but gives up after 1000 rounds, so a stuck request fails the test
// and doesn't hang it. The assertion leaves this function alone: the caller goes on with the
// unfinished reply.
void Finish(const std::shared_ptr<WebReply> &reply) {
	for (int i = 0; i < 1000 && !reply->Done(); i++)
		Web::Poll(20);
	ASSERT_TRUE(reply->Done());
}

struct WebTest : testing::Test {
	Running<httplib::Server> local;
	// Holds /slow back until a test, or the fixture's end, sets it.
	std::atomic<bool> released = false;

	WebTest() {
		using httplib::Request, httplib::Response;
		// Sends the X-Sent header back as X-Seen, so a test can see what reached the server.
		local.server.Get("/hello", [](const Request &request, Response &response) {
			response.set_header("X-Seen", request.get_header_value("X-Sent"));
			response.set_content("hello", "text/plain");
		});
		local.server.Get("/moved", [](const Request &, Response &response) { response.set_redirect("/hello"); });
		// Leads from the web to a local file, which a client must not follow.
		local.server.Get("/file",
						 [](const Request &, Response &response) { response.set_redirect("file:///etc/hostname"); });
		local.server.Get("/missing", [](const Request &, Response &response) {
			response.status = 404;
			response.set_content("{\"error\":1}", "application/json");
		});
		// Tells what arrived: method, content type and body, then the decoded form fields and the
		// uploaded parts. The fields and parts are kept sorted by name, so their order can differ
		// from the order they were sent in.
		auto echo = [](const Request &request, Response &response) {
			std::string text = request.method + " " + request.get_header_value("Content-Type") + " " + request.body;
			for (const auto &[name, value] : request.params)
				text += "|" + name + "=" + value;
			for (const auto &[name, part] : request.files)
				text += "|" + name + "(" + part.filename + ")=" + part.content;
			response.set_content(text, "text/plain");
		};
		local.server.Post("/echo", echo);
		local.server.Put("/echo", echo);
		local.server.Get("/slow", [this](const Request &, Response &response) {
			while (!released)
				std::this_thread::sleep_for(std::chrono::milliseconds(1));
			response.set_content("late", "text/plain");
		});
		local.Start();
	}
	// The body runs before the members are destroyed. Without the release, stopping the server
	// would wait for a /slow handler that still loops.
	~WebTest() override {
		released = true;
		Web::SetReachable({});
		Web::SetAuthorities("");
	}

	std::string Url(const std::string &path) const { return "http://127.0.0.1:" + std::to_string(local.port) + path; }
	// The reply is done, but not necessarily a success; callers look at Error or Status.
	std::shared_ptr<WebReply> Answer(const std::string &path) const {
		auto reply = Web::Get(Url(path));
		Finish(reply);
		return reply;
	}
};

TEST_F(WebTest, TellsStatusHeadersAndBodyApart) {
	WebRequest request;
	request.url = Url("/hello");
	request.headers = {{"X-Sent", "龙"}};
	auto reply = Web::Send(request);
	// Sending merely starts the request; the reply can't be done before a poll.
	EXPECT_FALSE(reply->Done());
	EXPECT_EQ(Web::Running(), 1u);
	Finish(reply);
	EXPECT_EQ(Web::Running(), 0u);
	EXPECT_TRUE(reply->Succeeded());
	EXPECT_EQ(reply->Status(), 200);
	EXPECT_EQ(reply->Body(), "hello");
	// Header names are found whatever their case.
	EXPECT_EQ(reply->Header("x-seen"), "龙");
	EXPECT_EQ(reply->Progress(), 1);

	auto missing = Answer("/missing");
	// A 404 is no success, but it is a full reply: Error stays empty and the body can be read.
	// Error is for requests that got no usable reply.
	EXPECT_FALSE(missing->Succeeded());
	EXPECT_EQ(missing->Error(), "");
	EXPECT_EQ(missing->Status(), 404);
	EXPECT_EQ(missing->Body(), "{\"error\":1}");

	EXPECT_EQ(Answer("/moved")->Body(), "hello");
}

TEST_F(WebTest, SendsFormsPartsAndBodies) {
	auto form = Web::PostForm(Url("/echo"), {{"name", "a&b=龙 "}, {"x", "1"}});
	auto emptyForm = Web::PostForm(Url("/echo"), {});
	auto json = Web::PostJson(Url("/echo"), "{}");
	WebRequest parts;
	parts.url = Url("/echo");
	parts.method = "POST";
	// The length is given because the content begins with a zero byte, where a plain C string
	// would end. A part without a file name is an ordinary field.
	parts.parts = {{"name", "dragon", "", ""}, {"file", std::string("\0\1", 2), "a.png", "image/png"}};
	auto files = Web::Send(parts);
	WebRequest put;
	put.url = Url("/echo");
	put.method = "PUT";
	put.body = "raw";
	put.headers = {{"Content-Type", "text/x"}};
	auto raw = Web::Send(put);
	// All five are under way before the first is waited for, so their replies must not get mixed
	// up.
	for (const auto &reply : {form, emptyForm, json, files, raw})
		Finish(reply);
	EXPECT_EQ(form->Body(), "POST application/x-www-form-urlencoded name=a%26b%3D%E9%BE%99%20&x=1|name=a&b=龙 |x=1");
	EXPECT_EQ(emptyForm->Body(), "POST application/x-www-form-urlencoded ");
	EXPECT_EQ(json->Body(), "POST application/json {}");
	// Compared in part, because the content type before it holds a boundary that is made up for
	// each request.
	EXPECT_THAT(files->Body(), HasSubstr("|file(a.png)=" + std::string("\0\1", 2) + "|name()=dragon"));
	EXPECT_EQ(raw->Body(), "PUT text/x raw");
}

TEST_F(WebTest, ARedirectLosesNoBodyAndLeaksNoHeader) {
	using httplib::Request, httplib::Response;
	Running<httplib::Server> server;
	// Redirects to where the query says, with the status it names. Its body of 1000 bytes is
	// beyond the limit of 100 set below, so a redirect's own body must not count as the reply.
	auto lead = [](const Request &request, Response &response) {
		response.set_redirect(request.get_param_value("to"), std::stoi(request.get_param_value("status")));
		response.set_content(std::string(1000, ' '), "text/html");
	};
	// Reports method, content type, body and key as they arrived, with an empty field for what got
	// lost.
	auto tell = [](const Request &request, Response &response) {
		response.set_content(request.method + "|" + request.get_header_value("Content-Type") + "|" + request.body +
								 "|" + request.get_header_value("X-Key"),
							 "text/plain");
	};
	server.server.Put("/lead", lead).Post("/lead", lead).Get("/tell", tell).Put("/tell", tell).Post("/tell", tell);
	// Leads back to itself without end, so the client has to give up by itself.
	server.server.Put("/round", [](const Request &, Response &response) { response.set_redirect("/round", 307); });
	server.Start();
	// The same server under another host name, which makes it a different place to the client:
	// X-Key must not go there.
	std::string port = std::to_string(server.port), elsewhere = "http://localhost:" + port + "/tell";
	auto send = [&](const char *method, const std::string &path) {
		auto reply = Web::Send({.url = "http://127.0.0.1:" + port + path,
								.method = method,
								.headers = {{"Content-Type", "text/x"}, {"X-Key", "key"}},
								.body = "save",
								.replyLimit = 100});
		Finish(reply);
		return reply->Succeeded() ? reply->Body() : "failed";
	};
	// A PUT keeps its method and body on 301 and 302. A 303 asks for a GET, which would drop what
	// was to be saved, so a PUT fails there. A POST turns into a GET without body and content type
	// on 302 and 303, but stays whole on 307. The key goes along just as long as the host is the
	// same.
	const struct {
		const char *method;
		int status;
		std::string to, arrives;
	} CASES[] = {
		{"PUT", 301, "/tell", "PUT|text/x|save|key"},
		{"PUT", 302, elsewhere, "PUT|text/x|save|"},
		{"PUT", 303, "/tell", "failed"},
		{"POST", 307, "/tell", "POST|text/x|save|key"},
		{"POST", 303, "/tell", "GET|||key"},
		{"POST", 302, elsewhere, "GET|||"},
	};
	for (const auto &test : CASES)
		EXPECT_EQ(send(test.method, "/lead?status=" + std::to_string(test.status) + "&to=" + Web::Escape(test.to)),
				  test.arrives)
			<< test.method << test.status;
	EXPECT_EQ(send("PUT", "/round"), "failed");
}

TEST_F(WebTest, AReplyStopsAtItsLimit) {
	// The reply comes packed, in far fewer bytes than either limit.
	auto echo = [&](size_t limit) {
		auto reply = Web::Send({.url = Url("/echo"),
								.method = "PUT",
								.headers = {{"Content-Type", "text/x"}},
								.body = std::string(100'000, 'a'),
								.replyLimit = limit});
		Finish(reply);
		return reply;
	};
	// The echo puts "PUT text/x " before the body: 11 + 100,000 bytes. A reply of exactly the
	// limit passes, and one byte less room fails it without leaving half a body.
	EXPECT_TRUE(echo(100'011)->Succeeded());
	auto large = echo(100'010);
	EXPECT_THAT(large->Error(), HasSubstr("larger"));
	EXPECT_EQ(large->Body(), "");
}

TEST_F(WebTest, FailsWithAReason) {
	// The handler holds its answer back, so the time limit must end this one.
	auto late = Web::Get(Url("/slow"), 0.05f);
	Finish(late);
	EXPECT_TRUE(late->TimedOut());
	EXPECT_EQ(late->Status(), 0);

	WebRequest split;
	split.url = Url("/hello");
	// The line break would begin a second header on the wire, so the request has to fail instead.
	split.headers = {{"X-Sent", "a\r\nX-Other: b"}};
	auto injected = Web::Send(split);
	Finish(injected);
	EXPECT_THAT(injected->Error(), HasSubstr("header"));

	// A port without a server, a scheme that isn't the web's, text that is no address, and a
	// redirect to a file: each fails with a reason, and none counts as timed out.
	for (std::string url : {std::string("http://127.0.0.1:1/"), std::string("file:///etc/hostname"),
							std::string("no address"), std::string(), Url("/file")}) {
		auto reply = Web::Get(url);
		Finish(reply);
		EXPECT_NE(reply->Error(), "") << url;
		EXPECT_FALSE(reply->TimedOut());
		EXPECT_EQ(reply->Body(), "");
	}
}

TEST_F(WebTest, ASilentNameServerHoldsNobodyUp) {
	// With the fault a poll waits for the answer; this way the test fails then, and doesn't hang.
	std::jthread rescuer([](std::stop_token stop) {
		// Lets go after about ten seconds. When the test ends sooner, the jthread's destructor
		// asks it to stop and joins it, and the held lookup is released as well.
		for (int i = 0; i < 100 && !stop.stop_requested(); i++)
			std::this_thread::sleep_for(std::chrono::milliseconds(100));
		s_nameServer.mayAnswer = true;
		s_nameServer.mayAnswer.notify_all();
	});
	// First the time limit ends the request, then a shutdown does; neither may wait for the
	// lookup.
	for (bool isShutDown : {false, true}) {
		s_nameServer.isAsked = false;
		std::shared_ptr<WebReply> reply;
		// On a busy machine the time can be up before the name server is asked.
		for (; !s_nameServer.isAsked; Web::Poll(1))
			if (!reply || reply->Done())
				reply = Web::Get(std::string("http://") + SilentNameServer::HOST, isShutDown ? 0 : 0.05f);
		if (isShutDown)
			Web::Shutdown();
		else
			Finish(reply);
		EXPECT_NE(reply->Error(), "");
		// Still false, so the request ended while the lookup was held.
		EXPECT_FALSE(s_nameServer.isDone);
	}
}

TEST_F(WebTest, CanBeCancelled) {
	auto slow = Web::Get(Url("/slow"));
	// One poll gets the request under way, so that a running one is cancelled.
	Web::Poll();
	slow->Cancel();
	EXPECT_TRUE(slow->Done());
	EXPECT_EQ(slow->Error(), "Cancelled");
	// The server now answers a request that nobody waits for; its text must not turn up in the
	// reply.
	released = true;
	Web::Poll(10);
	EXPECT_EQ(slow->Body(), "");

	auto cut = Web::Get(Url("/hello"));
	Web::Poll();
	Web::Shutdown();
	EXPECT_EQ(cut->Error(), "Cancelled");
	// It starts again by itself.
	EXPECT_EQ(Answer("/hello")->Body(), "hello");
}

TEST_F(WebTest, CanBeCutOff) {
	EXPECT_TRUE(Web::IsThisMachine(Url("/hello")));
	// Names that just look local: the first goes on after the address, the second has "localhost"
	// as user name and play.example as host. The last two are no full addresses.
	for (const char *other : {"http://127.0.0.1.example/", "http://localhost@play.example/", "localhost", ""})
		EXPECT_FALSE(Web::IsThisMachine(other)) << other;
	// This cuts off even the server on this machine; the tests rely on the fixture to undo it.
	Web::SetReachable(false);
	EXPECT_FALSE(Web::Reachable(Url("/")));
	EXPECT_NE(Answer("/hello")->Error(), "");
	Web::SetReachable(true);
	EXPECT_TRUE(Web::Reachable(Url("/")));
	EXPECT_EQ(Answer("/hello")->Error(), "");
}

// A key and a certificate for "localhost" that vouches for itself.
struct Certificate {
	EVP_PKEY *key = EVP_EC_gen("P-256");
	X509 *certificate = X509_new();

	Certificate() {
		// Versions count from zero: 2 stands for version 3, the one that can carry extensions.
		X509_set_version(certificate, 2);
		ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
		// Valid from yesterday until tomorrow, seen from the time of the test.
		X509_gmtime_adj(X509_getm_notBefore(certificate), -86400);
		X509_gmtime_adj(X509_getm_notAfter(certificate), 86400);
		X509_set_pubkey(certificate, key);
		// Points into the certificate and is freed with it.
		X509_NAME *name = X509_get_subject_name(certificate);
		X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char *>("Wyrmhold test"),
								   -1, -1, 0);
		// Issuer and subject are the same, so the certificate can serve as its own authority.
		X509_set_issuer_name(certificate, name);
		X509_EXTENSION *names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
		X509_add_ext(certificate, names, -1);
		// The certificate has taken a copy, so this one is still ours to free.
		X509_EXTENSION_free(names);
		// Comes last, because the signature covers everything set before it.
		X509_sign(certificate, key, EVP_sha256());
	}
	~Certificate() {
		X509_free(certificate);
		EVP_PKEY_free(key);
	}

	std::string Pem() const {
		BIO *memory = BIO_new(BIO_s_mem());
		PEM_write_bio_X509(memory, certificate);
		char *text = nullptr;
		long size = BIO_get_mem_data(memory, &text);
		// The text belongs to the BIO and has to be copied before that is freed.
		std::string pem(text, size_t(size));
		BIO_free(memory);
		return pem;
	}
};

TEST_F(WebTest, ChecksCertificatesAndHostNames) {
	// Declared before the server, so that key and certificate outlive it.
	Certificate certificate;
	Running<httplib::SSLServer> secure(certificate.certificate, certificate.key);
	secure.server.Get(
		"/", [](const httplib::Request &, httplib::Response &response) { response.set_content("safe", "text/plain"); });
	secure.server.Get("/down", [this](const httplib::Request &, httplib::Response &response) {
		response.set_redirect(Url("/hello"));
	});
	secure.Start();
	std::string port = std::to_string(secure.port);
	std::string file = testing::TempDir() + "wyrmhold-authority.pem";
	Files::Write(file, certificate.Pem());

	auto bodyOf = [&](const std::string &host, const char *path = "/") {
		auto reply = Web::Get("https://" + host + ":" + port + path);
		Finish(reply);
		return reply->Error().empty() ? reply->Body() : "refused";
	};
	EXPECT_EQ(bodyOf("localhost"), "refused");
	Web::SetAuthorities(file);
	EXPECT_EQ(bodyOf("localhost"), "safe");
	EXPECT_EQ(bodyOf("127.0.0.1"), "refused");
	// Certificate and host are fine here, but the redirect leads from https to plain http.
	EXPECT_EQ(bodyOf("localhost", "/down"), "refused");
	Files::Delete(file);
}

} // namespace
