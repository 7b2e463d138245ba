#pragma once

#include "board/behaviours/IDetachable.h"
#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <string>

namespace engine {
class Label;
class Slider;
} // namespace engine

class Component_SpeedUpButton;

// A bar that floats over an object or a cell and follows it.
class Component_ProgressMeter : public engine::Component, public IDetachable {
public:
	using UpdateCallback = engine::Callback<engine::Ref<engine::Slider>, engine::Ref<engine::Label>>;

	static constexpr float k_meterZAddition = -1;
	// How large a unit of the interface is in the world.
	static constexpr engine::Vec3 k_LumotoWorldProgressMeterScale{1 / 240.0f, 1 / 240.0f, 1};

	void Init(engine::Ref<engine::SceneObject> relativeTo, const std::string &barPrefabName, float verticalDisplacement,
			  bool searchForLabel);
	void Init(engine::Ref<engine::SceneObject> relativeTo, engine::Ref<engine::SceneObject> progressBar,
			  float verticalDisplacement, bool searchForLabel);
	// Calls the function in every frame. Gives back this meter.
	engine::Ref<Component_ProgressMeter> CallOnUpdate(UpdateCallback callback);
	// For bars with a button that finishes the work for gems; the camp must have been played before it shows.
	void TryInitSpeedUpButton(engine::Callback<> onClicked);
	void SpeedUpButtonClicked() { m_Event_SpeedUpButtonClicked(); }
	// Takes the button away, because the work is being sped up.
	void ActivateSpeedUp();
	void DetachProgressBar();
	// Leaves the bar to whoever lent it. After either the meter has no bar, and counts as none for its object.
	void Detach() override;

	static void Describe(engine::Description<Component_ProgressMeter> &d);

	engine::Ref<engine::SceneObject> ProgressBar;
	engine::Ref<engine::Slider> ProgressBarSlider;
	engine::Ref<engine::Label> OptionalLabel;

private:
	void Update() override;
	void LateUpdate() override;
	bool TryRemoveWithoutBar();
	void UpdatePosition();

	engine::Ref<engine::SceneObject> m_positionRelativeTo;
	float m_verticalDisplacement = 0;
	engine::Vec3 m_lastPosition;
	engine::Callback<> m_Event_SpeedUpButtonClicked;
	engine::Ref<Component_SpeedUpButton> m_speedUpComponent;
	UpdateCallback _callback;
};
