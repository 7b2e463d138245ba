#pragma once

#include "engine/core/Component.h"

#include <optional>
#include <vector>

namespace engine {
class UISprite;
}

// Marks unread mail from the help desk. Once it hears that there is none, it is gone for the rest of the scene.
class HUD_HelpshiftMailPip : public engine::Component {
public:
	void Event_HasNumberOfMessagesChanged(int numMessages) { Event_HasMessagesPollCompleted(numMessages > 0); }
	void Event_HasMessagesPollCompleted(bool hasMessages);
	void ToggleSprites(bool on);
	void ShowSprites() { ToggleSprites(true); }
	void HideSprites() { ToggleSprites(false); }
	// The help desk tells of new mail by itself.
	void PollForMessages() {}

	static void Describe(engine::Description<HUD_HelpshiftMailPip> &d);

private:
	void Start() override;
	void OnDestroy() override;

	// The sprites of the mark. They are none before the first frame.
	std::optional<std::vector<engine::Ref<engine::UISprite>>> renderers;
};
