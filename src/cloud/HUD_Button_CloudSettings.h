#pragma once

#include "foundation/Singleton.h"

// The map's button of the cloud copy, which shows whether that is at work or falling behind.
class HUD_Button_CloudSettings : public Singleton<HUD_Button_CloudSettings> {
public:
	void RefreshVisualState();
	// Refreshes the scene's button, where there is one.
	static void Refresh();

	static void Describe(engine::Description<HUD_Button_CloudSettings> &d);

private:
	void Start() override { RefreshVisualState(); }
	void Update() override;

	engine::Ref<engine::SceneObject> Container_Connected;
	engine::Ref<engine::SceneObject> Container_Disconnected;
	engine::Ref<engine::SceneObject> Container_Spinner;
	engine::Ref<engine::SceneObject> Container_SyncFailed;
};
