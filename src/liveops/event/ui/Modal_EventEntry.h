#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

namespace engine {
class Label;
class TextureView;
} // namespace engine

// The teaser of a live event: its picture, what it asks of the player, and when it starts or ends. All its buttons only
// close it.
class Modal_EventEntry : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Hide();
	void OnAffirmativeButtonClick() { Hide(); }
	void OnCancelClick() { Hide(); }

	static void Describe(engine::Description<Modal_EventEntry> &d);

private:
	engine::Ref<engine::Label> m_title;
	engine::Ref<engine::Label> m_buttonLabel;
	engine::Ref<engine::Label> m_timePrefix;
	engine::Ref<engine::Label> m_time;
	engine::Ref<engine::Label> m_description;
	engine::Ref<engine::Label> m_requirement;
	engine::Ref<engine::TextureView> m_teaser;
};
