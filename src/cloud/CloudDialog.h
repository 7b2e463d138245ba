#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

#include <string>

class Component_Lumo_UITransition;
class HwCloudSaveManager;

// What the dialogs of the cloud copy have in common. Each is gone before the questions that it asks are answered, so a
// callback holds all that it needs and never the dialog.
class CloudDialog : public engine::Component {
public:
	// A question in the place of the dialog that is open. Any way out of it but its green button counts as a no.
	struct Question {
		std::string header;
		std::string body;
		std::string confirm;
		const char *screen;
		const char *cancelStep;
	};

	static HwCloudSaveManager &Cloud();
	static void SendStep(const char *step, const char *screen);
	static void Ask(const Question &question, engine::Callback<> onConfirmed);
	// Shows a message in the place of the dialog that is open, and refreshes the map's button.
	static void Tell(const std::string &header, const std::string &body);

	static void Describe(engine::Description<CloudDialog> &d);

protected:
	// False when the dialog is on its way out already: another finger was quicker.
	bool Hide();

	engine::Ref<Component_Lumo_UITransition> m_transition;
};
