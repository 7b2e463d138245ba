/*
 * Builds the ribbons and cards of the book from templates, and finds them again by id.
 * InstantiateTabs and RefreshItems fill a grid and keep the new views, which the caller then fills
 * with content. SwitchTab moves the focus from one ribbon to another but leaves the cards alone,
 * so those of the old breed stay until RefreshItems is called. The gyroscope is switched on and
 * off with the screen.
 */
#include "creatures/book/DragonBookView.h"

#include "creatures/book/DragonBookItemView.h"
#include "creatures/book/DragonBookTabView.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/menus/Lists.h"
#include "ui/motion/GyroscopeEffects.h"

#include <algorithm>

using engine::Ref;

namespace {

template <class View>
std::vector<Ref<View>> FillGrid(Ref<engine::Grid> grid, Ref<engine::Template> prefab, int count) {
	std::vector<Ref<View>> views;
	for (int i = 0; i < count; i++)
		views.push_back(engine::Instantiate(prefab, grid->Object())->Get<View>());
	// Laid out once, after the last copy is in, so that every new child gets its cell.
	grid->Reposition();
	return views;
}

// Serves both lists, by breed id for tabs and by GUID for cards. It searches from the front and
// answers null when nothing matches.
template <class View, class Id>
Ref<View> WithId(const std::vector<Ref<View>> &views, const Id &id) {
	auto found = std::ranges::find_if(views, [&](const Ref<View> &view) { return view->id() == id; });
	return found == views.end() ? nullptr : *found;
}

} // namespace

void DragonBookView::OnClose() {
	Get<Component_Lumo_UITransition>()->Hide();
}

// ---- Tabs ----

const std::vector<DragonBookView::Tab> &DragonBookView::InstantiateTabs(int count) {
	// Ribbons from an earlier call are not taken out of the grid here, so this is meant for a grid
	// without any.
	return tabs = FillGrid<DragonBookTabView>(tabGrid, tabPrefab, count);
}

DragonBookView::Tab DragonBookView::SwitchTab(Tab tabView) {
	// A tap on the active or an undiscovered ribbon changes nothing. The caller gets the old tab
	// back, and can tell by comparing.
	if (tabView == activeTab || tabView->state() != DragonBookTabView::State::Unfocused)
		return activeTab;
	// At the first choice there is no active tab to put back.
	if (activeTab)
		activeTab->SetState(DragonBookTabView::State::Unfocused);
	tabView->SetState(DragonBookTabView::State::Focused);
	return activeTab = tabView;
}

DragonBookView::Tab DragonBookView::GetTab(const std::string &id) const {
	return WithId(tabs, id);
}

// ---- Cards ----

// Old cards stay until the frame ends, and must leave their cells to the new ones.
void DragonBookView::ClearItems() {
	DestroyRows(items);
}

// Old cards must be cleared first, as RefreshItems does, or they would share the grid with the new
// ones. The answer refers to the member itself, so its content changes with the next refresh.
const std::vector<DragonBookView::Card> &DragonBookView::InstantiateItems(int count) {
	items = FillGrid<DragonBookItemView>(contentGrid, itemPrefab, count);
	// The scroll position belonged to the old cards, and the new list may be shorter.
	contentScrollView->ResetPosition();
	return items;
}

const std::vector<DragonBookView::Card> &DragonBookView::RefreshItems(int count) {
	ClearItems();
	return InstantiateItems(count);
}

DragonBookView::Card DragonBookView::GetItem(uint64_t guid) const {
	return WithId(items, guid);
}

// ---- Around them ----

void DragonBookView::SetStats(int dragonPower, int discovered) {
	dragonPowerLabel->SetText(ScriptLocalization::Script::TotalDragonPower() + ": " + engine::ToText(dragonPower));
	discoveriesLabel->SetText(ScriptLocalization::Script::DragonBook_Discoveries() + ": " + engine::ToText(discovered));
}

void DragonBookView::SetStrip(const std::string &name) {
	stripSprite->SetSpriteName(name);
}

Ref<engine::SceneObject> DragonBookView::GetRarityFrameObject(Card card) {
	// The choice rests on breedRarity, not on which frame is switched on, so that field must be
	// set before UpdateGyroTextures is called.
	if (card->breedRarity == RarityID::Rare)
		return card->frameSilver;
	return card->breedRarity == RarityID::Premium || card->breedRarity == RarityID::Event ? card->frameGold : nullptr;
}

void DragonBookView::UpdateGyroTextures(Card card) {
	Ref<engine::SceneObject> frame = GetRarityFrameObject(card);
	if (!frame || !engine::Input::HasGyroscope())
		return;
	std::vector<Ref<engine::SceneObject>> frameObjects;
	// Only the direct children of the frame are handed over, not the frame itself.
	for (size_t i = 0; i < frame->ChildCount(); i++)
		frameObjects.push_back(frame->Child(i));
	Get<GyroReflectionOffsetController>()->InitTextures(frameObjects);
}

void DragonBookView::OnEnable() {
	GyroReflectionOffsetController::EnableGyroscope();
}

void DragonBookView::OnDisable() {
	GyroReflectionOffsetController::DisableGyroscope();
}

void DragonBookView::OnDestroy() {
	// If this is the last share of the controller, its destructor runs now and stops it listening
	// to the board.
	_controller.reset();
}

void DragonBookView::Describe(engine::Description<DragonBookView> &d) {
#define FIELD(name) d.Field(#name, &DragonBookView::name)
	FIELD(tabPrefab);
	FIELD(itemPrefab);
	FIELD(stripSprite);
	FIELD(tabGrid);
	FIELD(contentGrid);
	FIELD(discoveriesLabel);
	FIELD(dragonPowerLabel);
	FIELD(contentScrollView);
#undef FIELD
	d.Operation("OnClose", &DragonBookView::OnClose);
}
REGISTER_COMPONENT(DragonBookView)
