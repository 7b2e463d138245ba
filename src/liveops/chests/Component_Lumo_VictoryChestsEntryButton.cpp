/*
 * Keeps the chest slots of the HUD in step with the inventory. Awake stores the scene object in a
 * static reference, so ShowChestHUD can show or hide it without an instance. While enabled, the
 * component refreshes on the manager's UpdatedChests event and again in Update, which also draws
 * the countdown and plays a sound when the unlocking ends. A tap opens the room only while the
 * static isButtonActive is true.
 */
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/Component_Lumo_ModalVictoryChestRoom.h"
#include "liveops/chests/VictoryChestManager.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"

#include <utility>

using EntryButton = Component_Lumo_VictoryChestsEntryButton;

namespace {

// While a scene is being made, the level before it still counts as played, and may give the first chest. So both the
// button and `ShowChestHUD`, which follows once the scene stands, ask this.
bool CanHaveChests() {
	return VictoryChestManager::FeatureIsActive() && LevelDataManager::UnlockedRewardsYet();
}

} // namespace

void EntryButton::ShowChestHUD(bool shouldShowInLevel) {
	// At home the button shows and works when false is passed. In an away level true shows it
	// without a working tap, and false hides it and leaves isButtonActive as it was.
	bool isShown = CanHaveChests() && (shouldShowInLevel || !Game::InAwayLevel());
	SetShown(s_button, isShown);
	if (isShown)
		isButtonActive = !shouldShowInLevel;
}

void EntryButton::Awake() {
	s_button = Object();
}

void EntryButton::OnEnable() {
	if (!CanHaveChests())
		return Object()->SetActive(false);
	// Joined only after the check above, so a button without chests isn't told of changes.
	VictoryChestManager::UpdatedChests.Add({this, &EntryButton::UpdateStatus});
	UpdateStatus();
}

void EntryButton::OnDisable() {
	// Must name the same object and method as the Add in OnEnable, or the handler would stay in
	// the event.
	VictoryChestManager::UpdatedChests.Remove({this, &EntryButton::UpdateStatus});
}

void EntryButton::UpdateStatus() {
	bool isAnyLocked = false, isAnyUnlocking = false, isAnyReady = false;
	for (size_t i = 0; i < VictoryChestManager::chestsInventory.size(); i++) {
		VictoryChestState state = VictoryChestManager::chestsInventory[i].GetState();
		// at() throws when a list has fewer sprites than the inventory has slots.
		SetShown(m_victoryChestsIdleLocked.at(i), state == VictoryChestState::Locked);
		SetShown(m_victoryChests_Unlocking.at(i), state == VictoryChestState::Unlocking);
		SetShown(m_victoryChestsReady.at(i), state == VictoryChestState::Ready);
		isAnyLocked |= state == VictoryChestState::Locked;
		isAnyUnlocking |= state == VictoryChestState::Unlocking;
		isAnyReady |= state == VictoryChestState::Ready;
	}
	// At most one of the two labels shows. With one chest locked and one ready it is labelReady;
	// as soon as any chest is unlocking, neither shows.
	SetShown(labelReady, isAnyReady && !isAnyUnlocking);
	SetShown(labelNew, isAnyLocked && !isAnyReady && !isAnyUnlocking);
}

void EntryButton::Update() {
	// Needed in every frame, because a chest turns from Unlocking to Ready by the clock alone.
	UpdateStatus();
	engine::Def<const VictoryChestVO> chest = VictoryChestManager::GetChestCurrentlyUnlocking();
	SetShown(slider, bool(chest));
	if (chest) {
		m_countdown.Show(*chest, slider, labelTimer);
		wasJustUnlocking = true;
	} else if (std::exchange(wasJustUnlocking, false)) {
		// Runs once, in the first frame without an unlocking chest, whatever ended the unlocking;
		// the exchange has already cleared the flag.
		labelTimer->SetText("");
		slider->SetValue(0);
		m_countdown.Reset();
		AudioManager::Play(&AudioManager::SFX_VictoryChest_TimerHitsZero);
	}
}

void EntryButton::Event_Pressed() {
	if (isButtonActive)
		PopupManager::Show(Component_Lumo_ModalVictoryChestRoom::k_prefabName, PopupAdditionMode::STACK);
}

void EntryButton::Describe(engine::Description<EntryButton> &d) {
	d.Field("m_victoryChestsReady", &EntryButton::m_victoryChestsReady);
	d.Field("m_victoryChestsIdleLocked", &EntryButton::m_victoryChestsIdleLocked);
	d.Field("m_victoryChests_Unlocking", &EntryButton::m_victoryChests_Unlocking);
	d.Field("slider", &EntryButton::slider);
	d.Field("labelTimer", &EntryButton::labelTimer);
	d.Field("labelNew", &EntryButton::labelNew);
	d.Field("labelReady", &EntryButton::labelReady);
	d.Operation("Event_Pressed", &EntryButton::Event_Pressed);
}
REGISTER_COMPONENT(Component_Lumo_VictoryChestsEntryButton)
