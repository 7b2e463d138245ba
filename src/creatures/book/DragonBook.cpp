/*
 * Holds the dragon book's data and builds it from the board. The constructor first makes a tab and
 * an empty list for each breed, then enters the objects, since an object is accepted only when its
 * breed has a list. Each item is held twice, in its breed's list and by GUID, and AddObj and
 * Remove keep the two in step. The sets of seen and discovered breeds are what GetSaveObj writes.
 * DragonBookBuilder collects the eggs and dragons and turns them into tabs and items.
 */
#include "creatures/book/DragonBook.h"

#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/dragons/Monster.h"
#include "engine/log/Log.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "save/records/SaveData_Discoveries.h"

#include <algorithm>

using engine::Ref;

namespace {

// The sort is stable, so items of the same kind stay in the order in which they were entered.
void SortItems(DragonBook::Items &items) {
	std::ranges::stable_sort(items, {}, [](const DragonBook::Item &item) { return item->order; });
}

// Needs an object with a Definition; AddObj makes sure of that through IsValidObj. The merge field
// stays None here, because it depends on the other items in the book.
DragonBook::Item MakeItem(const DrawnObject &obj, DragonBookItem::Type type, const std::string &name) {
	const MatchObjectDefinition &kind = *obj.Definition;
	return std::make_shared<DragonBookItem>(DragonBookItem{.guid = obj.GUID(),
														   .type = type,
														   .breedId = kind.ChainLocID(),
														   .name = name,
														   .prefab = kind.PrefabName,
														   .level = kind.ItemLevel,
														   .dragonPower = kind.DragonPower,
														   .order = kind.ChainPosition});
}

} // namespace

std::string DragonBookTab::breedName() const {
	return ScriptLocalization::Get(breed.shortNameKey);
}

DragonBook::DragonBook(const std::vector<DragonBreed> &allBreeds, const Objects &objects,
					   const SaveData_DragonBook *saveData) {
	if (saveData) {
		// Saved ids go into the sets even when no breed has them now, so GetSaveObj writes them
		// back and they are not lost.
		seenBreeds.insert(saveData->seenBreeds.begin(), saveData->seenBreeds.end());
		discoveredBreeds.insert(saveData->discoveredBreeds.begin(), saveData->discoveredBreeds.end());
	}
	for (const DragonBreed &breed : allBreeds) {
		// Of two rows with one id the first holds.
		if (!items.try_emplace(breed.id).second)
			continue;
		DragonBookTab &tab = breeds.emplace_back(DragonBookBuilder::BuildBreed(breed));
		tab.isDiscovered = discoveredBreeds.contains(breed.id);
		tab.isSeen = seenBreeds.contains(breed.id);
	}
	// Sorting is put off until all objects are in, so it happens once and not for each object.
	for (const Ref<DrawnObject> &obj : objects)
		AddObj(obj, false);
	SortTabs();
	for (auto &[id, list] : items)
		SortItems(list);
}

// ---- What comes and goes ----

const std::string &DragonBook::GetBreedId(Ref<DrawnObject> obj) {
	return obj->Definition->ChainLocID();
}

// The Definition is tested before GetBreedId, which reads through it. The last test turns away
// objects whose breed has no list, so AddObj can use items.at and the tab without further checks.
bool DragonBook::IsValidObj(Ref<DrawnObject> obj) const {
	return obj && obj->Definition && (obj->IsAMonster() || obj->HasCategory(CategoryID::Eggs)) && !obj->Dead() &&
		   items.contains(GetBreedId(obj));
}

DragonBook::Item DragonBook::AddObj(Ref<DrawnObject> obj, bool doSort) {
	if (!IsValidObj(obj))
		return nullptr;
	// One object can be announced more than once, and a second item would raise the counts and the
	// merge offers.
	if (itemsByGuid.contains(obj->GUID())) {
		engine::Log::Warning("Duplicate item in dragon book: " + obj->GUID_String() + "=" + obj->Definition->Name());
		return nullptr;
	}
	Item item = DragonBookBuilder::BuildItem(obj);
	Items &list = items.at(item->breedId);
	list.push_back(item);
	itemsByGuid[item->guid] = item;
	if (doSort)
		SortItems(list);
	// The first item of a breed discovers it. SortTabs moves the tabs, after which this pointer
	// may stand for another breed, so nothing may use it after the sort.
	if (DragonBookTab *tab = GetBreed(item->breedId); !tab->isDiscovered) {
		tab->isDiscovered = true;
		discoveredBreeds.insert(item->breedId);
		if (doSort)
			SortTabs();
	}
	return item;
}

bool DragonBook::RemoveObj(Ref<DrawnObject> obj) {
	Item item = IsValidObj(obj) ? GetItem(obj->GUID()) : nullptr;
	if (item)
		Remove(item);
	return item != nullptr;
}

void DragonBook::RemoveVanished() {
	// GetAllItems returns a copy, which lets Remove erase from the lists during the loop.
	for (const Item &item : GetAllItems())
		if (!DrawnObject::GuidMap.ContainsKey(item->guid))
			Remove(item);
}

// The item is taken by value, so it stays alive while both containers let go of it.
void DragonBook::Remove(Item item) {
	itemsByGuid.erase(item->guid);
	std::erase(items.at(item->breedId), item);
}

void DragonBook::SetSeen(const std::string &breedId) {
	if (DragonBookTab *tab = GetBreed(breedId))
		tab->isSeen = true;
	// The id is noted even if there is no tab for it, and so it is saved too.
	seenBreeds.insert(breedId);
}

void DragonBook::SortTabs() {
	// False sorts before true, so discovered breeds lead: a discovered one with order 7 stands
	// before an undiscovered one with order 2. Within each group the sheet's order decides.
	std::ranges::stable_sort(breeds, {},
							 [](const DragonBookTab &tab) { return std::pair(!tab.isDiscovered, tab.order()); });
}

