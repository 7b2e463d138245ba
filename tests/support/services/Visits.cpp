/*
 * Helps tests visit friends through the older friend service, and writes saves in the form the
 * cloud holds. ChooseOlderFriendService has to come before the game creates its services, since
 * the lookups by OlderFriendService and PlayerWithTag need that kind.
 */
#include "support/services/Visits.h"

#include "app/Game.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Gzip.h"
#include "engine/files/Files.h"
#include "framework/HwServices.h"
#include "platform/Deployment.h"
#include "save/records/SaveRecord.h"
#include "social/gamebackend/HwSocialFriendsService.h"
#include "social/visit/HwCamp.h"
#include "support/Journey.h"

#include <stdexcept>

void ChooseOlderFriendService() {
	std::string file = engine::Files::Join(engine::Files::DataFolder(), "settings.json");
	engine::Files::Write(file, R"({"friends": {"service": "game_backend"}})");
	Deployment::Load(file);
}

HwSocialFriendsService &OlderFriendService() {
	// Throws std::bad_cast if the game runs another friend service.
	auto &service = dynamic_cast<HwSocialFriendsService &>(*HwServices::GetFriendService());
	if (!Journey::Wait([&] { return service.GetMyUserModel() != nullptr; }))
		throw std::runtime_error("The game backend tells no profile");
	return service;
}

std::shared_ptr<HwUserModel> PlayerWithTag(const std::string &tag) {
	// The callback shares ownership of this slot. An answer that arrives after the wait has given
	// up then still has a place to write to.
	auto found = std::make_shared<std::shared_ptr<HwUserModel>>();
	OlderFriendService().GetUserByTag(tag, [found](std::shared_ptr<HwUserModel> user) { *found = user; }, nullptr);
	if (!Journey::Wait([&] { return *found != nullptr; }))
		throw std::runtime_error("Nobody has the tag " + tag);
	return *found;
}

bool ArriveAtFriend() {
	return Journey::Wait(
		[] { return Game::GameState == GameStateID::InFriendCamp && HwCamp::Instance && HwCamp::Instance->Enabled(); });
}

std::string CloudText(const ISaveFile &file, bool isLegacy) {
	// The newer form is zipped JSON, the legacy one the bare bytes of the binary writer. Both end
	// as Base64.
	if (!isLegacy)
		return engine::ToBase64(engine::Gzip(file.Export().WriteToJson()));
	HwBinaryWriter writer;
	file.Write(writer);
	return engine::ToBase64(writer.Bytes());
}
