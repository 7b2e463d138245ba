/*
 * Runs the privacy service's start, stores the player's answers and reports them to the
 * data-policy service. Start reads the stored locale, tries to make the canvas and then calls
 * completeProcess, which sends what is still unsent and begins the sign-in a frame later. The
 * key-value store links the steps: an answer is written with its synced flag cleared, and
 * syncConsentStatusIfNecessary reads both back and sets the flag once the service has confirmed.
 * The ad network list is stored beside the answer so that a later list can be compared with it. A
 * change of locale is noticed when the game resumes.
 */
#include "compliance/data_policy/GDPRClientService.h"

#include "app/Game.h"
#include "compliance/data_policy/AdNetworkList.h"
#include "compliance/data_policy/GDPRDialogController.h"
#include "compliance/data_policy/HollowmirGDPRClientAPIAdapter.h"
#include "compliance/data_policy/Translator.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Exception.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Screen.h"
#include "engine/resources/Resources.h"
#include "engine/text/Strings.h"
#include "framework/Context.h"
#include "framework/EventDispatcher.h"
#include "framework/HwApp.h"
#include "framework/HwUtils.h"
#include "platform/Deployment.h"

#include <algorithm>

using namespace GDPRClientServiceConsts;
using engine::Ref;

namespace {

// The result can be null, and both users of the list test for that before reading its text.
Ref<engine::TextResource> NetworkList() {
	return engine::Resources::Get<engine::TextResource>("NetworkList");
}

} // namespace

// IsEEAUser upper-cases the country before searching here, so each entry has to be in capitals. GB
// and CH are listed as well, and so count as EEA for the caller.
const std::vector<std::string> Util::EEACountries = {"BE", "BG", "CZ", "DK", "DE", "EE", "IE", "GR", "ES", "FR", "HR",
													 "IT", "CY", "LV", "LT", "LU", "HU", "MT", "NL", "AT", "PL", "PT",
													 "RO", "SI", "SK", "FI", "SE", "GB", "IS", "LI", "NO", "CH"};

bool Util::IsEEAUser(const std::optional<std::string> &currentLocale) {
	std::string locale = currentLocale ? *currentLocale : AppSettings::CurrentLocale();
	if (locale.empty())
		throw engine::Exception("Locale is not a valid string. (currentLocale)");
	// Only the second part is taken as the country: "de_at" gives "AT" and true, "en_US" gives
	// false, and a bare "de" has a single part and gives false.
	std::vector<std::string_view> parts = engine::Split(locale, '_');
	return parts.size() >= 2 && std::ranges::find(EEACountries, engine::ToUpper(parts[1])) != EEACountries.end();
}

void GDPRClientService::Awake() {
	// Made before Start, because completeProcess may already send requests through it there.
	m_adapter = std::make_shared<HollowmirGDPRClientAPIAdapter>();
}

void GDPRClientService::Start() {
	// Returning here also skips completeProcess, so no sign-in is begun.
	if (!m_persistenceService || !m_userService) {
		logger->Critical("Service dependency did not work");
		return;
	}
	// This has to be known before createDialog, which picks the canvas's reference resolution by
	// it.
	m_isLandscape = engine::Screen::Width() > engine::Screen::Height();
	// Read before the store is overwritten at the end of Start, since the comparison there needs
	// the value from the earlier run.
	m_originalLocale = m_persistenceService->GetString(KEY__ORIGINAL_LOCALE);
	m_currentLocale = AppSettings::CurrentLocale();
	Translator::SwitchTranslationViaSystemLanguage(engine::NamedLanguage::OfSystem());
	if (!Context::GetInstance().ContainsData(CONTEXT_NAME, "RollbackTimeScaleValue"))
		logger->Warning("Context has not been initialised with rollback time scale value. It will be set to 1f.");
	m_rollbackTimeScale = Context::GetInstance().GetValue(CONTEXT_NAME, "RollbackTimeScaleValue", 1.0f);
	// Without a canvas only the queue is skipped; completeProcess still runs, so the sign-in
	// doesn't depend on the dialogs.
	if (createDialog())
		buildDialogQueue();
	// This comes before the locales are stored, so a consent is sent with the locale of the run in which it was given.
	completeProcess();
	if (m_originalLocale != m_currentLocale)
		m_persistenceService->SetString(KEY__ORIGINAL_LOCALE, m_currentLocale);
	m_persistenceService->SetString(KEY__LAST_LOCALE, m_currentLocale);
}

