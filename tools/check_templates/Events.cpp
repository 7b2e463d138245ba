/*
 * Builds each event in the folder's services/event.json with the game's own classes, then looks up
 * the names it uses among the open resources and parses its shade. What the building refuses and
 * what the lookups miss end up in the same list, one line each.
 */
#include "Events.h"

#include "Mistakes.h"

#include "engine/files/Files.h"
#include "engine/resources/Resources.h"
#include "engine/text/Json.h"
#include "foundation/values/HtmlColor.h"
#include "liveops/event/HwEventDefinition.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace {

std::vector<std::string> MistakesOf(const HwEventDefinition &event) {
	const std::pair<const char *, std::string> named[] = {{"template", event.GetEventAtlasName()},
														  {"sprite", event.GetEventResourceIconSpriteName()},
														  {"sprite", event.GetEventTimedOfferIconSpriteName()},
														  {"sprite", event.GetEventBackdropSpriteName()}};
	std::vector<std::string> mistakes;
	for (const auto &[kind, name] : named) {
		std::vector<std::string> known = engine::Resources::Names(kind);
		// An empty name is passed over. With "Sly" known, "Sky" gives: no sprite "Sky", did you
		// mean "Sly"?
		if (!name.empty() && !std::ranges::count(known, name))
			mistakes.push_back(std::string("no ") + kind + " \"" + name + '"' + DidYouMean(name, known));
	}
	if (!event.GetEventBackdropShade().empty() && !ParseHtmlColor(event.GetEventBackdropShade()))
		mistakes.push_back('"' + event.GetEventBackdropShade() + "\" is no colour");
	return mistakes;
}

} // namespace

std::vector<std::string> CheckEvents(const std::string &folder) {
	std::vector<std::string> lines;
	// When the read yields nothing, an empty list stands in, which gives no lines.
	std::string text = engine::Files::Read(engine::Files::Join(folder, "services/event.json")).value_or("[]");
	for (const engine::Json &event : engine::ReadJson(text)) {
		std::vector<std::string> mistakes;
		try {
			mistakes =
				MistakesOf(HwEventDefinition(HwLiveEventResponse::FromJson(engine::PrintJson(event.at("Data")))));
		} catch (const std::exception &refusal) {
			// Whatever was thrown, for a missing "Data" too, becomes this event's one mistake, and
			// the next event is still checked.
			mistakes.emplace_back(refusal.what());
		}
		for (const std::string &mistake : mistakes)
			lines.push_back("services: event " + event.at("name").get<std::string>() + ": " + mistake);
	}
	return lines;
}
