/*
 * Gathers what an assignment request needs, sends it through the adapter, and announces the
 * outcome as events that carry the request's id. Each step starts the next from its callback, so
 * RequestOffer returns no result itself. Missing server attributes do not stop a request, but a
 * missing player id or a failed call ends it with EVENT__FAIL. Awake has to run first, as it
 * creates the adapter.
 */
#include "ads_crm/offers/OlvetCRMServiceForOffer.h"

#include "ads_crm/offers/CRMOffer.h"
#include "ads_crm/offers/OlvetVYRAdapter.h"
#include "framework/Context.h"
#include "framework/EventDispatcher.h"

#include <nlohmann/json.hpp>

using Service = OlvetCRMServiceForOffer;

namespace {

constexpr const char *CLIENT_ID = "3";

void Announce(const char *event, const std::string &requestId, EventDispatcher::EventPayload payload = {}) {
	payload[Service::KEY__REQUEST_ID] = requestId;
	EventDispatcher::DispatchEvent(event, payload);
}

// Items and Data are passed on as they came; QDCRMOffer's constructor parses them and throws for a
// wrong form. Duration arrives in seconds, so 7200 becomes two hours.
CRMOffer OfferOf(const VYRAssignmentsVariables &variables) {
	return {.Id = variables.Id,
			.OfferType = variables.OfferType,
			.BundleId = variables.BundleId,
			.Name = variables.Name,
			.IsOneTime = variables.IsOneTime,
			.Duration = engine::TimeSpan::FromSeconds(variables.Duration),
			.OfferedItems = variables.Items,
			.Price = variables.Price,
			.Savings = variables.Savings,
			.Description = variables.Description,
			.ImageLink = variables.ImageLink,
			.Currency = variables.Currency,
			.Data = variables.Data};
}

} // namespace

void Service::Awake() {
	using namespace OlvetVYRAdapterConsts::API;
	auto appId = Context::GetInstance().GetValue<std::string>("ctx/crmservice", "olvetappid");
	_vyrAdapter = std::make_shared<OlvetVYRAdapter>(appId, CLIENT_ID, ENVIRONMENT__STAGING, HTTP_TIMEOUT);
}

void Service::RequestOffer(const std::string &requestId, std::shared_ptr<VYRAttributes> attributes,
						   std::vector<VYRAttributes> assignments) {
	// The attributes are read through the shared pointer only when this runs, so whatever
	// onAttributes has added by then is in the request.
	auto goOn = [=, this] {
		VYRGetAssignmetsRequest request;
		request.Attributes = *attributes;
		request.Assignments = assignments;
		AskForAssignments(requestId, std::move(request));
	};
	if (!crmService->IsUserAttributesEnabled()) {
		logger->Info("Server user attributes is disabled. Will try to get offer without server attributes.");
		return goOn();
	}
	auto onAttributes = [=](const engine::Json &ofServer) {
		// An attribute "level" is added as "request.custom.level". try_emplace leaves a value that
		// the caller has already set under that key. A reply that is no object adds nothing, and
		// the request still goes on.
		if (ofServer.is_object())
			for (const auto &attribute : ofServer.items())
				attributes->try_emplace("request.custom." + attribute.key(),
										JsonText{HwJson::Print(attribute.value())});
		goOn();
	};
	auto onError = [=, this] {
		logger->Critical("Could not get server attributes response data from server. Will try to get offer without "
						 "server attributes.");
		goOn();
	};
	engine::Ref<Service> self = this;
	crmService->GetServerUserAttributes({self, onAttributes}, {self, onError});
}

void Service::AskForAssignments(const std::string &requestId, VYRGetAssignmetsRequest request) {
	auto onPlayerId = [=, this](const std::string &playerId) {
		_vyrAdapter->GetAssignments(requestId, playerId, request, {this, &Service::OnAssignments},
									{this, &Service::OnError});
	};
	auto onFailure = [=, this] {
		logger->Warning("RUV retrieval failed");
		Announce(EVENT__FAIL, requestId);
	};
	engine::Ref<Service> self = this;
	ruvService->GetRUV({self, onPlayerId}, {self, onFailure});
}

// This is for a call that failed as a whole. The error record is not passed on, so listeners learn
// only that the request failed.
void Service::OnError(const std::string &requestId, const VYRErrorResponse &, const std::string &text) {
	logger->Warning("VYR error: " + text);
	Announce(EVENT__FAIL, requestId);
}

void Service::OnAssignments(const std::string &requestId, const VYRGetAssignmentsResponse &response,
							const std::string &text) {
	logger->Info("<color=#00aa00ff>VYR success: </color>" + text);
	// Without an event the request would hold up the queue for the rest of the run.
	if (!response.Data || response.Data->empty())
		return Announce(EVENT__SUCCESS, requestId);
	for (const VYRAssignmentsData &entry : *response.Data) {
		// The order of the tests decides: an error wins over all else, and an empty variant fails
		// even if variables came with it. EVENT__SUCCESS alone does not mean an offer, so a
		// listener has to look for KEY__OFFER. Two entries give two events with the same request
		// id.
		if (entry.Error) {
			logger->Info("VYR Server Error Code: " + entry.Error->Code + " Message: " + entry.Error->Message);
			Announce(EVENT__SUCCESS, requestId, {{KEY__ERROR_CODE, entry.Error->Code}});
		} else if (entry.Variant.empty()) {
			Announce(EVENT__FAIL, requestId);
		} else if (entry.Variables) {
			Announce(EVENT__SUCCESS, requestId, {{KEY__OFFER, OfferOf(*entry.Variables)}});
		} else {
			Announce(EVENT__SUCCESS, requestId);
		}
	}
}
