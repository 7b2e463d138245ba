/*
 * Builds a whole HTML page as one text from the service's offers. The placeholders of the head are
 * filled first, then follow the sections that belong to the page, and its note as the footer.
 * Titles, headings and paragraphs are escaped on their way in.
 */
#include "platform/local/LocalPage.h"

#include "engine/bytes/Base64.h"
#include "engine/files/Files.h"
#include "engine/text/Strings.h"

using namespace LocalService;

namespace {

constexpr const char *HEAD = R"(<!DOCTYPE html>
<html lang="{LANGUAGE}"><head><meta charset="utf-8"><title>Wyrmhold: {TITLE}</title>
<meta name="viewport" content="width=device-width, initial-scale=1"><link rel="icon" href="{ICON}">
<style>
body { max-width: 38em; margin: 0 auto; padding: 2em 1.2em; font: 18px/1.6 sans-serif; color: #3f4a63; background: #fdf6e3 }
h1, h2 { color: #4a2f66; line-height: 1.3 }
h1 { display: flex; align-items: center; gap: 0.5em; margin: 0 0 0.7em; font-size: 1.8em }
h1 img { width: 2em }
h2 { margin: 1.6em 0 0; font-size: 1.2em }
p { margin: 0.4em 0 1em }
li { margin: 0.3em 0 }
footer { margin-top: 2.5em; border-top: 2px solid #ecdcb4; padding-top: 0.8em; font-size: 0.85em }
</style></head><body>
<h1><img src="{ICON}" alt="">{TITLE}</h1>
)";

std::string Escaped(const std::string &text) {
	// The ampersand must go first, or the one in a new "&lt;" would be escaped again. So "a<b"
	// becomes "a&lt;b". Quotes stay as they are, which suits text between tags but not attributes.
	return engine::Replace(engine::Replace(text, "&", "&amp;"), "<", "&lt;");
}

// Gives a text of a block as an element of the page.
std::string Element(const Call &call, const std::string &tag, const Json &term) {
	return "<" + tag + ">" + Escaped(call.Text(term)) + "</" + tag + ">\n";
}

std::string SectionsOf(const Call &call, const std::string &page) {
	std::string all;
	for (const Json &section : call.Offers("section")) {
		if (section.at("Page") != page)
			continue;
		if (section.contains("Heading"))
			all += Element(call, "h2", section.at("Heading"));
		all += Element(call, "p", section.at("Text"));
		std::string points;
		// A heading may be missing, but "Points" must be there, even if empty, for at() throws
		// without it. An empty one leaves out the whole list.
		for (const Json &point : section.at("Points"))
			points += Element(call, "li", point);
		if (!points.empty())
			all += "<ul>\n" + points + "</ul>\n";
	}
	return all;
}

// The page bears the icon in itself, for its address may be gone before the browser asks for more.
std::string Icon(const Call &call) {
	std::string file = engine::Files::Join(call.surroundings->dataFolder, "Icon.svg");
	// If the file can't be read, the page still comes, with an icon that has no data.
	return "data:image/svg+xml;base64," + engine::ToBase64(engine::Files::Read(file).value_or(""));
}

} // namespace

Reply LocalService::Page(const Call &call, const std::string &name) {
	Json page = call.Offer("page", name);
	std::string head = engine::Replace(HEAD, "{LANGUAGE}", call.LanguageOf(page.at("Title")));
	head = engine::Replace(head, "{ICON}", Icon(call));
	// The title goes in last, so that a placeholder's name within it would stay plain text.
	head = engine::Replace(head, "{TITLE}", Escaped(call.Text(page.at("Title"))));
	return Reply::Bytes(head + SectionsOf(call, name) + Element(call, "footer", page.at("Note")) + "</body></html>\n",
						"text/html; charset=utf-8");
}
