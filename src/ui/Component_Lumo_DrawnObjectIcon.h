#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "ui/motion/RenderQueueModifierID.h"

#include <string>

namespace engine {
class Anchor;
class Widget;
} // namespace engine

class DrawnObject;

// Shows a board object as a picture inside a widget. The collider on its object is the area that the picture fills.
class Component_Lumo_DrawnObjectIcon : public engine::Component {
public:
	void AttachDrawnObject(engine::Ref<DrawnObject> drawnObject, bool alignToBottom,
						   RenderQueueModifierID renderQueueModifier = RenderQueueModifierID::FRONT);
	// Refits the picture with the next frame.
	void SetIconScale(float scale);
	void Punch();

	engine::Ref<DrawnObject> DrawnObj() const { return m_drawnObject; }
	bool HasDrawnObject() const { return bool(m_drawnObject); }
	std::string PrefabNameOfDrawnObject() const;

	static void Describe(engine::Description<Component_Lumo_DrawnObjectIcon> &d);

	engine::Ref<engine::Widget> m_drawInFrontOf;
	float m_scale = 1;
	bool m_alignToBottom = true;

private:
	void OnEnable() override;
	void Update() override;
	void Initialize();
	bool Verify();
	void Measure();
	void FitIntoArea(engine::Vec2 area);
	void Center();
	void SortWithWidget();
	void ScaleParticles();

	engine::Ref<DrawnObject> m_drawnObject;
	engine::Ref<engine::Anchor> m_anchor;
	engine::Bounds m_drawnObjectBounds;
	bool m_initializedVisibility = false;
	bool m_started = false;
	// The factor by which the particles are larger than their template says.
	float m_particleScale = 1;
	RenderQueueModifierID m_renderQueueModifier = RenderQueueModifierID::FRONT;
};
