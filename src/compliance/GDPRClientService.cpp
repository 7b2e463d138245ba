/*
 * Decides from a locale whether the privacy rules for Europe apply, and starts the sign-in. Start
 * needs the persistence and user services; it notes the device's locale and has completeProcess
 * schedule the sign-in with the stored consent for the next frame.
 */
#include "compliance/GDPRClientService.h"

#include "app/Game.h"
#include "engine/core/Engine.h"
#include "engine/core/Exception.h"
#include "engine/text/Strings.h"
#include "foundation/NotBuilt.h"
#include "framework/CallNextFrame.h"
#include "framework/HwApp.h"

#include <algorithm>

namespace {

constexpr const char *CONSENT_STATUS_KEY = "data_policy_consent_status";
constexpr const char *ORIGINAL_LOCALE_KEY = "data_policy_original_locale";
constexpr const char *LAST_LOCALE_KEY = "data_policy_last_locale";

} // namespace

// Upper-case country codes, as IsEEAUser compares them. GB and CH are listed too, so users there
// count as well.
const std::vector<std::string> Util::EEACountries = {"BE", "BG", "CZ", "DK", "DE", "EE", "IE", "GR", "ES", "FR", "HR",
													 "IT", "CY", "LV", "LT", "LU", "HU", "MT", "NL", "AT", "PL", "PT",
													 "RO", "SI", "SK", "FI", "SE", "GB", "IS", "LI", "NO", "CH"};

bool Util::IsEEAUser(const std::optional<std::string> &currentLocale) {
	std::string locale = currentLocale ? *currentLocale : AppSettings::CurrentLocale();
	if (locale.empty())
		throw engine::Exception("Locale is not a valid string. (currentLocale)");
	std::vector<std::string_view> parts = engine::Split(locale, '_');
	// Only the second part counts, in any case of letters: "de_at" gives AT and is found, while
	// "de" has no country and yields false. The size is tested first, since parts[1] must exist.
	return parts.size() >= 2 && std::ranges::find(EEACountries, engine::ToUpper(parts[1])) != EEACountries.end();
}

// The log writer is there before a service awakes.
void GDPRClientService::Awake() {}

void GDPRClientService::Start() {
	NotBuilt("privacy"); // The canvas, the sync and the pause notifier.
	// Without either service the method stops here, and no sign-in is scheduled.
	if (!m_persistenceService || !m_userService) {
		logger->Critical("Service dependency did not work");
		return;
	}
	m_originalLocale = m_persistenceService->GetString(ORIGINAL_LOCALE_KEY);
	m_currentLocale = AppSettings::CurrentLocale();
	completeProcess();
	if (m_originalLocale != m_currentLocale)
		m_persistenceService->SetString(ORIGINAL_LOCALE_KEY, m_currentLocale);
	m_persistenceService->SetString(LAST_LOCALE_KEY, m_currentLocale);
}

ConsentStatus GDPRClientService::GetConsentStatus() {
	return ConsentStatus(m_persistenceService->GetInt(CONSENT_STATUS_KEY));
}

void GDPRClientService::completeProcess() {
	// Static, so it holds for the whole process: a second Start, even of another instance,
	// schedules nothing.
	static bool s_completed = false;
	if (std::exchange(s_completed, true))
		return;
	// Waiting a frame lets Start store the locales before the sign-in begins. The lambda holds a
	// bare this, so the service must still exist then.
	CallNextFrame([this] { StartSignIn(GetConsentStatus()); });
}

// The routine runs on the game if there is one and on the general runner otherwise, so signing in
// does not depend on the game being there.
void GDPRClientService::StartSignIn(ConsentStatus consentStatus) {
	if (Game::Instance)
		Game::Instance->StartRoutine(dispatchBootCompleteEvent(consentStatus));
	else
		engine::Routines::Start(dispatchBootCompleteEvent(consentStatus));
}

void GDPRClientService::QuitApplication() {
	engine::Engine::Quit();
}
