#pragma once

#include "engine/core/ComponentType.h"
#include "engine/core/FieldTypes.h"

#include <memory>
#include <string_view>
#include <type_traits>

// Makes a component class known by name, at the foot of its source file. Its `static void Describe(Description<T> &d)`
// then says which fields data may set, and which operations buttons, animation events and the console may call:
//
//	void LoadingBar::Describe(engine::Description<LoadingBar> &d) {
//		d.Field("speed", &LoadingBar::m_speed);
//		d.Operation("Restart", &LoadingBar::Restart);
//	}
//	REGISTER_COMPONENT(LoadingBar)
#define REGISTER_COMPONENT(T)                                                                                          \
	[[maybe_unused]] static const bool s_registered##T =                                                               \
		::engine::ComponentType::Register(#T, &::engine::detail::DescribeType<T>);

namespace engine {

class FieldValue;

// A field that data can set: reads a value from text once, for as many components as needed.
class FieldAccess {
public:
	virtual ~FieldAccess() = default;
	// Throws FieldError for a text that is no such value.
	virtual std::shared_ptr<const FieldValue> Read(std::string_view text, FieldContext &context) const = 0;
	virtual std::string Print(const Component &component) const = 0;
	// A property is a field behind a setter.
	virtual bool IsProperty() const = 0;
	virtual const std::type_info &ValueType() const = 0;
	// The value must be of exactly that type.
	virtual void Set(Component &component, const void *value) const = 0;
};

// A value that was read for one field of one component class.
class FieldValue {
public:
	virtual ~FieldValue() = default;
	virtual void ApplyTo(Component &component, const FieldTargets &targets) const = 0;
};

// What a component class says of itself: each call adds a field or an operation that data may name.
template <class T>
class Description {
public:
	explicit Description(ComponentType &type) : m_type(type) {}

	// Takes over what a base class describes.
	template <class B>
	Description &Base() {
		static_assert(std::is_base_of_v<B, T>);
		const ComponentType &base = TypeOf<B>();
		m_type.fields.insert(m_type.fields.begin(), base.fields.begin(), base.fields.end());
		m_type.operations.insert(m_type.operations.begin(), base.operations.begin(), base.operations.end());
		return *this;
	}

	template <class M, class U>
	Description &Field(std::string_view name, M U::*member) {
		m_type.fields.push_back({std::string(name), std::make_shared<MemberField<M>>(static_cast<M T::*>(member))});
		return *this;
	}
	// A field behind a setter, for what must not be written directly.
	template <class M, class U>
	Description &Field(std::string_view name, M (U::*get)() const, void (U::*set)(M)) {
		m_type.fields.push_back({std::string(name), std::make_shared<PropertyField<M, M, U>>(get, set)});
		return *this;
	}
	template <class M, class U>
	Description &Field(std::string_view name, const M &(U::*get)() const, void (U::*set)(const M &)) {
		m_type.fields.push_back({std::string(name), std::make_shared<PropertyField<M, const M &, U>>(get, set)});
		return *this;
	}

	// Whoever calls an operation by its name drops what it returns.
	template <class R, class U>
	Description &Operation(std::string_view name, R (U::*operation)()) {
		m_type.operations.push_back({std::string(name), std::make_shared<PlainCall<R (U::*)()>>(operation)});
		return *this;
	}
	template <class R, class U>
	Description &Operation(std::string_view name, R (U::*operation)() const) {
		m_type.operations.push_back({std::string(name), std::make_shared<PlainCall<R (U::*)() const>>(operation)});
		return *this;
	}
	template <class U, class A>
	Description &Operation(std::string_view name, void (U::*operation)(A)) {
		m_type.operations.push_back({std::string(name), std::make_shared<ArgumentCall<U, A>>(operation)});
		return *this;
	}

private:
	template <class M>
	struct MemberField final : FieldAccess {
		using Kind = FieldType<M>;
		struct Value final : FieldValue {
			Value(M T::*member, typename Kind::Stored stored) : member(member), stored(std::move(stored)) {}
			void ApplyTo(Component &component, const FieldTargets &targets) const override {
				Kind::Assign(static_cast<T &>(component).*member, stored, targets);
			}
			M T::*member;
			typename Kind::Stored stored;
		};
		explicit MemberField(M T::*member) : member(member) {}
		std::shared_ptr<const FieldValue> Read(std::string_view text, FieldContext &context) const override {
			return std::make_shared<Value>(member, Kind::Read(text, context));
		}
		std::string Print(const Component &component) const override {
			return Kind::Print(static_cast<const T &>(component).*member);
		}
		bool IsProperty() const override { return false; }
		const std::type_info &ValueType() const override { return typeid(M); }
		void Set(Component &component, const void *value) const override {
			static_cast<T &>(component).*member = *static_cast<const M *>(value);
		}
		M T::*member;
	};

	template <class M, class P, class U>
	struct PropertyField final : FieldAccess {
		using Kind = FieldType<M>;
		struct Value final : FieldValue {
			Value(void (U::*set)(P), typename Kind::Stored stored) : set(set), stored(std::move(stored)) {}
			void ApplyTo(Component &component, const FieldTargets &targets) const override {
				M value{};
				Kind::Assign(value, stored, targets);
				(static_cast<T &>(component).*set)(value);
			}
			void (U::*set)(P);
			typename Kind::Stored stored;
		};
		PropertyField(P (U::*get)() const, void (U::*set)(P)) : get(get), set(set) {}
		std::shared_ptr<const FieldValue> Read(std::string_view text, FieldContext &context) const override {
			return std::make_shared<Value>(set, Kind::Read(text, context));
		}
		std::string Print(const Component &component) const override {
			return Kind::Print((static_cast<const T &>(component).*get)());
		}
		bool IsProperty() const override { return true; }
		const std::type_info &ValueType() const override { return typeid(M); }
		void Set(Component &component, const void *value) const override {
			(static_cast<T &>(component).*set)(*static_cast<const M *>(value));
		}
		P (U::*get)() const;
		void (U::*set)(P);
	};

	template <class Member>
	struct PlainCall final : OperationCall {
		explicit PlainCall(Member operation) : operation(operation) {}
		void operator()(Component &component, std::string_view) const override {
			(static_cast<T &>(component).*operation)();
		}
		bool TakesArgument() const override { return false; }
		Member operation;
	};

	template <class U, class A>
	struct ArgumentCall final : OperationCall {
		using M = std::remove_cvref_t<A>;
		explicit ArgumentCall(void (U::*operation)(A)) : operation(operation) {}
		void operator()(Component &component, std::string_view argument) const override {
			FieldContext context;
			M value{};
			FieldType<M>::Assign(value, FieldType<M>::Read(argument, context), FieldTargets());
			(static_cast<T &>(component).*operation)(value);
		}
		bool TakesArgument() const override { return true; }
		void (U::*operation)(A);
	};

	ComponentType &m_type;
};

namespace detail {

template <class T>
ComponentType DescribeType() {
	ComponentType type = MakeType<T>();
	static_assert(
		requires(Description<T> &d) { T::Describe(d); }, "a registered component has a public static Describe");
	Description<T> description(type);
	T::Describe(description);
	return type;
}

} // namespace detail

} // namespace engine
