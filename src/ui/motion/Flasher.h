/*
 * Declares a component that normally starts through its static methods; Flash adds it and calls
 * Init at once, because Update removes a Flasher that has no root.
 */
#pragma once

#include "engine/core/Component.h"
#include "ui/motion/HSV.h"

#include <memory>
#include <vector>

namespace engine {
class SpriteRenderer;
}

class DrawnObject;

// Lets an object's colours flare up for a moment, and goes when that is over.
class Flasher : public engine::Component {
public:
	static constexpr float k_FLASH_FAST = 0.15f;

	static void FlashWhite(engine::Ref<DrawnObject> object);
	static void FlashWhite(engine::Ref<engine::SceneObject> object);
	static void NudgeHue(engine::Ref<DrawnObject> object, bool flashAlso);
	static void NudgeHue(engine::Ref<engine::SceneObject> object, bool flashAlso);
	static bool IsFlashing(engine::Ref<engine::SceneObject> object);
	// Doesn't check IsFlashing itself, unlike FlashWhite and NudgeHue.
	static void Flash(engine::Ref<engine::SceneObject> root, const HSV &startingHSV, const HSV &targetHSV,
					  float seconds);

	void Init(engine::Ref<engine::SceneObject> root, const HSV &startingHSV, const HSV &targetHSV, float seconds);

	static void Describe(engine::Description<Flasher> &d);

private:
	void Update() override;
	void OnDestroy() override;

	engine::Ref<engine::SceneObject> m_root;
	engine::Ref<engine::Material> m_originalSharedMaterial;
	std::vector<engine::Ref<engine::SpriteRenderer>> m_spriteRenderers;
	// Shared by all the sprites of this flash, so one ApplyTo recolours them together.
	std::shared_ptr<engine::Material> m_sharedHSVMaterial;
	float m_totalTargetDuration = 0;
	float m_secondsElapsed = 0;
	HSV m_start;
	HSV m_current;
	HSV m_end;
	// Set in the frame that applies m_end; the removal waits for the following Update.
	bool m_done = false;
};
