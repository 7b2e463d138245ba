#pragma once

#include "engine/core/Color.h"
#include "engine/core/Exception.h"
#include "engine/core/Ref.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Vector.h"
#include "engine/resources/Resources.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Numbers.h"

#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// How values of each type are written in templates, scenes and the console. A type of the game's own joins in with a
// specialisation of FieldType.

namespace engine {

// Thrown for a text that is no value of its field. The message is for whoever wrote it.
class FieldError : public Exception {
public:
	using Exception::Exception;
};

// What a value that is being read can refer to: the objects of its template.
class FieldContext {
public:
	virtual ~FieldContext() = default;
	// The object's place in the template. Outside of a template there are none, and it throws.
	virtual int FindObject(std::string_view path);
};

// The objects that stand for a template's own, once it is stood up.
class FieldTargets {
public:
	FieldTargets() = default;
	FieldTargets(const std::vector<SceneObject *> &objects, int first) : m_objects(&objects), m_first(first) {}
	// The object of that number, or none when it was left out.
	SceneObject *At(int index) const;

private:
	const std::vector<SceneObject *> *m_objects = nullptr;
	int m_first = 0;
};

// The parts of a comma-separated list, without blanks around them. Quotes keep a comma inside a part.
std::vector<std::string> SplitFieldList(std::string_view text);
float ReadFieldFloat(std::string_view text);
int64_t ReadFieldInteger(std::string_view text, int64_t min, int64_t max);
// Throws for an object without what the field asks for.
[[noreturn]] void ThrowMissingComponent(const SceneObject &object, const std::type_info &type);
[[noreturn]] void ThrowNoSuchValue(std::string_view text, const EnumTable &table);

template <class M>
struct FieldType;

// The base of all types that are stored as they are.
template <class M>
struct PlainFieldType {
	using Stored = M;
	static void Assign(M &field, const M &stored, const FieldTargets &) { field = stored; }
};

template <>
struct FieldType<bool> : PlainFieldType<bool> {
	static bool Read(std::string_view text, FieldContext &);
	static std::string Print(bool value) { return value ? "yes" : "no"; }
};

template <class M>
	requires(std::is_integral_v<M> && !std::is_same_v<M, bool>)
struct FieldType<M> : PlainFieldType<M> {
	static M Read(std::string_view text, FieldContext &) {
		constexpr int64_t MAX = sizeof(M) == 8 ? INT64_MAX : int64_t(std::numeric_limits<M>::max());
		return M(ReadFieldInteger(text, int64_t(std::numeric_limits<M>::min()), MAX));
	}
	static std::string Print(M value) { return std::to_string(value); }
};

template <>
struct FieldType<float> : PlainFieldType<float> {
	static float Read(std::string_view text, FieldContext &) { return ReadFieldFloat(text); }
	static std::string Print(float value) { return ToText(value); }
};

template <>
struct FieldType<std::string> : PlainFieldType<std::string> {
	// `\n` is a line break, and quotes keep blanks at the ends.
	static std::string Read(std::string_view text, FieldContext &);
	static std::string Print(const std::string &value) { return value; }
};

template <>
struct FieldType<Vec2> : PlainFieldType<Vec2> {
	static Vec2 Read(std::string_view text, FieldContext &);
	static std::string Print(const Vec2 &value);
};

template <>
struct FieldType<Vec3> : PlainFieldType<Vec3> {
	static Vec3 Read(std::string_view text, FieldContext &);
	static std::string Print(const Vec3 &value);
};

// `#rrggbb` or `#rrggbbaa`, or three or four numbers from 0 to 1.
template <>
struct FieldType<Color> : PlainFieldType<Color> {
	static Color Read(std::string_view text, FieldContext &);
	static std::string Print(const Color &value);
};

template <class E>
	requires std::is_enum_v<E>
struct FieldType<E> : PlainFieldType<E> {
	static_assert(requires { EnumTableOf(E()); }, "data names the values of an enum: list them with ENUM_NAMES");
	static E Read(std::string_view text, FieldContext &) {
		if (auto value = ParseEnum<E>(text))
			return *value;
		ThrowNoSuchValue(text, EnumTableOf(E()));
	}
	static std::string Print(E value) { return ToText(value); }
};

// Objects and components by path: `Header/Label` below this object, `../Bar` beside it, `/Panel` from the template's
// top object, `//Purse/Coins` from the scene, `.` for this object itself.
template <class T>
	requires(!std::is_base_of_v<Resource, T>)
struct FieldType<Ref<T>> {
	using Stored = int;
	static int Read(std::string_view text, FieldContext &context) { return context.FindObject(text); }
	static void Assign(Ref<T> &field, int stored, const FieldTargets &targets) {
		SceneObject *object = targets.At(stored);
		if constexpr (std::is_same_v<T, SceneObject>) {
			field = object;
		} else if (!object) {
			field = nullptr;
		} else {
			field = object->Get<T>();
			if (!field)
				ThrowMissingComponent(*object, typeid(T));
		}
	}
	static std::string Print(const Ref<T> &value) {
		if (!value)
			return "none";
		if constexpr (std::is_same_v<T, SceneObject>)
			return value->Name();
		else if constexpr (std::is_base_of_v<Component, T>)
			return value->Name();
		else
			return "set";
	}
};

// Resources by name. They are looked up when the component is made, so a bundle may bring them later.
template <class T>
	requires std::is_base_of_v<Resource, T>
struct FieldType<Ref<T>> {
	using Stored = std::string;
	static std::string Read(std::string_view text, FieldContext &) { return std::string(text); }
	static void Assign(Ref<T> &field, const std::string &stored, const FieldTargets &) {
		field = Resources::Get<T>(stored);
	}
	static std::string Print(const Ref<T> &value) { return value ? value->Name() : "none"; }
};

template <class M>
struct FieldType<std::vector<M>> {
	using Stored = std::vector<typename FieldType<M>::Stored>;
	static Stored Read(std::string_view text, FieldContext &context) {
		Stored stored;
		for (const std::string &part : SplitFieldList(text))
			stored.push_back(FieldType<M>::Read(part, context));
		return stored;
	}
	static void Assign(std::vector<M> &field, const Stored &stored, const FieldTargets &targets) {
		field.clear();
		for (const auto &part : stored) {
			M value{};
			FieldType<M>::Assign(value, part, targets);
			field.push_back(std::move(value));
		}
	}
	static std::string Print(const std::vector<M> &value) {
		std::string text;
		for (const M &part : value)
			text += (text.empty() ? "" : ", ") + FieldType<M>::Print(part);
		return text;
	}
};

} // namespace engine
