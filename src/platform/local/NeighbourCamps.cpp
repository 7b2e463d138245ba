/*
 * Finds the first offered camp with the tag as its name, and packs its home and dragons as gzipped
 * JSON in Base64.
 */
#include "platform/local/NeighbourCamps.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Gzip.h"

std::optional<LocalService::CampFiles> LocalService::NeighbourCamp(const Call &call, std::string_view tag) {
	auto encoded = [](const Json &document) { return engine::ToBase64(engine::Gzip(engine::PrintJson(document))); };
	for (const Json &camp : call.Offers("camp"))
		if (camp.at("name") == tag)
			return CampFiles{encoded(camp.at("home")), encoded(camp.at("dragons"))};
	return std::nullopt;
}
