#pragma once

#include <string>

// Why one player reports another.
struct ReportReason {
	std::string id;
	// The English label, which serves as the term where the id has none.
	std::string text;
	// The reporting player's own words.
	std::string userText;
};
