#pragma once

#include "compliance/identity/IRUVService.h"
#include "framework/AbstractService.h"

class HttpAdapterCorvaImpl;
class IAnalyticsService;
class IPersistencyService;
class IUserService;

// Asks the parent firm's id mapping for the player's id there, and keeps the answer for as long as the deployment names
// the same mapping.
class RUVService final : public AbstractService, public IRUVService {
public:
	RUVService();
	~RUVService() override;

	void GetRUV(engine::Callback<const std::string &> success, engine::Callback<> fail) override;
	void Awake() override;
	// The id is asked for only when somebody needs it.
	void Start() override {}
	void Destroy() override {}

private:
	// Empty when no id is kept, or when another id mapping gave it.
	std::string StoredRUV();
	// Stores the id that the reply has for this player. False when it has none.
	bool TakeReply(const std::string &text);

	ServiceDependency<IAnalyticsService> analyticsService{*this};
	ServiceDependency<IUserService> userService{*this};
	ServiceDependency<IPersistencyService> persistencyService{*this};
	std::unique_ptr<HttpAdapterCorvaImpl> httpAdapter;
};
