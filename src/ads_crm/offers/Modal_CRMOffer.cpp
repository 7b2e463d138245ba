#include "ads_crm/offers/Modal_CRMOffer.h"

#include "ads_crm/offers/CRMOfferManager.h"
#include "ads_crm/offers/Component_Lumo_CRMOfferMenu_Item.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "app/Game.h"
#include "app/player/Handover.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "engine/core/Description.h"
#include "engine/core/Guard.h"
#include "engine/core/Template.h"
#include "engine/graphics/Texture.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TextureView.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/DialogRows.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <algorithm>
#include <utility>

using engine::Ref;
using OfferParts::SendStep;

namespace {

constexpr const char *DIALOG_TEMPLATE = "ModalDialog_CRMOffer";
// A longer list scrolls.
constexpr float MAX_LIST_HEIGHT = 500;

ICRMOfferManagementService &Offers() {
	return *HwServices::GetCRMOfferService();
}

// Once an offer is bought, the dialogs of others no longer wait behind it. A timed one has its button, but nothing
// would lead to a one-time offer, so that waits for its turn again.
void DropWaitingDialogs(const QDCRMOffer &bought) {
	for (const auto &dialog : PopupManager::ModalDialogs)
		if (auto waiting = std::dynamic_pointer_cast<ModalCRMOfferBundleDefinition>(dialog);
			waiting && waiting->crmOffer->Id != bought.Id)
			Offers().LetComeAgain(waiting->crmOffer->Id);
	PopupManager::RemoveFromQueue(DIALOG_TEMPLATE);
}

} // namespace

// ---- Setting up ----

void Modal_CRMOffer::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	const auto &record = dynamic_cast<ModalCRMOfferBundleDefinition &>(*definition);
	isFromShop = record.isFromShop;
	isOnShop = false;
	activeCRMOffer = m_offer = record.crmOffer;
	s_owner = this;
	Object()->GetOrAdd<Component_Lumo_CloseWithBackButton>()->HideCallback = {this, &Modal_CRMOffer::OnHide};

	m_packName->SetText(m_offer->GetLocalizedName());
	OfferParts::ShowPrice(m_price, m_gemIcon, *m_offer);
	OfferParts::ShowSaving(m_saving, *m_offer);
	m_description->SetText(m_offer->GetLocalizedDescription());
	m_remainingTime->SetText(m_offer->IsOneTime ? ScriptLocalization::Script::CRM_Offer_One_Time() : "");

	// Pictures of objects are fitted only into what is active.
	m_transition->Show();
	UnpopulateOfferMenu();
	OneTimeClosePopup_Hide();
	m_image->SetTexture(nullptr);
	if (m_offer->HasImage())
		Offers().GetOfferImage(m_offer, {this, &Modal_CRMOffer::ShowImage});
	else
		PopulateOfferMenu(m_offer->OfferedItems);
	Get<DialogRows>()->LayOut();

	m_countdown.Follow(m_offer->Id, {this, &Modal_CRMOffer::OnCRMOfferUpdated},
					   {this, &Modal_CRMOffer::OnCRMOfferEnded});
	// The next tick is up to a second away.
	if (m_offer->RemainingTime > 0)
		OnCRMOfferUpdated(m_offer->RemainingTime);
	SendStep(record.isFirstTime ? "first_popup" : "popup_shown", m_offer);
}

void Modal_CRMOffer::PopulateOfferMenu(const std::vector<OfferItem> &items) {
	for (const OfferItem &item : items) {
		offeredItemObjects.push_back(
			engine::Instantiate(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Lumo_CRM_Offer_Menu_Item), m_grid->Object()));
		offeredItemObjects.back()->Get<Component_Lumo_CRMOfferMenu_Item>()->SetInfo(item.ItemId, item.Amount);
	}
	m_grid->Reposition();
	Ref<engine::ScrollView> view = m_grid->Object()->GetAbove<engine::ScrollView>();
	view->Object()->Parent()->Get<engine::Widget>()->SetHeight(std::min(m_grid->Size().y, MAX_LIST_HEIGHT));
	view->ResetPosition();
}

void Modal_CRMOffer::UnpopulateOfferMenu() {
	for (Ref<engine::SceneObject> line : std::exchange(offeredItemObjects, {}))
		engine::Destroy(line);
}

// The picture keeps its shape, whatever that is, inside the frame.
void Modal_CRMOffer::ShowImage(Ref<engine::Texture> texture) {
	if (!m_offer || !texture)
		return;
	constexpr float RIM = 16;
	Ref<engine::Widget> frame = m_image->Object()->Parent()->Get<engine::Widget>();
	engine::Vec2 size(float(texture->Width()), float(texture->Height()));
	m_image->SetSize(size * std::min((frame->Width() - 2 * RIM) / size.x, (frame->Height() - 2 * RIM) / size.y));
	m_image->SetTexture(texture);
}

void Modal_CRMOffer::ShowQuestion(bool isAsked) {
	if (!m_offer)
		return;
	m_oneTimeClosePopup->SetActive(isAsked);
	for (Ref<engine::SceneObject> part : m_hiddenByQuestion)
		part->SetActive(!isAsked);
	m_image->Object()->Parent()->SetActive(!isAsked && m_offer->HasImage());
	m_grid->Object()->Parent()->Parent()->SetActive(!isAsked && !m_offer->HasImage());
}

// ---- While it shows ----

void Modal_CRMOffer::Update() {
	if (!m_offer || !m_transition->IsShowing())
		return;
	// An offer can end without running out, and also while its dialog waits under another.
	std::shared_ptr<QDCRMOffer> offer = OfferParts::Running(*m_offer);
	if (!offer)
		return Hide();
	// The mall may name a new price at any time, and while the dialog waited the offer may have come again.
	OfferParts::ShowPrice(m_price, m_gemIcon, *offer);
}