ConsentStatus GDPRClientService::GetConsentStatus() {
	// The status is stored as the enum's number, so renumbering ConsentStatus would change the
	// meaning of answers already on devices.
	return ConsentStatus(m_persistenceService->GetInt(KEY__CONSENT_STATUS));
}

// This edition asks nothing at the start, and so has no terms to send.
void GDPRClientService::buildDialogQueue() {
	m_persistenceService->SetBool(KEY__TERMS_SYNCED, true, true);
}

void GDPRClientService::completeProcess() {
	if (m_dialogController)
		m_dialogController->OnQueueCompleted.Remove({this, &GDPRClientService::completeProcess});
	// A canvas that is made late must not sign the player in again.
	static bool s_completed = false;
	// The exchange hands back the old value: the first call gets false and goes on, and later ones
	// get true and stop. Being static, the flag holds for the whole process and not for one
	// service object.
	if (std::exchange(s_completed, true))
		return;
	// Neither request is waited for; the sign-in below begins whether or not they succeed. When
	// the device is offline nothing is sent, and the flags stay as they are for a later start.
	if (IsOnline()) {
		if (m_persistenceService->GetBool(KEY__TERMS_SYNCED))
			syncConsentStatusIfNecessary();
		else
			SendTerms();
	}
	if (!m_persistenceService->GetBool(KEY__CONSENT_SHOWED_ONCE) || GetConsentStatus() == ConsentStatus::NO_RESPONSE)
		subscribeApplicationPauseNotifier();
	// The status is read when the callback runs in the next frame, not when it is queued.
	delayedCall(0, [this] { StartSignIn(GetConsentStatus()); });
}

void GDPRClientService::StartSignIn(ConsentStatus consentStatus) {
	if (Game::Instance)
		Game::Instance->StartRoutine(dispatchBootCompleteEvent(consentStatus));
	else
		engine::Routines::Start(dispatchBootCompleteEvent(consentStatus));
}

// The answers

bool GDPRClientService::IsOnline() {
	return engine::Web::Reachable(Deployment::Get().data_policy.address);
}

void GDPRClientService::FillCommonFields(GDPRRequest &request) {
	request.AppID = HwApp::AppID();
	request.AppVersion = HwApp::AppVersion();
	request.Platform = HwApp::PlatformStr();
	request.SDKVersion = SDK_VERSION;
	request.UserID = m_userService->GetUserID();
	request.Language = engine::NamedLanguage::OfSystem().name;
}

void GDPRClientService::SendTerms() {
	AcceptToSRESTRequest request;
	FillCommonFields(request);
	// The consent follows only once the terms have been accepted by the service. A failure leaves
	// the synced flag alone and sends no consent.
	auto succeeded = [this](const auto &, const auto &) {
		m_persistenceService->SetBool(KEY__TERMS_SYNCED, true, true);
		syncConsentStatusIfNecessary();
	};
	auto failed = [this](const auto &, const auto &) {
		logger->Warning("AcceptToSRESTRequest sync wasn't successfull.");
	};
	m_adapter->AcceptToS(request, {Ref(this), succeeded}, {Ref(this), failed});
}

