#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/core/Vector.h"
#include "foundation/ids/SceneHelperIDs.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Material;
class SceneObject;
class Template;
class Widget;
} // namespace engine

// Help with scene objects: making them from templates, changing all below one at once, and measuring them.
namespace Globals {

// A new object from a template. Without such a template there is a report, and no object.
engine::Ref<engine::SceneObject> CreateFromGameObject(engine::Ref<engine::Template> prefab);
engine::Ref<engine::SceneObject> CreateFromPrefab(std::string_view name);
engine::Ref<engine::SceneObject> CreateFromPrefabAt(engine::Ref<engine::Template> prefab, engine::Vec3 position);
engine::Ref<engine::SceneObject> CreateFromPrefabAt(std::string_view name, engine::Vec3 position);
engine::Ref<engine::SceneObject> CreateNewRoot();
// Particles that are drawn in front of the widget.
engine::Ref<engine::SceneObject> CreateParticlesOverUI(std::string_view prefabName, engine::Ref<engine::Widget> widget,
													   engine::Ref<engine::SceneObject> parent);
// Particles that the effects camera draws, and that stay over the element.
engine::Ref<engine::SceneObject> CreateUIParticles(std::string_view prefabName,
												   engine::Ref<engine::SceneObject> uiElement);
void RemoveAllParticleSystemsFrom(engine::Ref<engine::SceneObject> obj);

// Effects and delays. They go on over the life of whoever asked.
void PlayFireworks(int amount);
void PlayFireworksAt(int amount, engine::Vec2 worldPosition);
void PlaySingleFireworkAt(bool scatterAroundScreen, engine::Vec2 worldPosition);
void WaitThenDo(float seconds, engine::Callback<> action, bool abortIfSceneChanges);

// All below an object
void SetVisibility(engine::Ref<engine::SceneObject> obj, VisibilityID visibility);
void SetLayerOnAll(engine::Ref<engine::SceneObject> obj, int layer);
void SetSortingLayerOnAll(engine::Ref<engine::SceneObject> root, std::string_view sortingLayer,
						  SortOrderTransferTypeID sortOrder);
// Sets the material on all that is drawn below the object, and gives back what the first of it had before.
engine::Ref<engine::Material> SetMaterialOnAll(engine::Ref<engine::SceneObject> obj,
											   engine::Ref<engine::Material> target, MaterialTypeID toReturn,
											   MaterialTypeID toSet);
// The material that draws things black which the player can't have yet.
engine::Ref<engine::Material> HSV_BLACK_Material();

// Measures
engine::Bounds GetTotalBounds(engine::Ref<engine::SceneObject> obj);
engine::Bounds GetTotalColliderBounds(engine::Ref<engine::SceneObject> obj);
void SetLocalScaleToXOnLargestSide(engine::Ref<engine::SceneObject> obj, float largestSideTargetSize);
std::vector<engine::Ref<engine::SceneObject>> GetChildren(engine::Ref<engine::SceneObject> parent);
float DistanceBetween(engine::Ref<engine::SceneObject> a, engine::Ref<engine::SceneObject> b);
inline engine::Vec3 Vec3(engine::Vec2 v) {
	return engine::Vec3(v);
}
inline engine::Vec2 Vec2(engine::Vec3 v) {
	return v.XY();
}
engine::Vec3 GetScreenCenter_Screenpace();
engine::Vec3 GetScreenCenter_WorldSpace();

} // namespace Globals
