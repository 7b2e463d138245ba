/*
 * Finds the link under a point by turning it from world into layout coordinates, and tells
 * listeners of a tapped one only if it isn't empty.
 */
#include "engine/widgets/RichText.h"

#include "engine/core/Description.h"
#include "engine/graphics/text/TextLayout.h"
#include "engine/widgets/UITouch.h"

namespace engine {

std::string RichText::LinkAt(Vec2 worldPoint) const {
	return std::string(Layout().LinkAt(ToLayout(worldPoint)));
}

void RichText::OnClick() {
	if (std::string link = LinkAt(UITouch::WorldPoint()); !link.empty())
		LinkClicked.Fire(link);
}

void RichText::Describe(Description<RichText> &d) {
	d.Base<Label>();
}

REGISTER_COMPONENT(RichText)

} // namespace engine