void Modal_CRMOffer::OnCRMOfferUpdated(double secondsLeft) {
	if (m_offer && !m_offer->IsOneTime && OfferParts::Running(*m_offer))
		m_remainingTime->SetText(Timer::GetDisplayString(float(secondsLeft), false));
}

// ---- Closing ----

void Modal_CRMOffer::OnClickCloseButton() {
	if (m_offer && m_offer->IsOneTime)
		OneTimeClosePopup_Show();
	else
		Hide();
}

void Modal_CRMOffer::OneTimeClosePopup_OnCloseButton() {
	if (m_offer && m_offer->IsOneTime)
		Offers().ExpireOffer(m_offer->Id);
	Hide();
}

void Modal_CRMOffer::Hide() {
	m_transition->Hide();
	OnHide();
}

// The lines and the picture stay for the fade, and go with the dialog's object.
void Modal_CRMOffer::OnHide() {
	if (!m_offer)
		return;
	Release();
	engine::Guarded("An offer's analytics", [] { HwAnalyticsHelper::SendUIEvent("CRMOfferPopup", "Close"); });
	Offers().ShowOffer(nullptr);
}

void Modal_CRMOffer::OnDestroy() {
	Release();
}

void Modal_CRMOffer::Release() {
	m_offer = nullptr;
	m_countdown.Stop();
	if (s_owner != this)
		return;
	s_owner = nullptr;
	activeCRMOffer = nullptr;
}

// ---- Buying ----

std::shared_ptr<QDCRMOffer> Modal_CRMOffer::OfferOnSale() const {
	return m_offer && m_transition->IsShowing() ? OfferParts::Running(*m_offer) : nullptr;
}

void Modal_CRMOffer::OnClickBuyButton() {
	std::shared_ptr<QDCRMOffer> offer = OfferOnSale();
	if (!offer)
		return;
	// A one-time offer has no tick that would notice a land bought meanwhile.
	if (!CRMOfferManager::Instance().IsValidOffer(*offer)) {
		Offers().ExpireOffer(offer->Id);
		return Hide();
	}
	if (!Game::CanMakePurchase()) {
		Hide();
		return PopupManager::Show(PurchasesAreOff(), PopupAdditionMode::STACK);
	}
	SendStep("click", offer);
	if (offer->IsGemPurchase() ? BuyWithGems(offer) : BuyWithMoney(offer)) {
		DropWaitingDialogs(*offer);
		Hide();
	}
}

bool Modal_CRMOffer::BuyWithGems(std::shared_ptr<QDCRMOffer> offer) {
	if (!Currencies::CanAfford(CurrencyID::Premium, offer->Price)) {
		SendStep("fail", offer);
		Currencies::ShowNotEnoughPremiumCurrency(false);
		isOnShop = true;
		return false;
	}
	Handover::InOneWrite([&] {
		SendStep("success", offer);
		Handover::Garnish([&] { HwAnalyticsHelper::SendCRMOfferEconSpendEvent(offer->Id, offer->Price); });
		Currencies::Charge(CurrencyID::Premium, offer->Price);
		RewardOfferedItems(offer);
	});
	return true;
}

void Modal_CRMOffer::RewardOfferedItems(std::shared_ptr<QDCRMOffer> offer) {
	CRMOfferManager::Instance().OnPurchaseCRMOffer(offer);
	Offers().ExpireOffer(offer->Id);
	Offers().OnOfferPurchased(offer->Id);
}

bool Modal_CRMOffer::BuyWithMoney(std::shared_ptr<QDCRMOffer> offer) {
	if (!Billing::Ready())
		return false;
	if (std::shared_ptr<QDCRMOffer> pending = Offers().GetPendingPurchaseOffer()) {
		engine::Log::Info(engine::Format("There is already pending purchase for offers {0}", pending->Id));
		return false;
	}
	Offers().SetPendingPurchaseOffer(offer);
	Billing::Pack pack = OfferParts::PackOf(*offer);
	Billing::Instance->TryMakePurchase(pack);
	// The dialog stays for a payment that could not begin.
	if (Billing::Instance->PackBeingPaid() != pack)
		return false;
	// On the map nothing else leads back to a one-time offer when the payment fails, or the game ends before it.
	Offers().LetComeAgain(offer->Id);
	return true;
}

void Modal_CRMOffer::Describe(engine::Description<Modal_CRMOffer> &d) {
	using View = Modal_CRMOffer;
	d.Field("m_transition", &View::m_transition);
	d.Field("m_packName", &View::m_packName);
	d.Field("m_remainingTime", &View::m_remainingTime);
	d.Field("m_price", &View::m_price);
	d.Field("m_saving", &View::m_saving);
	d.Field("m_description", &View::m_description);
	d.Field("m_gemIcon", &View::m_gemIcon);
	d.Field("m_image", &View::m_image);
	d.Field("m_grid", &View::m_grid);
	d.Field("m_oneTimeClosePopup", &View::m_oneTimeClosePopup);
	d.Field("m_hiddenByQuestion", &View::m_hiddenByQuestion);
	d.Operation("OnClickBuyButton", &View::OnClickBuyButton);
	d.Operation("OnClickCloseButton", &View::OnClickCloseButton);
	d.Operation("OneTimeClosePopup_OnCloseButton", &View::OneTimeClosePopup_OnCloseButton);
	d.Operation("OneTimeClosePopup_OnCancelButton", &View::OneTimeClosePopup_OnCancelButton);
}
REGISTER_COMPONENT(Modal_CRMOffer)
