#include "platform/SdkManager.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "platform/PlatformPlugin.h"

void SdkManager::Awake() {
	Object()->KeepOverScenes();
	JavaInterface::Init();
}

// A template has nothing to set in it.
void SdkManager::Describe(engine::Description<SdkManager> &d) {}
REGISTER_COMPONENT(SdkManager)
