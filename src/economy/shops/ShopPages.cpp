/*
 * Gives the shop's pages their common tools: showing and hiding them, measuring them, filling and
 * ordering their grids, and counting what they offer. Callers name a widget by a pointer to a HUD
 * member, and Part resolves it at each call, so nothing here holds on to a widget of a HUD that
 * has gone.
 */
#include "economy/shops/ShopPages.h"

#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/shops/CatalogueLine.h"
#include "economy/shops/CatalogueRow.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/assets/PrefabDB.h"
#include "ui/GuiManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Lists.h"

#include <tuple>

using engine::Ref;
using engine::Widget;

namespace ShopPages {

namespace {

// Without a HUD this gives a null reference, which Show, Hide and HeightOf each test before use.
template <class T>
Ref<T> Part(Ref<T> Hud::*field) {
	return Hud::Exists() ? Hud::Instance().Get()->*field : nullptr;
}

} // namespace

void Show(Ref<Widget> Hud::*container) {
	if (Ref<Widget> page = Part(container))
		page->Get<Component_Lumo_UITransition>()->Show();
}

void Hide(Ref<Widget> Hud::*container) {
	if (Ref<Widget> page = Part(container))
		page->Get<Component_Lumo_UITransition>()->Hide();
}

int HeightOf(Ref<Widget> Hud::*background) {
	Ref<Widget> widget = Part(background);
	return widget ? int(GuiManager::GuiPixelsToScreenPixels(widget->Height())) : 0;
}

int HeightOfLastView() {
	// Whatever isn't the egg view, NONE included, is measured by the chest view's background.
	bool isEggs = Component_Lumo_ShopMenu::s_mostRecentShopButton == ShopButtonID::EggShop;
	return HeightOf(isEggs ? &Hud::EggMenu_BG : &Hud::ShopMenu_BG);
}

Ref<engine::Grid> GridOf(Ref<engine::Grid> Hud::*grid) {
	return Part(grid);
}

// ---- Lines ----

Ref<engine::SceneObject> AddLine(Ref<engine::Grid> grid, std::string_view templateName) {
	// A page that is built anew begins at its first line, wherever the old one was dragged to.
	if (grid->Object()->ChildCount() == 0)
		grid->Object()->Parent()->GetOrAdd<ScrollView_StartItemsFlushAtOrigin>();
	grid->RepositionLater();
	return engine::Instantiate(PrefabDB::GetPrefab(templateName), grid->Object());
}

// A line that is destroyed would keep its cell until the end of the frame.
void RemoveLine(Ref<engine::SceneObject> line) {
	line->SetActive(false);
	line->SetParent(nullptr);
	engine::Destroy(line);
}

void RemoveAllLines(Ref<engine::Grid> grid) {
	if (!grid)
		return;
	// This ends only because RemoveLine detaches the line at once; with Destroy alone, the child
	// count wouldn't fall within the loop.
	while (grid->Object()->ChildCount() > 0)
		RemoveLine(grid->Object()->Child(0));
	grid->RepositionLater();
}

bool ComesBefore(const Ref<CatalogueLine> &a, const Ref<CatalogueLine> &b) {
	// The tuple compares from left to right, and false sorts before true. An open row of order 7
	// gives (false, false, 7) and precedes a locked one for 3 stars, (false, true, 3), which
	// precedes any sold-out line, even (true, false, 1).
	auto rank = [](const CatalogueLine &line) {
		const CatalogueRow &row = line.Row();
		return std::tuple(line.IsSoldOut, row.Locked(), row.Locked() ? row.StarsToUnlock : row.order);
	};
	return rank(*a) < rank(*b);
}

void PutAt(Ref<engine::Grid> grid, Ref<CatalogueLine> line, size_t place) {
	if (line->Object()->SiblingIndex() == place)
		return;
	// The move shifts the siblings between the old place and the new one, so a whole grid is best
	// ordered from place 0 upwards.
	line->Object()->SetSiblingIndex(place);
	grid->RepositionLater();
}

// ---- Counts ----

void Count::Add(const CatalogueRow &row) {
	if (row.Locked())
		return;
	isActive = true;
	// Each bool adds 0 or 1. The two are tested apart, so a row that meets both conditions raises
	// both counts.
	readyToUnlock += row.ReadyToUnlock();
	payable += Currencies::CanAfford(row.CurrencyType, row.GetCurrentCost());
}

void RefreshShopButton() {
	if (Hud::Exists())
		Hud::Instance()->RefreshUberShop();
}

const char *FunnelScreen() {
	return Game::InWorld() ? "map" : "in_game";
}

} // namespace ShopPages
