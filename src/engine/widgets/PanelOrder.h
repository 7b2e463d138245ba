#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

#include <functional>
#include <optional>
#include <vector>

namespace engine {

class Camera;

// Which widgets each panel draws, and in which order. For the widgets' own use.
//
// It looks at the tree again only after something in it has changed, and then only below the panels concerned.
class PanelOrder {
public:
	// Brings everything up to date.
	static void Update();
	static void Add(Panel &panel);
	static void Remove(Panel &panel);
	// The widgets of a panel have to be gathered anew.
	static void TreeChanged(Panel &panel);
	// A panel looks different, or only one of its widgets.
	static void LookChanged(Panel &panel);
	static void LookChanged(const Widget &widget);
	// The panel that an object's widgets belong to.
	static Panel *PanelOf(const SceneObject &object);

	// Counts up with every change of what can be seen or touched.
	static uint32_t Version() { return s_version; }
	// Counts up when an alpha has changed, or what inherits it.
	static uint32_t AlphaVersion() { return s_alphaVersion; }
	static void AlphaChanged() { s_alphaVersion++; }

	// The topmost object of the camera's layers that is accepted, or none. Widgets are asked for, and each panel's own
	// object after them; none that is faded out, or clipped away at that point of the world.
	using Accepts = std::function<bool(const SceneObject &object, const Widget *widget)>;
	static SceneObject *FindFromTop(const Camera &camera, Vec2 world, const Accepts &accepts);

	// Draws the widgets at and below an object; answers the first one's place in the order.
	static int DrawBelow(const SceneObject &object, DrawList &list);

private:
	struct Found;
	static Found Look(const SceneObject &object);
	static void Gather(Panel &panel, const Found &found, Widget *above);
	static int Number(Panel &panel, int queue);
	static SceneObject *FindFromTop(Panel &panel, Vec2 world, const Accepts &accepts);

	static uint32_t s_version;
	static uint32_t s_alphaVersion;
};

// What a panel draws, in order.
struct Panel::Drawing final : DrawSource {
	// An entry is either a widget or a panel.
	struct Entry {
		Widget *widget;
		Panel *panel;
	};

	explicit Drawing(Panel &panel) : panel(panel) {}
	void Draw(DrawList &list) override;
	using DrawSource::Hide;
	using DrawSource::Show;

	Panel &panel;
	// The panel that this one lies in, and the widget.
	Panel *outer = nullptr;
	Widget *above = nullptr;
	std::vector<Entry> entries;
	bool gathered = false;

private:
	friend class PanelOrder;

	// Entries that are drawn anew together; the others are drawn as they were.
	struct Run {
		static constexpr size_t LENGTH = 128;
		bool changed = true;
		DrawList::Record record;
	};

	// All of a part of the entries, or only those at and below an object.
	void DrawWidgets(DrawList &list, const Rect &seen, size_t first, size_t end, const SceneObject *top = nullptr);

	std::vector<Run> m_runs;
	// Something looks different that concerns all runs.
	bool m_changed = true;
	float m_alpha = 0;
	Rect m_seen;
};

} // namespace engine
