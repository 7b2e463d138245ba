#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

namespace engine {
class Animator;
}

// Moves a tower: it sways, shakes under a tap, and topples.
class Component_GrubbetTower_Anim : public engine::Component {
public:
	void PlayTapAnim();
	void PlayDestroyAnim();

	static void Describe(engine::Description<Component_GrubbetTower_Anim> &d);

	engine::Ref<engine::Animator> animator;

private:
	void Awake() override;
};

// A tower of the grubbets on the map. It stands idle until the level that strikes it is won; then three taps topple it.
// WorldMapManager counts the towers and handles the taps.
class Component_GrubbetTower : public engine::Component {
public:
	static constexpr int k_tapsToDestroy = 3;

	// Shows the one text whose turn it is.
	void CycleTapText();
	void HideTapText();
	bool HasFallen() const { return tapCount >= k_tapsToDestroy; }

	static void Describe(engine::Description<Component_GrubbetTower> &d);

	std::string type;
	int tapCount = 0;
	// Whether it takes taps.
	bool isActive = false;
	engine::Ref<engine::SceneObject> arrow;
	engine::Ref<Component_GrubbetTower_Anim> animation;
	std::vector<engine::Ref<engine::SceneObject>> TapTexts;
};
