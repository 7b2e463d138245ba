/*
 * Swaps the material of the sprites below an object for a private HSV copy and fades that copy
 * from a starting shift back to the shift the object had. The static methods work out the two ends
 * and add a Flasher to the object, whose presence is also the mark that a flash is running. Update
 * drives the fade and removes the component, and OnDestroy puts the material back.
 */
#include "ui/motion/Flasher.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "foundation/SceneHelpers.h"

using engine::Material;
using engine::Ref;
using engine::SceneObject;

void Flasher::FlashWhite(Ref<DrawnObject> object) {
	if (object)
		FlashWhite(object->Object());
}

void Flasher::FlashWhite(Ref<SceneObject> object) {
	// A second flash would read the flaring values as its end, so one already running is left to
	// finish.
	if (!object || IsFlashing(object))
		return;
	if (std::optional<HSV> end = HSV::ExtractFrom(object, false))
		Flash(object, {end->H, end->S, HSV::V_WHITE}, *end, k_FLASH_FAST);
}

void Flasher::NudgeHue(Ref<DrawnObject> object, bool flashAlso) {
	if (object)
		NudgeHue(object->Object(), flashAlso);
}

void Flasher::NudgeHue(Ref<SceneObject> object, bool flashAlso) {
	if (!object || IsFlashing(object))
		return;
	// Half a turn of hue away, then back: an H of 30 starts at 210 and ends at 30.
	if (std::optional<HSV> end = HSV::ExtractFrom(object, false))
		Flash(object, {end->H + 180, end->S, end->V + (flashAlso ? 0.5f : 0)}, *end, k_FLASH_FAST);
}

bool Flasher::IsFlashing(Ref<SceneObject> object) {
	return object && object->Get<Flasher>();
}

void Flasher::Flash(Ref<SceneObject> root, const HSV &startingHSV, const HSV &targetHSV, float seconds) {
	if (root)
		root->Add<Flasher>()->Init(root, startingHSV, targetHSV, seconds);
}

void Flasher::Init(Ref<SceneObject> root, const HSV &startingHSV, const HSV &targetHSV, float seconds) {
	m_root = root;
	m_start = startingHSV;
	m_end = targetHSV;
	m_totalTargetDuration = seconds;
	Ref<Material> source = HSV::HSV_Material();
	// A copy, so that the fade doesn't write into the material that HSV_Material hands to
	// everyone.
	m_sharedHSVMaterial = source ? source->Copy() : Material::Default()->Copy();
	m_start.ApplyTo(m_sharedHSVMaterial.get());

	m_spriteRenderers = root->GetAllBelow<engine::SpriteRenderer>(true);
	for (const Ref<engine::SpriteRenderer> &renderer : m_spriteRenderers) {
		if (!m_originalSharedMaterial)
			m_originalSharedMaterial = renderer->SharedMaterial();
		renderer->SetSharedMaterial(m_sharedHSVMaterial.get());
	}
}

void Flasher::Update() {
	if (!m_root || m_done) {
		SetEnabled(false);
		engine::Destroy(this);
		return;
	}
	m_secondsElapsed += engine::Clock::Delta();
	m_done = m_secondsElapsed >= m_totalTargetDuration;
	// A duration of 0 is done at once, so the division by it is not reached. The end values are
	// applied in this frame, and the next Update removes the component.
	m_current = m_done ? m_end : HSV::GetLerpSnapshot(m_start, m_end, m_secondsElapsed, m_totalTargetDuration);
	m_current.ApplyTo(m_sharedHSVMaterial.get());
}

void Flasher::OnDestroy() {
	if (m_root)
		Globals::SetMaterialOnAll(m_root, m_originalSharedMaterial, MaterialTypeID::SharedMaterial,
								  MaterialTypeID::SharedMaterial);
}

// A template has nothing to set in it.
void Flasher::Describe(engine::Description<Flasher> &d) {}
REGISTER_COMPONENT(Flasher)
