#pragma once

#include "engine/core/SceneObject.h"
#include "engine/graphics/Fading.h"
#include "engine/graphics/Renderer.h"

#include <memory>

namespace engine {

class Widget;

// Draws all widgets below its object, in as few draw calls as their textures allow.
//
// Among other panels the one with the higher depth lies over the rest. A panel below another one has its place among
// that one's widgets, like a widget, and fades with it. A panel can clip what lies below it, which is what scroll views
// do.
class Panel : public Component, public ClipArea, public Fading, private PlaceListener {
public:
	Panel();
	~Panel() override;

	int Depth() const { return m_depth; }
	void SetDepth(int depth);
	float Alpha() const { return m_alpha; }
	void SetAlpha(float alpha);
	// The panel's alpha, multiplied with those of all widgets and panels above it.
	float FinalAlpha() const override;

	// Whether only a part of the widgets is seen: that inside the window, in layout units as seen from the object.
	bool Clips() const override { return m_clips; }
	void SetClips(bool clips);
	Rect Window() const;
	void SetWindow(Vec2 center, Vec2 size);
	// Scroll views move the panel's object, and the window the other way by this much.
	Vec2 ClipOffset() const { return m_clipOffset; }
	void SetClipOffset(Vec2 offset);
	// The window in the world, as far as those of the panels above leave it open.
	Rect ClipRect() const override;
	// Whether any of the rectangle in the world lies inside the window, and inside those of the panels above.
	bool Shows(const Bounds &worldBounds) const;

	static void Describe(Description<Panel> &d);

protected:
	void OnEnable() override;
	void OnDisable() override;

private:
	friend class PanelOrder;
	struct Drawing;

	void PlaceChanged() override;
	void TreeChanged() override;
	void TakeWidgets();

	int m_depth = 0;
	float m_alpha = 1;
	bool m_clips = false;
	Vec2 m_windowCenter;
	Vec2 m_windowSize{400, 400};
	// Gives the window its place and size instead, such as a frame that is anchored.
	Ref<Widget> m_windowOf;
	Vec2 m_clipOffset;
	std::unique_ptr<Drawing> m_drawing;
};

} // namespace engine
