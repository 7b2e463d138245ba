#pragma once

#include "engine/core/Callback.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TouchListener.h"

namespace engine {

// A label whose links can be tapped: `See [url=terms]the terms[/url].`
//
// Beside the marks it reads these tags, each with its end such as `</b>`: `<b>`, `<i>`, `<u>`, `<s>`,
// `<color=#RRGGBB>`,
// `<link="id">`, `<size=+2>`, `<mark=#RRGGBB>` for a colour behind the letters, and `<noparse>`, in which all is shown
// as it is written. `<indent=15%>` and `<margin=5em>` keep room free, at the left or at both ends, in the lines that
// begin inside them. Anything else in angle brackets is plain text.
class RichText : public Label, public TouchListener {
public:
	// Tells the address of a link that was tapped.
	Event<const std::string &> LinkClicked;

	// The link at a point of the world, or an empty text.
	std::string LinkAt(Vec2 worldPoint) const;

	// The font that its text asks for, or an empty name. The engine has one font, which draws them all.
	const std::string &Font() const { return m_font; }
	void SetFont(std::string_view name) { m_font = name; }

	static void Describe(Description<RichText> &d);

protected:
	void OnClick() override;
	bool ReadsTags() const override { return true; }

private:
	std::string m_font;
};

} // namespace engine
