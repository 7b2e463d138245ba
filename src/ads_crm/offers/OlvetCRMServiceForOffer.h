#pragma once

#include "ads_crm/crm/ICRMService.h"
#include "ads_crm/offers/ICRMServiceForOffer.h"
#include "compliance/identity/IRUVService.h"
#include "framework/AbstractService.h"

class IOlvetVYRAdapter;

// Takes a request for an offer through its three steps: the server's attributes, the player's id at the parent firm,
// and the assignment.
class OlvetCRMServiceForOffer final : public AbstractService, public ICRMServiceForOffer, public engine::Referable {
public:
	void RequestOffer(const std::string &requestId, std::shared_ptr<VYRAttributes> attributes,
					  std::vector<VYRAttributes> assignments) override;

	void Awake() override;
	// The service holds nothing more to set up or to free.
	void Start() override {}
	void Destroy() override {}

private:
	void AskForAssignments(const std::string &requestId, VYRGetAssignmetsRequest request);
	void OnAssignments(const std::string &requestId, const VYRGetAssignmentsResponse &response,
					   const std::string &text);
	void OnError(const std::string &requestId, const VYRErrorResponse &error, const std::string &text);

	ServiceDependency<IRUVService> ruvService{*this};
	ServiceDependency<ICRMService> crmService{*this};
	std::shared_ptr<IOlvetVYRAdapter> _vyrAdapter;
};
