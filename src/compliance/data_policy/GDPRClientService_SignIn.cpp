/*
 * Signs the player in with the partner's account service and then announces that the boot is
 * complete. The WeChat profile and the device id become a query, a coroutine waits for the reply,
 * and its JSON is read into a LoginReply that decides between an update prompt, a refusal and a
 * sign-in. A sign-in fills the static UserData before the event goes out. A failed fetch or an
 * unreadable reply ends in a dialog whose button starts over. The consent status is handed through
 * each step because the final event carries it.
 */
#include "compliance/data_policy/GDPRClientService.h"

#include "engine/bytes/Base64.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "foundation/text/LanguageManager.h"
#include "framework/EventDispatcher.h"
#include "framework/log/AppLogManager.h"
#include "framework/user/UserData.h"
#include "platform/Deployment.h"
#include "platform/Device.h"
#include "platform/Links.h"
#include "platform/ReplyTexts.h"
#include "ui/dialogs/MyModalDialog.h"

namespace {

// Sent in the query, and also taken as the user type when the reply names none.
constexpr int USER_TYPE = 41;

// The sign-in comes before the texts are read, so it brings its own.
const char *Words(const char *chinese, const char *english) {
	// Only the exact code "en" gives English. Any other, such as "fr", gives Chinese.
	return LanguageManager::StartLanguageCode() == "en" ? english : chinese;
}

const char *Title() {
	return Words("提示", "Notice");
}

std::string LoginUrl() {
	auto encode = GDPRClientService::UrlEncode;
	// Without a WeChat profile the query is still sent, with the values of a default-made record.
	WeChatUserData player = UserData::wx.value_or(WeChatUserData());
	return Deployment::Get().account.address + "/login/login?game_id=&open_id=" + encode(player.openid) +
		   "&sessionid=" + encode(player.unionid) + "&headurl=" + encode(player.headimgurl) +
		   "&machinename=&nickname=" + encode(player.nickname) +
		   "&gametype=1&buffhd=" + encode(Device::UniqueIdentifier()) +
		   "&clienttype=1&user_type=" + std::to_string(USER_TYPE) + "&sex=" + std::to_string(player.sex) + "&version=1";
}

// What the partner's account service says of the player.
struct LoginReply {
	// None for a text that can't be one, or that says nothing.
	static std::optional<LoginReply> Read(std::string_view json);

	// The word "update" here asks for a new version. Otherwise it is the message shown to a
	// refused player.
	std::string info;
	// Zero refuses the player, any other value signs them in.
	int status = 0;
	int userID = 0;
	int newUser = 0;
	int userType = 0;
	// In an update reply this is the page to open, in a sign-in it is kept as the player's head
	// URL.
	std::string headUrl;
	std::string account;
};

std::optional<LoginReply> LoginReply::Read(std::string_view json) {
	auto members = ReplyTexts(json);
	// Without a status the player is refused, but not without any word of it.
	if (!members || !(members->contains("status") || members->contains("info")))
		return std::nullopt;
	// Turns false when a number is present but can't be read. An absent number takes its default
	// and does no harm: no "userid" gives 0, but a "userid" of "x" spoils the reply.
	bool isWhole = true;
	auto text = [&](const char *name) {
		auto member = members->find(name);
		return member == members->end() ? std::string() : member->second;
	};
	auto number = [&](const char *name, int otherwise) {
		std::optional<int> value = members->contains(name) ? engine::ParseInt(text(name)) : otherwise;
		isWhole &= value.has_value();
		return value.value_or(0);
	};
	// The values go in by position, so they must keep the order of the fields. All numbers are
	// read here, before isWhole is looked at.
	LoginReply reply{
		text("info"),    number("status", 0), number("userid", 0), number("newuser", 0), number("user_type", USER_TYPE),
		text("headurl"), text("account")};
	// An update reply passes even with bad numbers, because only its info and its page are used.
	return isWhole || reply.info == "update" ? std::optional(reply) : std::nullopt;
}

bool IsWebPage(std::string_view address) {
	std::string lower = engine::ToLower(address.substr(0, 8));
	return lower.starts_with("https://") || lower.starts_with("http://");
}

} // namespace

