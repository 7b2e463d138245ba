/*
 * Offers the player a copy of a new object, shown in a glass case for a limited time. CreateCase
 * rolls the chance and makes a case whose first loot names the object's kind. Once the case
 * exists, OnProgressionDupeCaseCreation gives it an icon, a time bar and a timer, or takes up the
 * timer it had. The timer's listener moves the bar and destroys the case at the end. A bought case
 * is a different prefab, which shatters when tapped and is replaced by the copy. GetDupeId ties
 * case, timer and stored status together.
 */
#include "economy/bundles/HwProgressionDupeController.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/looks/EffectSwitches.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/meters/ProgressMeter_TimeDown.h"
#include "board/object/DrawnObject.h"
#include "economy/bundles/BundleData.h"
#include "economy/bundles/ProgressionDupe.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "engine/log/Log.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Format.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"
#include "foundation/values/HwDate.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Flasher.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
using Controller = HwProgressionDupeController;

namespace {

// The most of the case's height that its copy may take.
constexpr float ICON_SHARE = 0.85f;
// Of the way from the middle of the case to its foot, how far the copy sinks.
constexpr float ICON_SINKS_BY = 0.75f;
// Longer than the 0.75 seconds the case still has after shattering, so the shards must be detached
// from it.
constexpr float SECONDS_OF_SHARDS = 3;

ITimerService &Timers() {
	return *HwServices::GetTimerService();
}

// Null if the case has no loot or the name is no known kind, so callers test the result before
// using it.
Def<MatchObjectDefinition> KindIn(Ref<DrawnObject> glassCase) {
	std::string name = Controller::GetLoot(glassCase);
	return name.empty() ? nullptr : MatchObjectDefinition::TryGetDef(name);
}

void SendStep(const std::string &step, Ref<DrawnObject> glassCase, const TimerData &timer) {
	if (Def<MatchObjectDefinition> kind = KindIn(glassCase))
		HwAnalyticsHelper::SendProgressionDupeEvent(step, kind, 0, float(timer.RemainingTime), -1);
}

} // namespace

// ---- Questions ----

std::string Controller::GetDupeId(Case glassCase) {
	// The GUID keeps apart two cases made from the same prefab. The id is the key of the timer and
	// of the stored status.
	return glassCase->Definition->PrefabName + glassCase->GUID_String();
}

// What stands on no cell gets the smallest case.
std::string Controller::GetPrefabForWidthAndHeight(Def<MatchObjectDefinition> kind, bool purchased) {
	// A bought case for a kind 2 wide and 1 high ends in "_Purchased_2x1", and a size of 0x0 is
	// raised to 1x1.
	return engine::Format("{0}_{1}{2}x{3}", PrefabDB::kPrefabName_ProgressionDupeCase, purchased ? "Purchased_" : "",
						  std::max(kind->WidthInTiles, 1), std::max(kind->HeightInTiles, 1));
}

std::string Controller::GetLoot(Case glassCase) {
	// Only the first loot counts, as a case holds a single copy.
	if (glassCase->CustomLootBundle()->HasPrefabLoot())
		return glassCase->CustomLootBundle()->GetPrefabAtIndex(0);
	Globals::ReportError("Tried to obtain prefab from loot bundle but it was empty.");
	return {};
}

bool Controller::ShouldDupe(Ref<DrawnObject> object) {
	bool inEvent = Game::InAnEventArea();
	// The roll is made only for kinds that have a chance in this sort of area.
	return object->Definition->HasDupeChance(inEvent) && Globals::Chance(object->Definition->GetDupeChance(inEvent));
}

// ---- On offer ----

void Controller::CreateCase(Ref<DrawnObject> mainNewObject) {
	// The test switch skips the roll, but not the check for room on the board below.
	if (!ConsoleCommandsNew::TEST_ALWAYS_PROGRESSION_DUPE && !ShouldDupe(mainNewObject))
		return;
	Def<MatchObjectDefinition> kind = mainNewObject->Definition;
	if (Board::Instance()->BoardTooFullFor(kind))
		return;
	engine::Vec3 center = mainNewObject->DrawnCenter();
	// The kind's name travels as the case's loot, which is where GetLoot finds it again.
	DrawnObject::CreateAndSwoopAndSetCustomLootBundle(GetPrefabForWidthAndHeight(kind, false), {center.x, center.y},
													  kind->PrefabName, nullptr, false);
}

