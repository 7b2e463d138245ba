#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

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
