/*
 * Shows a board object as a picture within the collider of a widget. Attaching only stores the
 * object and resets the flags; the next `Update` fits the picture and makes it visible. The fit
 * measures the picture from its outer root, scales and places it by those bounds, then sets its
 * drawing order and its particles. A new icon scale clears the started flag, so the whole fit runs
 * again.
 */
#include "ui/Component_Lumo_DrawnObjectIcon.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Colliders.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Widget.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "ui/GuiManager.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/motion/RenderQueues.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

void Component_Lumo_DrawnObjectIcon::AttachDrawnObject(Ref<DrawnObject> drawnObject, bool alignToBottom,
													   RenderQueueModifierID renderQueueModifier) {
	// Attaching the same object again must not destroy it, only have it fitted anew.
	if (m_drawnObject && m_drawnObject != drawnObject)
		m_drawnObject->DestroyDrawnObject_UI_Icon();
	m_drawnObject = drawnObject;
	m_alignToBottom = alignToBottom;
	m_renderQueueModifier = renderQueueModifier;
	m_initializedVisibility = false;
	m_started = false;
	m_particleScale = 1;
	SetEnabled(true);
}

// The scale applies to both sides of the area: 0.8 leaves a tenth of it free at each edge for a
// centered picture that fills it.
void Component_Lumo_DrawnObjectIcon::SetIconScale(float scale) {
	m_scale = scale;
	m_started = false;
}

// Does nothing before the fit is done, so a call right after attaching plays no animation.
void Component_Lumo_DrawnObjectIcon::Punch() {
	if (m_drawnObject && m_started)
		ObjectAnim::PlayNewUIIconObjectAppear(m_drawnObject->m_root);
}

std::string Component_Lumo_DrawnObjectIcon::PrefabNameOfDrawnObject() const {
	return m_drawnObject && m_drawnObject->Definition ? m_drawnObject->Definition->PrefabName : "";
}

void Component_Lumo_DrawnObjectIcon::OnEnable() {
	Punch();
}

void Component_Lumo_DrawnObjectIcon::Update() {
	if (!m_drawnObject)
		return;
	if (!m_started)
		Initialize();
	// `Initialize` drops an object in the wrong state, so the pointer is tested again.
	if (m_drawnObject && !m_initializedVisibility) {
		Globals::SetVisibility(m_drawnObject->m_root, VisibilityID::Visible);
		m_initializedVisibility = true;
	}
}

// ---- Fitting ----

void Component_Lumo_DrawnObjectIcon::Initialize() {
	if (!Verify())
		return;
	Ref<SceneObject> outerRoot = m_drawnObject->m_root->Parent();
	m_anchor = outerRoot->GetOrAdd<engine::Anchor>();
	m_anchor->SetTarget(Object());
	m_anchor->SetSide(engine::Side::Center);
	// Within it, the picture has the measure of the board.
	constexpr Vec3 uiScale = GuiManager::k_Lumo_UIRootScale;
	outerRoot->SetLocalScale({1 / uiScale.x, 1 / uiScale.y, 1});

	Measure();
	// The started flag stays false here, so a picture that has no width yet is measured again at
	// the next `Update`.
	if (m_drawnObjectBounds.Size().x == 0)
		return;
	Vec2 area = Get<engine::BoxCollider>()->Size();
	FitIntoArea(area * m_scale);
	Center();
	if (m_alignToBottom) {
		Vec3 place = m_drawnObject->m_root->LocalPosition();
		// Half the area's height less half the picture's, both in the picture's measure: 2 and 1.2
		// give a drop of 1 - 0.6 = 0.4. The area is taken without the icon scale, so a smaller
		// icon still reaches the bottom edge.
		float drop = area.y * 0.5f * uiScale.y - m_drawnObjectBounds.Size().y * 0.5f;
		m_drawnObject->m_root->SetLocalPosition({place.x, place.y - drop, place.z});
	}
	SortWithWidget();
	ScaleParticles();
	m_started = true;
}

