/*
 * Switches the look of a key indicator and opens its explanations. Living and dead differ in the
 * sprite's color and in whether the particles run, while the particles of a pending unlock are
 * switched apart from that. Both explanations go through ShowPopup, which shares one reference
 * between them.
 */
#include "level/land/Component_KeyIndicator.h"

#include "board/behaviours/InWorldUI.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "foundation/assets/PrefabNames.h"

void Component_KeyIndicator::ShowAlive(bool isAlive) {
	spriteRenderer->color = isAlive ? aliveColor : deadColor;
	particleSystem->Object()->SetActive(isAlive);
}

void Component_KeyIndicator::ValidUnlockPending() {
	pendingUnlockParticles->SetActive(true);
}

void Component_KeyIndicator::ValidUnlockPending_Ended() {
	pendingUnlockParticles->SetActive(false);
}

void Component_KeyIndicator::ShowInfoPopup() {
	ShowPopup(PrefabDB::kPrefabName_KeyObject_Popup);
}

void Component_KeyIndicator::ShowDeadInfoPopup() {
	ShowPopup(PrefabDB::kPrefabName_KeyObject_DeadInfo_Popup);
}

// The old popup goes before the new one is made, so asking twice or switching from one text to the
// other never leaves two standing.
void Component_KeyIndicator::ShowPopup(const char *templateName) {
	engine::Destroy(m_popup);
	m_popup = InWorldUI::Create(templateName, Object()->Position());
}

void Component_KeyIndicator::OnDestroy() {
	// Takes the popup along, so that it does not outlast the indicator it belongs to.
	engine::Destroy(m_popup);
}

void Component_KeyIndicator::Describe(engine::Description<Component_KeyIndicator> &d) {
	d.Field("aliveColor", &Component_KeyIndicator::aliveColor);
	d.Field("deadColor", &Component_KeyIndicator::deadColor);
	d.Field("spriteRenderer", &Component_KeyIndicator::spriteRenderer);
	d.Field("particleSystem", &Component_KeyIndicator::particleSystem);
	d.Field("pendingUnlockParticles", &Component_KeyIndicator::pendingUnlockParticles);
}
REGISTER_COMPONENT(Component_KeyIndicator)
