#include "platform/local/LocalPage.h"

using namespace LocalService;

namespace {

std::string Tagged(const std::string &tag, const std::string &content) {
	return "<" + tag + ">" + content + "</" + tag + ">\n";
}

std::string SectionsOf(const Call &call, const std::string &page) {
	std::string all;
	for (const Json &section : call.Offers("section")) {
		if (section.at("Page") != page)
			continue;
		if (section.contains("Heading"))
			all += Tagged("h2", call.Text(section.at("Heading")));
		all += Tagged("p", call.Text(section.at("Text")));
		std::string points;
		for (const Json &point : section.at("Points"))
			points += Tagged("li", call.Text(point));
		if (!points.empty())
			all += Tagged("ul", points);
	}
	return all;
}

} // namespace

Reply LocalService::Page(const Call &call, const std::string &name) {
	Json page = call.Offer("page", name);
	std::string title = call.Text(page.at("Title"));
	return Reply::Bytes(R"(<!DOCTYPE html><html lang=")" + call.Setting("game.language") +
							R"("><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>body { max-width: 40em; margin: 3em auto; padding: 0 1em; font: 18px/1.5 sans-serif; color: #3f4a63;
background: #fdf6e3 } h1, h2 { color: #4a2f66 }</style><title>Wyrmhold: )" +
							title + "</title>" + Tagged("h1", title) +
							Tagged("p", "<em>" + call.Text(page.at("Note")) + "</em>") + SectionsOf(call, name) +
							"</html>\n",
						"text/html; charset=utf-8");
}
