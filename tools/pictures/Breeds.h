#pragma once

#include <pugixml.hpp>

#include <functional>
#include <string>

// Tells a mistake, and the element of the breed's drawing that it is about.
using Complaint = std::function<void(pugi::xml_node, const std::string &)>;

// Turns a form, such as the hatchling or the egg, into that of one breed: paints it in the breed's ramp and fills its
// slots with the breed's shapes. The ending is that of the picture's name; shapes may be meant for some endings only.
void Dress(pugi::xml_node form, pugi::xml_node breed, const std::string &ending, const Complaint &complain);
