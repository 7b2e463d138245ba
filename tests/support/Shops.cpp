/*
 * Swaps the shops' catalogues for small tables and works the shop panel by taps while a Journey
 * runs. A table becomes a sheet through AddSheet, is read back as rows and goes to the
 * LoadDefinitions of its shop. The other helpers find widgets by name and run the journey a little
 * after their taps, so that the panel can react.
 */
#include "support/Shops.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "economy/shops/ShopLine.h"
#include "economy/shops/ShopMenu_ItemDefinition.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/text/Strings.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "liveops/quest/DailyQuestManager.h"
#include "support/Journey.h"
#include "support/SmallKinds.h"
#include "support/Touches.h"

#include <stdexcept>

namespace {

std::vector<ExcelRow> RowsLike(const std::string &sheet, std::string_view table) {
	// The counter gives each table a name of its own, "Table0", then "Table1", so a later one
	// never reads the rows of an earlier. The headers of the sheet it stands for are added, so
	// columns that the test leaves out exist with empty cells.
	static int s_tables = 0;
	std::string name = "Table" + std::to_string(s_tables++);
	AddSheet({name}, ExcelTextDatabase({sheet}).Headers, table);
	return ExcelTextDatabase({name}).Rows;
}

} // namespace

void SetShopRows(std::string_view table) {
	ShopMenu_ItemDefinition::LoadDefinitions(RowsLike("_Data_Catalog - Shop", table));
	Currencies::UpdateShopPips();
}

void SetBuildRows(std::string_view table) {
	BuildMenu_ItemDefinition::LoadDefinitions(RowsLike("_Data_Catalog - Build", table));
	Currencies::UpdateShopPips();
}

void SetMerchantRows(std::string_view table) {
	TimedShopMenu_ItemDefinition::LoadDefinitions(RowsLike("_Data_TimedShop", table));
}

void BringMerchant(Journey &journey) {
	// Each pass is one entry into the camp, from the map, and the loop ends as soon as an entry
	// has enabled the manager.
	for (int entries = 0; entries < DailyQuestManager::DAILY_QUEST_CAMP_ENTRY_REQUIREMENT; entries++) {
		if (Journey::Place() != "map")
			journey.LeaveForMap();
		journey.Enter("Level_Home");
		if (Game::Instance->DailyQuestManager_->IsEnabled())
			return;
	}
}

void OpenShop(const std::string &tab) {
	if (!IsShown("UberShop"))
		Tap("Place_Shop/Shop");
	Tap("Tabs/" + tab);
	Journey::Run(0.3f);
}

void CloseShop() {
	Tap("UberShop/Close");
	Journey::Run(0.2f);
}

std::vector<std::string> CardsShown() {
	std::vector<std::string> names;
	for (engine::Ref<engine::SceneObject> card : Shown("Cards")->Get<engine::Grid>()->Cells())
		names.push_back(engine::Replace(card->Name(), "Card_", ""));
	return names;
}

engine::Ref<ShopLine> Card(const std::string &kind) {
	return Shown("Card_" + kind)->Get<ShopLine>();
}

void Buy(const std::string &kind) {
	Tap("Card_" + kind);
	Journey::Run(0.2f);
	if (IsShown("Confirm")) {
		Tap("Confirm");
		Journey::Run(0.3f);
	}
}

void FillTheBoard() {
	// Asked again after each tree, since each one takes up room.
	while (!Board::Instance()->BoardTooFullFor(MatchObjectDefinition::Definitions["Green_Tree_4"]))
		Journey::Put("Green_Tree_4");
	Journey::Run(0.1f);
}