void GDPRClientService::syncConsentStatusIfNecessary() {
	if (m_persistenceService->GetBool(KEY__CONSENT_SYNCED))
		return;
	// Kept in a local because the reply comes later, when the stored status may already be another
	// one.
	ConsentStatus sent = GetConsentStatus();
	logger->Debug("[GDPR] Syncing Consent Status : " + std::string(engine::EnumName(sent)));
	// Without a yes or a no there is nothing to report, and the synced flag stays unset.
	if (sent != ConsentStatus::ACCEPT && sent != ConsentStatus::DENY)
		return;
	GDPRConsentRequest request;
	FillCommonFields(request);
	// On a first run nothing is stored yet, as Start writes this key only after completeProcess;
	// the request then keeps its default locale.
	if (m_persistenceService->HasKey(KEY__LAST_LOCALE))
		request.Locale = m_persistenceService->GetString(KEY__LAST_LOCALE);

	std::string verb = sent == ConsentStatus::ACCEPT ? "Accept" : "Deny";
	// Say ACCEPT is under way and the player switches to DENY. When the ACCEPT succeeds, the
	// stored status no longer matches, so the flag stays false and the DENY still counts as
	// unsent.
	auto succeeded = [this, sent, verb](const auto &, const auto &) {
		logger->Debug("[GDPR] " + verb + " Consent Sync Succeed");
		// A late success says nothing about an answer that was given since.
		if (GetConsentStatus() == sent)
			m_persistenceService->SetBool(KEY__CONSENT_SYNCED, true, true);
	};
	auto failed = [this, verb](const auto &, const auto &) { logger->Warning(verb + "Consent sync failed."); };
	if (sent == ConsentStatus::ACCEPT)
		m_adapter->AcceptConsent(request, {Ref(this), succeeded}, {Ref(this), failed});
	else
		m_adapter->DenyConsent(request, {Ref(this), succeeded}, {Ref(this), failed});
}

// The notice has no other answer than yes.
void GDPRClientService::OnTermOfServiceResult(bool) {
	m_persistenceService->SetBool(KEY__TERMS_STATUS, true, true);
	SendFunnel("tos_notice", "accept");
}

// The service hears of this answer at the next start.
void GDPRClientService::OnConsentResult(bool allowed) {
	ConsentStatus status = allowed ? ConsentStatus::ACCEPT : ConsentStatus::DENY;
	m_persistenceService->SetInt(KEY__CONSENT_STATUS, int(status), true);
	// Clearing the flag is what makes syncConsentStatusIfNecessary send this answer; with the flag
	// still set from an earlier one it would return at once.
	m_persistenceService->SetBool(KEY__CONSENT_SYNCED, false, true);
	m_persistenceService->SetBool(KEY__CONSENT_SHOWED_ONCE, true);
	// Records which networks this answer was about, for isAdNetworksChanged to compare with.
	setLastReadAdNetworks();
	DispatchConsentChange(status);
	SendFunnel("consent_notice", allowed ? "accept" : "deny");
	m_persistenceService->PersistData();
}

void GDPRClientService::OnConsentResultWithImmediateSync(bool changed, ConsentStatus status) {
	// An unchanged status is neither stored nor sent, and only the closing "ok" is counted. A
	// changed one has to be stored before the sync, which reads it from the store.
	if (changed) {
		m_persistenceService->SetBool(KEY__CONSENT_SYNCED, false, true);
		m_persistenceService->SetInt(KEY__CONSENT_STATUS, int(status), true);
		DispatchConsentChange(status);
		syncConsentStatusIfNecessary();
		SendFunnel("change_consent_status", status == ConsentStatus::ACCEPT ? "consent_on" : "consent_off");
	}
	SendFunnel("change_consent_status", "ok");
}

void GDPRClientService::DispatchConsentChange(ConsentStatus status) {
	EventDispatcher::DispatchEvent(EVENT__CONSENT_CHANGE, {{"gdpr-consent-change-payload-concent-status", int(status)},
														   {"sdk_version", std::string(SDK_VERSION)}});
}

// The ad networks

void GDPRClientService::setLastReadAdNetworks() {
	Ref<engine::TextResource> list = NetworkList();
	// With no list to save, the earlier text and version both stay, so they still belong together.
	if (!list) {
		logger->Debug("[GDPR] Network list is null");
		return;
	}
	logger->Debug("[GDPR] Last read ad network list saved");
	m_persistenceService->SetString(KEY__NETWORK_LIST, list->text);
	m_persistenceService->SetString(KEY__NETWORK_LIST_VERSION, HwApp::AppVersion());
}