std::string GDPRClientService::UrlEncode(std::string_view text) {
	std::string encoded;
	// Escapes each byte, also letters and digits, so no list of reserved characters is needed:
	// "a1" becomes "%61%31". Text beyond ASCII works the same way, byte by byte.
	for (char byte : text)
		encoded += "%" + engine::ToHex({&byte, 1});
	return encoded;
}

engine::Routine GDPRClientService::dispatchBootCompleteEvent(ConsentStatus consentStatus) {
	// Neither the query nor the reply goes to the log: they hold the player's ids.
	engine::Log::Info("请求登录接口");
	std::shared_ptr<engine::WebReply> reply = engine::Web::Get(LoginUrl());
	co_await reply;
	// An empty body counts as a failure even when the request itself succeeded. The log then reads
	// "HTTP 200, 0 bytes" if no error text was given.
	if (reply->Succeeded() && !reply->Body().empty()) {
		engine::Log::Info("登录接口已返回");
		HandleLoginReply(reply->Body(), consentStatus);
	} else {
		std::string error = reply->Error().empty() ? "HTTP " + std::to_string(reply->Status()) : reply->Error();
		OfferRetry(error + ", " + std::to_string(reply->Body().size()) + " bytes", consentStatus);
	}
}

void GDPRClientService::HandleLoginReply(const std::string &text, ConsentStatus consentStatus) {
	// "update" is tested before the status, since a reply with nothing but info reads as status 0
	// and would otherwise be taken for a refusal.
	std::optional<LoginReply> reply = LoginReply::Read(text);
	if (!reply) {
		OfferRetry("返回内容无法识别, " + std::to_string(text.size()) + " bytes", consentStatus);
	} else if (reply->info == "update") {
		// The page is copied into the callback, because the reply is gone by the time the player
		// presses the button. The game quits whether or not the page could be opened.
		MyModalDialog::Show(Title(),
							Words("版本更新，请前往下载最新版本", "Please download the latest version of the game."),
							Words("前往", "Download"), [page = reply->headUrl] {
								if (IsWebPage(page))
									Links::Open(page);
								QuitApplication();
							});
		engine::Log::Info("游戏更新");
	} else if (reply->status == 0) {
		MyModalDialog::Show(Title(), reply->info, Words("确定", "Okay"), &GDPRClientService::QuitApplication);
		engine::Log::Warning("账号被禁用");
	} else {
		// These must be set before the event below, so that its listeners find the signed-in
		// player.
		UserData::nUserID = reply->userID;
		UserData::nNewUser = reply->newUser;
		UserData::strHeadUrl = reply->headUrl;
		UserData::strWXOpenID = reply->account;
		UserData::nUserType = reply->userType;
		AppLogManager::Instance().OnLogin("wechat", true);
		EventDispatcher::DispatchEvent(GDPRClientServiceConsts::EVENT__BOOT_COMPLETE,
									   {{"gdpr-boot-complete-payload-concent-status", int(consentStatus)},
										{"sdk_version", std::string(GDPRClientServiceConsts::SDK_VERSION)}});
	}
}

void GDPRClientService::OfferRetry(const std::string &error, ConsentStatus consentStatus) {
	// The account service of this machine can't note a new player on a full disk.
	bool isDiskFull = engine::Web::IsThisMachine(Deployment::Get().account.address) && engine::Files::IsDiskFull();
	const char *reason =
		isDiskFull ? Words("磁盘已满，请清理出一些空间后重试", "The disk is full. Free some space, then try again.")
				   : Words("网络异常，请检查网络连接", "Couldn't connect. Please check your network.");
	// Nothing is retried until the player presses the button, and each new failure brings this
	// dialog back.
	MyModalDialog::Show(Title(), reason, Words("确定", "Try again"),
						[this, consentStatus] { StartSignIn(consentStatus); });
	engine::Log::Error("登录接口访问错误: " + error);
}
