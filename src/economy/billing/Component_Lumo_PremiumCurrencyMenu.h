#pragma once

#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "engine/text/Json.h"
#include "ui/menus/MenuOverShop.h"

#include <string>
#include <vector>

class Component_Lumo_PremiumMenuScrollItem;
class PremiumCurrencyPackDefinition;

// The gem store: a row for each pack that is sold for money. Each opening first asks the partner's mall for the prices.
// Both HUDs have one, whose rows are built once in a scene.
class Component_Lumo_PremiumCurrencyMenu : public engine::Component {
public:
	using Pack = engine::Def<PremiumCurrencyPackDefinition>;

	// The rows, in the order in which they stand.
	static inline std::vector<engine::Ref<Component_Lumo_PremiumMenuScrollItem>> Lumo_MenuItems;

	// Opens the store once the mall has answered, or has had some seconds to do so. Opened from the shop's panel, it
	// brings that back when it closes.
	static void TriggerMenu(bool isRevealedFromShop);
	// Opens it at once, with the prices that the packs have.
	static void TriggerMenuEx(bool isRevealedFromShop);
	// Does the same and asks the mall meanwhile, so that new prices show as soon as they are there.
	static void OpenAtOnce(bool isRevealedFromShop);
	static void HideMenu();
	// A tap that waits for the mall opens nothing any more.
	static void StopWaiting() { s_isAwaited = false; }
	static bool IsShowing();
	static void SceneChangeCleanup();

	// Asks the mall for the prices of what is offered in the camp, and opens nothing.
	static void FetchPrices();
	// Has the mall name its goods in the game's language, also those that it has listed in another one.
	static void FollowLanguage();
	static engine::Routine getMallInfo(bool isRevealedFromShop, bool bOpen, int nType);
	// Asks for the price of one pack.
	static engine::Routine getMallInfo(std::string strSaveID);
	// Takes over a list of the mall. At an element that can't be read it gives false, and no pack has changed.
	static bool UpdateMallInfo(const engine::Json &info);

	// Subscriptions come first, then the dearest packs; of two at one price the one that can be bought again.
	static int Comparer_SortHighToLow(Pack pack1, Pack pack2);

	void HideMenuViaCloseButton();

	static void Describe(engine::Description<Component_Lumo_PremiumCurrencyMenu> &d);

private:
	void Awake() override;
	// Stops waiting, and has a shop that says it waits for the store show its page again.
	static void ReturnToShop();
	static void AddAllMenuItems();
	static void DestroyAllMenuItems();
	static void UpdateMenuItemState();

	static inline MenuOverShop s_menu;
	// Tells whether rows have been built in the order for those who have paid before.
	static inline bool payerOrdered = false;
	// The store's question to the mall, which may outlast the scene.
	static inline engine::RoutineHandle s_fetch;
	// Tells whether the store opens once that is answered.
	static inline bool s_isAwaited = false;
};
