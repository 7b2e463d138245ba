#pragma once

#include "engine/core/Color.h"
#include "engine/core/Component.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
} // namespace engine

// Floats over a locked keyhole. It sparkles while the land below it lives, and tells what the keyhole needs.
class Component_KeyIndicator : public engine::Component {
public:
	void MakeDead() { ShowAlive(false); }
	void MakeAlive() { ShowAlive(true); }
	// The key is held over the keyhole, or no longer.
	void ValidUnlockPending();
	void ValidUnlockPending_Ended();
	void ShowInfoPopup();
	void ShowDeadInfoPopup();

	static void Describe(engine::Description<Component_KeyIndicator> &d);

	engine::Color aliveColor;
	engine::Color deadColor;
	engine::Ref<engine::SpriteRenderer> spriteRenderer;
	engine::Ref<engine::ParticleSystem> particleSystem;
	engine::Ref<engine::SceneObject> pendingUnlockParticles;

private:
	void OnDestroy() override;
	void ShowAlive(bool isAlive);
	void ShowPopup(const char *templateName);

	// The text that shows now. There is one at a time.
	engine::Ref<engine::SceneObject> m_popup;
};
