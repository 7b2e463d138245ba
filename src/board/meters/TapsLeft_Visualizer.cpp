/*
 * Keeps as many icons visible as the parent object has taps left, up to the number of child spots.
 * Init reads the spots and the icon's prefab, and removes the component when something it needs is
 * missing. TapAmountChanged then adds or hides icons in slots picked by chance. An icon is made
 * when its slot is first used, hidden and shown again after that, and destroyed in OnDestroy.
 */
#include "board/meters/TapsLeft_Visualizer.h"

#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Colliders.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Ref;

void TapsLeft_Visualizer::Start() {
	if (!m_initialized)
		Init();
}

void TapsLeft_Visualizer::Init() {
	// Set first, so that an Init that failed isn't tried again; SlotCount then stays 0 and
	// TapAmountChanged does nothing.
	m_initialized = true;
	m_drawnObject = Object()->Parent() ? Object()->Parent()->Get<DrawnObject>() : nullptr;
	if (!m_drawnObject)
		return KillSelf("TapsLeft_Visualizer was not a direct child of a DrawnObject. It needs to be. Suiciding now.");
	Locators = Globals::GetChildren(Object());
	if (Locators.empty())
		return KillSelf("TapsLeft_Visualizer has no children. It expects 1 or more child game objects to use as "
						"locators for the icons it will show.");
	// On the board a spot only gives a size; what is painted there is for icons. A finger on it means the object below.
	for (Ref<engine::SceneObject> spot : Locators) {
		if (Ref<engine::Collider> box = spot->Get<engine::Collider>())
			box->SetEnabled(false);
		if (!m_drawnObject->IsIcon)
			for (Ref<engine::SceneObject> painted : Globals::GetChildren(spot))
				painted->SetActive(false);
	}
	engine::Def<OnTapBehaviorDefinition> tap = m_drawnObject->Definition->TapBehavior;
	if (!tap)
		return KillSelf("TapsLeft_Visualizer is part of a DrawnObject with no TapBehavior. Killing self.");
	m_drawnIconPrefab = tap->CreateOnTap() ? tap->CreateOnTap()->GetDefaultLootPrefab() : "";
	if (m_drawnIconPrefab.empty())
		return KillSelf("TapsLeft_Visualizer is part of a DrawnObject with no DefaultLoot in a TapBehavior that we can "
						"use to create the DrawnIcon for the visuals.");
	// These stay unset until all checks have passed. Both lists get an entry for each spot, so one
	// slot number fits all three.
	SlotCount = int(Locators.size());
	CurrentIcons.assign(Locators.size(), nullptr);
	DrawnIcons.assign(Locators.size(), false);
}

void TapsLeft_Visualizer::KillSelf(const std::string &message) {
	Globals::ReportError(message);
	SetEnabled(false);
	engine::Destroy(Ref<engine::Component>(this));
}

void TapsLeft_Visualizer::TapAmountChanged() {
	if (!m_initialized)
		Init();
	if (SlotCount == 0)
		return;
	// At most one of the two calls has work: from 5 icons to 3 taps the first finds -2 missing,
	// and the second hides two.
	AddOrShowIcons(m_drawnObject->m_tapsLeft);
	HideIcons(m_drawnObject->m_tapsLeft);
}

int TapsLeft_Visualizer::GetNumActiveIcons() const {
	return int(std::ranges::count(DrawnIcons, true));
}

int TapsLeft_Visualizer::PickSlot(bool shown) const {
	// With slots shown, hidden, shown and a hidden one wanted, a draw of 0 misses and the search
	// gives 1. With none to find it gives the list's length, which is SlotCount.
	int slot = Globals::RandomInt(0, SlotCount - 1);
	return DrawnIcons[slot] == shown ? slot : int(std::ranges::find(DrawnIcons, shown) - DrawnIcons.begin());
}

// ---- More ----

void TapsLeft_Visualizer::AddOrShowIcons(int targetNum) {
	// The count is taken once, so an icon that can't be made doesn't keep the loop going. Three
	// slots, five taps and one icon give 2.
	for (int missing = std::min(SlotCount, targetNum) - GetNumActiveIcons(); missing > 0; missing--)
		AddOrShowIcon();
}

void TapsLeft_Visualizer::AddOrShowIcon() {
	int slot = PickSlot(false);
	if (slot == SlotCount)
		return;
	if (CurrentIcons[slot])
		EnableIconInSlot(slot);
	else
		CreateIconInSlot(slot);
}

void TapsLeft_Visualizer::CreateIconInSlot(int slot) {
	Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForInWorld(m_drawnIconPrefab);
	if (!icon)
		return;
	if (Ref<engine::Collider> box = Locators[slot]->Get<engine::Collider>())
		icon->SetLocalScaleToXOnLargestSide(box->WorldBounds().Size().x);
	// Taken after the scaling, so that the fitted size counts as the icon's resting size.
	icon->m_restingScale = icon->Object()->LocalScale();
	icon->Root()->SetParent(Locators[slot]);
	icon->Root()->SetLocalPosition({0, 0, -0.1f});
	icon->Root()->SetLocalRotation({});
	// EnableIconInSlot reads the icon from this list, so it has to be stored before that call.
	CurrentIcons[slot] = icon;
	// What grows on sleeping land is as grey as the rest.
	if (m_drawnObject->Dead())
		m_drawnObject->DeathComponent->UpdateRendererSetAndAlignVisuals();
	EnableIconInSlot(slot);
}

void TapsLeft_Visualizer::EnableIconInSlot(int slot) {
	DrawnIcons[slot] = true;
	CurrentIcons[slot]->Root()->SetActive(true);
	ObjectAnim::PlayNewObjectAppear(CurrentIcons[slot], false);
	AudioManager::PlayAt(&AudioManager::SFX_ObjectGrowsOrMiscAppears, m_drawnObject->DrawnObjectPosition());
}

// ---- Fewer ----

void TapsLeft_Visualizer::HideIcons(int targetNum) {
	// Without the lower bound of 0 a negative target would never be reached, and the loop wouldn't
	// end.
	while (GetNumActiveIcons() > std::max(0, targetNum))
		HideIcon();
}

void TapsLeft_Visualizer::HideIcon() {
	if (int slot = PickSlot(true); slot < SlotCount)
		HideIconInSlot(slot);
}

void TapsLeft_Visualizer::HideIconInSlot(int slot) {
	// The icon stays in CurrentIcons, so that AddOrShowIcon can show it again.
	CurrentIcons[slot]->Root()->SetActive(false);
	DrawnIcons[slot] = false;
}

void TapsLeft_Visualizer::OnDestroy() {
	for (Ref<DrawnObject> icon : CurrentIcons)
		if (icon)
			icon->DestroyDrawnObject_UI_Icon();
}

// A template has nothing to set in it.
void TapsLeft_Visualizer::Describe(engine::Description<TapsLeft_Visualizer> &d) {}
REGISTER_COMPONENT(TapsLeft_Visualizer)
