#pragma once

#include <functional>
#include <string>
#include <string_view>

// Turns Markdown into the tags that a RichText reads. A link's target becomes its id, so `[the terms](tosLink)` works
// in a privacy dialog as the built-in links do. Tags that are typed into the text take effect.
class GlintmarkFormatter {
public:
	// It changes the target of each link.
	using UriResolver = std::function<std::string(const std::string &)>;

	explicit GlintmarkFormatter(UriResolver uriResolver = nullptr) : m_uriResolver(std::move(uriResolver)) {}

	std::string Format(std::string_view markdownText);

private:
	// The parser calls these with its own kinds and details. They answer false for a kind that they don't know.
	bool WriteBlock(int kind, const void *detail, bool isOpening);
	bool WriteInline(int kind, const void *detail, bool isOpening);
	void WriteText(int kind, std::string_view text);

	UriResolver m_uriResolver;
	std::string m_output;
	std::string m_error;
};

namespace Util {
// The result has no white space at its ends.
std::string MarkDownToGlintmarkRichText(std::string_view markdownText);
} // namespace Util
