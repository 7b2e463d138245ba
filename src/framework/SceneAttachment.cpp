#include "framework/SceneAttachment.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

engine::Ref<SceneAttachment> SceneAttachment::GetInstance() {
	if (_instance)
		return _instance;
	engine::Destroy(_container);
	_container = engine::SceneObject::Create(OBJECT_NAME);
	_container->KeepOverScenes();
	_instance = _container->Add<SceneAttachment>();
	return _instance;
}

engine::RoutineHandle SceneAttachment::AttachCoroutine(engine::Routine routine) {
	return GetInstance()->StartRoutine(std::move(routine));
}

void SceneAttachment::KillCoroutine(engine::RoutineHandle handle) {
	handle.Stop();
}

// Each pass goes through a copy, so that a listener which is removed meanwhile is still called.
void SceneAttachment::Update() {
	engine::Event<>(m_updateListeners).Fire();
}

void SceneAttachment::OnApplicationPause(bool paused) {
	engine::Event<bool>(m_pauseListeners).Fire(paused);
}

void SceneAttachment::OnApplicationQuit() {
	m_quitListeners.Fire();
}

engine::RoutineHandle CoroutineContollerImpl::Start(engine::Routine routine) {
	return SceneAttachment::AttachCoroutine(std::move(routine));
}

void CoroutineContollerImpl::Stop(engine::RoutineHandle handle) {
	SceneAttachment::KillCoroutine(handle);
}

// A template has nothing to set in it.
void SceneAttachment::Describe(engine::Description<SceneAttachment> &) {}
REGISTER_COMPONENT(SceneAttachment)
