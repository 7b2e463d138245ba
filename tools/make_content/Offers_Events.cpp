/*
 * Replaces the plain JSON of the events with what LiveEvents composes from them, once the schedule
 * is checked. It works on the texts that Read has stored in the forms.
 */
#include "LiveEvents.h"
#include "Offers.h"

// The parent firm gets each event as the one text that the game reads: [{"name": …, "Data": {…}}].
void Offers::ComposeEvents() {
	auto events = m_forms.find("event");
	if (events == m_forms.end())
		return;
	auto blockOf = [this](const std::string &word, const std::string &name) {
		for (const Json &block : Json::parse(m_forms.at(word).json))
			if (block["name"] == name)
				return block;
		return Json::object();
	};
	LiveEvents composer(m_sheets, blockOf, m_mistakes);
	const Form &schedules = m_forms.at("event_schedule");
	if (schedules.blocks.size() != 1)
		m_mistakes.Add(schedules.at, "there is one block of event_schedule");
	else
		composer.CheckSchedule(blockOf("event_schedule", schedules.names[0]), schedules.blocks[0].head.at);

	Form &form = events->second;
	Json all = Json::array();
	for (size_t i = 0; i < form.blocks.size(); ++i)
		all.push_back({{"name", form.names[i]},
					   {"Data", composer.DataOf(blockOf("event", form.names[i]), form.blocks[i].head.at)}});
	// blockOf reads the plain events from form.json until the loop is done, so the new text may
	// replace it only here.
	form.json = all.dump(1, '\t') + '\n';
}
