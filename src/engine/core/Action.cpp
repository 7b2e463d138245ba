/*
 * Binds a component's operation, named in text, so that it can be called later. Read parses the
 * text and checks the class and the operation, but keeps the object only as a number; Assign later
 * turns that number into an object and picks the component on it. Wrong names throw a FieldError,
 * so a bad binding shows up on loading and not at the call.
 */
#include "engine/core/Action.h"

#include "engine/core/KnownNames.h"
#include "engine/text/Strings.h"

namespace engine {

// The component must exist, as its type is asked at once. The operation is looked up only here,
// and calls use the pointer.
Action::Action(Ref<Component> component, std::string_view operation, std::string_view argument)
	: m_component(component), m_operation(component->Type().Operation(operation)), m_argument(argument) {
	if (!m_operation)
		throw FieldError(component->Type().name + " has no operation " + std::string(operation) +
						 KnownNames(component->Type().operations));
}

void Action::operator()() const {
	if (Component *component = m_component.Get())
		(*m_operation)(*component, m_argument);
}

FieldType<Action>::Stored FieldType<Action>::Read(std::string_view text, FieldContext &context) {
	Stored stored{};
	std::string_view call = text;
	// The first bracket opens the argument and the last character must close it, so the argument
	// may hold brackets itself. "../.. QuestionDialog.Answer(2)" splits into the argument "2" and
	// the call before it.
	size_t open = text.find('(');
	if (open != text.npos) {
		if (text.back() != ')')
			throw FieldError("the argument's bracket isn't closed");
		stored.argument = Trim(text.substr(open + 1, text.size() - open - 2));
		call = text.substr(0, open);
	}
	size_t blank = call.rfind(' ');
	size_t dot = call.rfind('.');
	// A dot before the last blank belongs to the path, as in "../.. QuestionDialog", and so names
	// no operation.
	if (dot == call.npos || (blank != call.npos && dot < blank))
		throw FieldError("\"" + std::string(text) + "\" names no operation; write PATH CLASS.OPERATION");
	// Without a blank there is no path, and "." stands in for it.
	std::string_view path = blank == call.npos ? std::string_view(".") : Trim(call.substr(0, blank));
	std::string_view type = call.substr(blank == call.npos ? 0 : blank + 1, dot - (blank == call.npos ? 0 : blank + 1));
	stored.operation = call.substr(dot + 1);
	stored.type = ComponentType::Find(type);
	if (!stored.type)
		throw FieldError("there is no component " + std::string(type));
	if (!stored.type->Operation(stored.operation))
		throw FieldError(std::string(type) + " has no operation " + stored.operation +
						 KnownNames(stored.type->operations));
	stored.object = context.FindObject(path);
	return stored;
}

void FieldType<Action>::Assign(Action &field, const Stored &stored, const FieldTargets &targets) {
	SceneObject *object = targets.At(stored.object);
	// No object is no error: the field becomes an action that does nothing.
	if (!object) {
		field = Action();
		return;
	}
	for (Component *component : object->Components()) {
		// The class itself or one that builds on it.
		if (component->Type().Operation(stored.operation) == stored.type->Operation(stored.operation)) {
			field = Action(component, stored.operation, stored.argument);
			return;
		}
	}
	throw FieldError("\"" + object->Name() + "\" has no " + stored.type->name);
}

} // namespace engine