bool GDPRClientService::isAdNetworksChanged() {
	std::string version = m_persistenceService->GetString(KEY__NETWORK_LIST_VERSION);
	// A list that was already read or found equal under this app version isn't parsed again. An
	// empty version means that none was recorded, and falls through to the comparison.
	if (!version.empty() && version == HwApp::AppVersion())
		return false;
	Ref<engine::TextResource> list = NetworkList();
	if (!list) {
		logger->Debug("[GDPR] Generated network list is null");
		return false;
	}
	std::string lastRead = m_persistenceService->GetString(KEY__NETWORK_LIST);
	if (lastRead.empty()) {
		logger->Debug("[GDPR] Last read network list is empty");
		return true;
	}
	auto now = HwJson::Deserialize<AdNetworkList>(list->text), before = HwJson::Deserialize<AdNetworkList>(lastRead);
	// A list that can't be parsed, on either side, counts as changed.
	if (!now || !before || !now->Equals(*before))
		return true;
	// Remembers the equal result for this version. A changed list isn't noted here, so the answer
	// stays true until setLastReadAdNetworks has run.
	m_persistenceService->SetString(KEY__NETWORK_LIST_VERSION, HwApp::AppVersion());
	return false;
}

// The locale

Ref<ApplicationPauseNotifier> GDPRClientService::getApplicationPauseNotifier() {
	if (!m_applicationPauseNotifier) {
		// Searching by name first reuses an object that is already in the scene, and GetOrAdd does
		// the same for its component.
		Ref<engine::SceneObject> object = engine::Scenes::Find(APPLICATION_PAUSE_NOTIFIER_NAME);
		if (!object)
			object = engine::SceneObject::Create(APPLICATION_PAUSE_NOTIFIER_NAME);
		m_applicationPauseNotifier = object->GetOrAdd<ApplicationPauseNotifier>();
	}
	return m_applicationPauseNotifier;
}

// A listener that is there already isn't added again.
void GDPRClientService::subscribeApplicationPauseNotifier() {
	getApplicationPauseNotifier()->OnApplicationPauseStatus.Add({this, &GDPRClientService::OnApplicationPauseStatus});
	engine::Scenes::Loaded().Add({this, &GDPRClientService::OnSceneChanged});
}

void GDPRClientService::OnSceneChanged(const std::string &, int) {
	// The cached notifier may have gone with the old scene. Clearing it makes the next lookup
	// search again, and the pause handler is then added to whatever is found or created.
	m_applicationPauseNotifier = nullptr;
	subscribeApplicationPauseNotifier();
}

void GDPRClientService::OnApplicationPauseStatus(bool paused) {
	std::string locale = AppSettings::CurrentLocale();
	// Only a resume with another locale matters, since the device's language can change while the
	// game is in the background.
	if (paused || locale == m_currentLocale)
		return;
	// With "en_US" current and "de_DE" now reported, the original becomes "en_US" and the current
	// "de_DE".
	m_originalLocale = std::exchange(m_currentLocale, locale);
	m_persistenceService->SetString(KEY__LAST_LOCALE, m_currentLocale);
	m_persistenceService->SetString(KEY__ORIGINAL_LOCALE, m_originalLocale);
	buildDialogQueue();
}

// Time

engine::Routine GDPRClientService::delayedActionWithRegularWait(float delay, engine::Callback<> action) {
	// Even a delay of zero or less waits for a frame, so the action never runs inside the caller.
	if (delay > 0)
		co_await engine::Seconds{delay};
	else
		co_await engine::NextFrame{};
	action();
}

engine::Routine GDPRClientService::delayedAction(float delay, engine::Callback<> action) {
	co_await engine::RealSeconds{delay};
	action();
}

void GDPRClientService::delayedCall(float amount, engine::Callback<> callback) {
	// The callback is tied to this service through its Ref, as the request callbacks are.
	SceneAttachment::AttachCoroutine(delayedActionWithRegularWait(amount, {Ref(this), std::move(callback)}));
}

void GDPRClientService::setTimeScale(float value) {
	engine::Clock::SetTimeScale(value);
}

void GDPRClientService::QuitApplication() {
	engine::Engine::Quit();
}
