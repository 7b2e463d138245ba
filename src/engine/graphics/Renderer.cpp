/*
 * Holds what all renderers share: their place in the order, their material, their bounds and the
 * frame they were last drawn in. Draw opens an entry in the draw list, sets clip and fading on it,
 * and then lets the derived class add its quads. Whether quads came out of that decides what
 * IsVisible says later.
 */
#include "engine/graphics/Renderer.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/graphics/Fading.h"
#include "engine/graphics/SortingLayers.h"

namespace engine {

namespace {

// What a picture inside of widgets takes from them.
struct Surroundings {
	const ClipArea *clip = nullptr;
	const Fading *fading = nullptr;
};

Surroundings SurroundingsOf(const SceneObject &object) {
	Surroundings found;
	// Goes upward and takes the nearest of each kind.
	for (const SceneObject *above = object.Parent().Get(); above && !found.clip; above = above->Parent().Get())
		for (Component *component : above->Components()) {
			if (!component->IsActiveAndEnabled())
				continue;
			if (!found.fading)
				found.fading = dynamic_cast<Fading *>(component);
			if (auto *area = dynamic_cast<ClipArea *>(component); area && area->Clips())
				found.clip = area;
		}
	return found;
}

} // namespace

std::string Renderer::SortingLayerName() const {
	return SortingLayers::Name(m_sortingLayer);
}
void Renderer::SetSortingLayerName(std::string name) {
	m_sortingLayer = SortingLayers::Find(name);
}

void Renderer::SetSharedMaterial(Ref<Material> material) {
	// Setting the own copy again keeps it; another material, or none, drops it.
	if (m_ownMaterial && material != m_ownMaterial.get())
		m_ownMaterial.reset();
	m_material = material;
}

Ref<Material> Renderer::OwnMaterial() {
	if (!m_ownMaterial)
		SetOwnMaterial(m_material ? *m_material : *Material::Default());
	return m_ownMaterial.get();
}

// The copy is made before the earlier one goes, so the source may be that earlier one.
void Renderer::SetOwnMaterial(const Material &source) {
	m_ownMaterial = source.Copy();
	m_material = m_ownMaterial.get();
}

Bounds Renderer::WorldBounds() const {
	Bounds local = LocalBounds(), world;
	// Each corner is turned and scaled by itself, so the box fits a turned picture too: a square
	// from -1 to 1, turned by 45 degrees, reaches to about 1.41. Four corners are enough for a
	// flat box.
	if (!local.IsEmpty())
		for (Vec3 corner : {local.min, local.max, Vec3(local.min.x, local.max.y, local.min.z),
							Vec3(local.max.x, local.min.y, local.max.z)})
			world.Grow(Object()->ToWorld(corner));
	return world;
}

bool Renderer::IsVisible() const {
	// Zero means never drawn. What was drawn in frame 41 counts as visible in 41 and 42, but not
	// in 43, so the answer holds before the present frame is drawn too.
	return m_lastDrawn != 0 && m_lastDrawn + 1 >= Clock::FrameCount();
}

void Renderer::Draw(DrawList &list) {
	const SceneObject &object = *Object();
	if (!list.Draws(object.Layer()))
		return;
	const Material &material = m_material ? *m_material : *Material::Default();
	// Must come before clip, fading and quads, which belong to the entry begun here.
	list.Begin({material.Queue(), m_sortingLayer, m_sortingOrder, object.Position().z}, material);
	if (clipped) {
		Surroundings around = SurroundingsOf(object);
		if (around.clip)
			list.Clip(around.clip->ClipRect());
		if (around.fading)
			list.Fade(around.fading->FinalAlpha());
	}
	size_t before = list.QuadCount();
	DrawQuads(list);
	// A renderer that added nothing, such as one without a sprite, doesn't count as drawn.
	if (list.QuadCount() > before)
		m_lastDrawn = Clock::FrameCount();
}

void Renderer::Describe(Description<Renderer> &d) {
	d.Field("sortingLayer", &Renderer::SortingLayerName, &Renderer::SetSortingLayerName);
	d.Field("order", &Renderer::m_sortingOrder);
	d.Field("material", &Renderer::m_material);
	d.Field("clipped", &Renderer::clipped);
}

REGISTER_COMPONENT(Renderer)

Bounds WorldBoundsBelow(const SceneObject &object, bool withInactive) {
	// Asking for inactive objects also takes in renderers that are themselves switched off.
	Bounds all;
	for (Ref<Renderer> renderer : object.GetAllBelow<Renderer>(withInactive))
		if (withInactive || renderer->Enabled())
			all.Grow(renderer->WorldBounds());
	return all;
}

Rect ClipMask::ClipRect() const {
	Vec3 a = Object()->ToWorld(Vec3(size * -0.5f)), b = Object()->ToWorld(Vec3(size * 0.5f));
	// A negative scale swaps the corners, yet the size must stay positive: 2 and -1 give a left
	// edge of -1 and a width of 3.
	return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

void ClipMask::Describe(Description<ClipMask> &d) {
	d.Field("size", &ClipMask::size);
}

REGISTER_COMPONENT(ClipMask)

} // namespace engine
