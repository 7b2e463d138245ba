#pragma once

#include "ads_crm/offers/VYRRecords.h"
#include "framework/IService.h"

#include <memory>

// Asks the parent firm which offer fits the player. The outcome comes only as events of the bus, one for each entry of
// the reply.
class ICRMServiceForOffer : public virtual IService {
public:
	// The request is done. Its payload may hold a CRMOffer, or the code of an error.
	static constexpr const char *EVENT__SUCCESS = "crm_offer_request_success";
	// The request is to be tried again.
	static constexpr const char *EVENT__FAIL = "crm_offer_request_fail";
	static constexpr const char *KEY__REQUEST_ID = "req_id";
	static constexpr const char *KEY__OFFER = "offer";
	static constexpr const char *KEY__ERROR_CODE = "error_code";

	// The server's attributes of the player, where they are switched on, join the caller's own map.
	virtual void RequestOffer(const std::string &requestId, std::shared_ptr<VYRAttributes> attributes,
							  std::vector<VYRAttributes> assignments) = 0;
};
