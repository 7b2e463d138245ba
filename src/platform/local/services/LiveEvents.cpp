// The parent firm's live events. Rounds of one length follow each other from Unix time 0, and the listed events take
// turns. The main experiment assigns the key of the current round, and each key is an experiment that carries its
// event.

#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "platform/local/ParentFirm.h"

using namespace LocalService;

namespace {

constexpr const char *MAIN_EXPERIMENT = "qd_main_event";
constexpr std::string_view KEY_PREFIX = "qd_event_";

struct Schedule {
	explicit Schedule(const Json &block)
		: roundSeconds(block.at("Round Hours").get<int64_t>() * 3600),
		  countdownSeconds(block.at("Countdown Minutes").get<int64_t>() * 60), events(block.at("Events")) {}

	const std::string &EventOf(int64_t round) const { return events.at(size_t(round) % events.size()); }
	std::string KeyOf(int64_t round) const {
		return std::string(KEY_PREFIX) + EventOf(round) + "_" + engine::ToText(round);
	}

	int64_t roundSeconds;
	int64_t countdownSeconds;
	std::vector<std::string> events;
};

// Fills in what only the server knows of an event.
Json DataOfRound(const Call &call, const Schedule &schedule, int64_t round, Json data) {
	for (const char *name : {"ID", "Name"})
		data[name] = data.at(name).get<std::string>() + "_" + engine::ToText(round);
	int64_t begin = round * schedule.roundSeconds;
	data["TeaserStartDateTimestamp"] = begin;
	data["StartDateTimestamp"] = begin + schedule.countdownSeconds;
	data["EndDateTimestamp"] = begin + schedule.roundSeconds;
	data["CustomParameters"]["productionServerUrl"] = call.Setting("parent_firm.api");
	return data;
}

std::optional<ParentFirm::Assignment> Assign(Call &call, const std::string &experiment, const Json &) {
	if (experiment != MAIN_EXPERIMENT && !experiment.starts_with(KEY_PREFIX))
		return std::nullopt;
	Schedule schedule(call.Offers("event_schedule").at(0));
	if (schedule.events.empty())
		return std::nullopt;
	if (experiment == MAIN_EXPERIMENT)
		return ParentFirm::Assignment{"rounds", {{"data", schedule.KeyOf(call.now / schedule.roundSeconds)}}};

	int64_t round = engine::ParseInt(experiment.substr(experiment.rfind('_') + 1)).value_or(-1);
	if (round < 0 || schedule.KeyOf(round) != experiment)
		return std::nullopt;
	for (const Json &event : call.Offers("event"))
		if (event.at("name") == schedule.EventOf(round))
			return ParentFirm::Assignment{
				"default", {{"data", engine::PrintJson(DataOfRound(call, schedule, round, event.at("Data")))}}};
	return std::nullopt;
}

const ParentFirm::Experiments EVENTS(Assign);

} // namespace
