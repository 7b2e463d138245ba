#pragma once

#include "engine/core/Ref.h"

#include <string_view>
#include <vector>

class CatalogueLine;
class CatalogueRow;
class InLevel_UIEventHandler;
namespace engine {
class Grid;
class SceneObject;
class Widget;
} // namespace engine

// What the pages of the shop panel have in common. The HUD holds their widgets; a page that it lacks shows nothing.
namespace ShopPages {

using Hud = InLevel_UIEventHandler;

void Show(engine::Ref<engine::Widget> Hud::*container);
void Hide(engine::Ref<engine::Widget> Hud::*container);
// Gives the height of a page in whole pixels of the screen.
int HeightOf(engine::Ref<engine::Widget> Hud::*background);
// The height of the shop's view that was opened last.
int HeightOfLastView();
// Gives none without a HUD.
engine::Ref<engine::Grid> GridOf(engine::Ref<engine::Grid> Hud::*grid);

engine::Ref<engine::SceneObject> AddLine(engine::Ref<engine::Grid> grid, std::string_view templateName);
void RemoveLine(engine::Ref<engine::SceneObject> line);
void RemoveAllLines(engine::Ref<engine::Grid> grid);
// Sold-out lines come last, and locked ones before them, by their stars.
bool ComesBefore(const engine::Ref<CatalogueLine> &a, const engine::Ref<CatalogueLine> &b);
// Moves the line to that place among the grid's children.
void PutAt(engine::Ref<engine::Grid> grid, engine::Ref<CatalogueLine> line, size_t place);

// What a page has on offer, for its tab and for the shop button. Locked rows don't count.
struct Count {
	void Add(const CatalogueRow &row);

	bool isActive = false;
	int payable = 0;
	int readyToUnlock = 0;
};
void RefreshShopButton();

// The screen, as the store's funnel names it.
const char *FunnelScreen();

} // namespace ShopPages
