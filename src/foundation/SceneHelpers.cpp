/*
 * Makes scene objects from templates and changes the renderers below an object in one pass. The
 * creating functions all end in CreateFromPrefabAt with a template, which alone decides what
 * happens when there is none. The functions that take a name ask PrefabDB first.
 */
#include "foundation/SceneHelpers.h"

#include "engine/core/Layers.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/SortingLayers.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "foundation/Globals.h"
#include "foundation/assets/PrefabDB.h"

#include <algorithm>

using engine::Ref;
using engine::SceneObject;
using engine::SpriteRenderer;

namespace Globals {

// ---- From templates ----

Ref<SceneObject> CreateFromGameObject(Ref<engine::Template> prefab) {
	return CreateFromPrefabAt(prefab, {});
}

Ref<SceneObject> CreateFromPrefab(std::string_view name) {
	// An unknown name gives two reports: one from GetPrefab with the name, one from
	// CreateFromPrefabAt.
	return CreateFromGameObject(PrefabDB::GetPrefab(name));
}

Ref<SceneObject> CreateFromPrefabAt(Ref<engine::Template> prefab, engine::Vec3 position) {
	if (prefab)
		return engine::InstantiateAt(prefab, position);
	Globals::ReportError("Trying to create from a prefab that is null! Oh Noes! (Yes, you are passing in NULL to a "
						 "Globals::Create call)");
	return nullptr;
}

Ref<SceneObject> CreateFromPrefabAt(std::string_view name, engine::Vec3 position) {
	return CreateFromPrefabAt(PrefabDB::GetPrefab(name), position);
}

Ref<SceneObject> CreateNewRoot() {
	return CreateFromPrefab(PrefabDB::kPrefabName_Root);
}

void RemoveAllParticleSystemsFrom(Ref<SceneObject> obj) {
	// Destroys the object that carries the system, and so its other components too.
	for (const Ref<engine::ParticleSystem> &system : obj->GetAllBelow<engine::ParticleSystem>(true))
		engine::Destroy(system->Object());
}

// ---- All below an object ----

void SetVisibility(Ref<SceneObject> obj, VisibilityID visibility) {
	for (const Ref<SpriteRenderer> &renderer : obj->GetAllBelow<SpriteRenderer>())
		renderer->SetEnabled(visibility == VisibilityID::Visible);
}

void SetLayerOnAll(Ref<SceneObject> obj, int layer) {
	obj->SetLayerBelow(layer);
}

void SetSortingLayerOnAll(Ref<SceneObject> root, std::string_view sortingLayer, SortOrderTransferTypeID sortOrder) {
	std::vector<Ref<SpriteRenderer>> renderers = root->GetAllBelow<SpriteRenderer>(true);
	// Starting at 1 means orders are only ever raised. Orders -3, 0 and 2 become 1, 4 and 6, while
	// 5 and 7 stay as they are.
	int lowest = 1;
	for (const Ref<SpriteRenderer> &renderer : renderers)
		lowest = std::min(lowest, renderer->SortingOrder());
	int layer = engine::SortingLayers::Find(sortingLayer);
	for (const Ref<SpriteRenderer> &renderer : renderers) {
		renderer->SetSortingLayer(layer);
		// Read before the order is set to 0, since the depth below is worked out from it. Order 4
		// at z 10 ends at z 8.
		int order = renderer->SortingOrder();
		if (sortOrder == SortOrderTransferTypeID::RemapTo1AsMinimum) {
			renderer->SetSortingOrder(order + 1 - lowest);
		} else if (sortOrder == SortOrderTransferTypeID::CollapseToZ) {
			renderer->SetSortingOrder(0);
			engine::Vec3 place = renderer->Object()->Position();
			renderer->Object()->SetPosition({place.x, place.y, place.z - float(order) * 0.5f});
		}
	}
}

Ref<engine::Material> SetMaterialOnAll(Ref<SceneObject> obj, Ref<engine::Material> target, MaterialTypeID toReturn,
									   MaterialTypeID toSet) {
	Ref<engine::Material> before;
	for (const Ref<SpriteRenderer> &renderer : obj->GetAllBelow<SpriteRenderer>(true)) {
		// Must come before the new material is set, or the answer would be target itself. A
		// renderer without a material leaves the place to the next one.
		if (!before)
			before =
				toReturn == MaterialTypeID::InstancedMaterial ? renderer->OwnMaterial() : renderer->SharedMaterial();
		renderer->SetSharedMaterial(target);
		if (toSet == MaterialTypeID::InstancedMaterial)
			renderer->OwnMaterial();
	}
	// None when nothing is drawn below the object.
	return before;
}

Ref<engine::Material> HSV_BLACK_Material() {
	static Ref<engine::Material> s_HSV_BLACK_Material;
	// Only a material that was found is kept, so a failed lookup is tried again at the next call.
	if (!s_HSV_BLACK_Material)
		s_HSV_BLACK_Material = engine::Resources::Get<engine::Material>(k_HSV_BLACK_MaterialName);
	return s_HSV_BLACK_Material;
}

} // namespace Globals
