#pragma once

#include "ads_crm/offers/VYRRecords.h"
#include "framework/EventDispatcher.h"
#include "framework/HwLogger.h"

#include <memory>

class ICRMServiceForOffer;
class IPersistencyService;
class ITimerService;
struct CRMOffer;

// One question to the assignment service that waits in the queue.
struct OfferRequest {
	void Members(JsonMembers &json);

	std::string experimentID;
	std::shared_ptr<VYRAttributes> attributes;
	// Names the request in events and log lines. It is made when the request is first sent in a run, and never stored.
	std::string requestId;
};

// A request as the previous version of the game stored it.
struct VyrOfferRequest {
	std::string GetRequestID() const { return eventName + "_" + eventValue; }
	bool operator==(const VyrOfferRequest &) const = default;
	void Members(JsonMembers &json);

	std::string eventName;
	std::string eventValue;
};

// Keeps the requests for offers in a queue that outlasts the run, and sends one at a time. One that fails stays first,
// and is tried three more times after growing pauses; then it waits for the next trigger or load.
class CRMRequestController : public engine::Referable {
public:
	static constexpr const char *EXPERIMENT_KEY = "experiment";
	static constexpr const char *REQUEST_ATTEMPT_TIMER_ID = "crm_request_attempt_timer";
	static constexpr int MAX_REQUEST_ATTEMPT = 3;
	static constexpr const char *PERSISTENCY__REQUEST_QUEUE_KEY = "crm_request_queue";
	static constexpr const char *PERSISTENCY__REQUEST_QUEUE_KEY_V1 = "crm_offerqueue";

	CRMRequestController(IPersistencyService &store, ICRMServiceForOffer &service, ITimerService &timers,
						 LogWriter logger);
	~CRMRequestController() override;

	// With overwrite it takes the place of those that wait for the same experiment.
	void RequestOffer(const std::string &experimentID, VYRAttributes attributes, bool overwrite);
	// Sends the first request, unless one is under way.
	void RequestNext();
	void MigrateV1Requests();

	engine::Event<const CRMOffer &> OnNewOffer;

private:
	void OnRequestSuccess(const std::string &type, const EventDispatcher::EventPayload &payload);
	void OnRequestFail(const std::string &type, const EventDispatcher::EventPayload &payload);
	void Persist();
	void ResetAttempts();

	IPersistencyService &m_store;
	ICRMServiceForOffer &m_service;
	ITimerService &m_timers;
	LogWriter logger;
	std::vector<std::shared_ptr<OfferRequest>> requestQueue;
	std::shared_ptr<OfferRequest> pendingRequest;
	int requestAttemptCounter = 0;
	int m_requestsNamed = 0;
};
