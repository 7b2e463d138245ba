/*
 * Shows, hides and counts down a button for one timed bundle, and opens the bundle's dialog on a
 * click. Init starts two polls on the level's HUD: one keeps the button visible while
 * currentBundle can be bought, the other hides it until _bundleActive is set. The end of the
 * countdown marks the bundle EXPIRED in the store, which is also what IsPurchasable relies on. The
 * two static questions at the end don't depend on a button.
 */
#include "economy/bundles/Component_Lumo_ManualTimedOffer.h"

#include "economy/bundles/BundleData.h"
#include "economy/bundles/IBundleService.h"
#include "economy/bundles/ModalTimedBundleDefinition.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/event/HwEventDefinition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/WorldMap_UIEventHandler.h"

using engine::Ref;
using TimedOffer = Component_Lumo_ManualTimedOffer;

namespace {

constexpr float TOGGLE_POLL_SECONDS = 0.5f;
constexpr float BUNDLE_POLL_SECONDS = 2;

// Works for either HUD class, as both have a HwCinematicController_. A HUD or controller that
// isn't there counts as no cinematic.
template <class Hud>
bool IsInCinematic() {
	Ref<HwCinematicController> controller = Hud::Exists() ? Hud::Instance()->HwCinematicController_ : nullptr;
	return controller && controller->IsInCinematic();
}

} // namespace

void TimedOffer::Init() {
	// The polls are started on this HUD, so without an active one there is nothing to run them.
	if (!InLevel_UIEventHandler::Exists() || !InLevel_UIEventHandler::Instance()->Object()->IsActive())
		return;
	// Stopping the old polls first keeps a second Init from leaving two of each running.
	m_togglePoll.Stop();
	m_bundlePoll.Stop();
	m_togglePoll = InLevel_UIEventHandler::Instance()->StartRoutine(PollToggle(this));
	m_bundlePoll = InLevel_UIEventHandler::Instance()->StartRoutine(PollBundles(this));
}

bool TimedOffer::IsPurchasable() const {
	// The null check comes first, so an unbound button is simply not purchasable.
	return currentBundle && HwServices::GetBundleService()->IsBundlePurchasable(currentBundle);
}

// It is static and takes a Ref because it runs on the HUD and may outlive the button. The loop
// ends once the Ref is empty.
engine::Routine TimedOffer::PollToggle(Ref<TimedOffer> self) {
	while (self) {
		bool isPurchasable = self->IsPurchasable();
		self->Object()->SetActive(isPurchasable);
		// After the first no the poll is over, and only another Init brings it back.
		if (!isPurchasable)
			break;
		co_await engine::Seconds{TOGGLE_POLL_SECONDS};
	}
}

engine::Routine TimedOffer::PollBundles(Ref<TimedOffer> self) {
	while (self && !self->_bundleActive) {
		self->CheckForActiveBundles();
		co_await engine::Seconds{BUNDLE_POLL_SECONDS};
	}
}

void TimedOffer::CheckForActiveBundles() {
	Object()->SetActive(false);
}

void TimedOffer::OnButtonClicked() {
	// Asked again here, since the answer may have changed since the last poll, up to half a second
	// ago.
	if (IsPurchasable())
		PopupManager::Show(std::make_shared<ModalTimedBundleDefinition>(currentBundle), PopupAdditionMode::STACK);
}

void TimedOffer::TimerListener(const std::string &, double, double remaining, EnumTimerStatus status) {
	if (status == EnumTimerStatus::EXPIRED)
		StopTimerForCurrentBundle();
	else
		CountdownLabel->SetText(HwEventDefinition::FormatTimeSpanWithUnits(engine::TimeSpan::FromSeconds(remaining)));
}

void TimedOffer::StopTimerForCurrentBundle() {
	if (!currentBundle)
		return;
	// currentBundle stays set, so it is this stored status that makes IsPurchasable say no from
	// here on.
	HwServices::GetDB()->SetInt(currentBundle->ID, int(BundleStatus::EXPIRED));
	HwServices::GetBundleService()->StopBundleTimer(currentBundle->ID);
	Object()->SetActive(false);
}

bool TimedOffer::IsTimedBundleAvailable(const std::string &bundleId, const std::string &bundleUnlockLevel) {
	// The level must be known and won at least once, and the chest not yet bought.
	auto *level = LevelDataManager::LevelData.TryGetValue(bundleUnlockLevel);
	if (!level || (*level)->TimesWon == 0 || ShopSaveManager::HasPurchasedTimedBundleChest(bundleId))
		return false;
	return HwDate::UtcNow() >= engine::DateTime(2018, 5, 30, 22, 0, 0);
}

bool TimedOffer::IsReadyToShowTimedBundlePopup() {
	// Both are worked out before the test so that the log can name them. If both are false there,
	// another popup was in the way.
	bool onMap = IsInCinematic<WorldMap_UIEventHandler>(), inLevel = IsInCinematic<InLevel_UIEventHandler>();
	if (!ModalDialogCounter::AreAnyPopupsShowing() && !onMap && !inLevel)
		return true;
	engine::Log::Info(
		engine::Format("Not showing popup timed offer popup. Is in cinematic: {0} | {1}", onMap, inLevel));
	return false;
}

// Its template is inactive from the start.
void TimedOffer::Describe(engine::Description<TimedOffer> &d) {
	d.Field("CountdownLabel", &TimedOffer::CountdownLabel);
	d.Operation("OnButtonClicked", &TimedOffer::OnButtonClicked);
}
REGISTER_COMPONENT(Component_Lumo_ManualTimedOffer)
