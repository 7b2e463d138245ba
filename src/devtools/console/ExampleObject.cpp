/*
 * Turns its object about the y axis and swaps its material, both on request through the operations
 * that Describe registers by name. Awake picks the first material and decides by chance whether
 * the object turns, and Update then turns it a little in each frame. SetMaterial looks a material
 * up by its name and keeps it as the current one.
 */
#include "devtools/console/ExampleObject.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/graphics/Renderer.h"
#include "engine/log/Log.h"
#include "engine/random/Random.h"
#include "engine/text/Strings.h"

using engine::Ref;

void ExampleObject::Awake() {
	if (materials.empty())
		engine::Log::Info("ExampleObject has no materials set");
	else
		currentMaterial = materials.front();
	// About half of the objects start out turning, whatever isRotating held before.
	isRotating = engine::Random::Next() < 0.5;
}

void ExampleObject::Update() {
	// The step is scaled by the frame's time, so the speed doesn't depend on the frame rate: 15
	// degrees a second over 0.02 seconds makes 0.3 degrees.
	if (isRotating)
		Object()->SetRotation(engine::Quat::FromDegrees({0, rotateSpeed * engine::Clock::Delta(), 0}) *
							  Object()->Rotation());
}

void ExampleObject::SetRotatingSpeed(float speed) {
	rotateSpeed = speed;
	isRotating = true;
}

void ExampleObject::SetMaterial(const std::string &name) {
	// The names passed on the way are kept for the message below. If two materials share a name,
	// the first one wins.
	std::vector<std::string> names;
	for (Ref<engine::Material> material : materials) {
		names.push_back(material->Name());
		if (material->Name() != name)
			continue;
		currentMaterial = material;
		if (Ref<engine::Renderer> renderer = Get<engine::Renderer>())
			renderer->SetSharedMaterial(material);
		return;
	}
	engine::Log::Info("Could not find a material named " + name +
					  " in the materials list of the Example CorvaEngine.Object " + Name() +
					  ". Valid names: " + engine::Join(names, ", "));
}

std::string ExampleObject::GetCurrentMaterial() const {
	return currentMaterial->Name();
}

void ExampleObject::Describe(engine::Description<ExampleObject> &d) {
	d.Field("rotateSpeed", &ExampleObject::rotateSpeed);
	d.Field("isRotating", &ExampleObject::isRotating);
	d.Field("materials", &ExampleObject::materials);
	d.Operation("ToggleRotation", &ExampleObject::ToggleRotation);
	d.Operation("SetRotatingSpeed", &ExampleObject::SetRotatingSpeed);
	d.Operation("SetMaterial", &ExampleObject::SetMaterial);
	d.Operation("GetCurrentMaterial", &ExampleObject::GetCurrentMaterial);
}
REGISTER_COMPONENT(ExampleObject)
