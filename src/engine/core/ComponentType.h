#pragma once

#include "engine/core/Component.h"

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class FieldAccess;

// An operation of a component that buttons, animation events and the console call by name.
class OperationCall {
public:
	virtual ~OperationCall() = default;
	// The argument is read from text; operations without one ignore it.
	virtual void operator()(Component &component, std::string_view argument) const = 0;
	virtual bool TakesArgument() const = 0;
};

// What the engine knows of a component class: how to make one, which callbacks it uses, and what its Describe names.
struct ComponentType {
	template <class Access>
	struct Named {
		std::string name;
		std::shared_ptr<const Access> access;
	};

	std::string name;
	Component *(*create)() = nullptr;
	bool usesStart = false;
	bool usesUpdate = false;
	bool usesLateUpdate = false;
	std::vector<Named<FieldAccess>> fields;
	std::vector<Named<OperationCall>> operations;

	// The field or operation of that name, or none.
	const FieldAccess *Field(std::string_view field) const;
	const OperationCall *Operation(std::string_view operation) const;

	// Types that data can name, each described when first asked for.
	static const ComponentType *Find(std::string_view name);
	static std::vector<const ComponentType *> All();
	static bool Register(std::string_view name, ComponentType (*describe)());
};

// The description of T, read on first use.
template <class T>
const ComponentType &TypeOf();

namespace detail {

// A callback is in use when T's version is not Component's. A private override can't be named here, which tells as
// much.
#define ENGINE_USES_CALLBACK(T, callback, signature)                                                                   \
	!requires {                                                                                                        \
		{ &T::callback } -> std::same_as<signature>;                                                                   \
	}
template <class T>
constexpr bool UsesUpdate = ENGINE_USES_CALLBACK(T, Update, void (Component::*)());
template <class T>
constexpr bool UsesLateUpdate = ENGINE_USES_CALLBACK(T, LateUpdate, void (Component::*)());
template <class T>
constexpr bool UsesStart = ENGINE_USES_CALLBACK(T, Start, void (Component::*)());
#undef ENGINE_USES_CALLBACK

// The class's name without its namespaces.
std::string TypeName(const std::type_info &type);

template <class T>
ComponentType MakeType() {
	ComponentType type;
	type.name = TypeName(typeid(T));
	if constexpr (!std::is_abstract_v<T>)
		type.create = []() -> Component * { return new T; };
	type.usesUpdate = UsesUpdate<T>;
	type.usesLateUpdate = UsesLateUpdate<T>;
	type.usesStart = UsesStart<T>;
	return type;
}

} // namespace detail

// Classes that data names register themselves with REGISTER_COMPONENT, which describes them as well; this plain version
// serves the rest, such as a test's own.
template <class T>
const ComponentType &TypeOf() {
	static const ComponentType *const registered = ComponentType::Find(detail::TypeName(typeid(T)));
	if (registered)
		return *registered;
	static const ComponentType plain = detail::MakeType<T>();
	return plain;
}

} // namespace engine
