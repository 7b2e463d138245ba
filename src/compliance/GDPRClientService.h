#pragma once

#include "analytics/IAnalyticsService.h"
#include "compliance/IGDPRClientService.h"
#include "engine/core/Callback.h"
#include "engine/core/Routine.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "framework/IUserService.h"
#include "framework/store/IPersistencyService.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace GDPRClientServiceConsts {
inline constexpr const char *SDK_VERSION = "0.4.0";
inline constexpr const char *CONTEXT_NAME = "GDPRClientService";
inline constexpr const char *EVENT__BOOT_COMPLETE = "gdpr-boot-complete";
inline constexpr const char *EVENT__CONSENT_CHANGE = "gdpr-consent-change";
using DeleteDataFromDevice = engine::Callback<>;
} // namespace GDPRClientServiceConsts

namespace Util {
extern const std::vector<std::string> EEACountries;
// Without a locale, of this device. Throws for an empty one.
bool IsEEAUser(const std::optional<std::string> &currentLocale);
} // namespace Util

// Keeps the player's answer, and signs them in at the regional partner's account service, which the whole start waits
// for.
class GDPRClientService final : public AbstractService, public IGDPRClientService {
public:
	explicit GDPRClientService(GDPRClientServiceConsts::DeleteDataFromDevice onDeleteDataFromDevice = nullptr)
		: m_onDeleteDataFromDevice(std::move(onDeleteDataFromDevice)) {}

	bool ShowPrivacyPolicySettings() override {
		NotBuilt("privacy");
		return false;
	}
	void OverrideRollbackTimeScaleValue(float value) override { m_rollbackTimeScale = value; }
	ConsentStatus GetConsentStatus() override;
	bool IsEEAUser() override { return Util::IsEEAUser(m_currentLocale); }
	void Awake() override;
	void Start() override;
	void Destroy() override { NotBuilt("privacy"); }

	// The sign-in; it ends with "gdpr-boot-complete", or asks again.
	engine::Routine dispatchBootCompleteEvent(ConsentStatus consentStatus);
	// Every byte becomes "%" and two digits.
	static std::string UrlEncode(std::string_view text);

private:
	void completeProcess();
	void StartSignIn(ConsentStatus consentStatus);
	void HandleLoginReply(const std::string &text, ConsentStatus consentStatus);
	// The next try keeps the answer of the first.
	void OfferRetry(const std::string &error, ConsentStatus consentStatus);
	static void QuitApplication();

	ServiceDependency<IPersistencyService> m_persistenceService{*this};
	ServiceDependency<IUserService> m_userService{*this};
	ServiceDependency<IAnalyticsService> m_analyticsService{*this};
	GDPRClientServiceConsts::DeleteDataFromDevice m_onDeleteDataFromDevice;
	float m_rollbackTimeScale = 1;
	std::string m_originalLocale;
	std::string m_currentLocale;
};
