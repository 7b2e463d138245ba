#pragma once

#include "engine/core/Component.h"

#include <vector>

namespace engine {
class Label;
class ScrollView;
class Widget;
} // namespace engine

// A row of a dialog that shows a long text: as high as the text, up to a limit. Beyond that the text scrolls in it, and
// fades at an edge behind which there is more.
class TextRow : public engine::Component {
public:
	void Fit();

	static void Describe(engine::Description<TextRow> &d);

private:
	void LateUpdate() override;
	float TextHeight() const;

	engine::Ref<engine::Label> m_text;
	engine::Ref<engine::ScrollView> m_view;
	engine::Ref<engine::SceneObject> m_moreAbove;
	engine::Ref<engine::SceneObject> m_moreBelow;
	float m_maxHeight = 620;
};

// Puts the rows of a dialog below each other and makes its panel as high as they need. Rows that are hidden or empty
// take no room.
class DialogRows : public engine::Component {
public:
	// Places the rows right now. When a row has changed, that also happens by itself.
	void LayOut();

	static void Describe(engine::Description<DialogRows> &d);

private:
	void OnEnable() override;
	void LateUpdate() override;

	std::vector<engine::Ref<engine::Widget>> m_rows;
	float m_top = 130;
	float m_bottom = 64;
	float m_gap = 44;
	float m_minHeight = 0;
};