// ---- Questions ----

DragonBookTab *DragonBook::GetBreed(const std::string &id) {
	auto tab = std::ranges::find(breeds, id, &DragonBookTab::breedId);
	return tab == breeds.end() ? nullptr : &*tab;
}

DragonBook::Item DragonBook::GetItem(uint64_t guid) const {
	auto found = itemsByGuid.find(guid);
	return found == itemsByGuid.end() ? nullptr : found->second;
}

const DragonBook::Items &DragonBook::GetItems(const std::string &breedId) const {
	// The empty list is static because the function returns a reference, which must outlive the
	// call.
	static const Items NONE;
	auto found = items.find(breedId);
	return found == items.end() ? NONE : found->second;
}

DragonBook::Items DragonBook::GetAllItems() const {
	Items all;
	for (const auto &[id, list] : items)
		all.insert(all.end(), list.begin(), list.end());
	return all;
}

DragonBookItem::MergeInfo DragonBook::GetMergeInfo(const std::string &prefabName) const {
	using enum DragonBookItem::MergeInfo;
	// A new entry starts as None and keeps that when the kind is unknown or not matchable. For a
	// known entry, kind stays null and the remembered answer is returned. The cache is shared by
	// all books and doesn't notice added or removed items, so callers clear it before they ask
	// anew.
	auto [info, isNew] = MERGE_INFO_CACHE.try_emplace(prefabName, None);
	engine::Def<MatchObjectDefinition> kind = isNew ? MatchObjectDefinition::TryGetDef(prefabName) : nullptr;
	if (kind && kind->Matchable()) {
		auto alike = std::ranges::count(GetItems(kind->ChainLocID()), prefabName, &DragonBookItem::prefab);
		// Alike means the same prefab within the breed: two give None, three or four give Merge3,
		// five or more give Merge5.
		info->second = alike >= 5 ? Merge5 : alike >= 3 ? Merge3 : None;
	}
	return info->second;
}

// An egg counts in the place before the dragon that hatches from it.
std::array<int, DragonBook::k_levels> DragonBook::GetCountPerLevel(const std::string &breedId) const {
	std::array<int, k_levels> counts{};
	for (const Item &item : GetItems(breedId)) {
		// The places run from 0 to 10. A dragon of level 3 counts in place 3 and an egg of level 1
		// in place 0; an egg of level 0 would land at -1 and is held at 0. Level 11 is logged and
		// left out.
		if (item->level >= k_levels)
			engine::Log::Error("Dragon level is higner then expected. Increase array size.");
		else
			counts.at(size_t(std::max(item->level - (item->type == DragonBookItem::Type::Egg), 0)))++;
	}
	return counts;
}

std::shared_ptr<SaveData_DragonBook> DragonBook::GetSaveObj() const {
	auto record = std::make_shared<SaveData_DragonBook>();
	record->seenBreeds.assign(seenBreeds.begin(), seenBreeds.end());
	record->discoveredBreeds.assign(discoveredBreeds.begin(), discoveredBreeds.end());
	return record;
}

// ---- From the board ----

namespace DragonBookBuilder {

DragonBook BuildBook(const SaveData_DragonBook *saveData) {
	return DragonBook(GameData::breeds, GetAllObjs(), saveData);
}

DragonBook::Objects GetAllObjs() {
	DragonBook::Objects all = GetEggs();
	// The number of eggs is fixed before dragons are added, so the check below searches the eggs
	// alone. It keeps an object that is in both lists from being entered twice. The begin iterator
	// is fetched anew each time, as push_back may move the vector's contents.
	auto eggs = std::ssize(all);
	for (Ref<DrawnObject> dragon : Monster::Monsters)
		if (dragon && std::count(all.begin(), all.begin() + eggs, dragon) == 0)
			all.push_back(dragon);
	return all;
}

DragonBook::Objects GetEggs() {
	DragonBook::Objects eggs;
	if (const DragonBook::Objects *all = DrawnObject::CategoryObjects.TryGetValue(CategoryID::Eggs))
		std::ranges::copy_if(*all, std::back_inserter(eggs),
							 [](const Ref<DrawnObject> &egg) { return egg && !DragonBook::GetBreedId(egg).empty(); });
	return eggs;
}

std::optional<std::string> GetEggPrefab(const std::string &breedId) {
	// The chains are keyed by the English text of the breed id, not by the id itself. No chain
	// gives no value, while a chain whose first kind is null gives an empty name.
	const auto *chain = DiscoveryChain::DiscoveryChains.TryGetValue(LanguageManager::GetEnglish(breedId));
	if (!chain)
		return std::nullopt;
	engine::Def<MatchObjectDefinition> first = (*chain)->Chain.front();
	return first ? first->PrefabName : "";
}

DragonBookTab BuildBreed(const DragonBreed &breed) {
	return {.breed = breed, .prefab = GetEggPrefab(breed.id)};
}

DragonBook::Item BuildItem(Ref<DrawnObject> obj) {
	// Being a monster decides first, so a monster that also has the egg category becomes a dragon
	// item.
	return obj->IsAMonster() ? BuildItemDragon(obj->AsMonster()) : BuildItemEgg(obj);
}

DragonBook::Item BuildItemDragon(Ref<Monster> monster) {
	return MakeItem(*monster, DragonBookItem::Type::Dragon, monster->FirstName);
}

DragonBook::Item BuildItemEgg(Ref<DrawnObject> obj) {
	return MakeItem(*obj, DragonBookItem::Type::Egg, obj->Definition->Name());
}

} // namespace DragonBookBuilder
