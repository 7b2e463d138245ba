/*
 * Reads back what reached the loopback server during a test. Both queries and the clearing go
 * through one helper that first lets running web requests finish, then copies the server's journal
 * and keeps one service's requests. Partner requests are further turned from query parameters into
 * key and value pairs, which a test can look up or join into text.
 */
#include "support/services/Arrivals.h"

#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "platform/local/LoopbackServer.h"

namespace {

std::vector<LoopbackServer::Request> RequestsTo(std::string_view service) {
	// Without this wait a request still under way would be missing from the journal.
	while (engine::Web::Running() > 0)
		engine::Web::Poll(5);
	std::vector<LoopbackServer::Request> requests = LoopbackServer::Journal();
	std::erase_if(requests, [&](const auto &request) { return request.service != service; });
	return requests;
}

Report ReportOf(const LoopbackServer::Request &request) {
	Report report;
	for (int i = 0; i < std::stoi(request.Query("count")); i++)
		report.data.emplace_back(request.Query("key" + std::to_string(i)), request.Query("value" + std::to_string(i)));
	std::string keyList = request.Query("track_key"), valueList = request.Query("track_value");
	// The pieces are views into the two strings above, so those must outlive them. "level|count|"
	// gives two keys and an empty last piece, which the loop leaves out.
	std::vector<std::string_view> keys = engine::Split(keyList, '|'), values = engine::Split(valueList, '|');
	// Each list ends with a bar.
	for (size_t i = 0; i + 1 < keys.size(); i++)
		report.data.emplace_back(keys[i], values.at(i));
	return report;
}

} // namespace

std::string Report::operator[](std::string_view key) const {
	const std::string *value = FindByKey(data, key);
	return value ? *value : "(none)";
}

std::string Report::Keys() const {
	std::vector<std::string> keys;
	for (const auto &[key, value] : data)
		keys.push_back(key);
	return engine::Join(keys, " ");
}

std::string Report::Values(std::string_view keys) const {
	std::vector<std::string> values;
	for (std::string_view key : engine::Split(keys, ' '))
		values.push_back((*this)[key]);
	return engine::Join(values, " ");
}

std::vector<Report> ArrivedReports(std::string_view firstKeys) {
	std::vector<Report> reports;
	for (const LoopbackServer::Request &request : RequestsTo("partner"))
		if (request.path.ends_with("/track_event_report"))
			if (Report report = ReportOf(request); report.Keys().starts_with(firstKeys))
				reports.push_back(report);
	return reports;
}

std::vector<std::string> ArrivedAt(std::string_view service) {
	std::vector<std::string> bodies;
	for (const LoopbackServer::Request &request : RequestsTo(service))
		bodies.push_back(request.body);
	return bodies;
}

void ForgetArrivals() {
	// Called for its wait alone: a request that landed after the clearing would turn up in the
	// next test's journal.
	RequestsTo("");
	LoopbackServer::ClearJournal();
}
