/*
 * Plays a purchase step by step: the gem store, the order, the pay window, and the queries that
 * reached the partner. Each step that takes time waits for a visible sign in the game and throws
 * with its own message if that doesn't come, so a test can make these calls one after the other.
 */
#include "support/services/Payments.h"

#include "economy/billing/Billing.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/billing/Component_Lumo_PremiumMenuScrollItem.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/text/Numbers.h"
#include "engine/web/Web.h"
#include "framework/user/UserData.h"
#include "platform/local/LoopbackServer.h"
#include "support/Journey.h"
#include "support/players/Reach.h"

#include <algorithm>
#include <stdexcept>

using Menu = Component_Lumo_PremiumCurrencyMenu;

namespace {

// Turns a wait that runs out into an exception, so the code after it can rely on the condition.
void Await(const std::function<bool()> &happened, const std::string &failure) {
	if (!Journey::Wait(happened, 20))
		throw std::runtime_error(failure);
}

std::vector<std::string> QueriesAt(std::string_view path) {
	// The journal is read only when no request is running, so one still on its way isn't missed.
	Await([] { return engine::Web::Running() == 0; }, "A request never ends");
	std::vector<std::string> queries;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal())
		if (request.path == path)
			queries.push_back(request.query);
	return queries;
}

} // namespace

engine::Def<PremiumCurrencyPackDefinition> PackOf(const std::string &id) {
	return PremiumCurrencyPackDefinition::DefinitionMap[id];
}

void OpenGemStore() {
	Tap("Purse/Premium");
	Await(Menu::IsShowing, "The gem store doesn't open");
	Journey::Run(0.3f);
}

std::vector<std::string> PacksInStore() {
	std::vector<std::string> ids;
	for (const auto &row : Menu::Lumo_MenuItems)
		ids.push_back(row->m_packDefinition->CorvaID);
	return ids;
}

void ScrollToPack(const std::string &id) {
	std::vector<std::string> ids = PacksInStore();
	// The ids stand in the order of the rows, so the index fits both lists. An unknown id gives
	// the number of rows, and at() then throws: with three rows, it asks for index 3.
	size_t place = size_t(std::ranges::find(ids, id) - ids.begin());
	ScrollTo(Menu::Lumo_MenuItems.at(place)->Object());
}

void Order(const std::string &id) {
	// Goes to the billing directly, so the gem store needn't be open.
	Billing::Instance->TryMakePurchase(PackOf(id));
	Await([] { return IsShown("LocalPayWindow/Pay"); }, "No pay window comes for " + id);
}

void PayInWindow() {
	Tap("LocalPayWindow/Pay");
	// The pack is cleared when the payment is over, whether paid or cancelled. The wait therefore
	// tells that it ended, not how.
	Await([] { return !Billing::Instance->PackBeingPaid(); }, "The payment never ends");
}

void CancelInWindow() {
	Tap("LocalPayWindow/Cancel");
	Await([] { return !Billing::Instance->PackBeingPaid(); }, "The payment never ends");
}

std::vector<std::string> MallRequests() {
	return QueriesAt("/OtherApi/get_mall_goods");
}

std::vector<std::string> OrderRequests() {
	return QueriesAt("/Wxapppay/createOrderEx");
}

std::string UserInQuery() {
	return "userid=" + engine::ToText(UserData::nUserID);
}
