#pragma once

#include "engine/core/Component.h"
#include "engine/widgets/TouchListener.h"

// Makes the links in a text of a privacy dialog work: a tap on one asks the dialog's controller for its page. It stands
// beside the RichText.
class TextClickHandler : public engine::Component, public engine::TouchListener {
public:
	void OnClick() override;

	static void Describe(engine::Description<TextClickHandler> &d);

private:
	// The nearest object whose name ends in "Dialog", among this one and four above it.
	engine::Ref<engine::SceneObject> FindDialogRoot() const;

	engine::Ref<engine::SceneObject> m_dialogRoot;
};
