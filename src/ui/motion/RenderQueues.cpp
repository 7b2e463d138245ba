/*
 * Sets the render queue on materials, either relative to a widget or to a fixed number. The
 * relative kind gathers its renderers in Start, then compares the widget's queue in each
 * LateUpdate and writes to the materials only when the result changes. The fixed kind writes once
 * in Start and doesn't look again.
 */
#include "ui/motion/RenderQueues.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"
#include "engine/widgets/Widget.h"
#include "foundation/SceneHelpers.h"

using engine::Ref;
using engine::SceneObject;

// ---- Component_RenderQueueModifier ----

void Component_RenderQueueModifier::Init(Ref<engine::Widget> widgetToSortRelativeTo,
										 RenderQueueModifierID renderModifier) {
	m_relativeWidget = widgetToSortRelativeTo;
	m_renderModifierType = renderModifier;
	// The picture is sorted at once, or it would lie behind its dialog for one frame.
	Start();
	// Must follow Start, which fills the list of renderers and resets the last queue that
	// LateUpdate compares with.
	LateUpdate();
}

void Component_RenderQueueModifier::SetSortingLayerOnAll(Ref<SceneObject> root, std::string_view sortingLayerName) {
	Globals::SetSortingLayerOnAll(root, sortingLayerName, SortOrderTransferTypeID::CollapseToZ);
}

void Component_RenderQueueModifier::Start() {
	// May run again after Init. The list is replaced as a whole, and the reset below makes the
	// next LateUpdate write the queue anew. Renderers added later aren't in the list.
	_renderers = Object()->GetAllBelow<engine::Renderer>(true);
	_lastQueue = 0;
}

void Component_RenderQueueModifier::LateUpdate() {
	std::optional<int> widgetQueue = m_relativeWidget ? m_relativeWidget->RenderQueue() : std::nullopt;
	// Without a widget, or while it has no queue yet, nothing changes and the next frame tries
	// again.
	if (!widgetQueue)
		return;
	// A widget at queue 3000 gives 3001 for FRONT and 2999 for BACK.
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
	// Only a renderer on this very object counts; without one, m_material stays empty.
	if (!renderer)
		return;
	m_material = renderer->OwnMaterial();
	m_material->SetQueue(m_renderQueue);
}

void Component_SetRenderQueue::Describe(engine::Description<Component_SetRenderQueue> &d) {
	d.Field("m_renderQueue", &Component_SetRenderQueue::m_renderQueue);
}
REGISTER_COMPONENT(Component_SetRenderQueue)
