#pragma once

#include "engine/core/Action.h"
#include "engine/core/Callback.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UITouch.h"

namespace engine {

// What may be typed.
enum class TextFilter { Any, Integer, Alphanumeric };
ENUM_NAMES(TextFilter, Any, Integer, Alphanumeric)

// A field to type into. A tap selects it; Enter or a tap elsewhere ends the typing.
class TextInput : public Component, public TouchListener {
public:
	Event<const std::string &> Changed;
	// After Enter.
	Event<const std::string &> Submitted;

	const std::string &Value() const { return m_value; }
	void SetValue(const std::string &value);
	// Seen while the field is empty and nobody types.
	void SetPlaceholder(const std::string &text);
	// In characters; 0 is any number.
	int Limit() const { return m_limit; }
	void SetLimit(int characters) { m_limit = characters; }

	bool IsSelected() const { return this == Selected().Get(); }
	void Select();
	void Deselect();
	// The field that takes what is typed, or none.
	static Ref<TextInput> Selected();

	static void Describe(Description<TextInput> &d);

protected:
	void Awake() override;
	void OnDisable() override;
	void OnClick() override;
	void Update() override;

private:
	void Show();

	std::vector<Action> m_onChange;
	std::vector<Action> m_onSubmit;
	Ref<Label> m_label;
	std::string m_value;
	std::string m_placeholder;
	int m_limit = 0;
	TextFilter m_filter = TextFilter::Any;
};

} // namespace engine
