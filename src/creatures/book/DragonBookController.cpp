/*
 * Connects the dragon book's data to its screen. The constructor loads or creates the saved
 * record, builds the book, fills the tabs and listens for objects that come to or leave the board.
 * Show drops vanished items, then refreshes the open tab's cards or opens the first discovered
 * tab. Tabs stand for places and not for fixed breeds, so a discovery can give an open tab another
 * breed. The record is saved when a breed is first discovered or first opened.
 */
#include "creatures/book/DragonBookController.h"

#include "app/Game.h"
#include "board/kinds/DiscoveryChain.h"
#include "creatures/book/DragonBookItemView.h"
#include "creatures/book/DragonBookView.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/SceneObject.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Discoveries.h"

#include <algorithm>

using engine::Ref;
using TabState = DragonBookTabView::State;

namespace {

// How the book shows a rarity.
struct Look {
	RarityID rarity;
	const char *strip;
	const char *tab;
	engine::Color name;
};

constexpr engine::Color LIGHT{1, 1, 1, 1}, DARK{0.2f, 0.2f, 0.2f, 1};
constexpr Look LOOKS[] = {
	{RarityID::Common, "DragonBookTabBronzeEdge", "DragonBookTabBronze", LIGHT},
	{RarityID::Rare, "DragonBookTabSilverEdge", "DragonBookTabSilver", DARK},
	{RarityID::Premium, "DragonBookTabGoldEdge", "DragonBookTabGold", DARK},
	{RarityID::Event, "DragonBookTabGoldEdge", "DragonBookTabGold", DARK},
};

// The build refuses other rarities. One that a downloaded sheet brings looks common.
const Look &LookOf(RarityID rarity) {
	const Look *look = std::ranges::find(LOOKS, rarity, &Look::rarity);
	// The first entry doubles as the fallback, so Common must stay at the head of the table.
	return look == std::end(LOOKS) ? LOOKS[0] : *look;
}

} // namespace

// The screen makes its controller here, for its own file knows none.
void DragonBookView::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// Showing the screen again uses the same controller, so its book and its listeners carry over.
	if (!_controller)
		_controller = std::make_shared<DragonBookController>(this);
	_controller->Show();
}

DragonBookController::DragonBookController(Ref<DragonBookView> screen)
	: book(DragonBookBuilder::BuildBook(LoadRecord().get())), view(screen) {
	// The tabs must exist before UpdateTabViews asks for them by index.
	view->InstantiateTabs(book.breedCount());
	UpdateTabViews();
	for (BoardEvent *arrival : {&DrawnObject::OnObjectSpawn, &DrawnObject::OnBecomeAlive})
		m_listeners.emplace_back(arrival, arrival->Add(Bind(&DragonBookController::OnObjSpawn)));
	for (BoardEvent *leaving : {&DrawnObject::OnObjectDestroy, &DrawnObject::OnMergeStart})
		m_listeners.emplace_back(leaving, leaving->Add(Bind(&DragonBookController::OnObjDestroy)));
}

void DragonBookController::Destroy() {
	// The exchange empties the list first, so a second call finds nothing to remove.
	for (auto [event, handle] : std::exchange(m_listeners, {}))
		event->Remove(handle);
}

void DragonBookController::Show() {
	// This comes first, so that the cards, tabs and counts below leave out objects that are gone.
	book.RemoveVanished();
	view->SetStats(DrawnObject::TotalDragonPower, Monster::GetTotalDragonsDiscovered());
	const std::vector<Tab> &tabs = view->GetTabs();
	if (view->GetActiveTab())
		RefreshCards();
	else if (auto first = std::ranges::find(tabs, TabState::Unfocused, &DragonBookTabView::state); first != tabs.end())
		OnSwitchTab(*first);
	UpdateTabViews();
	SendCounts();
}

