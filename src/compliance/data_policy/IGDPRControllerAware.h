#pragma once

#include "compliance/data_policy/IGDPRClientService.h"
#include "engine/core/Ref.h"

#include <map>
#include <string>
#include <variant>

class GDPRDialogController;

// The privacy dialogs.
enum class DialogType {
	None,
	Notice,
	Consent,
	PrivacySettings,
	ShowMyData,
	Confirmation,
	Success,
	DeleteMyData,
	DeleteMyDataConfirmation,
	DeletedData,
	Error
};
ENUM_NAMES(DialogType, None, Notice, Consent, PrivacySettings, ShowMyData, Confirmation, Success, DeleteMyData,
		   DeleteMyDataConfirmation, DeletedData, Error)

// What a privacy dialog can be told. The address is a text, the status a ConsentStatus, and the rest are switches.
enum class DialogOptions {
	SHOW_WITH_ALLOW_DENY,
	EXISTING_PLAYER_FIRST_TIME_AFTER_OLVET,
	SKIP_CONSENT,
	CONFIRMATION_EMAIL,
	SHOW_ENTER_EMAIL_ERROR,
	CONSENT_STATUS,
	CONNECTION_ERROR,
};
using DialogOptionMap = std::map<DialogOptions, std::variant<bool, std::string, ConsentStatus>>;

// The view of one of the privacy dialogs, as its controller sees it.
class IGDPRControllerAware {
public:
	virtual void SetGDPRDialogController(engine::Ref<GDPRDialogController> dialogController) = 0;
	virtual engine::Ref<GDPRDialogController> GetGDPRDialogController() const = 0;
	// False when the view has had another dialog shown in its place.
	virtual bool RequestShow(const DialogOptionMap &options) = 0;
	virtual bool RequestHide() = 0;
	virtual DialogType GetDialogType() const = 0;

protected:
	~IGDPRControllerAware() = default;
};
