/*
 * Sends an address to the risk service as a signed query and turns the reply into a
 * CheckIPResponse. CheckIP returns at once with a Pending that polls the shared reply and has
 * Convert read it for the result. ClientOFACStatus then reduces the action to one of the three
 * client states.
 */
#include "compliance/identity/OFACOlvetAdapter.h"

#include "compliance/LiveAddress.h"
#include "compliance/identity/IOFACIntegrationService.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "platform/Deployment.h"

using namespace OFACIntegrationServiceConsts;

namespace {

// The action must not stay empty here: ClientOFACStatus takes an empty one as enabled, but
// "unknown" as an error.
CheckIPResponse Failure(std::string reason, std::string detail = {}) {
	CheckIPResponse response;
	response.Status = HwRESTConsts::RESPONSE_STATUS__ERROR;
	response.Action = OLVET_OFAC_ACTIONS::UNKNOWN;
	response.Reason = std::move(reason);
	response.Detail = std::move(detail);
	return response;
}

// A null record, a reply without success and an exception while reading all become a Failure, so
// the waiting caller gets a response in these cases too.
CheckIPResponse Convert(const HttpReply &reply) {
	try {
		auto answer = RecordOfReply<OFACOlvetAdapter::OlvetOFACResponse>(reply);
		if (!answer)
			return Failure(ERROR_REASONS::MALFORMED_RESPONSE, "Response object is null.");
		if (!answer->success)
			return Failure(answer->error);
		CheckIPResponse response;
		response.Status = HwRESTConsts::RESPONSE_STATUS__SUCCESS;
		response.ResponseStatus = true;
		response.Action = answer->action;
		response.Reason = answer->reason;
		return response;
	} catch (const std::exception &failure) {
		return Failure(ERROR_REASONS::MALFORMED_RESPONSE, failure.what());
	}
}

} // namespace

// An empty action or "screen" gives enabled, "reject" gives blocked, and whatever else arrives
// gives an error.
std::string CheckIPResponse::ClientOFACStatus() const {
	if (Action.empty() || Action == OLVET_OFAC_ACTIONS::SCREEN)
		return CLIENT_OFAC_STATE::ENABLED;
	return Action == OLVET_OFAC_ACTIONS::REJECT ? CLIENT_OFAC_STATE::BLOCKED : CLIENT_OFAC_STATE::ERROR;
}

// The reply's "prob_cb" is left unread, for nothing goes by it.
void OFACOlvetAdapter::OlvetOFACResponse::Members(JsonMembers &json) {
	json("success", success);
	json("action", action);
	json("reason", reason);
	json("error", error);
}

Pending<CheckIPResponse> OFACOlvetAdapter::CheckIP(const CheckIPRequest &request) {
	const auto &risk = Deployment::Get().risk;
	// The service expects exactly this one blank.
	std::string message = engine::ToBase64Url("{\"ip_address\": " + HwJson::Serialize(request.IP) + "}");
	// The signature covers the encoded message, exactly as it stands in the query, and not the
	// JSON inside it.
	std::string signature = engine::ToBase64Url(engine::HmacSha1(risk.key, message));
	std::shared_ptr<HttpReply> reply =
		httpAdapter.Get(LiveAddress(risk.address) + API::ENDPOINT__RISK_SERVICE + "?client=" + API::CLIENT_KEY +
						"&msg=" + message + "&sig=" + signature);
	// Both lambdas share ownership of the reply, which keeps it alive after this method has
	// returned.
	return {[reply] { return reply->Done(); }, [reply] { return Convert(*reply); }};
}
