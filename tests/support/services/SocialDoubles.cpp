#include "support/services/SocialDoubles.h"

#include "framework/CallNextFrame.h"
#include "framework/ServiceLocator.h"
#include "platform/local/LocalSocialKit.h"
#include "social/network/PictureImplementation.h"
#include "social/network/ScoreImplementation.h"

// The locator shares ownership of the double, and the reference is good only while the object
// lives.
SocialNetwork &SocialNetwork::Hire() {
	auto network = std::make_shared<SocialNetwork>();
	network->m_fbScore = std::make_shared<ScoreImplementation>();
	network->m_fbPicture = std::make_shared<PictureImplementation>();
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IFacebook>(network));
	return *network;
}

void SocialNetwork::Login(engine::Callback<> success, engine::Callback<bool> failure) {
	// The callbacks are copied, but the object is held by a plain pointer and must still exist in
	// the next frame. `refusesLogin` is read then too, so a change made right after the call still
	// counts.
	CallNextFrame([=, this] {
		if (refusesLogin)
			return failure(false);
		LogIn();
		success();
	});
}

void SocialNetwork::Logout(engine::Callback<> success, engine::Callback<>) {
	CallNextFrame([=, this] {
		LogOut();
		success();
	});
}

std::string SocialNetwork::GetCurrentAccessToken() {
	return hasFalseToken ? "a-false-token" : FacebookAdapterService::GetCurrentAccessToken();
}

void SocialNetwork::LogIn() {
	LocalSocialKit::LogIn(account);
	// The profile comes only after the login.
	events[FacebookEvent::LOGGED_IN].Fire();
	m_self = FBUser{.Name = "Member " + account, .Id = account};
}

void SocialNetwork::LogOut() {
	LocalSocialKit::LogOut();
	// Cleared before the event, so listeners to the logout no longer find a profile.
	m_self.reset();
	events[FacebookEvent::LOGGED_OUT].Fire();
}

FriendFacade &FriendFacade::Hire() {
	auto facade = std::make_shared<FriendFacade>();
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<ISocialModuleFriendService>(facade));
	return *facade;
}

void FriendFacade::Answer(const std::string &request, engine::Callback<bool> callback) {
	requests.push_back(request);
	// The answer is fixed at the time of the request, and a later change doesn't touch it. Without
	// one, only the latest callback is kept.
	if (answer)
		CallNextFrame([callback, yes = *answer] { callback(yes); });
	else
		unanswered = callback;
}