bool Component_Lumo_DrawnObjectIcon::Verify() {
	if (m_drawnObject->State() == MatchStateID::Icon)
		return true;
	Globals::ReportError(
		"Trying to Attach a DrawnObject to UI, but it isn't in the Icon state. Use DrawnObject.CreateIcon().");
	m_drawnObject->DestroyDrawnObject();
	m_drawnObject = nullptr;
	return false;
}

// Measures the picture as seen from the outer root, for the dialog may just be growing.
void Component_Lumo_DrawnObjectIcon::Measure() {
	Ref<SceneObject> outerRoot = m_drawnObject->m_root->Parent();
	engine::Bounds inWorld = Globals::GetTotalBounds(m_drawnObject->m_root);
	m_drawnObjectBounds = {outerRoot->ToLocal(inWorld.min), outerRoot->ToLocal(inWorld.max)};
}

// Makes the picture as wide as the area, or less when it would be too high.
void Component_Lumo_DrawnObjectIcon::FitIntoArea(Vec2 area) {
	Ref<SceneObject> root = m_drawnObject->m_root;
	// The bounds are divided by the UI scale to compare them with the area. A picture of 200 by
	// 300 in an area of 100 by 100 has the ratio 2 and becomes 100 by 150; the height ratio 1.5
	// then makes it about 67 by 100.
	float widthRatio = m_drawnObjectBounds.Size().x / GuiManager::k_Lumo_UIRootScale.x / area.x;
	if (widthRatio == 0) {
		Globals::ReportError("Trying to initialize a DrawnObject Icon using a width of 0! That's bad. Object: " +
							 m_drawnObject->Name());
		widthRatio = 1;
	}
	root->SetLocalScale(root->LocalScale() / widthRatio);
	Measure();
	float heightRatio = m_drawnObjectBounds.Size().y / GuiManager::k_Lumo_UIRootScale.y / area.y;
	if (heightRatio > 1) {
		root->SetLocalScale(root->LocalScale() / heightRatio);
		Measure();
	}
}

// Vertically the middle of the bounds goes to the outer root's origin, sideways the root's own
// origin does. The bounds aren't measured again, so afterwards only their size holds.
void Component_Lumo_DrawnObjectIcon::Center() {
	Ref<SceneObject> root = m_drawnObject->m_root;
	root->SetLocalPosition({0, root->LocalPosition().y - m_drawnObjectBounds.Center().y, 0});
}

void Component_Lumo_DrawnObjectIcon::SortWithWidget() {
	Ref<SceneObject> root = m_drawnObject->m_root;
	// It fades and scrolls with its dialog.
	for (const Ref<engine::Renderer> &renderer : root->GetAllBelow<engine::Renderer>(true))
		renderer->clipped = true;
	if (m_drawInFrontOf)
		root->GetOrAdd<Component_RenderQueueModifier>()->Init(m_drawInFrontOf, m_renderQueueModifier);
	else
		Globals::ReportError("Could not find main widget on Component_Lumo_DrawnObjectIcon.");
}

void Component_Lumo_DrawnObjectIcon::ScaleParticles() {
	float scale = m_drawnObject->m_root->LocalScale().x;
	// Dividing by the scale of the last fit keeps a repeated fit from adding up: going from 0.5 to
	// 0.75 passes on 1.5.
	for (const Ref<engine::ParticleSystem> &system : m_drawnObject->m_root->GetAllBelow<engine::ParticleSystem>(true))
		if (system->scaling != engine::ParticleScaling::Hierarchy)
			system->ScaleBy(scale / m_particleScale);
	m_particleScale = scale;
}

void Component_Lumo_DrawnObjectIcon::Describe(engine::Description<Component_Lumo_DrawnObjectIcon> &d) {
	d.Field("m_drawInFrontOf", &Component_Lumo_DrawnObjectIcon::m_drawInFrontOf);
	d.Field("m_scale", &Component_Lumo_DrawnObjectIcon::m_scale);
	d.Field("m_alignToBottom", &Component_Lumo_DrawnObjectIcon::m_alignToBottom);
}
REGISTER_COMPONENT(Component_Lumo_DrawnObjectIcon)
