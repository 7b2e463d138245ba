#pragma once

#include "analytics/client/ZvConfig.h"
#include "engine/core/Callback.h"
#include "engine/core/Component.h"

namespace Zv {

// The client's foot in the scene: it passes on pause and quit, and owns the routines of the client's posts.
class SceneAdapter : public engine::Component {
public:
	// Makes the object "_vesk_analytics", which outlives every scene.
	static engine::Ref<SceneAdapter> Create(Mode mode);

	void AddListeners(engine::Callback<bool> onPause, engine::Callback<> onQuit);
	void RemoveListeners();

	static void Describe(engine::Description<SceneAdapter> &d);

	void OnApplicationPause(bool paused) override;
	void OnApplicationQuit() override;
	// An engine that stops without a quit still lets the client finish its files.
	void OnDestroy() override { m_onQuit(); }

private:
	void LogInDebug(const std::string &line) const;

	Mode m_mode = Mode::PROD;
	engine::Callback<bool> m_onPause;
	engine::Callback<> m_onQuit;
};

} // namespace Zv
