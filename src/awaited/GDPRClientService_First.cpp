/*
 * Reports that the player has not answered, so consent never counts as given.
 */
#include "compliance/GDPRClientService.h"

ConsentStatus GDPRClientService::GetConsentStatus() {
	return ConsentStatus::NO_RESPONSE;
}
