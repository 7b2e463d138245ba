/*
 * Runs the canvas of the privacy dialogs by mapping each dialog type to its scene object and the
 * view on it. ShowDialog replaces the current dialog and remembers its type, options and callback,
 * so that it can be put into the queue later. HideDialog clears the type and lets the queue bring
 * the next entry. The current type and the spinner together hold the canvas up: whichever ends
 * first leaves it active for the other. The views get their controller once, from Awake or from
 * the first ShowDialog, whichever comes earlier.
 */
#include "compliance/data_policy/GDPRDialogController.h"

#include "engine/core/Description.h"
#include "engine/core/Exception.h"
#include "engine/core/Scenes.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/DialogRows.h"

using engine::Ref;
using DialogQueue = GDPRDialogController::DialogQueue;

namespace {

// The interface isn't a component itself, so each component is asked by a dynamic cast. The first
// that implements it wins, and null means that the object has no view.
IGDPRControllerAware *ViewOf(Ref<engine::SceneObject> dialog) {
	for (engine::Component *component : dialog->Components())
		if (auto *view = dynamic_cast<IGDPRControllerAware *>(component))
			return view;
	return nullptr;
}

} // namespace

void GDPRDialogController::QueueStack::Show(GDPRDialogController &controller) const {
	// An action replaces the dialog altogether: the type, options and onLoad of its entry aren't
	// used here.
	if (callback)
		callback(controller);
	else
		controller.ShowDialog(type, options, onLoad);
}

DialogQueue &DialogQueue::Add(DialogType type, DialogOptionMap options, engine::Callback<> onLoad) {
	m_stack.push_back({type, std::move(options), nullptr, std::move(onLoad)});
	return *this;
}

DialogQueue &DialogQueue::Add(DialogType type, Action callback) {
	m_stack.push_back({type, {}, std::move(callback), nullptr});
	return *this;
}

DialogQueue &DialogQueue::Promote(DialogType type, DialogOptionMap options, engine::Callback<> onLoad) {
	// Repeated calls come out in reverse: Promote A, then Promote B, shows B first.
	m_stack.push_front({type, std::move(options), nullptr, std::move(onLoad)});
	return *this;
}

DialogQueue &DialogQueue::Promote(DialogType type, Action callback) {
	m_stack.push_front({type, {}, std::move(callback), nullptr});
	return *this;
}

DialogType DialogQueue::DequeueAndShow() {
	if (m_stack.empty())
		return DialogType::None;
	// The entry leaves the queue before it is shown, because its action may add entries or dequeue
	// again. Left at the front, it could be shown twice.
	QueueStack next = std::move(m_stack.front());
	m_stack.pop_front();
	next.Show(m_dialogController);
	// This is the type of the entry, whatever its action did. Dequeue reads None as an empty
	// queue, so an action needs some other type as its label.
	return next.type;
}

void GDPRDialogController::Awake() {
	IntroduceToViews();
	engine::Scenes::Loaded().Add({this, &GDPRDialogController::OnSceneChanged});
}

// The canvas awakes only when it is first shown, and a view may need its controller before that.
void GDPRDialogController::IntroduceToViews() {
	// Sets the flag and tests its former value in one step, so the views are visited only once.
	if (std::exchange(m_isIntroduced, true))
		return;
	// Relies on Notice and Error being the first and last dialog types with no gap between them. A
	// type added after Error would not get its controller here.
	for (int type = int(DialogType::Notice); type <= int(DialogType::Error); type++)
		if (IGDPRControllerAware *view = ViewOf(DialogOf(DialogType(type))))
			view->SetGDPRDialogController(this);
}

// A new scene counts its popups from nothing, and the canvas may still be up.
void GDPRDialogController::OnSceneChanged(const std::string &, int) {
	if (Ref<ModalDialogCounter> counter = Get<ModalDialogCounter>()) {
		counter->SetEnabled(false);
		// The counter ends up enabled even if it was off before.
		counter->SetEnabled(true);
	}
}

void GDPRDialogController::SetClientService(GDPRClientService *clientService) {
	if (!clientService)
		throw engine::Exception("Value cannot be null. (clientService)");
	// The pointer is only borrowed, so the service must outlive its use here.
	m_clientService = clientService;
}

// The canvas's camera sees one unit above and below its middle.
void GDPRDialogController::SetReferenceResolution(engine::Vec2 size) {
	// The height alone sets both scales, which keeps the proportions. With a height of 1000 the
	// scale is 0.002, so 1000 units fill the 2 that the camera sees. The height must not be zero.
	Object()->SetLocalScale({2 / size.y, 2 / size.y, 1});
}

