#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

class IPictoloomService;

// What the six dialogs about blocking, reporting, bans and warnings have in common.
class ModerationDialog : public engine::Component, public IModalDialog {
public:
	virtual void OnExitClicked() { Close(); }

	static void Describe(engine::Description<ModerationDialog> &d);

protected:
	// None where the services don't run, as in the gallery.
	static IPictoloomService *Moderation();
	// False once the dialog fades. Its buttons then do nothing, so that a second press repeats no action.
	bool IsOpen();
	void Close();
};
