#pragma once

#include "engine/core/Component.h"
#include "ui/menus/MenuOverShop.h"

#include <memory>
#include <vector>

class Component_Lumo_CRMShopMenuScrollItem;
class QDCRMOffer;

// The list of the offers that run, on both HUDs. It opens only for several: a single offer shows its dialog at once.
class Component_Lumo_CRMOfferMenu : public engine::Component {
public:
	// Opened from the shop's panel, it brings that back when it closes.
	static void TriggerMenu(bool isRevealedFromShop);
	static void HideMenu();
	void HideMenuViaCloseButton() { HideMenu(); }
	// Closes the menu for the offer's dialog, unless the offer has ended or is being paid for.
	static void OpenOffer(const QDCRMOffer &offer);
	static void SceneChangeCleanup() { Lumo_MenuItems.clear(); }

	static void Describe(engine::Description<Component_Lumo_CRMOfferMenu> &d);

	static inline std::vector<engine::Ref<Component_Lumo_CRMShopMenuScrollItem>> Lumo_MenuItems;

private:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override { m_check.Stop(); }
	engine::Routine CheckOffers();

	static void ShowOnlyOffer();
	// Answers with the number of offers. It adds no row for a single one, and hides the menu for none.
	static int AddAllMenuItems();
	static void AddRows(const std::vector<std::shared_ptr<QDCRMOffer>> &offers);
	static void DestroyAllMenuItems();

	static inline MenuOverShop s_menu;

	engine::RoutineHandle m_check;
};
