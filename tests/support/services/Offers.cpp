/*
 * Makes offers for tests and follows them through the game. AssignOffer lays one out at the
 * loopback server, triggers the game's own request and waits for the replies. The other functions
 * then look at the offer service, the dialog or the journal to see what came of it.
 */
#include "support/services/Offers.h"

#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/Modal_CRMOffer.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "framework/HwServices.h"
#include "platform/local/LoopbackServer.h"
#include "support/Journey.h"

#include <nlohmann/json.hpp>

using engine::Json;

Json AnOffer(const std::string &id, std::string_view changes) {
	// The two items differ in the case of their keys, and give the type once as text and once as a
	// number, so the game meets both forms.
	Json offer = engine::ReadJson(R"({
		"Experiment": "qd_level_complete_offer", "Type": "level_offer", "Pack": "crm_offer_small",
		"Name": {"en": "Spring Flowers", "zh-CN": "春之花"},
		"Description": {"en": "A little colour for your camp.", "zh-CN": "为你的营地添一抹色彩。"},
		"Gems": 40, "Saving": 0.35, "Seconds": 7200,
		"Items": [{"ItemId": "Dreamflower_3", "Type": "IN_GAME_ITEM", "Amount": 3},
				  {"itemid": "Magic_Coin_1_Root", "TYPE": 1, "amount": 50}]})");
	offer["name"] = id;
	// Applied last, so the changes can override even the name. Objects are merged, but an array is
	// replaced whole: changed "Items" must list all of them.
	offer.merge_patch(engine::ReadJson(changes));
	return offer;
}

void AssignOffer(const std::string &id, std::string_view changes) {
	LoopbackServer::SetOffers("offer", engine::PrintJson(Json::array({AnOffer(id, changes)})));
	HwCRMOfferHelper::RequestLevelCompletedOffer("Level_Start_1");
	Journey::AwaitReplies();
	// Withdrawn once the answer is in, so that later requests don't get the same offer again.
	LoopbackServer::SetOffers("offer", "[]");
}

std::vector<std::string> RunningOffers() {
	std::vector<std::string> ids;
	for (const auto &offer : HwServices::GetCRMOfferService()->GetOffers())
		ids.push_back(offer->Id);
	return ids;
}

bool IsOfferDialogShown() {
	return Modal_CRMOffer::activeCRMOffer != nullptr;
}

void CloseOfferDialogs() {
	while (IsOfferDialogShown()) {
		Tap("ModalDialog_CRMOffer/Close");
		// Gives the tap time to work before the loop looks for a further dialog.
		Journey::Run(0.3f);
	}
}

// Offer requests share their path with other experiments. They are told apart by a quoted text
// ending in "_offer", as in "qd_level_complete_offer".
std::vector<Json> OfferRequests() {
	std::vector<Json> bodies;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal())
		if (request.path == "/optimize/v3/assignments" && request.body.find("_offer\"") != std::string::npos)
			bodies.push_back(engine::ReadJson(request.body));
	return bodies;
}

std::vector<std::string> ExperimentsAsked() {
	std::vector<std::string> experiments;
	// Takes the first assignment of each body, and throws if there is none.
	for (const Json &body : OfferRequests())
		experiments.push_back(body.at("assignments").at(0).at("experiment"));
	return experiments;
}
