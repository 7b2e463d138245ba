#pragma once

#include "engine/core/Component.h"

// The first scene: the player signs in at the messaging platform, by a button the first time and by itself from then
// on. Nothing else is loaded before.
class AppLoader : public engine::Component {
public:
	void OnBtnWechat();
	void LoadNextScene();

	static void Describe(engine::Description<AppLoader> &d);

private:
	void Awake() override;
	void Start() override;
	engine::Routine AutoLoginIf();

	engine::Ref<engine::SceneObject> m_WechatPlugin;
	engine::Ref<engine::SceneObject> m_WechatLoginBtn;
};
