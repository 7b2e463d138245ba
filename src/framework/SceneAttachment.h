#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

// Gives services a place in the scene: it outlives every scene change, runs their routines, and passes on frames and
// pauses.
class SceneAttachment : public engine::Component {
public:
	static constexpr const char *OBJECT_NAME = "_SceneAttachment";

	// The attachment is made when somebody first asks for it, and again when something has destroyed it.
	static engine::Ref<SceneAttachment> GetInstance();
	static engine::RoutineHandle AttachCoroutine(engine::Routine routine);
	static void KillCoroutine(engine::RoutineHandle handle);

	// A listener that is added or removed while they are called counts from the next time on.
	void AddUpdateListener(engine::Callback<> callback) { m_updateListeners.Add(std::move(callback)); }
	void RemoveUpdateListener(const engine::Callback<> &callback) { m_updateListeners.Remove(callback); }
	void AddPauseListener(engine::Callback<bool> callback) { m_pauseListeners.Add(std::move(callback)); }
	void RemovePauseListener(const engine::Callback<bool> &callback) { m_pauseListeners.Remove(callback); }
	void AddQuitListener(engine::Callback<> callback) { m_quitListeners.Add(std::move(callback)); }

	static void Describe(engine::Description<SceneAttachment> &d);

private:
	void Update() override;
	void OnApplicationPause(bool paused) override;
	void OnApplicationQuit() override;

	static inline engine::Ref<SceneAttachment> _instance;
	static inline engine::Ref<engine::SceneObject> _container;
	engine::Event<bool> m_pauseListeners;
	engine::Event<> m_updateListeners;
	engine::Event<> m_quitListeners;
};

// Runs the routines of those who ask web services.
class ICoroutineController {
public:
	virtual ~ICoroutineController() = default;
	virtual engine::RoutineHandle Start(engine::Routine routine) = 0;
	virtual void Stop(engine::RoutineHandle handle) = 0;
};

// Runs them on the scene attachment, so that a scene change ends none.
class CoroutineContollerImpl : public ICoroutineController {
public:
	engine::RoutineHandle Start(engine::Routine routine) override;
	void Stop(engine::RoutineHandle handle) override;
};
