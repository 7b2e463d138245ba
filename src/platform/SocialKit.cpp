// The social network's kit asks the graph at the deployment's address. Who is logged in is up to the kit's local form.

#include "platform/SocialKit.h"

#include "engine/core/Routine.h"
#include "platform/Deployment.h"

namespace SocialKit {

namespace {

constexpr float TIME_OUT = 30;

engine::Routine Await(std::shared_ptr<engine::WebReply> reply, Answer answer) {
	co_await reply;
	answer({.Error = reply->Failure(), .RawResult = reply->Body()});
}

} // namespace

std::string AppId() {
	return Deployment::Get().social_network.app_id;
}

void API(const std::string &path, HttpMethod method, Answer answer, engine::WebFields form) {
	engine::WebRequest request{.url =
								   Deployment::Get().social_network.address + (path.starts_with('/') ? "" : "/") + path,
							   .method = method == HttpMethod::POST ? "POST" : "GET",
							   .form = std::move(form),
							   .timeOutInSeconds = TIME_OUT};
	if (std::optional<AccessToken> token = CurrentAccessToken())
		request.headers.emplace_back("Authorization", "Bearer " + token->TokenString);
	engine::Routines::Start(Await(engine::Web::Send(std::move(request)), answer), "SocialKit");
}

} // namespace SocialKit
