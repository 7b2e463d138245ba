#pragma once

#include "platform/AdMediation.h"
#include "platform/AdNetworks.h"

#include <functional>
#include <string>
#include <vector>

// This machine's ad networks and mediation. They are silent, draw nothing and take note of every call. A load succeeds
// in a later frame, and an ad that is shown is watched to its end at once.
namespace LocalAds {

// What the three do when they are asked.
struct Manner {
	enum class Load { Succeeds, IsRefused, IsHeld };

	bool areNetworksAvailable = true;
	Load load = Load::Succeeds;
	// While shows are held, the game hears nothing of them but what is posted.
	bool holdsShows = false;
	// So many of the second network's next starts fail.
	int failingStarts = 0;
	std::optional<bool> isGdprApplicable;
};
inline Manner manner;

// All calls so far, in order, each with its arguments: "first.LoadRewardVideo(945739833, 1001, horizontal)".
inline std::vector<std::string> calls;
void Note(const std::string &call, const std::vector<std::string> &arguments = {});

// The listeners that the networks were given last.
inline std::shared_ptr<FirstAdNetwork::LoadListener> firstLoadListener;
inline std::shared_ptr<FirstAdNetwork::PlayListener> firstPlayListener;
inline std::shared_ptr<SecondAdNetwork::Listener> secondListener;

// Runs a notification on the main thread, in a later frame, and after those that were posted before. It may be called
// on any thread; what another thread posts before the game's first call waits for that call.
void Post(std::function<void()> notification);
void Post(AdMediation::Notification notification, AdMediation::Notice notice);
// Posts one of the two, or none, as the manner of loading says.
void AnswerLoad(std::function<void()> success, std::function<void()> refusal);

} // namespace LocalAds
