/*
 * Runs the shop panel, where a row of tabs leads to four pages, the gem store and the offers. The
 * table of pages gives each page's state, counts and way to open, so the methods for tabs need
 * only an index. SetTabActive passes a chosen tab on to the method that opens it. A page or a note
 * is shown only after HidePages has cleared what was there. Two indices are kept apart: m_openTab
 * is the page on show, or -1, while currentTabIndex remembers the page last tapped for the next
 * opening.
 */
#include "economy/shops/Component_Lumo_UberShop.h"

#include "ads_crm/offers/Component_Lumo_CRMOfferMenu.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/ShopLine.h"
#include "engine/core/Description.h"
#include "engine/core/Scenes.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "liveops/quest/DailyQuestManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/dialogs/TapDelay.h"
#include "ui/hud/HudParts.h"

#include <algorithm>

namespace BuildMenu = Component_Lumo_BuildMenu;
namespace Script = ScriptLocalization::Script;
namespace ShopMenu = Component_Lumo_ShopMenu;
namespace TimedShop = Component_Lumo_TimedShopMenu;
using engine::Ref;
using UberShop = Component_Lumo_UberShop;

// ---- A tab ----

void Component_Lumo_UberShop_Tab::SetSelected(bool isSelected) {
	SetShown(SelectedSprite, isSelected);
	SetShown(Arrow, isSelected);
	// The sash has a version for either state, and just one of them is switched on.
	SetShown(NewItemSashSelected, isSelected);
	SetShown(NewItemSashDeselected, !isSelected);
}

void Component_Lumo_UberShop_Tab::SetIsDisabled(bool isDisabled) {
	SetShown(LockedContainer, isDisabled);
	SetShown(Icon, !isDisabled);
}

void Component_Lumo_UberShop_Tab::Describe(engine::Description<Component_Lumo_UberShop_Tab> &d) {
	using Tab = Component_Lumo_UberShop_Tab;
	d.Field("SelectedSprite", &Tab::SelectedSprite);
	d.Field("Arrow", &Tab::Arrow);
	d.Field("Icon", &Tab::Icon);
	d.Field("NewItemSashSelected", &Tab::NewItemSashSelected);
	d.Field("NewItemSashDeselected", &Tab::NewItemSashDeselected);
	d.Field("LockedContainer", &Tab::LockedContainer);
}
REGISTER_COMPONENT(Component_Lumo_UberShop_Tab)

// ---- What the tabs have on offer ----

namespace {

// The counts are pointers, so each read gives the number as last counted and not a copy from when
// the table was made.
struct Page {
	bool (*isActive)();
	const int *pipCount;
	const int *newItemCount;
	void (*open)();
};

bool IsMerchantThere() {
	// The manager is tested for null before it is asked whether it is enabled.
	return Game::InAHomeArea() && !TimedShop::smartTimedShopIds.empty() && Game::Instance->DailyQuestManager_ &&
		   Game::Instance->DailyQuestManager_->IsEnabled();
}

void OpenTimedShop() {
	TimedShop::MenuButtonPressed();
	// Marked as seen before the pips are updated, because the count of new items depends on it.
	if (!TimedShop::HasStockBeenSeen())
		TimedShop::SetStockSeen(true);
	Currencies::UpdateShopPips();
}

// The pages in the order of the tabs.
constexpr Page PAGES[] = {
	{IsMerchantThere, &TimedShop::TimedShopCount, &TimedShop::TimedShopNewItemCount, OpenTimedShop},
	{[] { return ShopMenu::IsEggShopActive; }, &ShopMenu::EggShopCount, &ShopMenu::EggShopReadyToUnlockCount,
	 [] { ShopMenu::ShopMenuButtonPressed(ShopButtonID::EggShop); }},
	{[] { return ShopMenu::IsShopActive; }, &ShopMenu::ShopCount, &ShopMenu::ShopReadyToUnlockCount,
	 [] { ShopMenu::ShopMenuButtonPressed(ShopButtonID::ChestShop); }},
	{[] { return BuildMenu::IsBuildShopActive; }, &BuildMenu::BuildShopCount, &BuildMenu::BuildShopUnlockCount,
	 BuildMenu::BuildMenuButtonPressed},
};

bool IsPage(int index) {
	// True for 0 to 3. The -1 that stands for no open page gives false, so callers can pass
	// m_openTab unchecked.
	return index >= 0 && index < int(std::size(PAGES));
}

void Tell(const std::string &title, const std::string &body) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(title, body), PopupAdditionMode::STACK);
}

} // namespace

