// Reads every template, scene, material, animation and live event as the game does, and names all that is wrong in
// them.
//
//   check_templates WRITTEN OUT   the folder that people write in, and what the build made of it

#include "Events.h"
#include "Mistakes.h"

#include "engine/core/ComponentType.h"
#include "engine/log/LogSink.h"
#include "engine/resources/Resources.h"

#include <algorithm>
#include <cstdio>
#include <iostream>
#include <set>

using namespace engine;

namespace {

class Reports : public LogSink {
public:
	void Write(const LogMessage &message) override {
		if (message.type == LogType::Log)
			return;
		// Before the file stands what was being read.
		constexpr std::string_view MISTAKE = "TemplateError: ";
		size_t mistake = message.text.rfind(MISTAKE);
		lines.emplace(mistake == message.text.npos ? message.text : message.text.substr(mistake + MISTAKE.size()));
	}

	std::set<std::string> lines;
};

// The name that a line says isn't there.
std::string MissingName(const std::string &line) {
	size_t there = line.find("there is no "), open = line.find('"', there);
	return there == line.npos || open == line.npos ? "" : line.substr(open + 1, line.find('"', open + 1) - open - 1);
}

} // namespace

int main(int count, char **arguments) {
	if (count != 3) {
		std::cerr << "check_templates WRITTEN OUT\n";
		return 2;
	}
	// The log would say everything a second time.
	if (!std::freopen("/dev/null", "w", stderr))
		return 2;
	auto reports = std::make_shared<Reports>();
	Log::Add(reports);
	Resources::Open(arguments[2]);
	std::vector<std::string> known;
	for (const ComponentType *type : ComponentType::All())
		known.push_back(type->name);
	for (const char *kind : {"sprite", "material", "animation", "template", "scene"}) {
		for (const std::string &name : Resources::Names(kind)) {
			known.push_back(name);
			Resources::Get(kind, name);
		}
	}
	for (const std::string &line : CheckEvents(arguments[2]))
		reports->lines.insert(line);
	Resources::Close();
	Log::Remove(reports);
	for (const std::string &line : reports->lines) {
		std::string missing = MissingName(line);
		// It is there, but has a mistake of its own.
		if (std::find(known.begin(), known.end(), missing) != known.end())
			continue;
		std::cout << arguments[1] << '/' << line << (missing.empty() ? "" : DidYouMean(missing, known)) << '\n';
	}
	return reports->lines.empty() ? 0 : 1;
}
