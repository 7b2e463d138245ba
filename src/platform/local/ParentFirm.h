#pragma once

#include "platform/local/LocalService.h"

#include <optional>

// What the files of the local parent firm share.
namespace LocalService::ParentFirm {

// Refuses the call with 401 unless its token is signed with the deployment's key, has not run out, and names this
// player and this app.
void CheckToken(const Call &call, const std::string &playerId, const std::string &appId);

// Where the drawing of that name in `data/services/pictures/` is served.
std::string PictureAddress(const Call &call, const std::string &name);

// What a player is assigned in one experiment.
struct Assignment {
	std::string variant;
	Json variables;
};

// A file enters the experiments that it answers:
//
//	const ParentFirm::Experiments OFFERS(Assign);
//
// Its function gives none for another file's experiment, and when it has nothing for this player. An experiment that
// nobody answers gets the error "PLATFORM_NOT_FOUND".
struct Experiments {
	using Assigner = std::optional<Assignment> (*)(Call &call, const std::string &experiment, const Json &attributes);
	explicit Experiments(Assigner assigner);
};

} // namespace LocalService::ParentFirm
