#pragma once

#include "engine/core/Callback.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UITouch.h"

namespace engine {

// A label whose links can be tapped: `See [url=terms]the terms[/url].`
class RichText : public Label, public TouchListener {
public:
	// With the address of the tapped link.
	Event<const std::string &> LinkClicked;

	// The link at a point of the world, or an empty text.
	std::string LinkAt(Vec2 worldPoint) const;

	static void Describe(Description<RichText> &d);

protected:
	void OnClick() override;
};

} // namespace engine
