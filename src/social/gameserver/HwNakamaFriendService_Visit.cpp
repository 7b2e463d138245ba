#include "social/gameserver/HwNakamaFriendService.h"

#include "foundation/NotBuilt.h"

void HwNakamaFriendService::VisitCampGS(User, engine::Callback<>, engine::Callback<>) {
	NotBuilt("friends");
}

std::shared_ptr<HwFriendCamp> HwNakamaFriendService::ProcessFriendCamp(const std::string &, const std::string &) {
	NotBuilt("friends");
	return nullptr;
}
