#pragma once

#include "engine/core/Callback.h"
#include "engine/time/DateTime.h"
#include "framework/HwLogger.h"

#include <memory>
#include <string>

class QDCRMOffer;

// The game's own rules about offers: whether one fits the game, where it may pop up, and what it gives. It also counts
// on how many days in a row the player has come, which two of the triggers go by.
class CRMOfferManager {
public:
	static constexpr const char *PERSISTENCY__LOGIN_COUNT_KEY = "crm_logincount";
	// The date is stored as a file time in UTC; -1 stands for none.
	static constexpr const char *PERSISTENCY__LAST_LOGIN_DATE_KEY = "crm_lastlogindate";

	static CRMOfferManager &Instance();

	bool IsValidOffer(const QDCRMOffer &offer) const;
	bool CanShowPopup(const std::string &offerType) const;

	// These give what was bought, inside a handover. The caller ends the offer.
	void OnPurchaseCRMOffer(std::shared_ptr<QDCRMOffer> offer);
	void OnPurchasePremiumLandOffer(const std::string &packID);
	void PurchasePL1() { PurchaseLand(1); }
	void PurchasePL2() { PurchaseLand(2); }
	void PurchasePL3() { PurchaseLand(3); }

	// Counts days of UTC by the game backend's clock, and changes nothing without it.
	void UpdateLoginCounter();

private:
	void PurchaseLand(int number);

	void GetCurrentDate(engine::Callback<engine::DateTime> onSuccess);
	engine::DateTime GetLastLoginDate(engine::DateTime now);
	void CountLogin(engine::DateTime now);
	void IncreaseLoginCounter() { SetLoginCounter(loginCounter + 1); }
	void ResetLoginCounter() { SetLoginCounter(0); }
	void SetLoginCounter(int count);

	LogWriter logger = HwLogger::GetLogWriter<CRMOfferManager>();
	int loginCounter = 0;
};
