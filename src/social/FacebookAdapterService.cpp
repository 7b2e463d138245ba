/*
 * Answers questions about the social network from what its kit and the list of friends know, and
 * looks up the stored mark of a bound account.
 */
#include "social/FacebookAdapterService.h"

#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "platform/SocialKit.h"

#include <algorithm>

bool FBUser::IsSelf() const {
	std::optional<SocialKit::AccessToken> token = SocialKit::CurrentAccessToken();
	// Without a token nobody counts as the player themselves.
	return token && token->UserId == Id;
}

bool FacebookAdapterService::IsLoggedIn() {
	return SocialKit::IsLoggedIn();
}

std::string FacebookAdapterService::GetCurrentAccessToken() {
	std::optional<SocialKit::AccessToken> token = SocialKit::CurrentAccessToken();
	return token ? token->TokenString : "";
}

std::optional<FBUser> FacebookAdapterService::GetFriend(std::string_view id) {
	// An unknown ID gives an empty result; a known one gives a copy, so later changes to the list
	// don't reach it.
	auto found = std::ranges::find(m_friends, id, &FBUser::Id);
	return found == m_friends.end() ? std::nullopt : std::optional(*found);
}

bool FacebookAdapterService::IsFacebookBound() {
	return GetDataService()->GetBool(FACEBOOK_BOUND_KEY);
}

IPersistencyService *FacebookAdapterService::GetDataService() {
	return HwServices::GetDB();
}
