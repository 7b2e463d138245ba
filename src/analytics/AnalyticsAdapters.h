#pragma once

#include "analytics/IAnalyticsService.h"
#include "framework/HwLogger.h"

#include <any>
#include <functional>
#include <optional>
#include <string>
#include <typeinfo>

// One receiver behind the analytics service, such as the makers' own client or the attribution service.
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

// What all back ends have: their service, a log, and a reader of their settings.
class AbstractAnalyticsAdapter : public IAnalyticsAdapter {
public:
	void SetService(IAnalyticsService *service) override { m_service = service; }
	IAnalyticsService *GetService() const override { return m_service; }
	// An adapter overrides those of these three steps that it needs.
	void Start() override {}
	void Awake() override {}
	void Destroy() override {}
	bool IsReady() const override { return m_isReady; }

protected:
	LogWriter Logger() const { return HwLogger::GetLogWriter(typeid(*this)); }
	// False after a log line when the context "AnalyticsService" is missing.
	bool RequireContext() const;
	// Reads a setting from the context "AnalyticsService". False when a required one is missing, or when the value is
	// of another type.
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

	// Does the same for a setting that always has a value.
	template <class T>
	bool SetConfigFromContext(T &target, const std::string &key, ConfigOptions options = ConfigOptions::None) {
		std::optional<T> value = target;
		bool isRead = SetConfigFromContext(value, key, options);
		target = value.value_or(T());
		return isRead;
	}

	IAnalyticsService *m_service = nullptr;
	bool m_isReady = false;

private:
	// Gives none for an absent key, after a log line when the setting is required.
	std::optional<std::any> ReadConfig(const std::string &key, ConfigOptions options);
	// Says whether the setting may be empty instead of a value of another type. Logs a refusal.
	bool AcceptEmpty(const std::string &key, ConfigOptions options, const std::type_info &type);
};

// Tells the other back ends by which id the attribution service knows this device.
struct AdjustAttributionEvent final : AnalyticsImplementationEvent {
	static constexpr const char *TYPE = "AdjustAttributionEvent";

	explicit AdjustAttributionEvent(std::string adId) : AnalyticsImplementationEvent(TYPE), adId(std::move(adId)) {}
	std::string adId;
};
