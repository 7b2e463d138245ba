#pragma once

#include "engine/core/Color.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Fading.h"
#include "engine/text/EnumNames.h"

#include <optional>

namespace engine {

class Panel;
class WidgetCanvas;

// A point of a rectangle: where a widget is held, where a text or a grid begins, to what an anchor clings.
enum class Side { Center, TopLeft, Top, TopRight, Left, Right, BottomLeft, Bottom, BottomRight };
ENUM_NAMES(Side, Center, TopLeft, Top, TopRight, Left, Right, BottomLeft, Bottom, BottomRight)

// The side as a point from (0, 0) at the lower left to (1, 1) at the upper right.
Vec2 FractionOf(Side side);

// A rectangle of the interface: it has a size, fades with what lies above it in the tree, and can take touches.
//
// It draws nothing itself; UISprite, Label and the others do. Units are those of the layout, of which the screen is
// 1440 high. Children lie over their parent, and later siblings over earlier ones; a higher depth lifts a widget with
// all below it over its siblings, and one below 0 puts it under its parent.
class Widget : public Component, public Fading, private PlaceListener {
public:
	float Width() const { return m_size.x; }
	float Height() const { return m_size.y; }
	Vec2 Size() const { return m_size; }
	void SetWidth(float width) { SetSize({width, m_size.y}); }
	void SetHeight(float height) { SetSize({m_size.x, height}); }
	virtual void SetSize(Vec2 size);

	// The point of the rectangle that lies on the object's place.
	Side Pivot() const { return m_pivot; }
	void SetPivot(Side pivot);
	// The rectangle as seen from the object itself.
	Rect LocalRect() const;
	// Moves and sizes the widget so that it covers this rectangle, as seen from the parent.
	void SetRect(float x, float y, float width, float height);
	// The rectangle in the world.
	Bounds WorldBounds() const;

	int Depth() const { return m_depth; }
	void SetDepth(int depth);

	Color Color_() const { return m_color; }
	// The colour's alpha is the widget's own.
	void SetColor(Color color);
	float Alpha() const { return m_color.a; }
	void SetAlpha(float alpha) { SetColor(m_color.WithAlpha(alpha)); }
	// The widget's alpha, multiplied with those of all widgets and panels above it.
	float FinalAlpha() const override;

	// Whether touches stop here. Buttons and their like take them anyway; this is for backdrops.
	bool TakesTouches() const { return m_takesTouches; }
	void SetTakesTouches(bool takesTouches) { m_takesTouches = takesTouches; }
	// Whether touches stop here, be it that the widget takes them or that something on the object listens to them.
	bool ReceivesTouches() const;
	// Whether a touch at that point of the world is on it: in its collider if it has one, else in its rectangle, which
	// may be taken that much larger.
	bool Covers(Vec2 world, float slack = 0) const;

	// The panel that draws it, none while it is inactive.
	Ref<Panel> Panel_() const;
	// Where it stands in the order of drawing, none while nothing draws it. Whoever asks wants to be sorted with it, so
	// from then on it is drawn by itself: one less is right under this widget, one more right over it.
	std::optional<int> RenderQueue();

	// Counts up with every change of the rectangle's size or pivot.
	uint32_t SizeVersion() const { return m_sizeVersion; }

	static void Describe(Description<Widget> &d);

protected:
	void OnEnable() override;
	void OnDisable() override;

	// Draws what the widget shows, in its own units around its object. Called again only after MarkChanged.
	virtual void Draw(WidgetCanvas &canvas) {}
	void MarkChanged();

private:
	friend class Panel;
	friend class PanelOrder;

	void PlaceChanged() override;
	void TreeChanged() override;
	void FindPanel();
	void LookAtComponents() const;

	Vec2 m_size{100, 100};
	Color m_color;
	int m_depth = 0;
	Side m_pivot = Side::Center;
	bool m_takesTouches = false;
	// Somebody else's picture may lie right under or over it.
	bool m_drawnAlone = false;
	uint32_t m_sizeVersion = 0;

	// What else is on the object, looked up again when there is more or less of it.
	mutable size_t m_componentCount = 0;
	mutable bool m_hasListener = false;
	mutable bool m_hasCollider = false;

	// Kept up to date by PanelOrder while the widget is shown.
	Panel *m_panel = nullptr;
	Widget *m_above = nullptr;
	int m_queue = 0;
	size_t m_place = 0;
	mutable float m_finalAlpha = 1;
	mutable uint32_t m_alphaVersion = 0;
};

} // namespace engine
