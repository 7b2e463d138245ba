#pragma once

#include "analytics/IAnalyticsService.h"
#include "foundation/NotBuilt.h"
#include "framework/HwLogger.h"

#include <any>
#include <functional>
#include <optional>
#include <string>
#include <typeinfo>

// Whether the makers' client sends by itself or on a thread of its own.
enum class BufferType { SYNC, ASYNC };
ENUM_NAMES(BufferType, SYNC, ASYNC)

// A back end of the analytics service.
class IAnalyticsAdapter {
public:
	virtual ~IAnalyticsAdapter() = default;
	virtual void SetService(IAnalyticsService *service) = 0;
	virtual IAnalyticsService *GetService() const = 0;
	virtual std::any CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters) = 0;
	virtual void TrackRevenue(int amount, const AnalyticsParameters &parameters) = 0;
	virtual void TrackEvent(const std::string &eventName, const AnalyticsParameters &eventData) = 0;
	virtual void AddConfigFromContext(const std::string &key, std::function<std::string()> data) = 0;
	virtual void RemoveConfigFromContext(const std::string &key) = 0;
	virtual void Start() = 0;
	virtual void Awake() = 0;
	virtual void Destroy() = 0;
	virtual bool IsReady() const = 0;
	virtual std::string GetImplementationId() const = 0;
	virtual void DestroyAnalyticsData() = 0;
};

// How a setting may be missing; these are bits.
enum class ConfigOptions {
	None = 0,
	Required = 1,
	Nullable = 2,
};

class AbstractAnalyticsAdapter : public IAnalyticsAdapter {
public:
	void SetService(IAnalyticsService *service) override { m_service = service; }
	IAnalyticsService *GetService() const override { return m_service; }
	// An adapter overrides those of the three that it needs.
	void Start() override {}
	void Awake() override {}
	void Destroy() override {}
	bool IsReady() const override { return m_isReady; }

protected:
	// From the context "AnalyticsService". False when a required one is missing or of another type.
	template <class T>
	bool SetConfigFromContext(std::optional<T> &target, const std::string &key, ConfigOptions options) {
		std::optional<std::any> value = ReadConfig(key, options);
		if (!value)
			return int(options) % 2 == 0;
		if (const T *typed = std::any_cast<T>(&*value)) {
			target = *typed;
			return true;
		}
		if (!AcceptEmpty(key, options, typeid(T)))
			return false;
		target.reset();
		return true;
	}

	IAnalyticsService *m_service = nullptr;
	bool m_isReady = false;

private:
	// None when the key is absent.
	std::optional<std::any> ReadConfig(const std::string &key, ConfigOptions options);
	bool AcceptEmpty(const std::string &key, ConfigOptions options, const std::type_info &type);
};

// A client that keeps nothing yet.
class SilentAnalyticsAdapter : public AbstractAnalyticsAdapter {
public:
	std::any CreateServerRevenueEvent(int, const AnalyticsParameters &) override {
		NotBuilt("analytics");
		return {};
	}
	void TrackRevenue(int, const AnalyticsParameters &) override { NotBuilt("analytics"); }
	void TrackEvent(const std::string &, const AnalyticsParameters &) override { NotBuilt("analytics"); }
	void AddConfigFromContext(const std::string &, std::function<std::string()>) override { NotBuilt("analytics"); }
	void RemoveConfigFromContext(const std::string &) override { NotBuilt("analytics"); }
	void DestroyAnalyticsData() override { NotBuilt("analytics"); }
};

// The makers' own client, which is ready at once.
class VeskAnalyticsAdapter final : public SilentAnalyticsAdapter {
public:
	void Start() override { m_isReady = true; }
	std::string GetImplementationId() const override { return "VeskAnalytics"; }
};

// The attribution service, which never starts in this edition.
class AdjustAdapter final : public SilentAnalyticsAdapter {
public:
	std::string GetImplementationId() const override { return "Adjust"; }
};

struct AdjustAttributionEvent final : AnalyticsImplementationEvent {
	explicit AdjustAttributionEvent(std::string adId)
		: AnalyticsImplementationEvent("AdjustAttributionEvent"), adId(std::move(adId)) {}
	std::string adId;
};
