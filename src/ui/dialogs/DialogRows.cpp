/*
 * Stacks a dialog's rows from the top edge down and sizes the panel to hold them. LayOut runs on
 * enabling and again in each LateUpdate, so a changed row needs to tell nobody. It fits text rows
 * first, then measures, then places, because a row's position depends on the finished panel
 * height.
 */
#include "ui/dialogs/DialogRows.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/ScrollView.h"

#include <algorithm>

using engine::Ref;

float TextRow::TextHeight() const {
	// An empty text counts as 0, so LayOut leaves out its row together with the gap.
	return m_text->PlainText().empty() ? 0 : m_text->Height();
}

void TextRow::Fit() {
	Ref<engine::Widget> window = Get<engine::Widget>();
	float height = std::min(TextHeight(), m_maxHeight);
	// LayOut comes here every frame; moving the text back without a change of height would undo
	// the player's scrolling.
	if (window->Height() != height) {
		window->SetHeight(height);
		// The text begins at the top; from there on the player scrolls it.
		m_text->Object()->SetLocalPosition({m_text->Object()->LocalPosition().x, height / 2});
	}
}

void TextRow::LateUpdate() {
	bool scrolls = TextHeight() > Get<engine::Widget>()->Height() + 1;
	float place = scrolls ? m_view->DragAmount().y : 0;
	m_moreAbove->SetActive(scrolls && place > 0.01f);
	m_moreBelow->SetActive(scrolls && place < 0.99f);
}

void TextRow::Describe(engine::Description<TextRow> &d) {
	d.Field("view", &TextRow::m_view);
	d.Field("moreAbove", &TextRow::m_moreAbove);
	d.Field("moreBelow", &TextRow::m_moreBelow);
	d.Field("text", &TextRow::m_text);
	d.Field("maxHeight", &TextRow::m_maxHeight);
}
REGISTER_COMPONENT(TextRow)

void DialogRows::OnEnable() {
	LayOut();
}

void DialogRows::LateUpdate() {
	LayOut();
}

void DialogRows::LayOut() {
	auto isShown = [](const Ref<engine::Widget> &row) {
		return row && row->Object()->IsActiveSelf() && row->Height() > 0;
	};
	float height = 0;
	for (const Ref<engine::Widget> &row : m_rows) {
		if (!row || !row->Object()->IsActiveSelf())
			continue;
		// Fitting comes before the height check, or a row that had shrunk to 0 would stay out
		// after it got a text.
		if (Ref<TextRow> text = row->Get<TextRow>())
			text->Fit();
		if (isShown(row))
			height += row->Height() + (height > 0 ? m_gap : 0);
	}
	float free = std::max(0.0f, m_minHeight - (m_top + height + m_bottom));
	Ref<engine::Widget> panel = Get<engine::Widget>();
	float panelHeight = m_top + height + m_bottom + free;
	bool hasGrown = panel->Height() != panelHeight;
	panel->SetHeight(panelHeight);

	// Rows of 100 and 200 with the default sizes give a panel of 130 + 344 + 64 = 538. The edge
	// starts at 139, and the rows' centres land at 89 and -105. Height added by the minimum is
	// split evenly above and below the rows.
	float edge = panelHeight / 2 - m_top - free / 2;
	for (const Ref<engine::Widget> &row : m_rows) {
		if (!isShown(row))
			continue;
		engine::Vec3 place = row->Object()->LocalPosition();
		if (float y = edge - row->Height() / 2; place.y != y)
			row->Object()->SetLocalPosition({place.x, y, place.z});
		edge -= row->Height() + m_gap;
	}
	// What clings to the panel's edges, such as its header.
	if (hasGrown)
		for (const Ref<engine::Anchor> &anchor : Object()->GetAllBelow<engine::Anchor>())
			anchor->UpdateAnchors();
}

void DialogRows::Describe(engine::Description<DialogRows> &d) {
	d.Field("rows", &DialogRows::m_rows);
	d.Field("top", &DialogRows::m_top);
	d.Field("bottom", &DialogRows::m_bottom);
	d.Field("gap", &DialogRows::m_gap);
	d.Field("minHeight", &DialogRows::m_minHeight);
}
REGISTER_COMPONENT(DialogRows)
