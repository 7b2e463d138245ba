#pragma once

#include "platform/local/LocalService.h"

#include <optional>

namespace LocalService {

// A camp's two save files, each as the cloud copy holds one: the Base64 of the gzip of its document.
struct CampFiles {
	std::string home;
	std::string dragons;
};

// The camp that `data/camps/` has for the neighbour with that tag, or none.
std::optional<CampFiles> NeighbourCamp(const Call &call, std::string_view tag);

} // namespace LocalService
