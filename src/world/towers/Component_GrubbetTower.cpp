/*
 * Plays a tower's animations and the sound of its fall, and shows the text that belongs to the
 * current tap. The tap count is only read here; the caller has to raise it.
 */
#include "world/towers/Component_GrubbetTower.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Animator.h"
#include "foundation/values/Chance.h"
#include "ui/sound/AudioManager.h"

// Towers mustn't sway in step.
void Component_GrubbetTower_Anim::Awake() {
	animator->Advance(Globals::Random(0, 1));
}

void Component_GrubbetTower_Anim::PlayTapAnim() {
	animator->SetTrigger("Tap");
}

void Component_GrubbetTower_Anim::PlayDestroyAnim() {
	animator->SetTrigger("Destroy");
	AudioManager::Play(&AudioManager::SFX_GrubbetTowerDestroyed);
}

void Component_GrubbetTower_Anim::Describe(engine::Description<Component_GrubbetTower_Anim> &d) {
	d.Field("animator", &Component_GrubbetTower_Anim::animator);
}
REGISTER_COMPONENT(Component_GrubbetTower_Anim)

void Component_GrubbetTower::CycleTapText() {
	// With three texts, a tapCount of 2 shows the last and 3 wraps round to the first. An empty
	// list never enters the loop, so there is no division by zero.
	for (size_t i = 0; i < TapTexts.size(); i++)
		TapTexts[i]->SetActive(i == size_t(tapCount) % TapTexts.size());
}

void Component_GrubbetTower::HideTapText() {
	for (const engine::Ref<engine::SceneObject> &text : TapTexts)
		text->SetActive(false);
}

void Component_GrubbetTower::Describe(engine::Description<Component_GrubbetTower> &d) {
	d.Field("type", &Component_GrubbetTower::type);
	d.Field("animation", &Component_GrubbetTower::animation);
	d.Field("TapTexts", &Component_GrubbetTower::TapTexts);
}
REGISTER_COMPONENT(Component_GrubbetTower)
