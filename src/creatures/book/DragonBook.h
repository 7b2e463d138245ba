#pragma once

#include "creatures/book/GameData.h"
#include "engine/core/Ref.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

class DrawnObject;
class Monster;
struct SaveData_DragonBook;

// A breed in the book. It is discovered once the book has met one of its kind, and seen once its tab was opened.
struct DragonBookTab {
	const std::string &breedId() const { return breed.id; }
	int order() const { return breed.sortOrder; }
	RarityID rarity() const { return breed.rarity; }
	std::string breedName() const;

	DragonBreed breed;
	// The breed's egg; none when there is no such chain.
	std::optional<std::string> prefab;
	bool isDiscovered = false;
	bool isSeen = false;
};

// An egg or a dragon of the board, as its card shows it.
struct DragonBookItem {
	enum class Type { Egg, Dragon };
	enum class MergeInfo { None, Merge3, Merge5 };

	// How many go into the merge that the card offers.
	int MergeCount() const { return merge == MergeInfo::Merge5 ? 5 : 3; }

	uint64_t guid = 0;
	Type type = Type::Egg;
	std::string breedId;
	std::string name;
	std::string prefab;
	int level = 0;
	int dragonPower = 0;
	// The place of the object's kind in the breed's chain.
	int order = 0;
	MergeInfo merge = MergeInfo::None;
};

// What the dragon book holds: every breed, and under it the eggs and dragons of this board. Only which breeds are
// discovered and seen is saved; the rest is read from the board.
class DragonBook {
public:
	using Item = std::shared_ptr<DragonBookItem>;
	using Items = std::vector<Item>;
	using Objects = std::vector<engine::Ref<DrawnObject>>;

	// A breed has so many steps: its eggs, and its dragons of levels 1 to 10.
	static constexpr int k_levels = 11;

	DragonBook(const std::vector<DragonBreed> &allBreeds, const Objects &objects, const SaveData_DragonBook *saveData);

	static const std::string &GetBreedId(engine::Ref<DrawnObject> obj);
	bool IsValidObj(engine::Ref<DrawnObject> obj) const;
	// Enters an object into the book. The answer is its new item, or none for an object that doesn't belong here.
	Item AddObj(engine::Ref<DrawnObject> obj, bool doSort);
	bool RemoveObj(engine::Ref<DrawnObject> obj);
	// Some objects leave the board without a word, such as those that go into an orb.
	void RemoveVanished();
	void SetSeen(const std::string &breedId);

	int breedCount() const { return int(breeds.size()); }
	// The discovered ones come first. A discovery moves the tabs, so none is kept for long.
	const std::vector<DragonBookTab> &GetBreeds() const { return breeds; }
	DragonBookTab *GetBreed(const std::string &id);
	Item GetItem(uint64_t guid) const;
	const Items &GetItems(const std::string &breedId) const;
	Items GetAllItems() const;
	// Tells which merge a kind offers. The answer is remembered until the cache is cleared.
	DragonBookItem::MergeInfo GetMergeInfo(const std::string &prefabName) const;
	static void ClearMergeInfoCache() { MERGE_INFO_CACHE.clear(); }
	std::array<int, k_levels> GetCountPerLevel(const std::string &breedId) const;
	std::shared_ptr<SaveData_DragonBook> GetSaveObj() const;

private:
	void SortTabs();
	void Remove(Item item);

	static inline std::unordered_map<std::string, DragonBookItem::MergeInfo> MERGE_INFO_CACHE;

	std::vector<DragonBookTab> breeds;
	// Each breed has a list here, in the order of its chain.
	std::map<std::string, Items> items;
	std::unordered_map<uint64_t, Item> itemsByGuid;
	std::set<std::string> seenBreeds;
	std::set<std::string> discoveredBreeds;
};

// Makes the book and its parts of what is on the board.
namespace DragonBookBuilder {

DragonBook BuildBook(const SaveData_DragonBook *saveData);
// The eggs that belong to a chain, and then the dragons.
DragonBook::Objects GetAllObjs();
DragonBook::Objects GetEggs();
std::optional<std::string> GetEggPrefab(const std::string &breedId);
DragonBookTab BuildBreed(const DragonBreed &breed);
DragonBook::Item BuildItem(engine::Ref<DrawnObject> obj);
DragonBook::Item BuildItemDragon(engine::Ref<Monster> monster);
DragonBook::Item BuildItemEgg(engine::Ref<DrawnObject> obj);

} // namespace DragonBookBuilder
