#include "platform/local/LocalPage.h"

LocalService::Reply LocalService::Page(const std::string &title, const std::string &note, const std::string &body) {
	return Reply::Bytes(R"(<!DOCTYPE html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>body { max-width: 40em; margin: 3em auto; padding: 0 1em; font: 18px/1.5 sans-serif; color: #3f4a63;
background: #fdf6e3 } h1, h2 { color: #4a2f66 }</style><title>Wyrmhold: )" +
							title + "</title><h1>" + title + "</h1>\n<p><em>" + note + "</em></p>\n" + body +
							"</html>\n",
						"text/html; charset=utf-8");
}
