#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

namespace engine {
class Material;
}

// The capsule of the scene "Dev_Console". It is there to have members that the console can complete.
class ExampleObject : public engine::Component {
public:
	void ToggleRotation() { isRotating = !isRotating; }
	// The speed is in degrees a second. This also starts the turning.
	void SetRotatingSpeed(float speed);
	void SetMaterial(const std::string &name);
	std::string GetCurrentMaterial() const;

	static void Describe(engine::Description<ExampleObject> &d);

private:
	void Awake() override;
	void Update() override;

	float rotateSpeed = 15;
	bool isRotating = false;
	std::vector<engine::Ref<engine::Material>> materials;
	engine::Ref<engine::Material> currentMaterial;
};
