/*
 * Sends requests to the social network and reports their ends through callbacks. The constructors
 * do the work and the objects keep no state, so they may vanish while a reply is on its way.
 * Queries go through Get, whose reader turns the reply's text into a value and signals a bad reply
 * by throwing. Logins and score posts call SocialKit directly, while a picture is fetched by a
 * detached coroutine.
 */
#include "social/network/FacebookRequests.h"

#include "engine/graphics/Texture.h"
#include "engine/text/Json.h"
#include "framework/SceneAttachment.h"
#include "platform/Deployment.h"
#include "platform/SocialKit.h"

#include <nlohmann/json.hpp>

using engine::Json;
using SocialKit::HttpMethod;
using SocialKit::Result;

namespace FacebookRequests {

namespace {

constexpr const char *DETAILED_PROFILE =
	"/me?fields=id,cover,name,first_name,middle_name,last_name,age_range,link,gender,locale,picture,timezone,updated_"
	"time,verified,currency,installed,install_type,is_shared_login,email";
constexpr float PICTURE_TIME_OUT = 30;

// The reader takes the reply's text, and throws when that lacks something.
template <class T, class Reader>
void Get(const std::string &path, engine::Callback<const T &> success, Failure failure, Reader read) {
	// Captures by copy, because Get returns before the reply arrives and references to its
	// arguments would dangle.
	SocialKit::API(path, HttpMethod::GET, [=](const Result &result) {
		if (!result.Error.empty())
			return failure();
		T value;
		// Covers the reader alone. An exception thrown by the success callback therefore doesn't
		// lead to a call of failure as well.
		try {
			value = read(result.RawResult);
		} catch (const std::exception &) {
			return failure();
		}
		success(value);
	});
}

Json::array_t Entries(const std::string &reply) {
	// Throws for broken text, a missing "data" or one that isn't an array; Get turns each of these
	// into a failure.
	return engine::ReadJson(reply).at("data").get<Json::array_t>();
}

FBUser UserOf(const Json &profile) {
	// A name or id that is missing or isn't a string throws here, so a single bad entry fails a
	// whole list of friends.
	return {.Name = profile.at("name"), .Id = profile.at("id")};
}

void EndLogin(const Result &result, const engine::Callback<> &success, const Failure &failure) {
	// A reply without an error isn't enough; the kit must also say that the player is logged in.
	if (result.Error.empty() && SocialKit::IsLoggedIn())
		success();
	else
		failure();
}

// The arguments are taken by value, since they are needed again after the wait.
engine::Routine Download(std::string url, PictureCallback success, Failure failure) {
	std::shared_ptr<engine::WebReply> reply = engine::Web::Get(url, PICTURE_TIME_OUT);
	co_await reply;
	std::shared_ptr<engine::Texture> texture;
	try {
		if (reply->Succeeded())
			texture = engine::Texture::FromBytes("", reply->Body());
	} catch (const engine::PictureError &) {
		// Bytes that are no picture count as a failed download.
	}
	// The texture stays null after a failed request as well as after unreadable bytes. The
	// callbacks are called outside the try block, so their own exceptions aren't swallowed by it.
	if (texture)
		success(texture);
	else
		failure();
}

} // namespace

GetMe::GetMe(engine::Callback<const FBUser &> success, Failure failure, bool isDetailed) {
	Get(isDetailed ? DETAILED_PROFILE : "/me", success, failure, [](const std::string &reply) {
		FBUser me = UserOf(engine::ReadJson(reply));
		// Keeps the whole reply, so that the extra fields of a detailed request stay available,
		// though FBUser takes just name and id from it.
		me.RawData = reply;
		return me;
	});
}

GetFriends::GetFriends(engine::Callback<const std::vector<FBUser> &> success, Failure failure) {
	Get("me/friends", success, failure, [](const std::string &reply) {
		std::vector<FBUser> friends;
		for (const Json &entry : Entries(reply))
			friends.push_back(UserOf(entry));
		return friends;
	});
}

Permissions::Permissions(engine::Callback<const std::vector<std::string> &> success, Failure failure) {
	Get("/me/permissions", success, failure, [](const std::string &reply) {
		std::vector<std::string> permissions;
		for (const Json &entry : Entries(reply))
			permissions.push_back(entry.at("permission"));
		return permissions;
	});
}

GetScores::GetScores(engine::Callback<const Scores &> success, Failure failure) {
	Get(SocialKit::AppId() + "/scores?fields=score,user&limit=1000", success, failure, [](const std::string &reply) {
		Scores scores;
		for (const Json &entry : Entries(reply)) {
			// Checked by hand, because nlohmann would silently convert 12.7 to 12.
			if (!entry.at("score").is_number_integer())
				throw engine::Exception("A score is no whole number.");
			// If a user appears twice, the later score replaces the earlier one.
			scores[entry.at("user").at("id")] = entry.at("score");
		}
		return scores;
	});
}

SetScore::SetScore(int64_t score, engine::Callback<> success, Failure failure) {
	if (!SocialKit::IsInitialized())
		return;
	auto end = [=](const Result &result) {
		// The reply has to parse as JSON, but its content isn't looked at.
		if (result.Error.empty() && !engine::TryReadJson(result.RawResult).is_discarded())
			success();
		else
			failure();
	};
	SocialKit::API("/me/scores", HttpMethod::POST, end, {{"score", std::to_string(score)}});
}

LoginWithReadPermissions::LoginWithReadPermissions(const std::vector<std::string> &permissions,
												   engine::Callback<> success, Failure failure) {
	SocialKit::LogInWithReadPermissions(permissions, [=](const Result &result) {
		if (!result.Cancelled)
			EndLogin(result, success, failure);
	});
}

LoginWithPublishPermissions::LoginWithPublishPermissions(const std::vector<std::string> &permissions,
														 engine::Callback<> success, Failure failure) {
	SocialKit::LogInWithPublishPermissions(permissions,
										   [=](const Result &result) { EndLogin(result, success, failure); });
}

GetPicture::GetPicture(const std::string &userId, PictureCallback success, Failure failure) {
	// Escaping leaves dots alone, and an id of nothing else would lead to another folder.
	if (userId.find_first_not_of('.') == userId.npos) {
		// An empty id ends here too, since the search finds no character in it.
		failure();
		return;
	}
	std::string size = std::to_string(PIC_SIZE);
	// The id is escaped so that a slash or a question mark in it can't change the path. With
	// PIC_SIZE at 200 the query reads width=200&height=200.
	SceneAttachment::AttachCoroutine(Download(Deployment::Get().social_network.address + "/" +
												  engine::Web::Escape(userId) + "/picture?width=" + size +
												  "&height=" + size,
											  success, failure));
}

} // namespace FacebookRequests
