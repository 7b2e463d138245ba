#pragma once

#include "analytics/IAnalyticsService.h"
#include "compliance/data_policy/GDPRClientServiceConsts.h"
#include "compliance/data_policy/IGDPRClientService.h"
#include "compliance/data_policy/IGDPRControllerAware.h"
#include "engine/core/Routine.h"
#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class ApplicationPauseNotifier;
class GDPRRequest;
class HwRESTErrorResponse;
class IGDPRClientAPIAdapter;

namespace Util {
extern const std::vector<std::string> EEACountries;
// Whether a locale's country belongs to the European Economic Area. Without a locale it tells of this device's; an
// empty one throws.
bool IsEEAUser(const std::optional<std::string> &currentLocale);
} // namespace Util

// Keeps the player's answers to the terms and to the use of their data, and tells them to the data-policy service. It
// owns the canvas of the privacy dialogs, and does what is decided there. At the start it signs the player in at the
// regional partner's account service, which the whole start waits for.
class GDPRClientService final : public AbstractService, public IGDPRClientService, public engine::Referable {
public:
	static constexpr const char *APPLICATION_PAUSE_NOTIFIER_NAME = "ApplicationPauseNotifier";

	explicit GDPRClientService(GDPRClientServiceConsts::DeleteDataFromDevice onDeleteDataFromDevice = nullptr)
		: m_onDeleteDataFromDevice(std::move(onDeleteDataFromDevice)) {}

	bool ShowPrivacyPolicySettings() override;
	void OverrideRollbackTimeScaleValue(float value) override { m_rollbackTimeScale = value; }
	ConsentStatus GetConsentStatus() override;
	bool IsEEAUser() override { return Util::IsEEAUser(m_currentLocale); }
	void Awake() override;
	void Start() override;
	// The canvas lives as long as the process, so nothing is given back.
	void Destroy() override {}

	// Whether the game now has other ad networks than those that the player's answer was about.
	bool isAdNetworksChanged();
	// Stops listening to the dialogs, whose decisions then have no effect.
	void unsubsribeToDialogEvents();
	// The sign-in; it ends with "gdpr-boot-complete", or asks again.
	engine::Routine dispatchBootCompleteEvent(ConsentStatus consentStatus);
	// Writes every byte as "%" and two digits.
	static std::string UrlEncode(std::string_view text);
	// These call the action after so many seconds, the first of game time and the second of real time.
	static engine::Routine delayedActionWithRegularWait(float delay, engine::Callback<> action);
	static engine::Routine delayedAction(float delay, engine::Callback<> action);
	static void setTimeScale(float value);

private:
	// The start and the answers
	void buildDialogQueue();
	void completeProcess();
	static bool IsOnline();
	void FillCommonFields(GDPRRequest &request);
	void SendTerms();
	void syncConsentStatusIfNecessary();
	void OnTermOfServiceResult(bool accepted);
	void OnConsentResult(bool allowed);
	void OnConsentResultWithImmediateSync(bool changed, ConsentStatus status);
	static void DispatchConsentChange(ConsentStatus status);
	void setLastReadAdNetworks();
	engine::Ref<ApplicationPauseNotifier> getApplicationPauseNotifier();
	void subscribeApplicationPauseNotifier();
	void OnSceneChanged(const std::string &name, int index);
	void OnApplicationPauseStatus(bool paused);
	// A delay of 0 is the next frame.
	void delayedCall(float amount, engine::Callback<> callback);
	static void QuitApplication();

	// The canvas
	bool createDialog();
	// Hands each event of the controller to the visitor, with its handler.
	template <class Visitor>
	void VisitDialogEvents(Visitor visit);
	// Answers true when the device is offline, and then says so in the next frame.
	bool ConnectionErrorOccured();
	// A decision closes the dialog that stands after its event, so the next one has to wait for a frame.
	void ShowNextFrame(DialogType type, DialogOptionMap options = {});
	void SendFunnel(const char *type, const char *step);
	void OnShow(DialogType type);
	void OnHide(DialogType type, bool closeAction);
	void OnPrivacyPolicyOpenRequest(DialogType from);
	void OnTermsOfServiceOpenRequest(DialogType from);
	void OnLegalAdsOpenRequest(DialogType from);

	// Showing and deleting the player's data
	void OnShowMyDataRequest();
	void OnShowMyData(const std::string &email);
	void OnConfirmation(const std::string &email, const std::string &code);
	void OnRequestNewCode(const std::string &email);
	void OnRequestCode(const std::optional<std::string> &email);
	void handleRequestCodeAction(const std::optional<std::string> &email);
	void OnDeleteDataRequest(bool confirmed);
	void OnDeleteDataConfirmedRequest(bool confirmed);
	void OnDataDeleted();
	void OnDeletedDataRequest();
	// The dialog takes the place of the spinner.
	void ShowAnswer(DialogType type, DialogOptionMap options = {});
	void OnRequestFailed(const HwRESTErrorResponse &error, const std::string &text);

	// The sign-in
	void StartSignIn(ConsentStatus consentStatus);
	void HandleLoginReply(const std::string &text, ConsentStatus consentStatus);
	// Asks the player to try again. The next try brings the same consent.
	void OfferRetry(const std::string &error, ConsentStatus consentStatus);

	ServiceDependency<IPersistencyService> m_persistenceService{*this};
	ServiceDependency<IUserService> m_userService{*this};
	ServiceDependency<IAnalyticsService> m_analyticsService{*this};
	std::shared_ptr<IGDPRClientAPIAdapter> m_adapter;
	bool m_isLandscape = true;
	float m_rollbackTimeScale = 1;
	engine::Ref<GDPRDialogController> m_dialogController;
	GDPRClientServiceConsts::DeleteDataFromDevice m_onDeleteDataFromDevice;
	engine::Ref<ApplicationPauseNotifier> m_applicationPauseNotifier;
	std::string m_originalLocale;
	std::string m_currentLocale;
};
