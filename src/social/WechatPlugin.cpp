/*
 * Signs the player in through WeChat and sends payments to it. A sign-in goes from Login to the
 * plug-in, comes back through OnLoginResult, fetches a token and then the profile, and ends in
 * EndLogin; a stored profile skips all but the last step. A payment first gets an order from the
 * partner, hands it to the plug-in and ends in OnPayResult. Awake has to run before either,
 * because it fetches the plug-in and gives it the app's id.
 */
#include "social/WechatPlugin.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/web/Web.h"
#include "foundation/text/HwJson.h"
#include "framework/log/AppLogManager.h"
#include "framework/user/UserData.h"
#include "platform/Deployment.h"
#include "platform/Device.h"
#include "platform/PlatformPlugin.h"
#include "platform/ReplyTexts.h"

#include <utility>

using engine::Log::Error;
using engine::Log::Info;
using engine::Web::Escape;

namespace {

constexpr const char *AUTH_INFO_KEY = "wechat_auth_info";

std::string ErrorOf(const engine::WebReply &reply) {
	// A reply can fail by its status alone, without an error text; a 404 then reads "HTTP 404".
	return reply.Error().empty() ? "HTTP " + std::to_string(reply.Status()) : reply.Error();
}

// None for a text that names no player.
std::optional<WeChatUserData> ReadUser(const std::string &json) {
	auto user = HwJson::Deserialize<WeChatUserData>(json);
	if (!user || user->openid.empty()) {
		Error("error:用户信息反序列化异常");
		return std::nullopt;
	}
	return user;
}

} // namespace

void WechatPlugin::Awake() {
	Instance = this;
	// Answers from the plug-in can come after a change of scene, so this object has to outlive the
	// scene it began in.
	Object()->KeepOverScenes();
	JavaInterface::Init();
	m_javaWechatPlugin = JavaInterface::GetPlugin("WeChat");
	JavaInterface::Call(m_javaWechatPlugin, "setAppId", {Deployment::Get().messaging.app_id});
}

void WechatPlugin::Login(engine::Callback<std::optional<WeChatUserData>> callback) {
	// There is room for one callback: a second call before the first has ended takes its place.
	m_loginCallback = std::move(callback);
	std::string stored = engine::Preferences::GetText(AUTH_INFO_KEY);
	if (stored.empty()) {
		JavaInterface::Call(m_javaWechatPlugin, "login");
		return;
	}
	Info("本地存在微信授权信息，直接登陆，无需再次授权...");
	std::optional<WeChatUserData> user = ReadUser(stored);
	if (!user) {
		// A damaged one would fail at every start.
		engine::Preferences::Delete(AUTH_INFO_KEY);
		engine::Preferences::Save();
	}
	// A damaged profile ends this sign-in with none. As it has been deleted, the next call goes to
	// the plug-in.
	EndLogin(user);
}

void WechatPlugin::EndLogin(const std::optional<WeChatUserData> &user) {
	// The member is emptied before the callback runs, so a callback that calls Login again doesn't
	// lose its new one.
	std::exchange(m_loginCallback, nullptr)(user);
}

void WechatPlugin::OnLoginResult(const std::string &code) {
	// The plug-in sends one text for both outcomes: this word, or the code that buys a token.
	if (code == "failed") {
		Error("微信登陆失败");
		EndLogin(std::nullopt);
		return;
	}
	AppLogManager::Instance().OnRegister("wechat", true);
	StartRoutine(RequestUserInfo(code));
}

// Neither reply goes to the log: they hold the player's token and profile.
engine::Routine WechatPlugin::RequestUserInfo(std::string code) {
	// The code is traded for a token and an openid, and these two fetch the profile. Each way out
	// goes through EndLogin, or the caller would wait for good.
	const auto &messaging = Deployment::Get().messaging;
	std::shared_ptr<engine::WebReply> reply =
		engine::Web::Get(messaging.address + "/sns/oauth2/access_token?appid=" + Escape(messaging.app_id) + "&secret=" +
						 Escape(messaging.app_secret) + "&code=" + Escape(code) + "&grant_type=authorization_code");
	co_await reply;
	if (!reply->Succeeded()) {
		Error("微信登录请求令牌失败:" + ErrorOf(*reply));
		EndLogin(std::nullopt);
		co_return;
	}
	Info("微信登录请求令牌成功:");
	auto token = HwJson::Deserialize<WeChatData>(reply->Body());
	// A good HTTP status doesn't prove a token, since the service also reports its errors in the
	// body of such a reply.
	if (!token || token->access_token.empty() || token->openid.empty()) {
		EndLogin(std::nullopt);
		co_return;
	}

	reply = engine::Web::Get(messaging.address + "/sns/userinfo?access_token=" + Escape(token->access_token) +
							 "&openid=" + Escape(token->openid));
	co_await reply;
	if (!reply->Succeeded()) {
		Error("向微信请求用户公开的信息,出现异常:" + ErrorOf(*reply));
		EndLogin(std::nullopt);
		co_return;
	}
	std::optional<WeChatUserData> user = ReadUser(reply->Body());
	if (user) {
		Info("用户信息获取成功:");
		// The body is stored as it came, and only once ReadUser has accepted it, so Login can read
		// it back in the same way.
		engine::Preferences::SetText(AUTH_INFO_KEY, reply->Body());
		engine::Preferences::Save();
	}
	EndLogin(user);
}

