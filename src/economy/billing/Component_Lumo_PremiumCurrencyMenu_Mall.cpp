// The prices and titles come from the regional partner's mall.

#include "app/Game.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/billing/ShopData.h"
#include "engine/core/Clock.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/web/Web.h"
#include "framework/user/UserData.h"
#include "platform/Deployment.h"
#include "ui/dialogs/PopupManager.h"

#include <nlohmann/json.hpp>

#include <cmath>

using engine::Json;
using Menu = Component_Lumo_PremiumCurrencyMenu;
namespace Log = engine::Log;

namespace {

using Logger = void (*)(std::string_view);

// The longest that a tap waits for the mall before the store opens.
constexpr double PATIENCE_IN_SECONDS = 3;

std::shared_ptr<engine::WebReply> AskMall(const std::string &question, Logger log) {
	std::string url = Deployment::Get().partner.address +
					  "/OtherApi/get_mall_goods?operator_id=" + engine::ToText(UserData::nUserType) + "&" + question +
					  "&userid=" + engine::ToText(UserData::nUserID);
	log("请求商品信息url = " + url);
	return engine::Web::Get(url);
}

// False for an answer that can't be read. A mall that can't be reached leaves the prices as they are.
bool TakeAnswer(const engine::WebReply &reply, Logger log, Logger warn) {
	if (!reply.Succeeded()) {
		std::string error = reply.Error().empty() ? "HTTP " + engine::ToText(reply.Status()) : reply.Error();
		warn("获取商品信息访问错误: " + error + "\n" + reply.Body());
		return true;
	}
	log("获取商品信息返回结果: " + reply.Body());
	Json answer = engine::TryReadJson(reply.Body());
	Json info = answer.is_object() ? answer.value("info", Json()) : Json();
	if (!info.is_null() && (!info.is_array() || Menu::UpdateMallInfo(info)))
		return true;
	Log::Error("[Billing] The mall's answer can't be read.");
	return false;
}

// The partner writes a number as such or as a text.
std::optional<std::string> TextOf(const Json &element, const char *member) {
	auto value = element.find(member);
	if (value == element.end() || value->is_null())
		return std::nullopt;
	return value->is_string() ? value->get<std::string>() : engine::PrintJson(*value);
}

} // namespace

void Menu::FetchPrices() {
	Game::Instance->StartRoutine(getMallInfo(false, false, 1));
}

void Menu::FollowLanguage() {
	DestroyAllMenuItems();
	if (IsShowing())
		AddAllMenuItems();
	if (Game::Instance && !ShopData::mallDatas.empty())
		Game::Instance->StartRoutine(getMallInfo(false, false, 0));
}

engine::Routine Menu::getMallInfo(bool isRevealedFromShop, bool bOpen, int nType) {
	std::shared_ptr<engine::WebReply> reply = AskMall("type=" + engine::ToText(nType), Log::Info);
	s_isAwaited |= bOpen;
	const std::shared_ptr<ModalDialogDefinition> dialogBefore = PopupManager::Due();
	const double patience = bOpen ? PATIENCE_IN_SECONDS : INFINITY;
	co_await engine::Until{
		[reply, end = engine::Clock::RealNow() + patience] { return reply->Done() || engine::Clock::RealNow() > end; }};
	// A mall that hangs leaves the prices as they are, like one that can't be reached, until its answer comes after
	// all.
	const bool isLate = !reply->Done();
	const bool isReadable = isLate || TakeAnswer(*reply, Log::Info, Log::Warning);
	if (bOpen && s_isAwaited && !Game::IsChangingScenes) {
		// The store would lie over a dialog that has come meanwhile.
		const bool isInTheWay = PopupManager::Due() && PopupManager::Due() != dialogBefore;
		if (isReadable && !isInTheWay)
			TriggerMenuEx(isRevealedFromShop);
		else
			ReturnToShop();
	}
	co_await reply;
	if (isLate)
		TakeAnswer(*reply, Log::Info, Log::Warning);
}

engine::Routine Menu::getMallInfo(std::string strSaveID) {
	std::shared_ptr<engine::WebReply> reply = AskMall("backup=" + engine::Web::Escape(strSaveID), Log::Error);
	co_await reply;
	TakeAnswer(*reply, Log::Error, Log::Error);
}

bool Menu::UpdateMallInfo(const Json &info) {
	for (const Json &element : info) {
		std::optional<std::string> saveID = TextOf(element, "backup");
		std::optional<int> item = engine::ParseInt(TextOf(element, "mall_id").value_or("0"));
		std::optional<float> price = engine::ParseFloat(TextOf(element, "price").value_or("0"));
		if (!saveID || !item || !price || !std::isfinite(*price))
			return false;
		ShopData::mallDatas[*saveID] = {*item, *price, TextOf(element, "title").value_or(""), *saveID};
	}
	PremiumCurrencyPackDefinition::reLoadDefinitions();
	// The store may be open already, when this is the late answer to another fetch.
	UpdateMenuItemState();
	return true;
}
