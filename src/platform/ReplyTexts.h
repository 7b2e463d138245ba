#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

// The members of a reply's JSON object, or of an object in it, as texts: numbers in their decimal form. Those that are
// null are left out. None when there is no such object.
std::optional<std::map<std::string, std::string, std::less<>>> ReplyTexts(std::string_view json,
																		  std::string_view member = {});
