#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "framework/user/WeChatData.h"

#include <memory>
#include <optional>
#include <string>

class PlatformPlugin;

// The bridge to the messaging platform: it signs the player in, and takes their payments.
class WechatPlugin : public engine::Component {
public:
	static inline engine::Ref<WechatPlugin> Instance;
	// Fires when the partner has given no order. The callback of that payment will never be called.
	static inline engine::Event<> OrderFailed;
	// How long the partner may take over an order. No other payment can start meanwhile.
	static inline float OrderTimeOutInSeconds = 10;

	// Signs the player in, and calls back with none when that fails. For a player who has signed in before, the
	// callback runs inside this call.
	void Login(engine::Callback<std::optional<WeChatUserData>> callback);
	void Pay(engine::Callback<PayResultState> callback, float price, int nRID, const std::string &strSaveID);

	// Signs a made-up player in, for runs without the platform.
	void FakeLoginInEditor();

	// The plug-in calls these by name.
	void OnLoginResult(const std::string &code);
	void OnPayResult(const std::string &result);

	static void Describe(engine::Description<WechatPlugin> &d);

private:
	void Awake() override;
	// Each sign-in calls back once.
	void EndLogin(const std::optional<WeChatUserData> &user);
	engine::Routine RequestUserInfo(std::string code);
	engine::Routine RequestOrder(engine::Callback<PayResultState> callback, float price, int nRID,
								 std::string strSaveID);

	std::shared_ptr<PlatformPlugin> m_javaWechatPlugin;
	engine::Callback<std::optional<WeChatUserData>> m_loginCallback;
	// The callback of the order that has reached the plug-in; no other order can be paid.
	engine::Callback<PayResultState> m_payCallback;
	// A newer payment drops an older order that is still on its way.
	int m_payCount = 0;
};