bool UberShop::GetIsActiveAtIndex(int index) {
	// The gem store and the offers count as active whatever their state, and OpenGemStore tells
	// the player when it can't open. Other indices outside the table are inactive, which keeps
	// them out of OnTabClicked.
	return IsPage(index) ? PAGES[index].isActive() : index == GEM_STORE || index == OFFERS;
}

int UberShop::GetPipCountAtIndex(int index) {
	// A count may be left over from when the page was active, so an inactive page gives 0 without
	// reading it.
	return IsPage(index) && GetIsActiveAtIndex(index) ? *PAGES[index].pipCount : 0;
}

int UberShop::GetNewItemCountAtIndex(int index) {
	return IsPage(index) && GetIsActiveAtIndex(index) ? *PAGES[index].newItemCount : 0;
}

void UberShop::RefreshAllPips() {
	for (int index = 0; index < int(TabButtons.size()); index++) {
		// The place in TabButtons is the index of the tab, so that list has to keep the order of
		// the table of pages.
		Ref<Component_Lumo_UberShop_Tab> tab = TabButtons[size_t(index)];
		tab->SetIsDisabled(!GetIsActiveAtIndex(index));
		if (Ref<Component_Lumo_ShopButton> button = tab->Get<Component_Lumo_ShopButton>()) {
			button->SetPipStatus(GetPipCountAtIndex(index));
			button->SetNewItemStatus(GetNewItemCountAtIndex(index) > 0);
		}
	}
}

// ---- Opening and closing ----

void UberShop::Awake() {
	for (Ref<Component_Lumo_UberShop_Tab> tab : TabButtons)
		tab->SetSelected(false);
	m_closer = Get<Component_Lumo_CloseWithBackButton>();
	if (m_closer)
		m_closer->HideCallback = {this, &UberShop::CloseShopClicked};
}

void UberShop::OnDestroy() {
	// The callback holds this panel, and the closer must not call it once it is destroyed.
	if (m_closer)
		m_closer->HideCallback = nullptr;
}

bool UberShop::IsShowing() const {
	return Object()->IsActiveSelf();
}

// The tutorial goes on only when a view of the shop opens, so a remembered build menu must not come first.
int UberShop::FirstTab() {
	if (ShopMenu::IsTutorialAtShopButton() && GetIsActiveAtIndex(CHESTS))
		return CHESTS;
	if (GetIsActiveAtIndex(currentTabIndex))
		return currentTabIndex;
	int index = 0;
	// Needs no bound, since it stops at the latest at a tab that is always active. If pages 0 and
	// 1 are inactive and page 2 is active, it gives 2.
	while (!GetIsActiveAtIndex(index))
		index++;
	return index;
}

void UberShop::Show() {
	Object()->SetActive(true);
	// Merges have changed prices since the last count.
	Currencies::UpdateShopPips();
	SetShown(lockIcon, !Game::CanMakePurchase());
	SetTabActive(FirstTab(), true);
}

// Without a page the panel would open the gem store, and that the panel, for ever.
void UberShop::ShowAgain() {
	// The gem store and the offers are never stored in m_openTab, so this also brings a page back
	// after their notes.
	if (!IsPage(m_openTab) && IsPage(FirstTab()))
		Show();
}

void UberShop::CloseShopClicked() {
	Object()->SetActive(false);
	// Resets m_openTab but not currentTabIndex, so the next Show can return to the same page.
	HidePages();
	Component_Lumo_PremiumCurrencyMenu::StopWaiting();
	// During a change of scenes, or outside a home area, closing saves nothing.
	if (Game::InAHomeArea() && !Game::IsChangingScenes)
		HwSaveLoad::SaveCamp(Game::Instance->CurrentLevel);
}

void UberShop::HidePages() {
	ShopMenu::Hide();
	BuildMenu::HideBuildMenu();
	TimedShop::HideTimedShopMenu();
	// The tab loses its mark before the index is reset, because m_openTab is the only record of
	// which one has it. A second call finds -1 and skips this.
	if (IsPage(m_openTab))
		SetTabActive(m_openTab, false);
	m_openTab = -1;
	SetShown(m_note, false);
	SetShown(MirtCountdownText, false);
}

// ---- Choosing a tab ----

