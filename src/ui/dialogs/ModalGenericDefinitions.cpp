/*
 * Fills the records of plain messages and questions for a dialog's view to read. The setters hand
 * back the record itself, so calls chain, and the presets are built from them. The template name
 * is chosen when a record is made, but SetFocalObject may still change it. Nothing is shown here;
 * the caller passes the finished record on.
 */
#include "ui/dialogs/ModalGenericDefinitions.h"

#include "foundation/text/ScriptLocalization.h"

#include <utility>

using Record1 = ModalGeneric1ButtonDefinition;
using Record2 = ModalGeneric2ButtonDefinition;

namespace {

constexpr const char *k_prefab1Button = "ModalDialogGeneric1Button";
constexpr const char *k_prefab1ButtonFocalObj = "ModalDialogGeneric1ButtonFocalObj";
constexpr const char *k_prefabScrollable = "ModalDialogGenericScrollableText";
constexpr const char *k_prefab2Button = "ModalDialogGeneric2Button";

// The result keeps the one-button type, so that a preset can still call SetFocalObject on it.
Record1::Shared1Button Message(const std::string &header, const std::string &body, const std::string &button,
							   bool obscureScreen, engine::Callback<> closed, engine::Callback<> confirmed) {
	Record1::Shared1Button record = Record1::Create()->SetTexts(header, body)->SetConfirmLabel(button);
	// The base setters give back the base type, so they stand outside the chain above.
	// SetCallbacks takes the confirm callback first, the reverse of this function's order.
	record->SetObscureScreen(obscureScreen);
	record->SetCallbacks(std::move(confirmed), std::move(closed));
	return record;
}

} // namespace

// ---- One button ----

Record1::Shared1Button ModalGeneric1ButtonDefinition::Create() {
	return std::make_shared<Record1>(k_prefab1Button);
}

Record1::Shared1Button ModalGeneric1ButtonDefinition::SetTexts(const std::string &headerText,
															   const std::string &bodyText) {
	HeaderText = headerText;
	BodyText = bodyText;
	// shared_from_this gives a pointer to the base, hence the cast. The record must already be
	// held by a shared_ptr, as it is after Create, or std::bad_weak_ptr is thrown.
	return std::static_pointer_cast<Record1>(shared_from_this());
}

Record1::Shared1Button ModalGeneric1ButtonDefinition::SetConfirmLabel(const std::string &value) {
	ConfirmButtonLabel = value;
	return std::static_pointer_cast<Record1>(shared_from_this());
}

Record1::Shared1Button ModalGeneric1ButtonDefinition::SetFocalObject(engine::Def<MatchObjectDefinition> value,
																	 bool enableRays) {
	ShowRaysForFocalObject = enableRays;
	FocalObjectDefinition = value;
	// Only the plain template is exchanged: "ModalDialogGeneric1Button" becomes
	// "ModalDialogGeneric1ButtonFocalObj". Scrollable and two-button records keep their names, and
	// a second call finds no match and changes just the object and the rays.
	if (PrefabName == k_prefab1Button)
		PrefabName = k_prefab1ButtonFocalObj;
	return std::static_pointer_cast<Record1>(shared_from_this());
}

Record1::Shared ModalGeneric1ButtonDefinition::Presets::Simple1Button(const std::string &header,
																	  const std::string &body) {
	return Simple1Button(header, body, ScriptLocalization::Script::Button_Okay());
}

Record1::Shared ModalGeneric1ButtonDefinition::Presets::Simple1Button(
	const std::string &header, const std::string &body, const std::string &closeButtonText, bool obscureScreen,
	engine::Callback<> modalClosedCallback, engine::Callback<> confirmCallback) {
	return Message(header, body, closeButtonText, obscureScreen, std::move(modalClosedCallback),
				   std::move(confirmCallback));
}

Record1::Shared ModalGeneric1ButtonDefinition::Presets::Simple1Button(
	const std::string &header, const std::string &body, const std::string &closeButtonText, bool obscureScreen,
	engine::Def<MatchObjectDefinition> focalObject, bool showSpinningRaysForFocalObject,
	engine::Callback<> modalClosedCallback, engine::Callback<> confirmCallback) {
	return Message(header, body, closeButtonText, obscureScreen, std::move(modalClosedCallback),
				   std::move(confirmCallback))
		->SetFocalObject(focalObject, showSpinningRaysForFocalObject);
}

Record1::Shared ModalGeneric1ButtonDefinition::Presets::Scrollable1Button(const std::string &header,
																		  const std::string &body) {
	// Made directly, because Create takes the plain template. No callbacks are set, and the
	// backdrop and the closing tap outside keep their default, which is true.
	return std::make_shared<Record1>(k_prefabScrollable)
		->SetTexts(header, body)
		->SetConfirmLabel(ScriptLocalization::Script::Button_Okay());
}

// ---- Two buttons ----

ModalGeneric2ButtonDefinition::ModalGeneric2ButtonDefinition() : ModalGeneric1ButtonDefinition(k_prefab2Button) {}

Record2::Shared2Button ModalGeneric2ButtonDefinition::SetDeclineLabel(const std::string &value) {
	DeclineButtonLabel = value;
	return std::static_pointer_cast<Record2>(shared_from_this());
}

Record2::Shared2Button ModalGeneric2ButtonDefinition::SetDeclineCallback(engine::Callback<> declineCallback) {
	DeclineCallback = std::move(declineCallback);
	return std::static_pointer_cast<Record2>(shared_from_this());
}

Record2::Shared ModalGeneric2ButtonDefinition::Presets::Simple2Button(const std::string &header,
																	  const std::string &body,
																	  const std::string &actionButtonText,
																	  bool obscureScreen,
																	  engine::Callback<> confirmCallback) {
	// The order changes here: obscureScreen goes last, and the two nulls are the callbacks of the
	// red button and of closing. So only the green button is given something to call.
	return Simple2Button(header, body, actionButtonText, ScriptLocalization::Script::Button_Cancel(),
						 std::move(confirmCallback), nullptr, nullptr, true, obscureScreen);
}

Record2::Shared ModalGeneric2ButtonDefinition::Presets::Simple2Button(
	const std::string &header, const std::string &body, const std::string &greenButtonText,
	const std::string &redButtonText, engine::Callback<> greenButtonCallback, engine::Callback<> redButtonCallback,
	engine::Callback<> closedCallback, bool closeWithExternalTap, bool obscureScreen,
	engine::Def<MatchObjectDefinition> focalObject, bool showSpinningRaysForFocalObject) {
	// The decline setters are chained first and the record is kept in a variable, because SetTexts
	// gives back the one-button type, through which they can't be reached.
	Shared2Button record = Create()->SetDeclineLabel(redButtonText)->SetDeclineCallback(std::move(redButtonCallback));
	record->SetTexts(header, body)->SetConfirmLabel(greenButtonText);
	record->SetFocalObject(focalObject, showSpinningRaysForFocalObject);
	record->SetCallbacks(std::move(greenButtonCallback), std::move(closedCallback));
	return record->SetExternalTapClose(closeWithExternalTap)->SetObscureScreen(obscureScreen);
}
