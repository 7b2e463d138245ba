// The game server keeps no camps that this service could show, so a visit goes through the game backend.

#include "social/gameserver/HwNakamaFriendService.h"
#include "social/visit/HwFriendCamp.h"

void HwNakamaFriendService::VisitCampGS(User user, engine::Callback<> success, engine::Callback<> error) {
	HwFriendCamp::VisitAtGameBackend(user ? user->TarnquillId : "", user, success, error);
}

std::shared_ptr<HwFriendCamp> HwNakamaFriendService::ProcessFriendCamp(const std::string &camp,
																	   const std::string &dragons) {
	return HwFriendCamp::Decode(camp, dragons);
}