void Controller::OnProgressionDupeCaseCreation(Case glassCase) {
	std::string id = GetDupeId(glassCase);
	// An existing timer means the case was here before. Expired and unbought, it is destroyed at
	// once; in another state than STARTED, it is left alone; still running, it gets its looks and
	// listener back. Without a timer the offer is new.
	std::shared_ptr<TimerData> timer = Timers().GetTimer(id);
	AudioManager::Play(&AudioManager::SFX_DupeAppears);
	if (timer && timer->Status == EnumTimerStatus::EXPIRED && !ShopSaveManager::HasPurchasedProgressionDupe(id))
		return DestroyDupeCase(glassCase, id, *timer);
	if (timer && timer->Status != EnumTimerStatus::STARTED)
		return;

	CreateDupeIcon(glassCase);
	// The bar must be attached before AddListener, which fills it in at once.
	AttachProgressMeterTimer(glassCase);
	// A running timer keeps its remaining time, and "visible" is sent only for a new offer.
	if (timer)
		return AddListener(glassCase);
	StartTimer(glassCase);
	// GetTimer is dereferenced without a test, so StartTimer has to have added the timer first.
	SendStep("visible", glassCase, *Timers().GetTimer(id));
}

void Controller::StartTimer(Case glassCase) {
	std::string id = GetDupeId(glassCase);
	int seconds = Game::InAHomeArea() ? BrightmarrowAppConfig::PROGRESSION_HOME_DUPE_DURATION()
									  : BrightmarrowAppConfig::PROGRESSION_EVENT_DUPE_DURATION();
	HwServices::GetDB()->SetInt(id, int(BundleStatus::ACTIVE));
	Timers().AddTimer(std::make_shared<TimerData>(id, HwDate::UtcNow(), seconds), true);
	AddListener(glassCase);
}

void Controller::StopTimer(const std::string &id) {
	Timers().StopTimer(id);
}

void Controller::AddListener(Case glassCase) {
	std::string id = GetDupeId(glassCase);
	// A case that has been in an orb is a new object, which the listener of its former self doesn't know.
	Timers().RemoveListener(id);
	// The listener is kept under the id, not by the case, and can be called after the case has
	// gone. Hence the test of the Ref before it is used.
	Timers().AddListener(id, [glassCase](const std::string &timerID, double, double, EnumTimerStatus) {
		std::shared_ptr<TimerData> timer = Timers().GetTimer(timerID);
		if (!glassCase)
			return;
		UpdateObjectTimerBar(glassCase, timer);
		// The local shared pointer keeps the timer's data alive while DestroyDupeCase stops that
		// timer.
		if (timer && timer->Status == EnumTimerStatus::EXPIRED)
			DestroyDupeCase(glassCase, timerID, *timer);
	});
	// Sets the bar right away instead of leaving it empty until the next tick.
	UpdateObjectTimerBar(glassCase, Timers().GetTimer(id));
}

void Controller::AttachProgressMeterTimer(Case glassCase) {
	glassCase->AttachProgressBar(PrefabDB::kPrefabName_BundleTimeDownMeter_Dupe, false, 0);
}

void Controller::UpdateObjectTimerBar(Case glassCase, std::shared_ptr<TimerData> timer) {
	Ref<Component_ProgressMeter> meter = glassCase->GetProgressBar();
	Ref<ProgressMeter_TimeDown> countdown =
		meter && meter->ProgressBar ? meter->ProgressBar->GetBelow<ProgressMeter_TimeDown>(true) : nullptr;
	if (!countdown)
		return;
	// Without a timer both values are 0, so the bar shows no time from an earlier one.
	countdown->m_duration = timer ? float(timer->Duration) : 0;
	countdown->m_secondsLeft = timer ? float(timer->RemainingTime) : 0;
}

void Controller::DestroyDupeCase(Case glassCase, const std::string &id, const TimerData &timer) {
	// The event reads the kind from the case's loot and the effect below reads its position, so
	// both come before the case is destroyed.
	SendStep("expire", glassCase, timer);
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_EarthImpact,
								{glassCase->X(), glassCase->Y(), glassCase->GetProperZDepth() - 0.5f});
	glassCase->DestroyDrawnObject();
	HwServices::GetDB()->SetInt(id, int(BundleStatus::EXPIRED));
	StopTimer(id);
}

void Controller::CreateDupeIcon(Case glassCase) {
	Def<MatchObjectDefinition> kind = KindIn(glassCase);
	Ref<DrawnObject> icon = kind ? DrawnObject::Create(kind->PrefabName) : nullptr;
	if (!icon)
		return;
	icon->InitAsDrawOnly();
	// A new case is still growing, and is measured as it will stand.
	Ref<engine::SceneObject> holder = glassCase->Object();
	engine::Vec3 growing = holder->LocalScale();
	holder->SetLocalScale(glassCase->m_restingScale);

	icon->SetRootPosition(glassCase->DrawnCenter());
	// In a case 2 high there is room for 1.7: a copy 3 high is scaled until its largest side is
	// 1.7, and one 1.5 high keeps its size.
	if (float room = ICON_SHARE * glassCase->Height(); icon->Height() > room)
		icon->SetLocalScaleToXOnLargestSide(room);
	icon->m_restingScale = icon->Object()->LocalScale();
	icon->Root()->SetParent(holder);
	// The skull is drawn off its middle.
	float x = kind->PrefabName == "Hero_DragonSkull" ? 0.35f : 0;
	// The icon is centred first, because the gap measured next has to start from there.
	icon->Root()->SetLocalPosition({x, 0, 0.01f});
	// The gap between the lower edges of icon and case. With a gap of 0.4 the icon moves down by
	// 0.75 * 0.4 = 0.3, so it stays above the foot, and a large icon sinks less than a small one.
	float aboveFoot = icon->Renderer()->WorldBounds().min.y - glassCase->Renderer()->WorldBounds().min.y;
	icon->Root()->SetLocalPosition({x, -ICON_SINKS_BY * aboveFoot, 0.01f});
	// With its colliders off, the icon can't catch taps meant for the case.
	for (Ref<engine::Collider> collider : icon->Root()->GetAllBelow<engine::Collider>(true))
		collider->SetEnabled(false);
	// The icon is a child of the case by now, so it grows along with it from here.
	holder->SetLocalScale(growing);
}

