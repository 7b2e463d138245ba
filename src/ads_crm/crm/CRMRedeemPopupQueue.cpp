#include "ads_crm/crm/CRMRedeemPopupQueue.h"

#include "economy/CampDelivery.h"
#include "foundation/text/HwJson.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <utility>

void CRMRedeemPopupQueue::Add(std::shared_ptr<RedeemGiftData> gift) {
	Owed().push_back(gift);
	queue.push_back(std::move(gift));
	Store();
}

RedeemGifts CRMRedeemPopupQueue::Consume() {
	return std::exchange(queue, {});
}

void CRMRedeemPopupQueue::ShowQueued() {
	if (!queue.empty())
		PopupManager::Show(
			std::make_shared<CRMRedeemModalDefintion>(Consume())->SetExternalTapClose(false)->SetAfterTips(true),
			PopupAdditionMode::STACK);
}

void CRMRedeemPopupQueue::OnEnterCamp() {
	// A camp that is shown without the services, as in the board's preview, has no store.
	if (!HwServices::isReady())
		return;
	queue = Owed();
	ShowQueued();
}

bool CRMRedeemPopupQueue::Settle(const std::shared_ptr<RedeemGiftData> &gift) {
	if (std::erase(Owed(), gift) == 0)
		return false;
	std::erase(queue, gift);
	Store();
	return true;
}

// A damaged list starts empty. A gift of too many things may be left from before they were refused.
RedeemGifts &CRMRedeemPopupQueue::Owed() {
	if (!m_owed) {
		m_owed = HwJson::Deserialize<RedeemGifts>(HwServices::GetDB()->GetString(KEY, "[]")).value_or(RedeemGifts());
		std::erase_if(*m_owed, [](const auto &gift) { return !gift || gift->CountThings() > MOST_THINGS_AT_ONCE; });
	}
	return *m_owed;
}

void CRMRedeemPopupQueue::Store() {
	HwServices::GetDB()->SetString(KEY, HwJson::Serialize(Owed()), true);
}
