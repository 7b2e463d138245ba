/*
 * Holds what generic messages and questions say, which object they show and whom their buttons
 * call. The two-button record derives from the one-button record and adds only what the second
 * button needs, so the setters for texts, confirm label and object serve both. The presets give
 * back the base type, which is what PopupManager::Show takes.
 */
#pragma once

#include "ui/dialogs/ModalDialogDefinition.h"

// A message with one button, and with an object over its text if it is given one.
class ModalGeneric1ButtonDefinition : public ModalDialogDefinition {
public:
	using Shared1Button = std::shared_ptr<ModalGeneric1ButtonDefinition>;

	// Public for std::make_shared, and for records with another template, such as the scrollable
	// one.
	explicit ModalGeneric1ButtonDefinition(std::string prefabName) : ModalDialogDefinition(std::move(prefabName)) {}
	static Shared1Button Create();

	Shared1Button SetTexts(const std::string &headerText, const std::string &bodyText);
	Shared1Button SetConfirmLabel(const std::string &value);
	Shared1Button SetFocalObject(engine::Def<MatchObjectDefinition> value, bool enableRays);

	struct Presets {
		static Shared Simple1Button(const std::string &header, const std::string &body);
		// The closing callback stands before the confirming one, while SetCallbacks has them the
		// other way round. Both have the same type, so the compiler doesn't notice a mix-up.
		static Shared Simple1Button(const std::string &header, const std::string &body,
									const std::string &closeButtonText, bool obscureScreen = true,
									engine::Callback<> modalClosedCallback = nullptr,
									engine::Callback<> confirmCallback = nullptr);
		static Shared Simple1Button(const std::string &header, const std::string &body,
									const std::string &closeButtonText, bool obscureScreen,
									engine::Def<MatchObjectDefinition> focalObject, bool showSpinningRaysForFocalObject,
									engine::Callback<> modalClosedCallback, engine::Callback<> confirmCallback);
		static Shared Scrollable1Button(const std::string &header, const std::string &body);
	};

	std::string HeaderText;
	std::string BodyText;
	std::string ConfirmButtonLabel;
	engine::Def<MatchObjectDefinition> FocalObjectDefinition;
	bool ShowRaysForFocalObject = false;
};

// A question with a green and a red button.
class ModalGeneric2ButtonDefinition : public ModalGeneric1ButtonDefinition {
public:
	using Shared2Button = std::shared_ptr<ModalGeneric2ButtonDefinition>;

	ModalGeneric2ButtonDefinition();
	// Hides the inherited Create functions, so that a call through this type gives a two-button
	// record.
	static Shared2Button Create() { return std::make_shared<ModalGeneric2ButtonDefinition>(); }

	Shared2Button SetDeclineLabel(const std::string &value);
	Shared2Button SetDeclineCallback(engine::Callback<> declineCallback);

	// Hides the inherited Presets, so the one-button presets are reached through
	// ModalGeneric1ButtonDefinition.
	struct Presets {
		// The red button says "Cancel".
		static Shared Simple2Button(const std::string &header, const std::string &body,
									const std::string &actionButtonText, bool obscureScreen,
									engine::Callback<> confirmCallback);
		static Shared Simple2Button(const std::string &header, const std::string &body,
									const std::string &greenButtonText, const std::string &redButtonText,
									engine::Callback<> greenButtonCallback, engine::Callback<> redButtonCallback,
									engine::Callback<> closedCallback, bool closeWithExternalTap, bool obscureScreen,
									engine::Def<MatchObjectDefinition> focalObject = nullptr,
									bool showSpinningRaysForFocalObject = false);
	};

	std::string DeclineButtonLabel;
	// SetCallbacks doesn't touch this one; it has a setter of its own.
	engine::Callback<> DeclineCallback;
};