void WechatPlugin::FakeLoginInEditor() {
	WeChatUserData user;
	user.openid = "user1";
	user.nickname = "user12";
	// The other two values are the same on each device; this one sets the players of different
	// devices apart.
	user.unionid = Device::UniqueIdentifier().substr(0, 20);
	HwPersistance::SetObject(AUTH_INFO_KEY, user);
	EndLogin(user);
}

void WechatPlugin::Pay(engine::Callback<PayResultState> callback, float price, int nRID, const std::string &strSaveID) {
	// Raised before the routine starts, because RequestOrder takes the count as the number of its
	// own payment.
	m_payCount++;
	StartRoutine(RequestOrder(std::move(callback), price, nRID, strSaveID));
}

engine::Routine WechatPlugin::RequestOrder(engine::Callback<PayResultState> callback, float price, int nRID,
										   std::string strSaveID) {
	const int payment = m_payCount;
	// Seven significant digits keep the noise of a float out of the price: 0.1f goes out as 0.1.
	std::string url =
		Deployment::Get().partner.address + "/Wxapppay/createOrderEx?userid=" + std::to_string(UserData::nUserID) +
		"&price=" + engine::ToText(price, "G7") + "&rid=" + std::to_string(nRID) + "&saveid=" + Escape(strSaveID);
	Info("请求订单url = " + url);
	std::shared_ptr<engine::WebReply> reply = engine::Web::Get(url, OrderTimeOutInSeconds);
	co_await reply;
	// If payment 1 still waits when Pay raises the count to 2, its late reply finds 1 != 2 and
	// ends here, without OrderFailed or a callback.
	if (payment != m_payCount)
		co_return;
	if (!reply->Succeeded()) {
		Error("下单接口访问错误: " + ErrorOf(*reply) + "\n" + reply->Body());
		OrderFailed.Fire();
		co_return;
	}
	// The order itself stays out of the log: it is signed, and names the app's id.
	Info("下单接口返回结果: ");
	auto order = ReplyTexts(reply->Body(), "info");
	PlatformArguments arguments;
	// The plug-in gets bare values without their names, so the order of this list matters. A
	// missing one would shift those after it, hence the check for all seven below.
	for (const char *name : {"appid", "partnerid", "prepayid", "package", "noncestr", "timestamp", "sign"})
		if (order && order->contains(name))
			arguments.push_back(order->at(name));
	if (arguments.size() != 7) {
		Error("下单接口访问错误: 订单不完整");
		OrderFailed.Fire();
		co_return;
	}
	// Kept only now, so that an order that failed leaves no callback behind for OnPayResult to
	// find.
	m_payCallback = std::move(callback);
	JavaInterface::Call(m_javaWechatPlugin, "sendPayReqEx", arguments);
}

void WechatPlugin::OnPayResult(const std::string &result) {
	std::optional<int> code = engine::ParseInt(result);
	// An answer that is no number, or that no payment waits for, is dropped.
	if (!code || !m_payCallback)
		return;
	if (*code == int(PayResultState::Cancel))
		Info("取消支付");
	else if (*code == int(PayResultState::Fail))
		Info("支付失败");
	else if (*code == int(PayResultState::Succeed))
		Info("支付成功");
	// Each payment is answered once, so that a repeated answer gives nothing.
	std::exchange(m_payCallback, nullptr)(PayResultState(*code));
}

void WechatPlugin::Describe(engine::Description<WechatPlugin> &d) {
	// The plug-in finds the methods by these texts, so a renamed method has to keep its text here.
	d.Operation("OnLoginResult", &WechatPlugin::OnLoginResult);
	d.Operation("OnPayResult", &WechatPlugin::OnPayResult);
}
REGISTER_COMPONENT(WechatPlugin)
