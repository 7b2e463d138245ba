#pragma once

#include "engine/core/Component.h"
#include "ui/motion/RenderQueueModifierID.h"

#include <string_view>
#include <vector>

namespace engine {
class Material;
class Renderer;
class Widget;
} // namespace engine

// Draws what lies below it just in front of a widget, or just behind.
class Component_RenderQueueModifier : public engine::Component {
public:
	void Init(engine::Ref<engine::Widget> widgetToSortRelativeTo, RenderQueueModifierID renderModifier);
	static void SetSortingLayerOnAll(engine::Ref<engine::SceneObject> root, std::string_view sortingLayerName);

	static void Describe(engine::Description<Component_RenderQueueModifier> &d);

private:
	void Start() override;
	void LateUpdate() override;

	engine::Ref<engine::Widget> m_relativeWidget;
	RenderQueueModifierID m_renderModifierType = RenderQueueModifierID::FRONT;
	std::vector<engine::Ref<engine::Renderer>> _renderers;
	int _lastQueue = 0;
};

// Gives one renderer a fixed place in the order of drawing.
class Component_SetRenderQueue : public engine::Component {
public:
	static constexpr int k_DEFAULT_RENDER_QUEUE = 3000;

	// Sets the place. It only counts before the component's first frame.
	void Init(int renderQueue) { m_renderQueue = renderQueue; }

	static void Describe(engine::Description<Component_SetRenderQueue> &d);

private:
	void Start() override;

	int m_renderQueue = k_DEFAULT_RENDER_QUEUE;
	engine::Ref<engine::Material> m_material;
};
