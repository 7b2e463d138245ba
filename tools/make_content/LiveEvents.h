#pragma once

#include "Sheets.h"

#include <nlohmann/json.hpp>

#include <functional>

// Makes the one JSON text that the game reads of a live event from the event's block and the blocks that it names. The
// times and the address of the pictures are left to the server.
class LiveEvents {
public:
	using Json = nlohmann::ordered_json;
	// The block of that word and name as an object; an empty one when there is none.
	using Blocks = std::function<Json(const std::string &word, const std::string &name)>;

	LiveEvents(const Sheets &sheets, Blocks blocks, Mistakes &mistakes)
		: m_sheets(sheets), m_blocks(std::move(blocks)), m_mistakes(mistakes) {}

	// Both note their mistakes at that place.
	Json DataOf(const Json &event, const Place &at);
	void CheckSchedule(const Json &schedule, const Place &at);

private:
	Json Parameters(const Json &event);
	Json Tiers(const Json &event);
	Json Currency(const Json &kinds);
	Json Rules(const Json &names);
	Json Items(const Json &names, bool needsPlace);
	Json Gacha(const Json &names);
	Json Draws(const Json &pull);
	void Need(bool isSo, const std::string &otherwise);

	const Sheets &m_sheets;
	Blocks m_blocks;
	Mistakes &m_mistakes;
	Place m_at;
};
