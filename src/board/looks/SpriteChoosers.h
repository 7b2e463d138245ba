#pragma once

#include "engine/core/Component.h"

#include <vector>

namespace engine {
class Sprite;
class SpriteRenderer;
} // namespace engine

// A hat that is worn in December, by the device's calendar on the day when its object is made.
class ChristmasHat : public engine::Component {
public:
	static constexpr int DECEMBER = 12;

	static void Describe(engine::Description<ChristmasHat> &d);

private:
	void Start() override { CheckForRemoval(); }
	void OnDestroy() override;
	void CheckForRemoval();
};

// A child of a locked chest that shows its own picture in place of the chest's older one.
class LockedChestTestGraphicSwap : public engine::Component {
public:
	// Whoever takes the behaviours off a chest before its first frame calls this first.
	void Init();

	static void Describe(engine::Description<LockedChestTestGraphicSwap> &d);

private:
	void Start() override { Init(); }
	void Update() override;
	void SetChestGraphic();

	engine::Ref<engine::SpriteRenderer> originalArt;
	engine::Ref<engine::SpriteRenderer> newArt;
	int m_updatedFrames = 0;
};

// Gives a sprite renderer one of several looks, by chance. The choice is not saved.
class Component_RandomizedSprite : public engine::Component {
public:
	static void Describe(engine::Description<Component_RandomizedSprite> &d);

private:
	void Awake() override;

	engine::Ref<engine::SpriteRenderer> spriteRenderer;
	std::vector<engine::Ref<engine::Sprite>> sprites;
};
