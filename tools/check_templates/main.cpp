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
#include <regex>
#include <set>

using namespace engine;

namespace {

// The mistake behind its file and line.
std::string WithPlace(std::string_view text) {
	// Before the file stands what was being read.
	constexpr std::string_view MISTAKE = "TemplateError: ";
	if (size_t mistake = text.rfind(MISTAKE); mistake != text.npos)
		return std::string(text.substr(mistake + MISTAKE.size()));
	// An animation and a material are files of their own.
	static const std::regex BY_NAME("(animation|material) \"([^\"]+)\": \\w+: (animation [^,]+, line (\\d+): )?(.*)");
	std::cmatch part;
	if (!std::regex_match(text.data(), text.data() + text.size(), part, BY_NAME))
		return std::string(text);
	return part.str(1) + "s/" + part.str(2) + ".txt:" + (part[4].matched ? part.str(4) + ": " : " ") + part.str(5);
}

class Reports : public LogSink {
public:
	void Write(const LogMessage &message) override {
		if (message.type != LogType::Log)
			lines.insert(WithPlace(message.text));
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
