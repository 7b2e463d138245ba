#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "foundation/ids/CurrencyID.h"

#include <memory>
#include <string>

class MatchObjectDefinition;

// What a feature wants of a dialog: its template, how it is presented, and whom to call. Dialogs that carry more have
// records of their own that derive from this one.
//
//	PopupManager::Show(ModalDialogDefinition::Create("ModalDialog")->SetPersist(true), PopupAdditionMode::STACK);
class ModalDialogDefinition : public std::enable_shared_from_this<ModalDialogDefinition> {
public:
	using Shared = std::shared_ptr<ModalDialogDefinition>;

	explicit ModalDialogDefinition(std::string prefabName) : PrefabName(std::move(prefabName)) {}
	virtual ~ModalDialogDefinition() = default;
	static Shared Create(std::string prefabName) {
		return std::make_shared<ModalDialogDefinition>(std::move(prefabName));
	}

	Shared SetObscureScreen(bool value) {
		ObscureScreen = value;
		return shared_from_this();
	}
	Shared SetExternalTapClose(bool value) {
		CloseWithExternalTap = value;
		return shared_from_this();
	}
	Shared SetPersist(bool value) {
		Persist = value;
		return shared_from_this();
	}
	Shared SetAfterTips(bool value) {
		AfterTips = value;
		return shared_from_this();
	}
	Shared SetOutlastsScene(bool value) {
		OutlastsScene = value;
		return shared_from_this();
	}
	Shared SetCallbacks(engine::Callback<> confirmCallback, engine::Callback<> closeCallback) {
		ConfirmCallback = std::move(confirmCallback);
		CloseCallback = std::move(closeCallback);
		return shared_from_this();
	}

	// Whether what the dialog is about has gone while it waited. Then it doesn't come.
	virtual bool IsMoot() const { return false; }

	// Questions before a purchase. While purchases are blocked they give a notice instead.
	struct Presets {
		static Shared PurchaseConfirmation(const std::string &headerText, const std::string &bodyText,
										   CurrencyID currencyType, int cost, bool obscureScreen,
										   engine::Def<MatchObjectDefinition> focalObject,
										   bool showSpinningRaysForFocalObject, engine::Callback<> eventPlayerConfirmed,
										   engine::Callback<> eventCancelled);
		static Shared StarterPackPurchaseConfirmation(const std::string &headerText, const std::string &bodyText,
													  const std::string &localizedCost, bool obscureScreen,
													  engine::Def<MatchObjectDefinition> focalObject,
													  bool showSpinningRaysForFocalObject,
													  engine::Callback<> eventPlayerConfirmed,
													  engine::Callback<> eventPlayerCancelled);
	};

	std::string PrefabName;
	// Whether the backdrop is shown behind the dialog.
	bool ObscureScreen = true;
	bool CloseWithExternalTap = true;
	// Whether the dialog's object is kept and used again.
	bool Persist = false;
	// Whether the dialog waits until the tip that shows has been read. That is for what comes unasked.
	bool AfterTips = false;
	// Whether the dialog still comes in the next scene. That is for what tells of a payment or a gift.
	bool OutlastsScene = false;
	engine::Callback<> ConfirmCallback;
	// The view calls both. A plain message calls this one however it was closed.
	engine::Callback<> CloseCallback;
};

// The view of a dialog that reads its record. It is called at every showing, also for an object that was kept.
class IModalDialog {
public:
	virtual void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) = 0;

protected:
	~IModalDialog() = default;
};
