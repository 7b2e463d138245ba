#pragma once

#include "ads_crm/offers/OfferParts.h"
#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <vector>

class Component_Lumo_UITransition;
struct OfferItem;
namespace engine {
class Grid;
class Texture;
class TextureView;
} // namespace engine

// The dialog of one offer, with its picture or a line for each of its items. Gems are spent here; money goes through
// Billing, which also gives what it has bought.
class Modal_CRMOffer : public engine::Component, public IModalDialog {
public:
	// While this is true, no offer pops up by itself.
	static bool IsShowingOffer() { return isOnShop || activeCRMOffer; }

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Hide();

	void OnClickBuyButton();
	void OnClickCloseButton();
	// A one-time offer asks before it is closed for good.
	void OneTimeClosePopup_Show() { ShowQuestion(true); }
	void OneTimeClosePopup_Hide() { ShowQuestion(false); }
	void OneTimeClosePopup_OnCloseButton();
	void OneTimeClosePopup_OnCancelButton() { OneTimeClosePopup_Hide(); }

	static void Describe(engine::Description<Modal_CRMOffer> &d);

	// The offer on the screen, or none.
	static inline std::shared_ptr<QDCRMOffer> activeCRMOffer;
	// Whether the player was sent for more gems. It holds until a dialog is set up again.
	static inline bool isOnShop = false;

private:
	void Update() override;
	void OnDestroy() override;
	void OnHide();
	// None once the offer has ended, or while the dialog goes.
	std::shared_ptr<QDCRMOffer> OfferOnSale() const;
	// Stops listening, and lets other offers pop up.
	void Release();

	void PopulateOfferMenu(const std::vector<OfferItem> &items);
	void UnpopulateOfferMenu();
	void ShowImage(engine::Ref<engine::Texture> texture);
	void ShowQuestion(bool isAsked);
	void OnCRMOfferUpdated(double secondsLeft);
	void OnCRMOfferEnded() { Hide(); }

	// Both answer whether the dialog is done.
	bool BuyWithGems(std::shared_ptr<QDCRMOffer> offer);
	bool BuyWithMoney(std::shared_ptr<QDCRMOffer> offer);
	static void RewardOfferedItems(std::shared_ptr<QDCRMOffer> offer);

	// The dialog that has set activeCRMOffer. One that is on its way out may be destroyed after the next is set up.
	static inline const Modal_CRMOffer *s_owner = nullptr;

	engine::Ref<Component_Lumo_UITransition> m_transition;
	engine::Ref<engine::Label> m_packName;
	engine::Ref<engine::Label> m_remainingTime;
	engine::Ref<engine::Label> m_price;
	engine::Ref<engine::Label> m_saving;
	engine::Ref<engine::Label> m_description;
	engine::Ref<engine::SceneObject> m_gemIcon;
	// The picture lies in a frame, its parent, and the lines in a list that scrolls.
	engine::Ref<engine::TextureView> m_image;
	engine::Ref<engine::Grid> m_grid;
	engine::Ref<engine::SceneObject> m_oneTimeClosePopup;
	// The question takes the place of these.
	std::vector<engine::Ref<engine::SceneObject>> m_hiddenByQuestion;

	// None once the dialog has closed.
	std::shared_ptr<QDCRMOffer> m_offer;
	OfferParts::Countdown m_countdown;
	std::vector<engine::Ref<engine::SceneObject>> offeredItemObjects;
	bool isFromShop = false;
};
