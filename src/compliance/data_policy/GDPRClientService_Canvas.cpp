// The canvas of the privacy dialogs: how it is made and opened, its pages, and what is told of its use.

#include "compliance/data_policy/GDPRClientService.h"
#include "compliance/data_policy/GDPRDialogController.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "framework/Context.h"
#include "platform/Deployment.h"
#include "platform/Links.h"

using namespace GDPRClientServiceConsts;
using engine::Ref;

namespace {

// The same two sides swapped; createDialog picks one by the orientation that Start measured.
constexpr engine::Vec2 LANDSCAPE{1920, 1080}, PORTRAIT{1080, 1920};

// The funnel's names of the dialogs whose showing it counts.
constexpr std::pair<DialogType, const char *> COUNTED[] = {{DialogType::Notice, "tos_notice"},
														   {DialogType::Consent, "consent_notice"},
														   {DialogType::PrivacySettings, "privacy_settings"},
														   {DialogType::ShowMyData, "show_my_data"},
														   {DialogType::DeleteMyData, "delete_my_data"}};

} // namespace

// Being the single list of events and handlers, this serves both createDialog, which adds them,
// and unsubsribeToDialogEvents, which removes them. An event entered here is covered on both
// sides. The visitor is a template parameter because the events carry different arguments and so
// have different types.
template <class Visitor>
void GDPRClientService::VisitDialogEvents(Visitor visit) {
	using Client = GDPRClientService;
	// The controller must exist by now; createDialog calls this after its null test, and
	// unsubsribeToDialogEvents tests first.
	GDPRDialogController &dialogs = *m_dialogController;
	visit(dialogs.OnQueueCompleted, &Client::completeProcess);
	visit(dialogs.OnTermOfServiceResult, &Client::OnTermOfServiceResult);
	visit(dialogs.OnConsentResult, &Client::OnConsentResult);
	visit(dialogs.OnConsentResultWithImmediateSync, &Client::OnConsentResultWithImmediateSync);
	visit(dialogs.OnShowMyData, &Client::OnShowMyData);
	visit(dialogs.OnConfirmation, &Client::OnConfirmation);
	visit(dialogs.OnRequestCode, &Client::OnRequestCode);
	visit(dialogs.OnRequestNewCode, &Client::OnRequestNewCode);
	visit(dialogs.OnShowMyDataRequest, &Client::OnShowMyDataRequest);
	visit(dialogs.OnDeleteDataRequest, &Client::OnDeleteDataRequest);
	visit(dialogs.OnDeleteDataConfirmedRequest, &Client::OnDeleteDataConfirmedRequest);
	visit(dialogs.OnDeletedDataResult, &Client::OnDeletedDataRequest);
	visit(dialogs.OnShow, &Client::OnShow);
	visit(dialogs.OnHide, &Client::OnHide);
	visit(dialogs.OnTermsOfServiceOpenRequest, &Client::OnTermsOfServiceOpenRequest);
	visit(dialogs.OnPrivacyPolicyOpenRequest, &Client::OnPrivacyPolicyOpenRequest);
	// Both privacy policy events lead to the same handler, and so to the same page.
	visit(dialogs.OnVeskPrivacyPolicyOpenRequest, &Client::OnPrivacyPolicyOpenRequest);
	visit(dialogs.OnLegalAdsOpenRequest, &Client::OnLegalAdsOpenRequest);
}

// The engine itself hands touches to widgets, so the canvas needs no object for that.
bool GDPRClientService::createDialog() {
	const std::string name = GDPRDialogController::CANVAS;
	Ref<engine::Template> source = engine::Resources::Get<engine::Template>(name);
	if (!source) {
		logger->Debug("No Resources found as " + name);
		return false;
	}
	Ref<engine::SceneObject> canvas = engine::Instantiate(source);
	m_dialogController = canvas ? canvas->Get<GDPRDialogController>() : nullptr;
	// A canvas without the controller is of no use, so it is destroyed again and the service keeps
	// a null controller. That null is what lets ShowPrivacyPolicySettings try once more later.
	if (!m_dialogController) {
		logger->Debug("Cannot instantiate " + name + " object.");
		engine::Destroy(canvas);
		return false;
	}
	m_dialogController->SetReferenceResolution(m_isLandscape ? LANDSCAPE : PORTRAIT);
	VisitDialogEvents([this](auto &event, auto handler) { event.Add({this, handler}); });
	return true;
}

void GDPRClientService::unsubsribeToDialogEvents() {
	if (m_dialogController)
		VisitDialogEvents([this](auto &event, auto handler) { event.Remove({this, handler}); });
}

