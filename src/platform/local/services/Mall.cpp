// The regional partner's mall: it lists what is sold for money, and makes the orders that the messaging platform is
// paid by.

#include "engine/text/Numbers.h"
#include "platform/local/LocalOrder.h"
#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

// With "backup" it lists only the goods of that Save ID. The partner writes every number as a text.
Reply ListGoods(Call &call) {
	std::string only = call.Query("backup");
	Json list = Json::array();
	for (const Json &goods : call.Offers("goods"))
		if (only.empty() || goods.at("name") == only)
			list.push_back({{"backup", goods.at("name")},
							{"mall_id", engine::ToText(goods.at("Item").get<int>())},
							{"price", engine::ToText(goods.at("Price").get<float>(), "G7")},
							{"title", call.Text(goods.at("Title"))}});
	return Json{{"info", list}};
}

LocalOrder OrderAskedFor(const Call &call) {
	for (const Json &goods : call.Offers("goods")) {
		if (goods.at("name") != call.Query("saveid"))
			continue;
		LocalOrder order{call.Text(goods.at("Title")), goods.at("Price")};
		if (engine::ParseFloat(call.Query("price")) != order.price)
			throw Refusal{{Json{{"msg", "wrong price"}}, 400}};
		if (engine::ParseInt(call.Query("rid")) != goods.at("Item").get<int>())
			throw Refusal{{Json{{"msg", "wrong item"}}, 400}};
		return order;
	}
	throw Refusal{{Json{{"msg", "unknown goods"}}, 404}};
}

Reply CreateOrder(Call &call) {
	LocalOrder order = OrderAskedFor(call);
	std::string number = engine::ToText(call.state.Next("partner/orders"));
	std::string id = "local-order-" + number;
	order.Keep(call.state, id);

	Json info = {
		{"appid", "local-app"},  {"partnerid", "local-partner"},        {"prepayid", id},
		{"package", "Sign=Pay"}, {"noncestr", "local-nonce-" + number}, {"timestamp", engine::ToText(call.now)}};
	std::vector<std::string> fields;
	for (const Json &field : info)
		fields.push_back(field);
	info["sign"] = LocalOrder::Signature(fields, call.signsWrongly ? "" : call.Setting("messaging.app_secret"));
	return Json{{"info", info}};
}

const Entry MALL({
	.name = "partner",
	.routes = {{"GET", "/OtherApi/get_mall_goods", ListGoods}, {"GET", "/Wxapppay/createOrderEx", CreateOrder}},
});

} // namespace
