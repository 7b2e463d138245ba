/*
 * Reads lists, colours and elements out of a parsed drawing, without changing it.
 */
#include "Svg.h"

#include <iterator>
#include <sstream>

namespace {

template <class T>
std::vector<T> ListOf(pugi::xml_attribute attribute) {
	// Splits at blanks and stops at the first word that doesn't fit the type: as numbers, "4 x 6"
	// gives only 4. A missing attribute gives an empty list.
	std::istringstream in(attribute.value());
	return {std::istream_iterator<T>(in), {}};
}

void Collect(pugi::xml_node element, std::vector<pugi::xml_node> &all) {
	all.push_back(element);
	for (pugi::xml_node child : element.children())
		Collect(child, all);
}

} // namespace

std::vector<std::string> WordsOf(pugi::xml_attribute attribute) {
	return ListOf<std::string>(attribute);
}

std::vector<float> NumbersOf(pugi::xml_attribute attribute) {
	return ListOf<float>(attribute);
}

bool IsColour(const std::string &text) {
	return text.size() == 7 && text[0] == '#' && text.find_first_not_of("0123456789abcdefABCDEF", 1) == text.npos;
}

std::vector<pugi::xml_node> ElementsOf(pugi::xml_node top) {
	std::vector<pugi::xml_node> all;
	Collect(top, all);
	return all;
}
