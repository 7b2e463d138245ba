/*
 * Keeps a stored queue of offer requests and sends them one at a time, the front one first.
 * RequestNext marks the front as pending, and the service answers through events. A success takes
 * the request out and sends the next, while a failure leaves it in place and tries again after a
 * growing pause. Since a request stays in the store until it succeeds, one that was cut off by a
 * restart is sent again.
 */
#include "ads_crm/offers/CRMRequestController.h"

#include "ads_crm/offers/CRMOffer.h"
#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "ads_crm/offers/ICRMServiceForOffer.h"
#include "ads_crm/offers/StoredJson.h"
#include "engine/text/Format.h"
#include "foundation/values/HwDate.h"
#include "framework/timer/ITimerService.h"

using Controller = CRMRequestController;
using EventDispatcher::EventPayload;
using Service = ICRMServiceForOffer;

namespace {

template <class T>
const T *Find(const EventPayload &payload, const char *key) {
	auto found = payload.find(key);
	// The pointer form of any_cast gives null for a value of another type instead of throwing, so
	// a wrong type is treated like a missing key.
	return found == payload.end() ? nullptr : std::any_cast<T>(&found->second);
}

// A reply may have several entries, and so several events. None of them speaks for the request after it.
bool IsAbout(const EventPayload &payload, const OfferRequest &request) {
	const std::string *id = Find<std::string>(payload, Service::KEY__REQUEST_ID);
	return id && *id == request.requestId;
}

} // namespace

void OfferRequest::Members(JsonMembers &json) {
	// The requestId is left out on purpose of the stored form: it is empty after a restart, and
	// RequestNext gives a new one.
	json("experimentID", experimentID);
	json("attributes", attributes);
}

void VyrOfferRequest::Members(JsonMembers &json) {
	json("eventName", eventName);
	json("eventValue", eventValue);
}

Controller::CRMRequestController(IPersistencyService &store, Service &service, ITimerService &timers, LogWriter logger)
	: m_store(store), m_service(service), m_timers(timers), logger(std::move(logger)),
	  requestQueue(ReadStoredJson<decltype(requestQueue)>(store, PERSISTENCY__REQUEST_QUEUE_KEY)) {
	// Stored entries may lack their parts. The rest of the class uses request and attributes
	// without a check.
	std::erase_if(requestQueue, [](const auto &request) { return !request || !request->attributes; });
	EventDispatcher::AddEventListener(Service::EVENT__SUCCESS, {this, &Controller::OnRequestSuccess});
	EventDispatcher::AddEventListener(Service::EVENT__FAIL, {this, &Controller::OnRequestFail});
}

Controller::~CRMRequestController() {
	using Listener = EventDispatcher::EventDispatchAction;
	EventDispatcher::RemoveEventListener(Service::EVENT__SUCCESS, Listener(this, &Controller::OnRequestSuccess));
	EventDispatcher::RemoveEventListener(Service::EVENT__FAIL, Listener(this, &Controller::OnRequestFail));
}

// ---- The queue ----

void Controller::RequestOffer(const std::string &experimentID, VYRAttributes attributes, bool overwrite) {
	if (overwrite)
		std::erase_if(requestQueue, [&](const auto &request) {
			// The pending request has to stay at the front. If it were removed, its success would
			// match nothing, pendingRequest would stay set and the queue would stand still.
			return request->experimentID == experimentID && request != pendingRequest;
		});
	requestQueue.push_back(std::make_shared<OfferRequest>(
		OfferRequest{.experimentID = experimentID, .attributes = std::make_shared<VYRAttributes>(attributes)}));
	Persist();
	// A new request also ends the pause after a failure: the queue starts at once, still from its
	// front, with all attempts ahead of it.
	ResetAttempts();
	RequestNext();
}

void Controller::RequestNext() {
	if (pendingRequest || requestQueue.empty())
		return;
	std::shared_ptr<OfferRequest> request = pendingRequest = requestQueue.front();
	// The id is kept over repeated attempts, so a late answer to an earlier one is still
	// recognised.
	if (request->requestId.empty())
		request->requestId = request->experimentID + "_" + engine::ToText(++m_requestsNamed);
	m_service.RequestOffer(request->requestId, request->attributes,
						   {VYRAttributes{{EXPERIMENT_KEY, VYRValue(request->experimentID)}}});
}

