#pragma once

#include "engine/core/FieldTypes.h"

namespace engine {

// An operation of a component as data binds it to a button or an event. Written as the object's path, the component's
// class and the operation, with its argument where it takes one: `../.. QuestionDialog.Answer(2)`.
class Action {
public:
	Action() = default;
	Action(Ref<Component> component, std::string_view operation, std::string_view argument = {});

	explicit operator bool() const { return bool(m_component); }
	// Calls it. None, and an action whose component is gone, do nothing.
	void operator()() const;

private:
	Ref<Component> m_component;
	const OperationCall *m_operation = nullptr;
	std::string m_argument;
};

template <>
struct FieldType<Action> {
	struct Stored {
		int object;
		const ComponentType *type;
		std::string operation;
		std::string argument;
	};
	static Stored Read(std::string_view text, FieldContext &context);
	static void Assign(Action &field, const Stored &stored, const FieldTargets &targets);
	static std::string Print(const Action &value) { return value ? "set" : "none"; }
};

} // namespace engine
