#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

class Component_Lumo_UITransition;

// Offers energy for watching a video. Whoever opens it asks for the video.
class Component_Lumo_ModalEarnChalice : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	void Confirm();
	void Cancel();
	void Hide();

	static void Describe(engine::Description<Component_Lumo_ModalEarnChalice> &d);

private:
	engine::Callback<> confirmCallback;
	engine::Ref<Component_Lumo_UITransition> transitioner;
};
