/*
 * Turns a half-typed line into lists of names and keeps a selection within them. Rebuild drops the
 * print prefix, splits the rest at its dots, fills m_windows through Offer, and then fits the old
 * selection to the new lists. Apply needs the same text that Rebuild last saw, because
 * m_followsDot tells it where the last piece begins.
 */
#include "devtools/console/ConsoleCompletion.h"

#include "engine/core/Description.h"
#include "engine/core/Scenes.h"
#include "engine/text/Strings.h"

#include <algorithm>

namespace {

bool StartsWith(std::string_view name, std::string_view typed) {
	return engine::EqualsIgnoreCase(name.substr(0, typed.size()), typed);
}

// Adds the name if it fits and isn't there yet.
void AddOnce(ConsoleCompletion::Names &names, const std::string &name, std::string_view typed) {
	if (StartsWith(name, typed) && std::ranges::find(names, name) == names.end())
		names.push_back(name);
}

} // namespace

size_t ConsoleCompletion::PrintPrefixOf(std::string_view text) {
	constexpr std::string_view PREFIX = "print ";
	return StartsWith(text, PREFIX) ? PREFIX.size() : 0;
}

void ConsoleCompletion::Rebuild(const std::string &text, const Names *objectNames, const Names &aliasNames) {
	m_windows.clear();
	// "print Player.Hea" gives the pieces "Player" and "Hea".
	std::vector<std::string_view> parts = engine::Split(std::string_view(text).substr(PrintPrefixOf(text)), '.');
	m_followsDot = parts.size() > 1;
	if (!m_followsDot) {
		Names names;
		auto fits = [&](const std::string &name) { return StartsWith(name, parts[0]); };
		if (objectNames)
			std::ranges::copy_if(*objectNames, std::back_inserter(names), fits);
		std::ranges::copy_if(aliasNames, std::back_inserter(names), fits);
		Offer("Objects", std::move(names));
	} else if (objectNames && parts.size() <= 3) {
		OfferBelow(parts);
	}
	Select(autocompleteWindowIndex, autocompleteIndex);
}

void ConsoleCompletion::OfferBelow(const std::vector<std::string_view> &parts) {
	engine::Ref<engine::SceneObject> object = engine::Scenes::Find(parts[0]);
	if (!object)
		return;
	Names components, methods, members;
	for (const engine::Component *component : object->Components()) {
		const engine::ComponentType &type = component->Type();
		if (parts.size() == 2 && StartsWith(type.name, parts[1]))
			components.push_back(type.name);
		// With three pieces the component's name must match exactly, case included; only the last
		// piece may be half-typed.
		if (parts.size() == 2 || type.name != parts[1])
			continue;
		for (const auto &operation : type.operations)
			AddOnce(methods, operation.name, parts[2]);
		// Two passes put plain fields ahead of properties in the shared list.
		for (bool areProperties : {false, true})
			for (const auto &field : type.fields)
				if (field.access->IsProperty() == areProperties)
					AddOnce(members, field.name, parts[2]);
	}
	Offer("Components", std::move(components));
	Offer("Methods", std::move(methods));
	Offer("Fields & Properties", std::move(members));
}

void ConsoleCompletion::Offer(const std::string &title, Names names) {
	if (!names.empty())
		m_windows.push_back({title, std::move(names)});
}

void ConsoleCompletion::Select(int window, int entry) {
	if (IsEmpty())
		return;
	// The upper bound is valid only because Offer drops empty lists and IsEmpty was asked first.
	autocompleteWindowIndex = std::clamp(window, 0, int(m_windows.size()) - 1);
	autocompleteIndex = std::clamp(entry, 0, int(m_windows[size_t(autocompleteWindowIndex)].names.size()) - 1);
}

std::string ConsoleCompletion::Apply(const std::string &text) const {
	std::string line = text;
	// For "print Player.Tra" this keeps "print Player."; without a dot it keeps just "print ".
	if (!IsEmpty())
		line = text.substr(0, m_followsDot ? text.rfind('.') + 1 : PrintPrefixOf(text)) +
			   m_windows.at(size_t(autocompleteWindowIndex)).names.at(size_t(autocompleteIndex));
	// Dots at the end go, so "Player." becomes "Player". A line of nothing but dots becomes empty,
	// as npos + 1 is 0.
	return line.substr(0, line.find_last_not_of('.') + 1);
}
