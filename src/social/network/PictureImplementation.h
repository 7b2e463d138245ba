#pragma once

#include "social/network/FacebookRequests.h"

// The profile pictures of the social network's members. A picture is kept for an hour, and answered at once meanwhile.
class PictureImplementation : public engine::Referable {
public:
	static constexpr int64_t PICTURE_CACHE_EXPIRATION_DURATION = 3600;

	void GetPicture(const std::string &facebookId, FacebookRequests::PictureCallback success,
					FacebookRequests::Failure failure);
	void WarmupCache(const std::vector<std::string> &facebookIds);

private:
	struct TextureCache {
		std::shared_ptr<engine::Texture> Texture;
		int64_t Timestamp = 0;
	};

	std::map<std::string, TextureCache> m_pictureCache;
};

// These ask the cache of an adapter, and fail at once when it has none. A user stands for the adapter of the game.
namespace PictureExtensions {

using FacebookRequests::Failure;
using FacebookRequests::PictureCallback;

void GetMyPicture(IFacebook &fb, PictureCallback success, Failure failure);
void GetPicture(IFacebook &fb, const std::string &facebookId, PictureCallback success, Failure failure);
void GetPicture(const FBUser &fbUser, PictureCallback success, Failure failure);

} // namespace PictureExtensions
