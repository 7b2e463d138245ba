/*
 * Shows a ship while there is a daily quest, and swaps one vortex for another when there is none.
 * Update compares the ship's visibility with the quest manager on each frame, and a difference
 * means that a quest has come or gone. A new quest makes the ship grow and gives it a progress
 * widget; the end of one removes both. An object that is only a picture is set up once in Start
 * and then disabled.
 */
#include "liveops/quest/Component_DailyQuest_Ship.h"

#include "app/Game.h"
#include "board/behaviours/InWorldUI.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "engine/motion/Tweens.h"
#include "foundation/assets/PrefabNames.h"
#include "liveops/quest/Component_Lumo_DailyQuest_Progress.h"
#include "liveops/quest/DailyQuestManager.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;

namespace {

// The name lets a new arrival find and stop a growth that is still running.
constexpr const char *GROWTH = "ShipArrives";
constexpr float SECONDS_BEFORE_GROWTH = 1.5f;
constexpr float SECONDS_OF_GROWTH = 2;
constexpr float POPUP_HEIGHT = 1.5f;

const DailyQuestManager *Quests() {
	return Game::Instance ? Game::Instance->DailyQuestManager_.get() : nullptr;
}

} // namespace

void Component_DailyQuest_Ship::Awake() {
	if (!Quests())
		return;
	// Sets the state before the first Update, so a quest that is already there doesn't count as
	// new and the ship stands at full size without the arrival.
	ShowMoored(Quests()->HasQuest());
	newQuestIndicator->SetActive(Quests()->HasQuest() && Quests()->ShouldShowNotLookedIndicator());
}

void Component_DailyQuest_Ship::Start() {
	// Only now is it known whether the object is a picture.
	if (drawnObject->IsIcon || !Quests()) {
		SetShipVisibility(true);
		for (Ref<engine::SceneObject> part : {newQuestIndicator, vortexOff, vortexOn})
			part->SetActive(false);
		// In a dialog there is no shore to keep clear of.
		if (drawnObject->State() == MatchStateID::Icon)
			drawnObject->LocalPositionAnimTarget()->SetLocalPosition({});
		// Without this, Update would go on to hide the picture's ship whenever there is no quest.
		SetEnabled(false);
		return;
	}
	for (Ref<engine::SceneObject> vortex : {vortexOff, vortexOn})
		vortex->SetLocalScale({0.5f, 0.5f, 0.5f});
	// Awake has already shown this ship, so Update will see no change and won't make the widget.
	if (IsVisible())
		CreatePopup();
}

void Component_DailyQuest_Ship::Update() {
	// The exchange sets the flag and returns its old value, so the search runs on the first Update
	// only. If another ship is found, this one removes itself and skips the rest.
	if (!std::exchange(checkedForDupes, true)) {
		if (Ref<DrawnObject> first = DailyQuestManager::GetShip(); first && first != drawnObject)
			return drawnObject->DestroyDrawnObject(DeathReasonID::Error);
	}
	// Start has disabled the component if there was no manager, so it isn't tested again.
	const DailyQuestManager &quests = *Quests();
	// Equal values mean that nothing has changed: either the ship is there and its progress is
	// refreshed, or both are absent.
	if (IsVisible() == quests.HasQuest()) {
		if (quests.HasQuest())
			ShowProgress(quests);
		return;
	}
	// Also brings the renderer in line with the quest. Otherwise the next frame would see the same
	// difference and start the arrival again.
	ShowMoored(quests.HasQuest());
	if (quests.HasQuest()) {
		SpawnAnimation();
		CreatePopup();
		return;
	}
	DestroyPopup();
	newQuestIndicator->SetActive(false);
	if (drawnObject->Selected())
		drawnObject->Deselect();
}

void Component_DailyQuest_Ship::OnDestroy() {
	DestroyPopup();
}

// ---- The ship ----

bool Component_DailyQuest_Ship::IsVisible() const {
	// The renderer's flag is the only record of whether the ship is there, so hiding the renderer
	// for another reason would look like a lost quest.
	return shipRenderer->Enabled();
}

void Component_DailyQuest_Ship::SetShipVisibility(bool visible) {
	shipRenderer->SetEnabled(visible);
	mirt->SetActive(visible);
}

