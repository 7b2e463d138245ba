#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Material.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

// The base of every component that shows something at its object's place.
class Renderer : public Component, public DrawSource {
public:
	int SortingLayer() const { return m_sortingLayer; }
	void SetSortingLayer(int layer) { m_sortingLayer = layer; }
	std::string SortingLayerName() const;
	void SetSortingLayerName(std::string name);
	int SortingOrder() const { return m_sortingOrder; }
	void SetSortingOrder(int order) { m_sortingOrder = order; }

	// What it is drawn with: the shared material, or its own copy when it has one. None looks like the default one.
	Ref<Material> SharedMaterial() const { return m_material; }
	void SetSharedMaterial(Ref<Material> material);
	// A copy that no other renderer has, made when first asked for.
	Ref<Material> OwnMaterial();
	// Makes that copy from another material.
	void SetOwnMaterial(const Material &source);

	// Around all it shows, in the world; the same whether it is active or not. Empty when it shows nothing.
	Bounds WorldBounds() const;
	// The box around all it shows, as seen from the object itself, without its scale and rotation.
	virtual Bounds LocalBounds() const = 0;
	// Whether a camera has drawn it in the last frame.
	bool IsVisible() const;

	// Belongs to the interface: draws only inside the nearest clip area above it, and fades with the widgets there.
	bool clipped = false;

	void OnEnable() override { Show(); }
	void OnDisable() override { Hide(); }
	void Draw(DrawList &list) final;

	static void Describe(Description<Renderer> &d);

protected:
	// Adds the quads; the place in the order, the material and the clip are set already.
	virtual void DrawQuads(DrawList &list) = 0;

private:
	int m_sortingLayer = 0;
	int m_sortingOrder = 0;
	Ref<Material> m_material = Material::Default();
	std::unique_ptr<Material> m_ownMaterial;
	uint64_t m_lastDrawn = 0;
};

// Around everything that renderers at and below the object show. Objects that are inactive count only when asked for;
// empty when there is nothing to see.
Bounds WorldBoundsBelow(const SceneObject &object, bool withInactive = false);

// An area that clips: a component that implements this clips the renderers below it that want it.
class ClipArea {
public:
	virtual bool Clips() const { return true; }
	// The area in the world.
	virtual Rect ClipRect() const = 0;

protected:
	~ClipArea() = default;
};

// A rectangular mask around its object's place.
class ClipMask final : public Component, public ClipArea {
public:
	Vec2 size{1, 1};
	Rect ClipRect() const override;

	static void Describe(Description<ClipMask> &d);
};

} // namespace engine