Ref<engine::SceneObject> GDPRDialogController::DialogOf(DialogType type) const {
	// The position in this table is the value of the DialogType, so the order must follow the
	// enum.
	const Ref<engine::SceneObject> dialogs[] = {nullptr,
												m_noticeDialog,
												m_consentDialog,
												m_privacySettingsDialog,
												m_showMyDataDialog,
												m_confirmationDialog,
												m_successDialog,
												m_deleteMyDataDialog,
												m_deleteMyDataConfirmationDialog,
												m_deletedDataDialog,
												m_errorDialog};
	return size_t(type) < std::size(dialogs) ? dialogs[size_t(type)] : nullptr;
}

void GDPRDialogController::ShowDialog(DialogType dialogType, DialogOptionMap options, engine::Callback<> onLoad) {
	if (dialogType == m_currentDialogType)
		return;
	IntroduceToViews();
	// The former dialog is switched off directly, without RequestHide, so the queue doesn't move
	// on either.
	if (Ref<engine::SceneObject> former = DialogOf(m_currentDialogType))
		former->SetActive(false);
	m_currentDialogType = dialogType;
	m_currentDialogOptions = options;
	m_currentDialogOnLoad = onLoad;
	Ref<engine::SceneObject> dialog = DialogOf(dialogType);
	IGDPRControllerAware *view = dialog ? ViewOf(dialog) : nullptr;
	// The view fills itself while the canvas may still be off, so its first RequestShow can run
	// before its Awake.
	if (!view || !view->RequestShow(options))
		return;
	Object()->SetActive(true);
	// What comes within a frame is drawn in it, before the rows would place themselves.
	if (Ref<DialogRows> rows = dialog->Get<DialogRows>())
		rows->LayOut();
	onLoad();
	OnShow.Fire(view->GetDialogType());
}

void GDPRDialogController::HideDialog(bool closeAction) {
	Ref<engine::SceneObject> dialog = DialogOf(m_currentDialogType);
	IGDPRControllerAware *view = dialog ? ViewOf(dialog) : nullptr;
	if (!view || !view->RequestHide())
		return;
	// The type is still that of the closing dialog while listeners run. It is cleared below, so a
	// dialog that is to follow belongs in the queue.
	OnHide.Fire(view->GetDialogType(), closeAction);
	if (!m_loadingIndicator->IsActiveSelf())
		Object()->SetActive(false);
	// Cleared before Dequeue, or ShowDialog would ignore a next entry of the same type. The canvas
	// is also switched off before that, so that the next dialog can turn it on again.
	m_currentDialogType = DialogType::None;
	Dequeue();
}

void GDPRDialogController::ShowLoading() {
	Object()->SetActive(true);
	m_loadingIndicator->SetActive(true);
}

void GDPRDialogController::HideLoading() {
	m_loadingIndicator->SetActive(false);
	if (m_currentDialogType == DialogType::None)
		Object()->SetActive(false);
}

DialogQueue &GDPRDialogController::BuildQueue() {
	// Made on first use and then kept. From then on, each dialog that closes with nothing waiting
	// raises OnQueueCompleted.
	return m_queue ? *m_queue : m_queue.emplace(*this);
}

DialogType GDPRDialogController::Dequeue() {
	if (!m_queue)
		return DialogType::None;
	DialogType shown = m_queue->DequeueAndShow();
	if (shown == DialogType::None)
		OnQueueCompleted.Fire();
	return shown;
}

void GDPRDialogController::Describe(engine::Description<GDPRDialogController> &d) {
	d.Field("overlay", &GDPRDialogController::m_overlay);
	d.Field("loadingIndicator", &GDPRDialogController::m_loadingIndicator);
	d.Field("noticeDialog", &GDPRDialogController::m_noticeDialog);
	d.Field("consentDialog", &GDPRDialogController::m_consentDialog);
	d.Field("privacySettingsDialog", &GDPRDialogController::m_privacySettingsDialog);
	d.Field("showMyDataDialog", &GDPRDialogController::m_showMyDataDialog);
	d.Field("confirmationDialog", &GDPRDialogController::m_confirmationDialog);
	d.Field("successDialog", &GDPRDialogController::m_successDialog);
	d.Field("deleteMyDataDialog", &GDPRDialogController::m_deleteMyDataDialog);
	d.Field("deleteMyDataConfirmationDialog", &GDPRDialogController::m_deleteMyDataConfirmationDialog);
	d.Field("deletedDataDialog", &GDPRDialogController::m_deletedDataDialog);
	d.Field("errorDialog", &GDPRDialogController::m_errorDialog);
}
REGISTER_COMPONENT(GDPRDialogController)
