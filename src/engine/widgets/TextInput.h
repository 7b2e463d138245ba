#pragma once

#include "engine/core/Action.h"
#include "engine/core/Callback.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TouchListener.h"

namespace engine {

enum class Key : int;

// What may be typed.
enum class TextFilter { Any, Digits, LettersAndDigits };
ENUM_NAMES(TextFilter, Any, Digits, LettersAndDigits)

// A field to type into. A tap selects it; a tap elsewhere ends the typing, and so does Enter, but for a field that has
// several lines and nothing to do on Enter: there it begins a new one.
class TextInput : public Component, public TouchListener {
public:
	// The value was changed, by the player or by code.
	Event<const std::string &> Changed;
	// The player has pressed Enter.
	Event<const std::string &> Submitted;

	const std::string &Value() const { return m_value; }
	void SetValue(const std::string &value);
	// Sets the text that is seen while the field is empty.
	void SetPlaceholder(const std::string &text);
	// How many characters the value may have; 0 is any number.
	int Limit() const { return m_limit; }
	void SetLimit(int characters) { m_limit = characters; }

	// The field that takes what is typed, or none.
	static Ref<TextInput> Selected();
	bool IsSelected() const { return Selected() == this; }
	void Select();
	void Deselect();

	static void Describe(Description<TextInput> &d);

protected:
	void Awake() override;
	void OnDisable() override { Deselect(); }
	void Update() override;
	void OnClick() override;

private:
	void TakeKeys();
	void TakeKey(Key key);
	void Paste();
	void Insert(const std::string &text);
	// Takes characters away before the caret, or behind it.
	void Erase(bool behind);
	void Show();
	void Submit();
	// Whether the value may have several lines.
	bool HasLines() const { return m_label && m_label->MaxLines() != 1; }

	std::vector<Action> m_onChange;
	std::vector<Action> m_onSubmit;
	Ref<Label> m_label;
	Ref<Widget> m_caret;
	std::string m_value;
	std::string m_placeholder;
	// What an input method has not finished yet, as it is shown.
	std::string m_composition;
	Color m_textColor;
	Color m_placeholderColor{0.45f, 0.4f, 0.5f, 0.7f};
	int m_limit = 0;
	TextFilter m_filter = TextFilter::Any;
	// The caret stands before this character.
	size_t m_place = 0;
	double m_blinkStart = 0;
};

} // namespace engine