void DragonBookController::SendCounts() const {
	std::vector<std::pair<std::string, std::array<int, DragonBook::k_levels>>> countsByBreed;
	for (const DragonBookTab &breed : book.GetBreeds()) {
		const std::string &id = breed.breedId();
		// Keeps what follows the last slash: "a/b" becomes "b". Without a slash, rfind gives npos,
		// adding 1 wraps to 0, and the whole id is kept.
		countsByBreed.emplace_back(id.substr(id.rfind('/') + 1), book.GetCountPerLevel(id));
	}
	HwAnalyticsHelper::SendDragonBookEvent(countsByBreed);
}

// The cards that lie open stay as they are, unless their tab has come to stand for another breed.
void DragonBookController::OnObjSpawn(Ref<DrawnObject> obj) {
	const DragonBookTab *breed = book.GetBreed(DragonBook::GetBreedId(obj));
	if (!breed)
		return;
	// Read before AddObj, which sets the flag and may sort the tabs, so that this pointer would
	// then show another breed.
	bool wasDiscovered = breed->isDiscovered;
	// AddObj stands first in the condition so that objects of known breeds are entered too; only a
	// new discovery goes on to update the tabs and save.
	if (!book.AddObj(obj, true) || wasDiscovered)
		return;
	Tab open = view->Object()->IsActive() ? view->GetActiveTab() : nullptr;
	// The id is copied because UpdateTabViews gives the tab a new one. Say breeds with orders 1
	// and 3 are discovered and the second tab is open: discovering a breed with order 2 puts it in
	// that tab, so the cards must be drawn again.
	std::string breedBefore = open ? open->id() : "";
	UpdateTabViews();
	if (open && open->id() != breedBefore)
		RefreshCards();
	PersistDragonBook();
}

// ---- The record ----

std::shared_ptr<SaveData_DragonBook> DragonBookController::LoadRecord() {
	std::shared_ptr<SaveData_DragonBook> record = HwSaveLoad::LoadDragonBook();
	return record ? record : PersistDragonBookFirstTime();
}

// What the player knows already when the book first opens is not marked as new.
std::shared_ptr<SaveData_DragonBook> DragonBookController::PersistDragonBookFirstTime() {
	auto record = std::make_shared<SaveData_DragonBook>();
	// Breeds on the board count as discovered, each id once. Seen breeds come from the discovery
	// chains instead, so a breed that is on the board but not discovered there still gets its new
	// badge.
	for (const Ref<DrawnObject> &obj : DragonBookBuilder::GetAllObjs())
		if (std::ranges::count(record->discoveredBreeds, DragonBook::GetBreedId(obj)) == 0)
			record->discoveredBreeds.push_back(DragonBook::GetBreedId(obj));
	for (const DragonBreed &breed : GameData::breeds)
		if (DiscoveryChain::IsDiscoveredBreed(breed.id))
			record->seenBreeds.push_back(breed.id);
	HwSaveLoad::SaveDragonBook(record);
	return record;
}

void DragonBookController::PersistDragonBook() const {
	HwSaveLoad::SaveDragonBook(book.GetSaveObj());
}

// ---- Tabs ----

void DragonBookController::OnSwitchTab(Tab tabView) {
	// Tapping the open tab does nothing, and the cards change only if the screen answers with the
	// very tab that was asked for.
	if (tabView != view->GetActiveTab() && view->SwitchTab(tabView) == tabView)
		RefreshCards();
}

