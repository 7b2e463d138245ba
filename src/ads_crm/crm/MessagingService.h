#pragma once

#include "ads_crm/crm/IMessagingService.h"
#include "framework/AbstractService.h"

class IHttpAdapter;

// One firm that sends push messages, and must be told where the player is to be reached.
class IMessagingAdapter {
public:
	virtual ~IMessagingAdapter() = default;
	virtual void SavePushNotificationContact() = 0;
	virtual void Start() = 0;
	virtual void Awake() = 0;
	virtual void Destroy() = 0;
};

// An adapter with a log of its own, and with nothing to do as the service starts and ends.
class AbstractMessagingAdapter : public IMessagingAdapter {
public:
	void Start() override {}
	void Awake() override {}
	void Destroy() override {}

protected:
	const LogWriter &logger();

private:
	std::optional<LogWriter> _logger;
};

// Tells the parent firm the push token of this device. Whatever fails ends with a line in the log, and the next start
// tries again.
class OlvetMessagingAdapter final : public AbstractMessagingAdapter {
public:
	OlvetMessagingAdapter();
	void SavePushNotificationContact() override;

private:
	void Send(const std::string &playerId);

	std::shared_ptr<IHttpAdapter> httpAdapter;
};

// Passes everything on to its adapters, in their order.
class MessagingService final : public AbstractService, public IMessagingService {
public:
	using Adapters = std::vector<std::shared_ptr<IMessagingAdapter>>;

	// Without a list it has the parent firm's adapter alone.
	explicit MessagingService(std::optional<Adapters> adapters = std::nullopt);

	void SavePushNotificationContact() override { CallAll(&IMessagingAdapter::SavePushNotificationContact); }
	void Awake() override { CallAll(&IMessagingAdapter::Awake); }
	void Start() override { CallAll(&IMessagingAdapter::Start); }
	void Destroy() override { CallAll(&IMessagingAdapter::Destroy); }

private:
	void CallAll(void (IMessagingAdapter::*operation)());

	Adapters implementations;
};
