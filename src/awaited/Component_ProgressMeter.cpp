/*
 * Gives the progress meter weak, empty methods: Init ignores its arguments, so no bar is created,
 * and the frame updates draw nothing.
 */
#include "awaited/Awaited.h"
#include "board/behaviours/Component_ProgressMeter.h"

AWAITED void Component_ProgressMeter::Update() {}
AWAITED void Component_ProgressMeter::LateUpdate() {}
AWAITED void Component_ProgressMeter::Init(engine::Ref<engine::SceneObject> relativeTo, const std::string &barPrefabName,
	float verticalDisplacement, bool searchForLabel) {}
