// The shops in a large camp: what their counts and a purchase cost, and whether their panel leaves anything behind.

#include "../level/LargeCamp.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "economy/shops/ShopLine.h"
#include "engine/core/Engine.h"
#include "engine/log/LogSink.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/HwSaveLoad.h"
#include "support/DatabaseWrites.h"
#include "support/SceneCount.h"
#include "support/Shops.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>

namespace {

// Forty rows for each view. All are limited, and every other one counts the camp's flowers for its price.
void OpenTheShops(benchmark::State &state) {
	DatabaseWrites::Watch();
	EnterCamp(state);
	std::string table = "Save ID | Prefab | Currency | Cost | Cost Increment | Cost Increment Category | Cost Cap | "
						"Purchase Limit | Tag | Show in: Chest Button | Show in: Egg Button";
	const char *kinds[] = {"Dreamflower_1", "Green_Tree_1", "Sun_Lantern_1", "Wyrm_Statue_1", "Treasure_Chest"};
	for (int row = 0; row < 40; row++)
		table += "\nrow" + std::to_string(row) + " | " + (row == 0 ? "River_Stone_1" : kinds[row % 5]) +
				 " | Emblems | 1 | " + (row % 2 ? "1" : "") + " | LifeFlowers | 2 | 999 | camp | x | x";
	// The large camp's table of contents lists no sheets. Their reader remarks on that, and reads them all the same.
	engine::Log::ShowInTerminal(engine::Log::Terminal::Nothing);
	SetShopRows(table);
	engine::Log::ShowInTerminal(engine::Log::Terminal::Errors);
	BringMerchant(Game_());
	Currencies::SetEmblems(500);
}

void ShopPipsInCamp(benchmark::State &state) {
	OpenTheShops(state);
	double best = 1e9;
	for (auto _ : state)
		best = std::min(best, Milliseconds(Currencies::UpdateShopPips));
	state.counters["best ms"] = best;
}
BENCHMARK(ShopPipsInCamp)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void ShopPurchaseInCamp(benchmark::State &state) {
	OpenTheShops(state);
	OpenShop("Chests");
	engine::Ref<ShopLine> card = Card("River_Stone_1");
	double purchase = 1e9, autoSave = 1e9;
	int writes = 0;
	for (auto _ : state) {
		writes = std::max(writes, DatabaseWrites::During([&] {
							  purchase = std::min(purchase, Milliseconds([&] { card->Event_Pressed(); }));
						  }));
		engine::Engine::Steps(2);
		autoSave = std::min(autoSave, Milliseconds(HwSaveLoad::AutoSaveLevel));
	}
	state.counters["writes"] = writes;
	state.counters["best ms"] = purchase;
	state.counters["times an auto-save"] = purchase / autoSave;
}
BENCHMARK(ShopPurchaseInCamp)->Unit(benchmark::kMillisecond)->Iterations(30);

// The pack brings five objects, for which the camp has room or an orb.
void PackGrantInCamp(benchmark::State &state) {
	OpenTheShops(state);
	double grant = 1e9, autoSave = 1e9;
	int writes = 0;
	auto give = [] { Billing::Instance->tryCompletePurchaseForWechat("mediumBONUS", "T"); };
	for (auto _ : state) {
		writes = std::max(writes, DatabaseWrites::During([&] { grant = std::min(grant, Milliseconds(give)); }));
		engine::Engine::Steps(2);
		autoSave = std::min(autoSave, Milliseconds(HwSaveLoad::AutoSaveLevel));
	}
	state.counters["writes"] = writes;
	state.counters["best ms"] = grant;
	state.counters["times an auto-save"] = grant / autoSave;
}
BENCHMARK(PackGrantInCamp)->Unit(benchmark::kMillisecond)->Iterations(10);

void ShopTabsInCamp(benchmark::State &state) {
	using Panel = Component_Lumo_UberShop;
	OpenTheShops(state);
	engine::Ref<Panel> panel = InLevel_UIEventHandler::Instance()->UberShop;
	// What the wind brings would be counted too, until it has drifted away.
	Journey::Current()->Data->WindLootData = nullptr;
	Journey::Run(300, 0.25f);
	Panel::currentTabIndex = Panel::CHESTS;
	state.counters["first writes"] = DatabaseWrites::During([&] {
		panel->Show();
		engine::Engine::Step(Journey::FRAME);
	});
	std::vector<size_t> objects;
	for (auto _ : state) {
		for (int tab = 0; tab < Panel::TAB_COUNT; tab++) {
			panel->Show();
			panel->OnTabClicked(tab);
			// The gem store takes the panel's place once the mall has answered.
			if (tab == Panel::GEM_STORE && Journey::Wait([&] { return !panel->IsShowing(); }, 1))
				Component_Lumo_PremiumCurrencyMenu::HideMenu();
			Journey::Run(0.3f, 0.1f);
			panel->CloseShopClicked();
		}
		// The players of its sounds go when they are silent.
		Journey::Run(4, 0.5f);
		objects.push_back(CountSceneObjects());
	}
	state.counters["more objects"] = double(objects.back()) - double(objects.at(1));
}
BENCHMARK(ShopTabsInCamp)->Unit(benchmark::kMillisecond)->Iterations(100);

} // namespace
