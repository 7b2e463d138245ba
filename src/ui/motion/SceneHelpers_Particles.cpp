// Particles over the interface.

#include "engine/core/Layers.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/UISprite.h"
#include "foundation/SceneHelpers.h"
#include "ui/GuiManager.h"
#include "ui/motion/Component_FollowUITarget.h"
#include "ui/motion/RenderQueues.h"
#include "world/camera/CameraManager.h"

using engine::Ref;
using engine::SceneObject;

namespace Globals {

// Returns null if the prefab can't be made. The widget must exist, as its layer is read without a
// test.
Ref<SceneObject> CreateParticlesOverUI(std::string_view prefabName, Ref<engine::Widget> widget,
									   Ref<SceneObject> parent) {
	Ref<SceneObject> particles = CreateFromPrefab(prefabName);
	if (!particles)
		return nullptr;
	particles->SetLayerBelow(widget->Object()->Layer());
	particles->SetParent(parent);
	// Comes after SetParent, so that zero means the new parent's origin.
	particles->SetLocalPosition({});
	// Made for the board, whose unit is that many of the layout.
	particles->SetLocalScale(particles->LocalScale() *
							 (engine::UNITS_IN_WORLD_UNIT * GuiManager::k_Lumo_UIRootScale.y));
	// Init gathers the renderers below and sorts them at once, so the effect must be complete by
	// now.
	particles->Add<Component_RenderQueueModifier>()->Init(widget, RenderQueueModifierID::FRONT);
	return particles;
}

Ref<SceneObject> CreateUIParticles(std::string_view prefabName, Ref<SceneObject> uiElement) {
	// Without this camera nothing is created at all.
	if (!CameraManager::UIVFX_Camera())
		return nullptr;
	Ref<SceneObject> particles =
		CreateFromPrefabAt(prefabName, GuiManager::GetUIParticleWorldSpacePositionOfGUI(uiElement));
	if (particles) {
		// If both roles fall to the same camera, the prefab keeps its own layers.
		if (CameraManager::UIVFX_Camera() != CameraManager::Camera())
			SetLayerOnAll(particles, engine::Layers::EFFECTS);
		// From here on x and y follow the element each frame, while z stays as it was created.
		particles->Add<Component_FollowUITarget>()->Init(particles, uiElement);
	}
	return particles;
}

} // namespace Globals
