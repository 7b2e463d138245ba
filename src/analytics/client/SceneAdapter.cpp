/*
 * Links the engine's scene to the client: a component on a lasting object receives pause and quit
 * and hands them to one pair of listeners. AddListeners has to follow Create before the engine
 * reports either of them.
 */
#include "analytics/client/SceneAdapter.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "framework/HwLogger.h"

namespace Zv {

engine::Ref<SceneAdapter> SceneAdapter::Create(Mode mode) {
	engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("_vesk_analytics");
	object->KeepOverScenes();
	engine::Ref<SceneAdapter> adapter = object->Add<SceneAdapter>();
	adapter->m_mode = mode;
	return adapter;
}

void SceneAdapter::AddListeners(engine::Callback<bool> onPause, engine::Callback<> onQuit) {
	m_onPause = std::move(onPause);
	m_onQuit = std::move(onQuit);
	LogInDebug("Added listeners.");
}

// The client does this before it destroys the object, so that OnDestroy doesn't lead back into it.
void SceneAdapter::RemoveListeners() {
	LogInDebug("Removing listeners.");
	m_onPause = nullptr;
	m_onQuit = nullptr;
}

void SceneAdapter::OnApplicationPause(bool paused) {
	LogInDebug(paused ? "Pause Received: True" : "Pause Received: False");
	m_onPause(paused);
}

void SceneAdapter::OnApplicationQuit() {
	LogInDebug("Quit Received.");
	// OnDestroy calls the same listener, so the listener has to bear a second call.
	m_onQuit();
}

void SceneAdapter::LogInDebug(const std::string &line) const {
	if (m_mode == Mode::DEBUG)
		HwLogger::GetLogWriter("SceneAdapter").Info("[Zv, SceneAdapter] " + line);
}

// A template has nothing to set in it.
void SceneAdapter::Describe(engine::Description<SceneAdapter> &) {}
REGISTER_COMPONENT(SceneAdapter)

} // namespace Zv
