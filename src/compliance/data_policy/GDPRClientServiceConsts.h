/*
 * Holds the names that the privacy service shares between its source files: event names, store
 * keys and the version it reports. The store keys name data that outlives a run, so changing one
 * leaves the old value unread.
 */
#pragma once

#include "engine/core/Callback.h"

namespace GDPRClientServiceConsts {

inline constexpr const char *SDK_VERSION = "0.4.0";
inline constexpr const char *CONTEXT_NAME = "GDPRClientService";
inline constexpr const char *EVENT__BOOT_COMPLETE = "gdpr-boot-complete";
inline constexpr const char *EVENT__CONSENT_CHANGE = "gdpr-consent-change";
// The seconds of game time from a deletion to the quit.
inline constexpr float WAIT_TIME_BEFORE_CLOSE = 10;

// Keys of the key-value store.
inline constexpr const char *KEY__TERMS_STATUS = "data_policy_terms_of_services_status";
// False means that the service has yet to confirm the terms.
inline constexpr const char *KEY__TERMS_SYNCED = "terms_of_services_status_synced";
inline constexpr const char *KEY__CONSENT_STATUS = "data_policy_consent_status";
// Cleared with every new answer and set when its request succeeds.
inline constexpr const char *KEY__CONSENT_SYNCED = "consent_status_synced";
inline constexpr const char *KEY__CONSENT_SHOWED_ONCE = "data_policy_consent_showed_once";
inline constexpr const char *KEY__ORIGINAL_LOCALE = "data_policy_original_locale";
inline constexpr const char *KEY__LAST_LOCALE = "data_policy_last_locale";
inline constexpr const char *KEY__NETWORK_LIST = "consent_last_read_ad_network_list";
// The app version under which the list was last saved or found equal.
inline constexpr const char *KEY__NETWORK_LIST_VERSION = "consent_last_controlled_app_version_network_list";

// Wipes the device after a deletion.
using DeleteDataFromDevice = engine::Callback<>;

} // namespace GDPRClientServiceConsts