void Controller::CustomCall_ProgressionDupeDialogOpen(Case glassCase) {
	engine::Log::Info(
		engine::Format(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> CustomCall_ProgressionDupeDialogOpen : {0} -- {1}",
					   glassCase->Definition->PrefabName, glassCase->HasCustomLoot()));
	std::string id = GetDupeId(glassCase);
	std::shared_ptr<TimerData> timer = Timers().GetTimer(id);
	// A bought, unknown or expired offer opens no dialog, even if its case can still be tapped.
	if (ShopSaveManager::HasPurchasedProgressionDupe(id) || !timer || timer->Status == EnumTimerStatus::EXPIRED)
		return;
	Def<MatchObjectDefinition> kind = KindIn(glassCase);
	if (!kind)
		return;
	InLevel_UIEventHandler::Instance()->ShowProgressionDupeOffer(glassCase, kind->PrefabName);
	SendStep("click", glassCase, *timer);
}

// ---- Bought ----

void Controller::OnProgressionDupeCasePurchasedCreation(Case glassCase) {
	Ref<engine::SceneObject> cracks = glassCase->Get<ProgressionDupe>()->cracks->Object();
	cracks->SetLocalPosition({cracks->LocalPosition().x, cracks->LocalPosition().y, 0});
	// A bought case has no countdown, so its bar goes.
	glassCase->DetachProgressBar();
	CreateDupeIcon(glassCase);
	glassCase->ShowConfirmationPopup();
	AudioManager::Play(&AudioManager::SFX_DupeGlassCracks_1);
	AudioManager::Play(&AudioManager::SFX_DupeGlassCracks_2);
}

void Controller::CustomCall_ProgressionDupePurchasedTap(Case glassCase) {
	// The exchange returns the old value, so only the first tap starts the routine. A second one
	// would award another copy.
	if (!std::exchange(glassCase->Get<ProgressionDupe>()->isShattering, true))
		StartRoutine(AwardDupe(glassCase));
}

// The routine ends with its scene, and so does the case.
engine::Routine Controller::AwardDupe(Case glassCase) {
	constexpr engine::Vec3 UNIT{1, 1, 1};
	Ref<ProgressionDupe> parts = glassCase->Get<ProgressionDupe>();
	for (Ref<engine::ParticleSystem> particles : glassCase->Object()->GetAllBelow<engine::ParticleSystem>()) {
		particles->Object()->SetLocalScale(UNIT);
		particles->Play();
	}
	parts->explosionParent->SetLocalScale(UNIT);
	co_await engine::Seconds{0.8f};
	// The case may be destroyed during a wait, so it is tested after each one before it is touched
	// again.
	if (!glassCase)
		co_return;

	AudioManager::Play(&AudioManager::SFX_DupeGlassShatters);
	co_await engine::Seconds{0.2f};
	if (!glassCase)
		co_return;

	for (Ref<engine::ParticleSystem> particles : glassCase->Object()->GetAllBelow<engine::ParticleSystem>()) {
		// Detached, the shards outlive the case, and the kill timer removes them. The scale is set
		// after detaching, when the case's own scale no longer applies.
		particles->Object()->SetParent(nullptr);
		particles->Object()->Add<Component_AutoKillTimer>()->Init(SECONDS_OF_SHARDS);
		particles->Object()->SetLocalScale(UNIT);
	}
	// Only glass and cracks are hidden. The case itself stays until the copy takes its place, 0.8
	// + 0.2 + 0.75 = 1.75 seconds after the tap.
	parts->glass->SetEnabled(false);
	parts->cracks->SetEnabled(false);
	co_await engine::Seconds{0.75f};
	if (!glassCase)
		co_return;

	Def<MatchObjectDefinition> kind = KindIn(glassCase);
	// Without a known kind the case just goes. Otherwise the copy replaces it, and flashes only if
	// it could be made.
	if (!kind)
		glassCase->DestroyDrawnObject();
	else if (Ref<DrawnObject> copy = glassCase->DestroyAndReplaceWith(kind, false))
		Flasher::FlashWhite(copy);
}

REGISTER_COMPONENT(HwProgressionDupeController)
