#pragma once

#include <memory>
#include <string>

// The ports to the two regional networks of rewarded videos. Each tells its listeners what happens in a later frame, on
// the main thread, and keeps them alive for as long as it has something to tell.

namespace AdNetworks {

// The networks' kits exist for Android alone. Where they are missing, nothing can be loaded.
bool IsAvailable();

} // namespace AdNetworks

// The first network loads a video ahead, and shows it when it is told to.
namespace FirstAdNetwork {

enum class Orientation { Horizontal, Vertical };

// The place in the game that a video is loaded for.
struct Slot {
	std::string codeId;
	std::string userId;
	Orientation orientation = Orientation::Horizontal;
};

// Hears how the showing of a video goes.
class PlayListener {
public:
	virtual ~PlayListener() = default;
	virtual void OnAdShow() = 0;
	virtual void OnAdVideoBarClick() = 0;
	virtual void OnAdClose() = 0;
	virtual void OnVideoComplete() = 0;
	virtual void OnVideoError() = 0;
	virtual void OnRewardVerify(bool isVerified, int amount, const std::string &name) = 0;
};

// A video that is ready. It plays to its end also when the game lets go of it.
class Video {
public:
	virtual ~Video() = default;
	virtual void Show(std::shared_ptr<PlayListener> listener) = 0;
};

// Hears how the loading of a video goes.
class LoadListener {
public:
	virtual ~LoadListener() = default;
	virtual void OnError(int code, const std::string &message) = 0;
	virtual void OnRewardVideoAdLoad(std::shared_ptr<Video> video) = 0;
	virtual void OnRewardVideoCached() = 0;
	virtual void OnExpressRewardVideoAdLoad(std::shared_ptr<Video> video) = 0;
};

// Asks the network for videos.
class Loader {
public:
	virtual ~Loader() = default;
	virtual void LoadRewardVideo(const Slot &slot, std::shared_ptr<LoadListener> listener) = 0;
};

std::unique_ptr<Loader> CreateLoader();

} // namespace FirstAdNetwork

// The second network has one object for each video, from its load to its end.
namespace SecondAdNetwork {

// Hears all that happens to one video.
class Listener {
public:
	virtual ~Listener() = default;
	virtual void OnAdLoaded() = 0;
	virtual void OnVideoCached() = 0;
	virtual void OnAdShown() = 0;
	virtual void OnAdExposured() = 0;
	virtual void OnRewarded() = 0;
	virtual void OnAdClicked() = 0;
	virtual void OnVideoCompleted() = 0;
	virtual void OnAdClosed() = 0;
	virtual void OnError(const std::string &message) = 0;
};

// One video. It plays to its end also when the game lets go of it.
class Video {
public:
	virtual ~Video() = default;
	virtual void Mute() = 0;
	virtual void Load() = 0;
	// Tells how well the network pays for this video.
	virtual std::string PriceLevel() const = 0;
	virtual void Show() = 0;
};

// False when the network couldn't be started.
bool Initialize(const std::string &appId);
std::shared_ptr<Video> CreateVideo(const std::string &placementId, std::shared_ptr<Listener> listener);

} // namespace SecondAdNetwork
