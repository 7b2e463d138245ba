#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "ui/motion/RenderQueueModifierID.h"

#include <string_view>
#include <vector>

namespace engine {
class Material;
class Renderer;
class Widget;
} // namespace engine

// Makes its widget as large as the screen.
class ApplyScreenSize : public engine::Component {
public:
	static void Describe(engine::Description<ApplyScreenSize> &d);

	engine::Vec2 Scale{1, 1};
	bool applyIPhoneXScreenNotch = false;

private:
	void OnEnable() override;
	void OnDisable() override;
	// Fits the widget once a second, for the window may change.
	engine::Routine ApplyRect();

	int _uiRootManualHeight = 0;
};

// Keeps an effect of the world over an element of the interface.
class Component_FollowUITarget : public engine::Component {
public:
	void Init(engine::Ref<engine::SceneObject> follower, engine::Ref<engine::SceneObject> uiTarget);

	static void Describe(engine::Description<Component_FollowUITarget> &d);

private:
	void LateUpdate() override;

	engine::Ref<engine::SceneObject> m_follower;
	engine::Ref<engine::SceneObject> m_uiTarget;
};

// Keeps its object equally large on the screen at every zoom.
class Component_MaintainScale : public engine::Component {
public:
	void SetNewScale(engine::Vec3 newScale) { m_originalScale = newScale; }

	static void Describe(engine::Description<Component_MaintainScale> &d);

private:
	void Awake() override;
	void LateUpdate() override;

	engine::Vec3 m_originalScale;
};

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

// Tells how far its object has moved since the last frame. The camera adds that of its own one to itself.
class Component_ShakeWatcher : public engine::Component {
public:
	static void Describe(engine::Description<Component_ShakeWatcher> &d);

	engine::Vec2 ShakeAmountThisFrame;

private:
	void Start() override;
	void Update() override;
	void RecordPosition();

	engine::Vec2 m_lastFramePosition;
};