void Controller::Persist() {
	std::string json = HwJson::Serialize(requestQueue);
	m_store.SetString(PERSISTENCY__REQUEST_QUEUE_KEY, json);
	logger.Info(engine::Format("Persisted request queue[{0}] to disk: {1}", requestQueue.size(), json));
}

void Controller::MigrateV1Requests() {
	using namespace HwCRMOfferHelper;
	if (!m_store.HasKey(PERSISTENCY__REQUEST_QUEUE_KEY_V1))
		return;
	auto requests = ReadStoredJson<std::vector<VyrOfferRequest>>(m_store, PERSISTENCY__REQUEST_QUEUE_KEY_V1);
	// The old key goes first, so that a later Load doesn't ask for the same offers again. Entries
	// with another event name are dropped.
	m_store.Remove(PERSISTENCY__REQUEST_QUEUE_KEY_V1);
	for (const VyrOfferRequest &old : requests) {
		if (old.eventName == EXPERIMENT__DRAGON_POWER)
			RequestDragonPowerOffer();
		else if (old.eventName == EXPERIMENT__LEVEL_COMPLETE)
			RequestLevelCompletedOffer(old.eventValue);
		else if (old.eventName == EXPERIMENT__LOYALTY)
			RequestLoyaltyOffer(old.eventValue);
		else if (old.eventName == EXPERIMENT__WELCOME_BACK)
			RequestWelcomeBackOffer(old.eventValue);
	}
	logger.Info("Migrated persisted requests.");
}

// ---- Outcomes ----

void Controller::OnRequestSuccess(const std::string &, const EventPayload &payload) {
	// Compared with the front and not with pendingRequest, so a success that comes during the
	// pause after a failure counts too. pendingRequest must be cleared before RequestNext, which
	// otherwise returns at once.
	if (!requestQueue.empty() && IsAbout(payload, *requestQueue.front())) {
		requestQueue.erase(requestQueue.begin());
		Persist();
		pendingRequest = nullptr;
		ResetAttempts();
		RequestNext();
	}
	// Outside the check above, because further entries of the same reply come when their request
	// has already left the queue, and their offers count as well.
	if (const CRMOffer *offer = Find<CRMOffer>(payload, Service::KEY__OFFER))
		OnNewOffer.Fire(*offer);
}

void Controller::OnRequestFail(const std::string &, const EventPayload &payload) {
	if (!pendingRequest || !IsAbout(payload, *pendingRequest))
		return;
	// Clears the mark so that RequestNext can send again. The request itself stays at the front of
	// the queue.
	std::string requestId = std::exchange(pendingRequest, nullptr)->requestId;
	// After too many failures no timer is set. The request waits in the queue for the next
	// RequestOffer or Load.
	if (++requestAttemptCounter > MAX_REQUEST_ATTEMPT)
		return;
	// The pause grows with the square: 4 seconds after the first failure, 9 after the second, as
	// far as the limit allows.
	int seconds = (requestAttemptCounter + 1) * (requestAttemptCounter + 1);
	// All attempts share one timer id, and the timer service ignores a second timer of the same
	// id.
	m_timers.StopTimer(REQUEST_ATTEMPT_TIMER_ID);
	m_timers.AddTimer(std::make_shared<TimerData>(REQUEST_ATTEMPT_TIMER_ID, HwDate::UtcNow(), seconds), true);
	logger.Info(engine::Format("Will attempt to request offer '{0}' again in {1} seconds!", requestId, seconds));
	auto onTick = [this](const std::string &, double, double, EnumTimerStatus status) {
		if (status == EnumTimerStatus::EXPIRED)
			RequestNext();
	};
	m_timers.AddListener(REQUEST_ATTEMPT_TIMER_ID, {engine::Ref<Controller>(this), onTick});
}

void Controller::ResetAttempts() {
	requestAttemptCounter = 0;
	m_timers.StopTimer(REQUEST_ATTEMPT_TIMER_ID);
}