void Component_DailyQuest_Ship::ShowMoored(bool isMoored) {
	SetShipVisibility(isMoored);
	shipCollider->SetEnabled(isMoored);
	vortexOff->SetActive(!isMoored);
	vortexOn->SetActive(isMoored);
}

void Component_DailyQuest_Ship::SpawnAnimation() {
	// An earlier arrival would otherwise wait on and set the scale or show the tip a second time.
	m_arrival.Stop();
	m_arrival = StartRoutine(Arrive());
}

engine::Routine Component_DailyQuest_Ship::Arrive() {
	Ref<engine::SceneObject> root = drawnObject->Root();
	engine::Tweens::Stop(root, GROWTH);
	// Set at once, so the ship is too small to see during the delay of 1.5 seconds.
	root->SetLocalScale({0, 0, 1});
	engine::Tweens::ScaleTo(root, {1, 1},
							{.name = GROWTH,
							 .time = SECONDS_OF_GROWTH,
							 .delay = SECONDS_BEFORE_GROWTH,
							 .ease = engine::EaseType::OutCubic});
	co_await engine::Seconds{SECONDS_BEFORE_GROWTH + SECONDS_OF_GROWTH};
	// A touch may have stopped the growth.
	root->SetLocalScale({1, 1, 1});
	co_await engine::Until{[] { return PopupManager::IsQuiet(); }};
	// The quest may have ended during the wait of 3.5 seconds or more.
	if (IsVisible())
		TomeTip::ShowGameTip(GameTipTypeID::Tip_QuestGiver);
}

// ---- Its widget ----

void Component_DailyQuest_Ship::CreatePopup() {
	DestroyPopup();
	Ref<engine::SceneObject> widget = InWorldUI::Create(PrefabDB::kPrefabName_DailyQuest_ProgressOverlay,
														{drawnObject->X(), drawnObject->Y() + POPUP_HEIGHT, 0});
	// Without a widget progressPopup stays null, and ShowProgress then updates only the indicator.
	if (!widget)
		return;
	widget->SetLocalScale(InWorldUI::ToPanelScale(Component_ProgressMeter::k_LumotoWorldProgressMeterScale * 2));
	progressPopup = widget->Get<Component_Lumo_DailyQuest_Progress>();
	// Has to start hidden: ShowProgress sets the item's icon only when it switches the widget on.
	widget->SetActive(false);
}

void Component_DailyQuest_Ship::DestroyPopup() {
	if (progressPopup)
		engine::Destroy(progressPopup->Object());
	// Lets this be called again, or with no widget, without effect.
	progressPopup = nullptr;
}

void Component_DailyQuest_Ship::ShowProgress(const DailyQuestManager &quests) {
	newQuestIndicator->SetActive(quests.ShouldShowNotLookedIndicator());
	if (!progressPopup)
		return;
	// A saved quest may ask for a kind that the game no longer has.
	bool isShown = quests.ShouldShowProgressIndicator() && quests.GetRequestedItemDefinition();
	// The icon is set only on the change to shown, while the buttons and counts below follow the
	// quest on every frame.
	if (progressPopup->Object()->IsActive() != isShown) {
		progressPopup->Object()->SetActive(isShown);
		if (isShown)
			progressPopup->SetItemIcon(quests.GetRequestItemPrefab());
	}
	if (!isShown)
		return;
	progressPopup->ToggleGiveButton(quests.ShouldShowCollectItemsButton());
	progressPopup->ToggleCollectButton(quests.ShouldShowCompleteQuestButton());
	progressPopup->SetProgress(quests.GetCollectedItemCount(), quests.GetRequestItemCount());
}

void Component_DailyQuest_Ship::Describe(engine::Description<Component_DailyQuest_Ship> &d) {
	using Ship = Component_DailyQuest_Ship;
	d.Field("newQuestIndicator", &Ship::newQuestIndicator);
	d.Field("drawnObject", &Ship::drawnObject);
	d.Field("shipRenderer", &Ship::shipRenderer);
	d.Field("shipCollider", &Ship::shipCollider);
	d.Field("mirt", &Ship::mirt);
	d.Field("vortexOff", &Ship::vortexOff);
	d.Field("vortexOn", &Ship::vortexOn);
}
REGISTER_COMPONENT(Component_DailyQuest_Ship)
