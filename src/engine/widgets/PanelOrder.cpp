/*
 * Keeps the list of enabled panels and works out what each draws, in which order and with which
 * queue numbers. Changes only set flags and raise the versions; Update does the work when an order
 * is next needed. It gathers the entries of the panels concerned, sorts the outermost panels by
 * depth and then numbers the widgets through all of them. Drawing and the search from the top both
 * rely on that order, the search going through it backwards. The state is static, so all panels
 * share it.
 */
#include "engine/widgets/PanelOrder.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"

#include <algorithm>

namespace engine {

uint32_t PanelOrder::s_version = 1;
uint32_t PanelOrder::s_alphaVersion = 1;

namespace {

// All panels, in the order in which they were switched on.
std::vector<Panel *> s_panels;
// The panels that lie in no other one, the lowest first.
std::vector<Panel *> s_top;
// Cleared by whatever changes the tree or the list of panels, but not by a mere change of look.
bool s_upToDate = true;

} // namespace

// An object with what of it concerns panels.
struct PanelOrder::Found {
	const SceneObject *object = nullptr;
	Widget *widget = nullptr;
	Panel *panel = nullptr;
	// On an object with both, the panel's depth counts and not the widget's.
	int Depth() const { return panel ? panel->Depth() : widget ? widget->Depth() : 0; }
};

// Takes the first active widget and the first active panel; disabled components count as absent.
PanelOrder::Found PanelOrder::Look(const SceneObject &object) {
	Found found{&object};
	for (Component *component : object.Components()) {
		if (!component->IsActiveAndEnabled())
			continue;
		if (!found.widget)
			found.widget = dynamic_cast<Widget *>(component);
		if (!found.panel)
			found.panel = dynamic_cast<Panel *>(component);
	}
	return found;
}

// Walks up from the object itself, whose own panel counts. Its own widget's m_panel isn't used,
// only that of widgets further up.
Panel *PanelOrder::PanelOf(const SceneObject &object) {
	for (const SceneObject *above = &object; above; above = above->Parent().Get()) {
		Found found = Look(*above);
		if (found.panel)
			return found.panel;
		// A widget further up knows already.
		if (above != &object && found.widget && found.widget->m_panel)
			return found.widget->m_panel;
	}
	return nullptr;
}

void PanelOrder::Add(Panel &panel) {
	s_panels.push_back(&panel);
	s_upToDate = false;
}

void PanelOrder::Remove(Panel &panel) {
	std::erase(s_panels, &panel);
	std::erase(s_top, &panel);
	// Panels inside keep their entries, but must not follow a link to a panel that is gone. If
	// another one now holds them, its gathering sets the link again.
	for (Panel *other : s_panels)
		if (other->m_drawing->outer == &panel)
			other->m_drawing->outer = nullptr;
	s_upToDate = false;
	s_version++;
}

// Only this panel's entries are gathered anew; panels inside it keep theirs.
void PanelOrder::TreeChanged(Panel &panel) {
	panel.m_drawing->gathered = false;
	panel.m_drawing->m_changed = true;
	s_upToDate = false;
	s_version++;
}

void PanelOrder::LookChanged(Panel &panel) {
	panel.m_drawing->m_changed = true;
	s_version++;
}

void PanelOrder::Gather(Panel &panel, const Found &found, Widget *above) {
	// A panel inside becomes a single entry and the walk stops there, as Update gathers its
	// contents separately.
	if (found.panel && found.panel != &panel) {
		panel.m_drawing->entries.push_back({nullptr, found.panel});
		found.panel->m_drawing->outer = &panel;
		found.panel->m_drawing->above = above;
		return;
	}
	// The children of all objects on the way share this list.
	static std::vector<Found> s_children;
	// The list works as a stack: this call owns the part from first to end, deeper calls add
	// behind it and cut their part off again.
	size_t first = s_children.size();
	bool inOrder = true;
	for (size_t i = 0; i < found.object->ChildCount(); i++) {
		if (const SceneObject &child = *found.object->Child(i); child.IsActive()) {
			s_children.push_back(Look(child));
			inOrder &= s_children.back().Depth() == 0;
		}
	}
	size_t end = s_children.size();
	if (!inOrder)
		std::stable_sort(s_children.begin() + std::ptrdiff_t(first), s_children.end(),
						 [](const Found &a, const Found &b) { return a.Depth() < b.Depth(); });

	Widget *inner = found.widget ? found.widget : above;
	size_t next = first;
	// Children of negative depth come before the widget, so they lie under it: -1, 0 and 2 give
	// -1, the widget, 0, 2. Each child is passed as a copy, because deeper calls may make the
	// vector move its elements.
	for (; next < end && s_children[next].Depth() < 0; next++)
		Gather(panel, Found(s_children[next]), inner);
	if (found.widget) {
		found.widget->m_panel = &panel;
		found.widget->m_above = above;
		panel.m_drawing->entries.push_back({found.widget, nullptr});
	}
	for (; next < end; next++)
		Gather(panel, Found(s_children[next]), inner);
	s_children.resize(first);
}

// The widget must have a panel already. Its place picks the run: 300 / 128 is run 2.
void PanelOrder::LookChanged(const Widget &widget) {
	// Before the widget has its place, the whole panel is due.
	std::vector<Panel::Drawing::Run> &runs = widget.m_panel->m_drawing->m_runs;
	if (size_t run = widget.m_place / Panel::Drawing::Run::LENGTH; run < runs.size())
		runs[run].changed = true;
	s_version++;
}

// Widgets of a panel inside are numbered between their neighbours, and the next free number is
// returned. A new number makes the whole panel due, because the queue is part of what was
// recorded.
int PanelOrder::Number(Panel &panel, int queue) {
	std::vector<Panel::Drawing::Entry> &entries = panel.m_drawing->entries;
	for (size_t i = 0; i < entries.size(); i++) {
		const Panel::Drawing::Entry &entry = entries[i];
		if (entry.panel) {
			queue = Number(*entry.panel, queue);
		} else {
			panel.m_drawing->m_changed |= entry.widget->m_queue != queue;
			entry.widget->m_queue = queue;
			entry.widget->m_place = i;
			queue += RenderQueue::WIDGET_STEP;
		}
	}
	return queue;
}

void PanelOrder::Update() {
	if (s_upToDate)
		return;
	s_upToDate = true;
	s_alphaVersion++;
	// Links to panels about to be gathered may be outdated; gathering sets those that still hold.
	// This has to come first, since afterwards every panel counts as gathered.
	for (Panel *panel : s_panels)
		if (Panel *&outer = panel->m_drawing->outer; outer && !outer->m_drawing->gathered)
			outer = nullptr;
	for (Panel *panel : s_panels) {
		if (!panel->m_drawing->gathered) {
			panel->m_drawing->gathered = true;
			panel->m_drawing->entries.clear();
			Gather(*panel, Look(*panel->Object()), nullptr);
			// Fresh runs are all due. The extra one covers the remainder, so even a panel without
			// entries has one.
			panel->m_drawing->m_runs.clear();
			panel->m_drawing->m_runs.resize(panel->m_drawing->entries.size() / Panel::Drawing::Run::LENGTH + 1);
		}
	}
	s_top.clear();
	for (Panel *panel : s_panels)
		if (!panel->m_drawing->outer)
			s_top.push_back(panel);
	std::stable_sort(s_top.begin(), s_top.end(), [](Panel *a, Panel *b) { return a->Depth() < b->Depth(); });

	// Panels begin at round numbers, so that one more widget here seldom moves those there.
	constexpr int ROUND = 32 * RenderQueue::WIDGET_STEP;
	int queue = RenderQueue::DEFAULT + RenderQueue::WIDGET_STEP;
	// Counted in steps, a panel that ends at 40 lets the next begin at 64, and one that ends at
	// exactly 64 at 96.
	for (Panel *panel : s_top)
		queue = (Number(*panel, queue) / ROUND + 1) * ROUND;
}

int PanelOrder::DrawBelow(const SceneObject &object, DrawList &list) {
	Update();
	int first = RenderQueue::LAST;
	for (Ref<Widget> widget : object.GetAllBelow<Widget>())
		if (widget->m_panel)
			first = std::min(first, widget->m_queue);
	// The object may lie inside a panel further up, of which only the part at and below the object
	// is drawn.
	Panel *around = PanelOf(object);
	for (Panel *panel : s_panels)
		if ((panel == around || panel->Object()->IsBelow(object)) && panel->FinalAlpha() > 0)
			panel->m_drawing->DrawWidgets(list, panel->ClipRect(), 0, panel->m_drawing->entries.size(), &object);
	return first;
}

SceneObject *PanelOrder::FindFromTop(const Camera &camera, Vec2 world, const Accepts &accepts) {
	Update();
	for (size_t i = s_top.size(); i-- > 0;)
		if (camera.Draws(s_top[i]->Object()->Layer()))
			if (SceneObject *found = FindFromTop(*s_top[i], world, accepts))
				return found;
	return nullptr;
}

// A panel that is faded out or clipped at the point also rules out the panels inside it. Whether
// the point hits a widget is left to accepts; here only the windows are checked.
SceneObject *PanelOrder::FindFromTop(Panel &panel, Vec2 world, const Accepts &accepts) {
	if (panel.FinalAlpha() <= 0 || !panel.Shows({Vec3(world), Vec3(world)}))
		return nullptr;
	const auto &entries = panel.m_drawing->entries;
	for (size_t i = entries.size(); i-- > 0;) {
		if (entries[i].panel) {
			if (SceneObject *found = FindFromTop(*entries[i].panel, world, accepts))
				return found;
		} else if (Widget &widget = *entries[i].widget; widget.FinalAlpha() > 0 && accepts(*widget.Object(), &widget)) {
			return widget.Object().Get();
		}
	}
	// Only a clipping panel offers its own object, after all its entries and without a widget.
	return panel.Clips() && accepts(*panel.Object(), nullptr) ? panel.Object().Get() : nullptr;
}

} // namespace engine