bool GDPRClientService::ShowPrivacyPolicySettings() {
	// Makes the canvas now if Start couldn't; an existing one is kept. On failure there is nothing
	// to show an error on, so being offline is only logged.
	if (!m_dialogController && !createDialog()) {
		if (!IsOnline())
			logger->Critical("Internet is not reachable and DialogController is not instantiating.");
		return false;
	}
	// The result tells whether the settings opened, so it is false here although the error dialog
	// is shown.
	if (!IsOnline()) {
		m_dialogController->ShowDialog(DialogType::Error, {{DialogOptions::CONNECTION_ERROR, true}});
		return false;
	}
	ConsentStatus status = GetConsentStatus();
	// NO_RESPONSE alone isn't enough: if the consent question was shown once and left unanswered,
	// the settings still offer it. Only a player with neither an answer nor a showing skips it,
	// unless the context asks for the skip.
	bool wasNeverAsked =
		status == ConsentStatus::NO_RESPONSE && !m_persistenceService->GetBool(KEY__CONSENT_SHOWED_ONCE);
	bool skipsConsent =
		wasNeverAsked || Context::GetInstance().GetValue(CONTEXT_NAME, "GDPRSkipConsentApproval", false);
	m_dialogController->ShowDialog(DialogType::PrivacySettings, {{DialogOptions::SKIP_CONSENT, skipsConsent},
																 {DialogOptions::CONSENT_STATUS, status}});
	return true;
}

bool GDPRClientService::ConnectionErrorOccured() {
	if (IsOnline())
		return false;
	// The caller gets its true at once, before the error is on the screen, and must give up its
	// own action then.
	delayedCall(0, [this] {
		// A question that is still open comes back after the error.
		DialogType current = m_dialogController->CurrentDialogType();
		// This has to come before ShowDialog, while the question is still the current dialog.
		if (current == DialogType::Notice || current == DialogType::Consent)
			m_dialogController->PromoteCurrentIntoQueue();
		m_dialogController->ShowDialog(DialogType::Error, {{DialogOptions::CONNECTION_ERROR, true}});
	});
	return true;
}

void GDPRClientService::ShowNextFrame(DialogType type, DialogOptionMap options) {
	// The type and options are captured by value, because this call has returned by the time the
	// next frame uses them.
	delayedCall(0, [this, type, options] { m_dialogController->ShowDialog(type, options); });
}

// The funnel

void GDPRClientService::SendFunnel(const char *type, const char *step) {
	// Start doesn't check for the analytics service, so it is tested here. Without it the event is
	// dropped with a log line and the caller carries on.
	if (m_analyticsService)
		m_analyticsService->TrackEvent(
			"gdpr_funnel", AnalyticsParameters{{"type", type}, {"step", step}, {"sdk_version", SDK_VERSION}});
	else
		logger->Critical("Service dependency did not work");
}

void GDPRClientService::OnShow(DialogType type) {
	// A dialog that isn't in COUNTED sends nothing.
	for (const auto &[counted, name] : COUNTED)
		if (counted == type)
			SendFunnel(name, "visible");
}

void GDPRClientService::OnHide(DialogType type, bool closeAction) {
	// Hiding a dialog without the close action, as closeAction tells, counts nothing here.
	if (closeAction && type == DialogType::PrivacySettings)
		SendFunnel("privacy_settings", "close");
	if (closeAction && type == DialogType::Error)
		SendFunnel("error", "close");
}

// The pages

void GDPRClientService::OnPrivacyPolicyOpenRequest(DialogType) {
	// The connection test asks for the data-policy address and not for the page's own, so a page
	// can be held back while its site is up.
	if (!ConnectionErrorOccured())
		Links::Open(Deployment::Get().parent_firm.mobile_site + "/privacy/policy");
}

void GDPRClientService::OnTermsOfServiceOpenRequest(DialogType) {
	if (ConnectionErrorOccured())
		return;
	// Counted only once the connection test has passed, so a tap that ends in the error dialog
	// isn't recorded as an opened page.
	SendFunnel("tos_notice", "terms_of_services");
	Links::Open(Deployment::Get().parent_firm.mobile_site + "/legal/terms-of-service");
}

void GDPRClientService::OnLegalAdsOpenRequest(DialogType) {
	// This page lies on the firm's main site, while the policy and the terms are on its mobile
	// one.
	if (!ConnectionErrorOccured())
		Links::Open(Deployment::Get().parent_firm.site + "/legal/ads");
}
