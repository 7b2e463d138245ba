/*
 * Opens the log, signs the player in and then loads the next scene. Start leads to AutoLoginIf,
 * which either shows the button or calls OnBtnWechat itself, so both ways share one login. Its
 * answer either brings the button back or stores the user and moves on.
 */
#include "app/AppLoader.h"

#include "app/start/HwServices_Wipe.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "framework/log/RuntimeLogger.h"
#include "framework/user/UserData.h"
#include "social/WechatPlugin.h"

namespace {

engine::Routine LoadSoon(engine::Ref<AppLoader> loader) {
	co_await engine::Seconds{0.05f};
	loader->LoadNextScene();
}

} // namespace

void AppLoader::Awake() {
	RuntimeLogger::StartLogging(engine::Files::DataFolder());
	// Runs after the log is started and before Start begins the login.
	HwServices::FinishInterruptedDeletion();
}

void AppLoader::Start() {
	// The login plugin has to outlive this scene, which LoadNextScene leaves.
	m_WechatPlugin->KeepOverScenes();
	StartRoutine(AutoLoginIf());
}

engine::Routine AppLoader::AutoLoginIf() {
	co_await engine::Seconds{0.3f};
	if (engine::Preferences::GetText("wechat_auth_info").empty()) {
		m_WechatLoginBtn->SetActive(true);
		co_return;
	}
	engine::Log::Info("本地存在微信授权信息，无需显示微信按钮...");
	OnBtnWechat();
}

void AppLoader::OnBtnWechat() {
	// Hidden while the login runs, so that a second tap can't start another.
	m_WechatLoginBtn->SetActive(false);
	m_WechatPlugin->Get<WechatPlugin>()->Login(
		{engine::Ref<AppLoader>(this), [this](const std::optional<WeChatUserData> &user) {
			 if (!user) {
				 engine::Log::Error("微信登陆失败...");
				 // This also serves a failed automatic login, where the button hasn't been shown
				 // yet: the player can now try by hand.
				 m_WechatLoginBtn->SetActive(true);
				 return;
			 }
			 // Stored before the wait begins, so the next scene finds the user in place.
			 UserData::wx = user;
			 StartRoutine(LoadSoon(this));
		 }});
}

void AppLoader::LoadNextScene() {
	engine::Scenes::Load("Scene__GameLoader");
}

void AppLoader::Describe(engine::Description<AppLoader> &d) {
	d.Field("plugin", &AppLoader::m_WechatPlugin);
	d.Field("loginButton", &AppLoader::m_WechatLoginBtn);
	d.Operation("OnBtnWechat", &AppLoader::OnBtnWechat);
}
REGISTER_COMPONENT(AppLoader)