// Each tab shows the breed that stands at its place now.
void DragonBookController::UpdateTabViews() {
	// Items may have come or gone since the last pass, so old merge answers are dropped. Within
	// this pass each kind is then counted just once.
	DragonBook::ClearMergeInfoCache();
	for (int i = 0; i < book.breedCount(); i++) {
		const DragonBookTab &breed = book.GetBreeds()[size_t(i)];
		const DragonBook::Items &items = book.GetItems(breed.breedId());
		int power = 0;
		for (const DragonBook::Item &item : items)
			power += item->dragonPower;

		Tab tab = view->GetTab(i);
		tab->Init(breed.breedId(), Bind(&DragonBookController::OnSwitchTab));
		tab->SetIcon(breed.prefab.value_or(""));
		tab->SetBorder(LookOf(breed.rarity()).tab);
		tab->SetEventBadge(breed.rarity() == RarityID::Event);
		tab->SetNewBadge(breed.isDiscovered && !breed.isSeen);
		tab->SetBreed(breed.breedName(), LookOf(breed.rarity()).name);
		tab->SetItemCount(int(items.size()));
		tab->SetDragonPower(power);
		tab->SetIsMergeable(std::ranges::any_of(items, [&](const DragonBook::Item &item) { return CanMerge(*item); }));
		// Focus belongs to the tab and not to the breed: after a new sort the same place stays
		// focused, whatever breed it now shows.
		tab->SetState(tab == view->GetActiveTab() ? TabState::Focused : GetTabState(breed));
	}
}

TabState DragonBookController::GetTabState(const DragonBookTab &breed) {
	return breed.isDiscovered ? TabState::Unfocused : TabState::Undiscovered;
}

bool DragonBookController::CanMerge(const DragonBookItem &item) const {
	DragonBookItem::MergeInfo merge = book.GetMergeInfo(item.prefab);
	// With the preference on, three or four alike don't mark the tab as mergeable; five are
	// needed. With it off, three are enough.
	return Game::PreferDragonMerge5 ? merge == DragonBookItem::MergeInfo::Merge5
									: merge != DragonBookItem::MergeInfo::None;
}

// ---- Cards ----

void DragonBookController::RefreshCards() {
	const Tab tab = view->GetActiveTab();
	// Needs an open tab whose id is a breed of the book, as neither pointer is tested. The
	// reference stays good through SetSeen, which doesn't sort the tabs.
	const DragonBookTab &breed = *book.GetBreed(tab->id());
	// The first opening marks the breed as seen and saves at once; later openings write nothing.
	if (!breed.isSeen) {
		book.SetSeen(tab->id());
		tab->SetNewBadge(false);
		PersistDragonBook();
	}
	const DragonBook::Items &items = book.GetItems(tab->id());
	view->SetStrip(LookOf(breed.rarity()).strip);
	UpdateItemViews(items, view->RefreshItems(int(items.size())));
}

void DragonBookController::UpdateItemViews(const DragonBook::Items &items, const std::vector<Card> &cards) {
	// Show can come here right after removing vanished items and before the tabs are updated, so
	// remembered answers might still count those.
	DragonBook::ClearMergeInfoCache();
	for (size_t i = 0; i < items.size(); i++) {
		DragonBookItem &item = *items[i];
		// Stored before SetTexts, because MergeCount reads it: four alike give Merge3 and so the
		// number 3. MergeCount also gives 3 when there is no merge, but then the button is hidden.
		item.merge = book.GetMergeInfo(item.prefab);
		bool isDragon = item.type == DragonBookItem::Type::Dragon;
		bool canMerge = item.merge != DragonBookItem::MergeInfo::None;

		// There must be a card for each item, in the same order; with too few, at() throws.
		const Card &card = cards.at(i);
		card->breedRarity = book.GetBreed(item.breedId)->rarity();
		card->SetRarityFrame(card->breedRarity);
		card->Init(item.guid, Bind(&DragonBookController::OnInfo), Bind(&DragonBookController::OnMerge),
				   Bind(&DragonBookController::OnRename));
		card->SetIcon(item.prefab, item.type);
		card->SetTexts(item.name, item.level, item.dragonPower, item.MergeCount());
		card->SetLevelVisibility(isDragon);
		card->SetRenameVisibility(isDragon);
		card->SetMergeButtonVisibility(canMerge);
		// A dragon's card shows either the merge button or its power, not both. An egg's card
		// doesn't show power at all.
		card->SetDragonPowerVisibility(isDragon && !canMerge);
	}
	// An empty breed has no front card to pass on.
	if (!cards.empty())
		view->UpdateGyroTextures(cards.front());
}
