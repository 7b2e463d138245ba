#include "board/looks/SpriteChoosers.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"

#include <random>

using engine::Ref;
using engine::SpriteRenderer;

// ---- The hat ----

void ChristmasHat::CheckForRemoval() {
	if (HwDate::UtcNow().ToLocal().Month() != DECEMBER)
		Object()->SetActive(false);
}

// Where the behaviours are taken off an object, nobody would look at the calendar any more.
void ChristmasHat::OnDestroy() {
	if (Ref<SpriteRenderer> hat = Get<SpriteRenderer>())
		hat->SetEnabled(false);
}

// A template has nothing to set in it.
void ChristmasHat::Describe(engine::Description<ChristmasHat> &d) {}
REGISTER_COMPONENT(ChristmasHat)

// ---- The chest ----

void LockedChestTestGraphicSwap::Init() {
	Ref<engine::SceneObject> chest = Object()->Parent();
	originalArt = chest->Get<SpriteRenderer>();
	newArt = Get<SpriteRenderer>();
	if (!newArt)
		Globals::ReportError(
			"Could not get new chest art! We need it set, as this is the new default as of 5/15/2018! chest: " +
			chest->Name());
	SetChestGraphic();
}

// An icon switches all its sprites on when it has been laid out, so the swap is made again for two frames.
void LockedChestTestGraphicSwap::Update() {
	SetChestGraphic();
	if (++m_updatedFrames > 1)
		SetEnabled(false);
}

void LockedChestTestGraphicSwap::SetChestGraphic() {
	if (originalArt)
		originalArt->SetEnabled(false);
	if (newArt)
		newArt->SetEnabled(true);
}

// A template has nothing to set in it.
void LockedChestTestGraphicSwap::Describe(engine::Description<LockedChestTestGraphicSwap> &d) {}
REGISTER_COMPONENT(LockedChestTestGraphicSwap)

// ---- One of several looks ----

void Component_RandomizedSprite::Awake() {
	// Looks have a generator of their own, so that they take no draw away from loot and merges.
	static std::minstd_rand s_looks;
	if (!sprites.empty())
		spriteRenderer->sprite = sprites[s_looks() % sprites.size()];
}

void Component_RandomizedSprite::Describe(engine::Description<Component_RandomizedSprite> &d) {
	d.Field("spriteRenderer", &Component_RandomizedSprite::spriteRenderer);
	d.Field("sprites", &Component_RandomizedSprite::sprites);
}
REGISTER_COMPONENT(Component_RandomizedSprite)
