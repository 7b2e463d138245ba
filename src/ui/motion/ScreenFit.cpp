#include "ui/motion/ScreenFit.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Screen.h"
#include "engine/log/Log.h"
#include "engine/widgets/UIRoot.h"
#include "engine/widgets/Widget.h"
#include "foundation/SceneHelpers.h"

#include <cmath>

using engine::Ref;
using engine::SceneObject;

// ---- ApplyScreenSize ----

void ApplyScreenSize::OnEnable() {
	if (Ref<engine::UIRoot> root = engine::UIRoot::Current()) {
		_uiRootManualHeight = root->ManualHeight();
	} else {
		_uiRootManualHeight = 1440;
		engine::Log::Error("UIRootNotFound. Applying default presumed content height");
	}
	StartRoutine(ApplyRect(), "ApplyRect");
}

void ApplyScreenSize::OnDisable() {
	StopRoutine("ApplyRect");
}

engine::Routine ApplyScreenSize::ApplyRect() {
	for (;;) {
		float unitsPerPixel = float(_uiRootManualHeight) / float(engine::Screen::Height());
		float halfWidth = std::ceil(unitsPerPixel * float(engine::Screen::Width()) * 0.5f);
		float halfHeight = std::ceil(float(_uiRootManualHeight) * 0.5f);
		if (Ref<engine::Widget> widget = Get<engine::Widget>())
			widget->SetRect(-halfWidth * Scale.x, -halfHeight * Scale.y, 2 * halfWidth * Scale.x,
							2 * halfHeight * Scale.y);
		co_await engine::RealSeconds{1};
	}
}

void ApplyScreenSize::Describe(engine::Description<ApplyScreenSize> &d) {
	d.Field("Scale", &ApplyScreenSize::Scale);
	d.Field("applyIPhoneXScreenNotch", &ApplyScreenSize::applyIPhoneXScreenNotch);
}
REGISTER_COMPONENT(ApplyScreenSize)

// ---- Component_RenderQueueModifier ----

void Component_RenderQueueModifier::Init(Ref<engine::Widget> widgetToSortRelativeTo,
										 RenderQueueModifierID renderModifier) {
	m_relativeWidget = widgetToSortRelativeTo;
	m_renderModifierType = renderModifier;
	// The picture is sorted at once, or it would lie behind its dialog for one frame.
	Start();
	LateUpdate();
}

void Component_RenderQueueModifier::SetSortingLayerOnAll(Ref<SceneObject> root, std::string_view sortingLayerName) {
	Globals::SetSortingLayerOnAll(root, sortingLayerName, SortOrderTransferTypeID::CollapseToZ);
}

void Component_RenderQueueModifier::Start() {
	_renderers = Object()->GetAllBelow<engine::Renderer>(true);
	_lastQueue = 0;
}

void Component_RenderQueueModifier::LateUpdate() {
	std::optional<int> widgetQueue = m_relativeWidget ? m_relativeWidget->RenderQueue() : std::nullopt;
	if (!widgetQueue)
		return;
	int queue = *widgetQueue + (m_renderModifierType == RenderQueueModifierID::FRONT ? 1 : -1);
	if (queue == _lastQueue)
		return;
	_lastQueue = queue;
	for (const Ref<engine::Renderer> &renderer : _renderers)
		if (renderer)
			renderer->OwnMaterial()->SetQueue(queue);
}

void Component_RenderQueueModifier::Describe(engine::Description<Component_RenderQueueModifier> &d) {
	d.Field("m_relativeWidget", &Component_RenderQueueModifier::m_relativeWidget);
	d.Field("m_renderModifierType", &Component_RenderQueueModifier::m_renderModifierType);
}
REGISTER_COMPONENT(Component_RenderQueueModifier)

// ---- Component_SetRenderQueue ----

void Component_SetRenderQueue::Start() {
	Ref<engine::Renderer> renderer = Get<engine::Renderer>();
	if (!renderer)
		return;
	m_material = renderer->OwnMaterial();
	m_material->SetQueue(m_renderQueue);
}

void Component_SetRenderQueue::Describe(engine::Description<Component_SetRenderQueue> &d) {
	d.Field("m_renderQueue", &Component_SetRenderQueue::m_renderQueue);
}
REGISTER_COMPONENT(Component_SetRenderQueue)

// ---- Component_ShakeWatcher ----

void Component_ShakeWatcher::Start() {
	RecordPosition();
}

void Component_ShakeWatcher::Update() {
	ShakeAmountThisFrame = Object()->LocalPosition().XY() - m_lastFramePosition;
	RecordPosition();
}

void Component_ShakeWatcher::RecordPosition() {
	m_lastFramePosition = Object()->LocalPosition().XY();
}

// A template has nothing to set in it.
void Component_ShakeWatcher::Describe(engine::Description<Component_ShakeWatcher> &d) {}
REGISTER_COMPONENT(Component_ShakeWatcher)
