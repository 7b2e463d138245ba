/*
 * Keeps one table for the whole program, from the name of a component class to its description.
 * Registering stores only a function; the first Find of a name calls it and keeps the result, so
 * the pointers handed out stay good from then on. All goes through Find too, and so describes
 * whatever is still open.
 */
#include "engine/core/ComponentType.h"

#include "engine/log/Demangle.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

struct Registered {
	ComponentType (*describe)();
	std::unique_ptr<const ComponentType> type;
};

// Made at the first call, since Register runs from static initialisers of other source files,
// whose order is not set.
std::map<std::string, Registered, std::less<>> &Registry() {
	static std::map<std::string, Registered, std::less<>> registry;
	return registry;
}

template <class Access>
const Access *FindNamed(const std::vector<ComponentType::Named<Access>> &list, std::string_view name) {
	// The search goes from the back, for what a class describes itself hides its base's.
	for (size_t i = list.size(); i-- > 0;)
		if (list[i].name == name)
			return list[i].access.get();
	return nullptr;
}

} // namespace

const FieldAccess *ComponentType::Field(std::string_view field) const {
	return FindNamed(fields, field);
}

const OperationCall *ComponentType::Operation(std::string_view operation) const {
	return FindNamed(operations, operation);
}

// A name that is already there keeps its first function. The result only gives the caller's static
// variable something to hold.
bool ComponentType::Register(std::string_view name, ComponentType (*describe)()) {
	Registry().emplace(name, Registered{describe, nullptr});
	return true;
}

const ComponentType *ComponentType::Find(std::string_view name) {
	auto found = Registry().find(name);
	if (found == Registry().end())
		return nullptr;
	Registered &registered = found->second;
	// Describing a class can lead back here for its base, by way of TypeOf. That adds no entry,
	// and a map's references would outlast one anyway.
	if (!registered.type)
		registered.type = std::make_unique<const ComponentType>(registered.describe());
	return registered.type.get();
}

std::vector<const ComponentType *> ComponentType::All() {
	std::vector<const ComponentType *> all;
	for (const auto &[name, registered] : Registry())
		all.push_back(Find(name));
	return all;
}

std::string detail::TypeName(const std::type_info &type) {
	// "engine::Box<game::Coin>" becomes "Box<game::Coin>", as the search runs back from the '<'.
	// Without one it runs from the end.
	std::string name = Demangled(type.name());
	// Namespaces go, also the nameless one; template arguments keep theirs.
	size_t colon = name.rfind("::", name.find('<'));
	return colon == name.npos ? name : name.substr(colon + 2);
}

} // namespace engine
