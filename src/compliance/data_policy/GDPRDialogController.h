#pragma once

#include "compliance/data_policy/IGDPRControllerAware.h"
#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <deque>
#include <optional>

class GDPRClientService;

// The top of the canvas of the privacy dialogs. It shows one of them at a time, keeps a queue of those to follow, and
// turns the player's decisions into events. Its object is active only while a dialog or the spinner shows.
class GDPRDialogController : public engine::Component {
public:
	static constexpr const char *CANVAS = "GDPRCanvas_Legacy";
	using Action = engine::Callback<GDPRDialogController &>;

	// A dialog that waits, or an action in its place. The type of an action only labels it.
	struct QueueStack {
		void Show(GDPRDialogController &controller) const;

		DialogType type = DialogType::None;
		DialogOptionMap options;
		Action callback;
		engine::Callback<> onLoad;
	};

	// The dialogs and actions that follow when the current dialog closes.
	class DialogQueue {
	public:
		explicit DialogQueue(GDPRDialogController &dialogController) : m_dialogController(dialogController) {}

		// Add puts an entry at the back, Promote at the front.
		DialogQueue &Add(DialogType type, DialogOptionMap options = {}, engine::Callback<> onLoad = nullptr);
		DialogQueue &Add(DialogType type, Action callback);
		DialogQueue &Promote(DialogType type, DialogOptionMap options = {}, engine::Callback<> onLoad = nullptr);
		DialogQueue &Promote(DialogType type, Action callback);
		// Gives None when the queue is empty.
		DialogType DequeueAndShow();

	private:
		GDPRDialogController &m_dialogController;
		std::deque<QueueStack> m_stack;
	};

	// Throws when the service is none.
	void SetClientService(GDPRClientService *clientService);
	GDPRClientService *ClientService() const { return m_clientService; }
	// The canvas is scaled so that the screen is as high as this.
	void SetReferenceResolution(engine::Vec2 size);

	DialogType CurrentDialogType() const { return m_currentDialogType; }
	// The object of a dialog. The type None has none.
	engine::Ref<engine::SceneObject> DialogOf(DialogType type) const;
	// The dialog takes the place of the one on screen, without OnHide. The type that is on screen already is ignored.
	void ShowDialog(DialogType dialogType, DialogOptionMap options = {}, engine::Callback<> onLoad = nullptr);
	// The argument tells that the player has used the close box. The next dialog of the queue follows.
	void HideDialog(bool closeAction);
	void ShowLoading();
	void HideLoading();

	DialogQueue &BuildQueue();
	void PutCurrentIntoQueue() { BuildQueue().Add(m_currentDialogType, m_currentDialogOptions, m_currentDialogOnLoad); }
	void PromoteCurrentIntoQueue() {
		BuildQueue().Promote(m_currentDialogType, m_currentDialogOptions, m_currentDialogOnLoad);
	}
	// Shows the next entry and gives its type. A queue that has been built and is empty raises OnQueueCompleted.
	DialogType Dequeue();

	// A decision raises its event and then hides the dialog, also one that a listener has just shown.
	void HideDialogWithTermsOfServiceResult(bool accepted) { Decide(OnTermOfServiceResult, accepted); }
	void HideDialogWithConsentResult(bool allowed) { Decide(OnConsentResult, allowed); }
	void HideDialogWithConsentResultWithImmediateSync(bool changed, ConsentStatus status) {
		Decide(OnConsentResultWithImmediateSync, changed, status);
	}
	void HideDialogWithShowMyDataResult(std::string email) { Decide(OnShowMyData, email); }
	void HideDialogWithConfirmationResult(std::string email, std::string code) { Decide(OnConfirmation, email, code); }
	void HideDialogWithNewCodeRequest(std::string email) { Decide(OnRequestNewCode, email); }
	void HideDialogWithEnterCodeRequest(std::optional<std::string> email) { Decide(OnRequestCode, email); }
	void HideDialogWithShowMyDataRequest() { Decide(OnShowMyDataRequest); }
	void HideDialogWithDeleteMyDataRequestResult(bool confirmed) { Decide(OnDeleteDataRequest, confirmed); }
	void HideDialogWithDeleteMyDataResult(bool confirmed) { Decide(OnDeleteDataConfirmedRequest, confirmed); }
	void HideDialogWithDeletedDataResult() { Decide(OnDeletedDataResult); }

	// A request for a page leaves the dialog standing.
	void HandleTermsOfServiceOpenRequest(DialogType from) { OnTermsOfServiceOpenRequest.Fire(from); }
	void HandlePrivacyPolicyOpenRequest(DialogType from) { OnPrivacyPolicyOpenRequest.Fire(from); }
	void HandleVeskPrivacyPolicyOpenRequest(DialogType from) { OnVeskPrivacyPolicyOpenRequest.Fire(from); }
	void HandleLegalAdsOpenRequest(DialogType from) { OnLegalAdsOpenRequest.Fire(from); }

	static void Describe(engine::Description<GDPRDialogController> &d);

	engine::Event<> OnQueueCompleted;
	engine::Event<bool> OnTermOfServiceResult;
	engine::Event<bool> OnConsentResult;
	engine::Event<bool, ConsentStatus> OnConsentResultWithImmediateSync;
	engine::Event<const std::string &> OnShowMyData;
	engine::Event<const std::string &, const std::string &> OnConfirmation;
	engine::Event<const std::optional<std::string> &> OnRequestCode;
	engine::Event<const std::string &> OnRequestNewCode;
	engine::Event<> OnShowMyDataRequest;
	// The answers to the first and to the last question before a deletion.
	engine::Event<bool> OnDeleteDataRequest;
	engine::Event<bool> OnDeleteDataConfirmedRequest;
	engine::Event<> OnDeletedDataResult;
	engine::Event<DialogType> OnShow;
	engine::Event<DialogType, bool> OnHide;
	engine::Event<DialogType> OnTermsOfServiceOpenRequest;
	engine::Event<DialogType> OnPrivacyPolicyOpenRequest;
	engine::Event<DialogType> OnVeskPrivacyPolicyOpenRequest;
	engine::Event<DialogType> OnLegalAdsOpenRequest;

private:
	void Awake() override;
	void IntroduceToViews();
	void OnSceneChanged(const std::string &name, int index);

	template <class Event, class... Values>
	void Decide(Event &event, const Values &...values) {
		event.Fire(values...);
		HideDialog(false);
	}

	engine::Ref<engine::SceneObject> m_overlay;
	engine::Ref<engine::SceneObject> m_loadingIndicator;
	engine::Ref<engine::SceneObject> m_noticeDialog;
	engine::Ref<engine::SceneObject> m_consentDialog;
	engine::Ref<engine::SceneObject> m_privacySettingsDialog;
	engine::Ref<engine::SceneObject> m_showMyDataDialog;
	engine::Ref<engine::SceneObject> m_confirmationDialog;
	engine::Ref<engine::SceneObject> m_successDialog;
	engine::Ref<engine::SceneObject> m_deleteMyDataDialog;
	engine::Ref<engine::SceneObject> m_deleteMyDataConfirmationDialog;
	engine::Ref<engine::SceneObject> m_deletedDataDialog;
	engine::Ref<engine::SceneObject> m_errorDialog;

	DialogType m_currentDialogType = DialogType::None;
	DialogOptionMap m_currentDialogOptions;
	engine::Callback<> m_currentDialogOnLoad;
	std::optional<DialogQueue> m_queue;
	GDPRClientService *m_clientService = nullptr;
	bool m_isIntroduced = false;
};
