/*
 * Turns the drawing of a form into that of one breed, changing the form in place and only reading
 * the breed. Colours are swapped first, then the breed's shapes go into the form's slots, and the
 * build comes last so that it also reaches the joints of those shapes. A form can be dressed only
 * once, since a second time would add the shapes again.
 */
#include "Breeds.h"

#include "Svg.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr const char *kColourKeys[] = {"fill", "stroke", "stop-color"};

// Values such as none or url(...) don't begin with # and stay as they are.
void Recolour(pugi::xml_node top, const std::function<std::string(const std::string &)> &change) {
	for (pugi::xml_node element : ElementsOf(top))
		for (const char *key : kColourKeys)
			if (pugi::xml_attribute colour = element.attribute(key); colour.value()[0] == '#')
				colour = change(colour.value()).c_str();
}

// Needs six digits after the #. With a light of 0.25, #ffffff becomes #3f3f7f, as blue keeps (1 +
// 0.5) / 3 = 0.5. The clamp holds each channel to two digits, for which the buffer has just enough
// room.
std::string Dimmed(const std::string &colour, float light) {
	unsigned long value = std::stoul(colour.substr(1), nullptr, 16);
	auto channel = [&](int shift, float share) {
		return int(float(value >> shift & 255) * std::clamp(share, 0.f, 1.f));
	};
	char text[8];
	// Shade is a little blue.
	std::snprintf(text, sizeof text, "#%02x%02x%02x", channel(16, light), channel(8, light),
				  channel(0, (1 + 2 * light) / 3));
	return text;
}

void Paint(pugi::xml_node form, pugi::xml_node breed, const Complaint &complain) {
	std::vector<std::string> from = WordsOf(form.attribute("data-ramp")), to = WordsOf(breed.attribute("data-ramp"));
	if (to.size() != from.size() || !std::ranges::all_of(to, IsColour))
		return complain(breed, "data-ramp needs " + std::to_string(from.size()) + " colours like #7cc95f");
	// Colours pair up by their position in the two ramps and must match as text, letter case
	// included.
	Recolour(form, [&](const std::string &colour) {
		auto found = std::ranges::find(from, colour);
		return found == from.end() ? colour : to[size_t(found - from.begin())];
	});
}

// Shapes without data-in suit every ending. If the breed has no group for the slot, nothing is
// added.
void Fill(pugi::xml_node slot, pugi::xml_node shapes, const std::string &ending) {
	for (pugi::xml_node shape : shapes.children()) {
		std::vector<std::string> endings = WordsOf(shape.attribute("data-in"));
		if (endings.empty() || std::ranges::count(endings, ending))
			slot.append_copy(shape);
	}
	// Works on the copies, so the breed's shapes can serve other slots unchanged. A stroke-width
	// of 2 with a data-line of 1.5 becomes 3.
	for (pugi::xml_node element : ElementsOf(slot))
		if (pugi::xml_attribute width = element.attribute("stroke-width"))
			width = width.as_float() * slot.attribute("data-line").as_float(1);
	if (pugi::xml_attribute light = slot.attribute("data-dim"))
		Recolour(slot, [&](const std::string &colour) { return Dimmed(colour, light.as_float()); });
}

// Only a body has a build, and its joints move with it.
void Stretch(pugi::xml_node form, pugi::xml_node breed, const Complaint &complain) {
	pugi::xml_attribute stretch = breed.attribute("data-stretch");
	std::vector<float> factors = NumbersOf(stretch);
	if (stretch && factors.size() != 2)
		return complain(breed, "data-stretch needs two numbers");
	for (pugi::xml_node element : ElementsOf(form)) {
		std::vector<float> joint = NumbersOf(element.attribute("data-joint"));
		if (!stretch || joint.size() != 2)
			continue;
		// With a stretch of "1.5 0.5", a joint at 10 20 moves to 15 10.
		element.attribute("data-joint") =
			(std::to_string(joint[0] * factors[0]) + ' ' + std::to_string(joint[1] * factors[1])).c_str();
		// Deeper parts inherit the scale of those above them, so one of their own would stretch
		// them twice.
		if (element.parent() == form)
			element.append_attribute("transform") = ("scale(" + std::string(stretch.value()) + ")").c_str();
	}
}

} // namespace

void Dress(pugi::xml_node form, pugi::xml_node breed, const std::string &ending, const Complaint &complain) {
	Paint(form, breed, complain);
	for (pugi::xml_node element : ElementsOf(form))
		if (pugi::xml_attribute slot = element.attribute("data-slot"))
			Fill(element, breed.find_child_by_attribute("g", "id", slot.value()), ending);
	// Added after Paint, so that the ramp doesn't change the breed's own gradients.
	if (pugi::xml_node gradients = breed.child("defs"))
		form.prepend_copy(gradients);
	Stretch(form, breed, complain);
}
