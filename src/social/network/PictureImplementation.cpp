/*
 * Serves profile pictures out of a map keyed by user id, and requests one from the network when
 * its entry is absent or too old; the free functions reach that map through an adapter.
 */
#include "social/network/PictureImplementation.h"

#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "platform/SocialKit.h"

void PictureImplementation::GetPicture(const std::string &facebookId, FacebookRequests::PictureCallback success,
									   FacebookRequests::Failure failure) {
	auto found = m_pictureCache.find(facebookId);
	// The age has to be below the limit: an entry aged 3599 is served, one aged 3600 is requested
	// again. The old entry stays in the map until a new picture overwrites it.
	if (found != m_pictureCache.end() &&
		TimeUtils::GetTime() - found->second.Timestamp < PICTURE_CACHE_EXPIRATION_DURATION)
		return success(found->second.Texture);
	// The reply may come after this call has returned, so the id and the callback are captured by
	// value.
	auto keep = [=, this](std::shared_ptr<engine::Texture> texture) {
		m_pictureCache[facebookId] = {texture, TimeUtils::GetTime()};
		success(texture);
	};
	FacebookRequests::GetPicture(facebookId, {engine::Ref(this), keep}, failure);
}

void PictureImplementation::WarmupCache(const std::vector<std::string> &facebookIds) {
	for (const std::string &id : facebookIds)
		GetPicture(id, nullptr, nullptr);
}

namespace PictureExtensions {

void GetMyPicture(IFacebook &fb, PictureCallback success, Failure failure) {
	if (std::optional<SocialKit::AccessToken> token = SocialKit::CurrentAccessToken())
		GetPicture(fb, token->UserId, success, failure);
	else
		failure();
}

void GetPicture(IFacebook &fb, const std::string &facebookId, PictureCallback success, Failure failure) {
	if (std::shared_ptr<PictureImplementation> cache = fb.fbPicture())
		cache->GetPicture(facebookId, success, failure);
	else
		failure();
}

void GetPicture(const FBUser &fbUser, PictureCallback success, Failure failure) {
	GetPicture(*HwServices::GetFacebookAdapter(), fbUser.Id, success, failure);
}

} // namespace PictureExtensions
