#pragma once

#include "devtools/console/ConsoleValue.h"

#include <functional>
#include <utility>

// Describes the functions that the console may call. The types of parameters and results come from their signatures,
// and a name that is added several times has overloads:
//
//	CommandTable table("Cheats");
//	table.Add("Win", Win).Add("Heal", +[](int cells) { Heal(cells); }).Add("Heal", +[] { Heal(1); });
class CommandTable {
public:
	struct Method {
		std::string name;
		std::vector<const std::type_info *> parameters;
		// Takes one value for each parameter. An empty value stands for the zero of its type.
		std::function<ConsoleValue(const std::vector<ConsoleValue> &)> call;
		// While it answers false the method does nothing. It may be none.
		bool (*isPossible)();
	};

	CommandTable() = default;
	explicit CommandTable(std::string typeName) : m_typeName(std::move(typeName)) {}

	template <class R, class... A>
	CommandTable &Add(std::string name, R (*function)(A...)) {
		m_methods.push_back({std::move(name),
							 {&typeid(A)...},
							 [function](const std::vector<ConsoleValue> &values) {
								 return Call(function, values, std::index_sequence_for<A...>());
							 },
							 m_isPossible});
		return *this;
	}
	// These two hold for what is added after them.
	CommandTable &OnlyWhen(bool (*isPossible)()) {
		m_isPossible = isPossible;
		return *this;
	}
	CommandTable &Always() { return OnlyWhen(nullptr); }

	const std::string &TypeName() const { return m_typeName; }
	const std::vector<Method> &Methods() const { return m_methods; }
	// Calls the overload that takes most of the arguments, and of those the shortest. Gives its result; an empty value
	// when it has none, or when there is no such name.
	ConsoleValue Run(const std::string &methodName, const std::vector<std::string> &arguments) const;

private:
	template <class T>
	static T Take(const ConsoleValue &value) {
		return std::visit(
			[]<class Held>(const Held &held) -> T {
				if constexpr (std::is_same_v<Held, T>)
					return held;
				else if constexpr (std::is_same_v<T, engine::Quat> || std::is_same_v<T, engine::Color>)
					return T{0, 0, 0, 0};
				else
					return T();
			},
			value);
	}

	template <class R, class... A, size_t... I>
	static ConsoleValue Call(R (*function)(A...), const std::vector<ConsoleValue> &values, std::index_sequence<I...>) {
		if constexpr (std::is_void_v<R>) {
			function(Take<std::remove_cvref_t<A>>(values.at(I))...);
			return {};
		} else {
			return function(Take<std::remove_cvref_t<A>>(values.at(I))...);
		}
	}

	std::string m_typeName;
	std::vector<Method> m_methods;
	bool (*m_isPossible)() = nullptr;
};
