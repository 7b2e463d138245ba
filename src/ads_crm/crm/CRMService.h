#pragma once

#include "ads_crm/crm/ICRMService.h"
#include "framework/AbstractService.h"
#include "framework/user/IUserService.h"

class ICRMServiceAPIAdapter;

// Asks the maker's CRM for codes, gifts and attributes. The handlers in its context apply what comes. It remembers no
// request, and acknowledges nothing.
class CRMService final : public AbstractService, public ICRMService {
public:
	CRMService();

	void RedeemPromoCode(const std::string &code, engine::Callback<> onSuccess, engine::Callback<> onError) override;
	void RedeemGift(engine::Callback<> onSuccess, engine::Callback<> onError) override;
	void GetServerUserAttributes(engine::Callback<const engine::Json &> onSuccess, engine::Callback<> onError) override;
	void SetUserAttributesEnabled(bool enabled) override { isServerAttributesEnabled = enabled; }
	bool IsUserAttributesEnabled() override { return isServerAttributesEnabled; }

	void Awake() override;
	// The service has nothing to start or to free.
	void Start() override {}
	void Destroy() override {}

	// A test may put another client in its place.
	std::shared_ptr<ICRMServiceAPIAdapter> adapter;

private:
	ServiceDependency<IUserService> userService{*this};
	bool isServerAttributesEnabled = false;
};