void UberShop::OnTabClicked(int index) {
	if (!GetIsActiveAtIndex(index))
		return;
	// Whoever chooses something else has no use for a gem store that comes late.
	if (index != GEM_STORE)
		Component_Lumo_PremiumCurrencyMenu::StopWaiting();
	// Only pages are remembered, so the panel doesn't reopen on the gem store just because it was
	// the last tap.
	if (IsPage(index))
		currentTabIndex = index;
	// A tap on the page already on show neither opens it again nor starts the delay below. The gem
	// store is never equal to m_openTab, so it can be tapped again.
	if (index == m_openTab)
		return;
	SetTabActive(index, true);
	// Whoever has chosen the page knows what is there, and may soon buy.
	for (Ref<ShopLine> line : engine::Scenes::FindAll<ShopLine>())
		line->Get<TapDelay>()->Begin(ShopLine::SECONDS_FOR_ANOTHER_PRICE);
}

void UberShop::SetTabActive(int index, bool isActive) {
	// Switching off only takes the mark from the tab. Hiding the content is the work of HidePages.
	if (!isActive)
		TabButtons.at(size_t(index))->SetSelected(false);
	else if (index == GEM_STORE)
		OpenGemStore();
	else if (index == OFFERS)
		OpenOffers();
	else if (IsPage(index))
		OpenPage(index);
}

void UberShop::OpenPage(int index) {
	// Has to come first, for it sets m_openTab to -1 and hides the countdown, and would undo the
	// lines below.
	HidePages();
	m_openTab = index;
	TabButtons.at(size_t(index))->SetSelected(true);
	SetShown(MirtCountdownText, index == TIMED_SHOP);
	PAGES[index].open();
}

void UberShop::OpenGemStore() {
	// Both refusals come before ShowNote, which hides the pages, so the page the player was on
	// stays behind the message.
	if (!Game::CanMakePurchase()) {
		Tell(Script::Dialog_PurchaseFail_NoPurchaseMode_Title(), Script::Dialog_PurchaseFail_NoPurchaseMode_Body());
		return;
	}
	if (!Billing::Ready()) {
		Tell(Script::Dialog_Purchase_Fail_Title(), Script::Dialog_Purchase_Fail_Body());
		return;
	}
	ShowNote("Shop/AskingForPrices");
	Component_Lumo_PremiumCurrencyMenu::TriggerMenu(true);
	HwAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "Purchase");
	HwAnalyticsHelper::SendStoreFunnelIAPEvent("iap", "storeOpen", nullptr, "camp");
}

void UberShop::OpenOffers() {
	Component_Lumo_CRMOfferMenu::TriggerMenu(true);
	// The note takes the place of the page only when there are no offers. Otherwise this method
	// leaves the open page alone.
	if (HwServices::GetCRMOfferService()->GetOffers().empty())
		ShowNote("Shop/NoOffers");
}

void UberShop::ShowNote(const char *term) {
	// Hides the note as well, so it must run before the note is shown. The pages go even if the
	// panel has no label for the note.
	HidePages();
	if (!m_note)
		return;
	m_note->SetText(ScriptLocalization::Get(term));
	SetShown(m_note, true);
}

// ---- Each frame ----

void UberShop::Update() {
	if (m_openTab == TIMED_SHOP && MirtCountdownText)
		MirtCountdownText->SetText(FormatTime(Game::Instance->DailyQuestManager_->GetTimeRemaining()));
}

std::string UberShop::FormatTime(engine::TimeSpan span) {
	// A time that has run out counts as zero and reads as 0 seconds instead of a negative number.
	span = std::max(span, engine::TimeSpan());
	// Days are folded into hours: 1 day, 2 hours, 5 minutes and 9 seconds give 26, 5 and 9.
	// Without hours the same rest gives 5 and 9 in the shorter form.
	if (int hours = span.Days() * 24 + span.Hours(); hours > 0)
		return engine::Format(ScriptLocalization::Get("Shop/Time_Hours"), hours, span.Minutes(), span.Seconds());
	if (span.Minutes() > 0)
		return engine::Format(ScriptLocalization::Get("Shop/Time_Minutes"), span.Minutes(), span.Seconds());
	return engine::Format(ScriptLocalization::Get("Shop/Time_Seconds"), span.Seconds());
}

void UberShop::Describe(engine::Description<UberShop> &d) {
	d.Field("MirtCountdownText", &UberShop::MirtCountdownText);
	d.Field("TabButtons", &UberShop::TabButtons);
	d.Field("lockIcon", &UberShop::lockIcon);
	d.Field("m_note", &UberShop::m_note);
	d.Operation("OnTabClicked", &UberShop::OnTabClicked);
	d.Operation("CloseShopClicked", &UberShop::CloseShopClicked);
}
REGISTER_COMPONENT(Component_Lumo_UberShop)
