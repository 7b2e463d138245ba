#pragma once

#include "platform/AdMediation.h"

#include <map>
#include <string>
#include <vector>

// What the mediation may notify of.
enum class GDPREvent { ConsentStatusChanged, ConsentDialogLoaded, ConsentDialogFailed, ConsentDialogShown };
ENUM_NAMES(GDPREvent, ConsentStatusChanged, ConsentDialogLoaded, ConsentDialogFailed, ConsentDialogShown)

// What a listener of the GDPRManager is told.
struct GDPREventData {
	explicit GDPREventData(GDPREvent type) : Type(type) {}
	virtual ~GDPREventData() = default;
	virtual std::string ToString() const;

	GDPREvent Type;
};

// The mediation's consent dialog couldn't be loaded.
struct GDPREventErrorData final : GDPREventData {
	GDPREventErrorData(GDPREvent type, std::string errorMessage)
		: GDPREventData(type), ErrorMessage(std::move(errorMessage)) {}
	std::string ToString() const override;

	std::string ErrorMessage;
};

// The mediation's record of the player's consent has changed.
struct GDPREventStatusChangedData final : GDPREventData {
	GDPREventStatusChangedData(AdMediation::ConsentStatus oldStatus, AdMediation::ConsentStatus newStatus,
							   bool canCollectPersonalInformation)
		: GDPREventData(GDPREvent::ConsentStatusChanged), OldStatus(oldStatus), NewStatus(newStatus),
		  CanCollectPersonalInformation(canCollectPersonalInformation) {}
	std::string ToString() const override;

	AdMediation::ConsentStatus OldStatus;
	AdMediation::ConsentStatus NewStatus;
	bool CanCollectPersonalInformation;
};

// A window onto the mediation's own record of consent. It asks the mediation anew for every answer, and passes its
// notifications on for as long as it lives. The player's consent itself belongs to the IGDPRClientService.
class GDPRManager final : public engine::Referable {
public:
	using Listener = engine::Callback<GDPRManager &, const GDPREventData &>;

	GDPRManager();
	~GDPRManager() override;

	// False while the mediation hasn't found out.
	bool IsApplicable() const { return AdMediation::IsGdprApplicable().value_or(false); }
	bool CanCollectPersonalInfo() const { return AdMediation::CanCollectPersonalInfo(); }
	AdMediation::ConsentStatus CurrentConsentStatus() const { return AdMediation::CurrentConsentStatus(); }
	bool IsConsentDialogLoaded() const { return AdMediation::IsConsentDialogLoaded(); }
	bool ShouldShowConsentDialog() const { return AdMediation::ShouldShowConsentDialog(); }
	std::string ToString() const;

	void LoadConsentDialog() { AdMediation::LoadConsentDialog(); }
	void ShowConsentDialog() { AdMediation::ShowConsentDialog(); }
	void GrantConsent() { AdMediation::GrantConsent(); }
	void RevokeConsent() { AdMediation::RevokeConsent(); }

	// A listener that is added twice is called twice. A firing calls the listeners that it had when it began.
	void AddEventListener(GDPREvent type, Listener callback);
	void RemoveEventListener(GDPREvent type, const Listener &callback);
	void RemoveEventListeners(GDPREvent type) { _eventStorage.erase(type); }
	void RemoveAllEventListeners() { _eventStorage.clear(); }

private:
	void OnConsentStatusChanged(AdMediation::ConsentStatus oldStatus, AdMediation::ConsentStatus newStatus,
								bool canCollectPersonalInformation);
	void OnConsentDialogLoaded();
	void OnConsentDialogFailed(const std::string &error);
	void OnConsentDialogShown();
	void FireEvent(const GDPREventData &data);

	std::map<GDPREvent, std::vector<Listener>> _eventStorage;
};
