#pragma once

#include <pugixml.hpp>

#include <string>
#include <vector>

// Small questions about the text of a drawing.

std::vector<std::string> WordsOf(pugi::xml_attribute attribute);
// As far as it holds numbers.
std::vector<float> NumbersOf(pugi::xml_attribute attribute);
// Like #7cc95f.
bool IsColour(const std::string &text);
// The element and all below it, in the order in which they are drawn.
std::vector<pugi::xml_node> ElementsOf(pugi::xml_node top);
