// Commands that make and remove objects, and that change what is known of their kinds.

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "devtools/commands/Subjects.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/DiscoveryMenuDefinition.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/Menu_ItemsDiscovered.h"

#include <map>

using engine::Ref;
using Kind = engine::Def<MatchObjectDefinition>;

namespace ConsoleCommandsNew {
namespace {

// The kinds that were taken out of the registry. They live on, for objects may hold them.
std::map<std::string, Kind> dataCache;

// Gives an empty kind after logging the error, so a caller has only to stop.
Kind FindOrComplain(const std::string &objId) {
	Kind kind = MatchObjectDefinition::TryGetDef(objId);
	if (!kind)
		engine::Log::Error("[CHEAT] " + objId + " definition does not exist");
	return kind;
}

// ---- Kinds ----

void DiscoverObj(const std::string &objId) {
	Kind kind = FindOrComplain(objId);
	if (!kind)
		return;
	// The state is set before the kind joins the list of new discoveries. The button comes last,
	// so that its visibility is worked out with both in place.
	kind->m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
	Menu_ItemsDiscovered::AddToNewDiscoveryList(kind);
	if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
}

void ShowDiscoveryPopupForObj(const std::string &objId) {
	if (Kind kind = FindOrComplain(objId))
		PopupManager::Show(
			std::make_shared<DiscoveryMenuDefinition>(kind, DiscoveryMenuTypeID::Discovery)->SetExternalTapClose(false),
			PopupAdditionMode::STACK);
}

void DiscoverAll() {
	// Only the state is written. Unlike DiscoverObj, this puts nothing on the list of new
	// discoveries.
	for (Kind kind : MatchObjectDefinition::Definitions.Values())
		kind->m_discoveryState = DiscoveryItemStateID::Discovered;
}

void RemoveMatchObjectData(const std::string &name) {
	if (Kind kind = MatchObjectDefinition::TryGetDef(name)) {
		// The kind is kept before it leaves the registry, so that ReAddMatchObjectData can bring
		// back the same one. A name that is already kept isn't overwritten, for emplace leaves an
		// existing entry alone.
		dataCache.emplace(name, kind);
		MatchObjectDefinition::Definitions.Remove(name);
	}
}

void ReAddMatchObjectData(const std::string &name) {
	// Only a name that was removed by command and is absent from the registry is added, so a
	// second call does nothing.
	if (dataCache.contains(name) && !MatchObjectDefinition::Definitions.ContainsKey(name))
		MatchObjectDefinition::Definitions.Add(name, dataCache.at(name));
}

// ---- Spawning ----

engine::Vec2 BoardCenter() {
	return {Board::Instance()->CenterX(), Board::Instance()->CenterY()};
}

// Makes the objects of one command. Those that find no room share one orb, for an orb needs a square too.
struct Spawner {
	// More would stop the game for minutes.
	static constexpr int MOST = 2000;

	// The allowance in left belongs to the Spawner and not to one call: after 1500 objects of one
	// kind, a further call can make 500. A count of 0 or less makes nothing.
	void Spawn(const std::string &prefabName, int count) {
		for (int i = 0; i < count; i++) {
			// The warning comes once for each Spawner. The first object too many finds left at 0,
			// warns and takes it to -1; later ones find it below 0 and just return.
			if (left == 0)
				engine::Log::Warning("[CHEAT] One command makes " + std::to_string(MOST) + " objects at most.");
			if (--left < 0)
				return;
			Ref<DrawnObject> made =
				DrawnObject::CreateAtPointAndSwoopToFreeCell(prefabName, place, overflow, nullptr, false);
			// The first object made that turns out to be a LootOrb is remembered and handed to
			// each later creation, so that it can take in what finds no room.
			if (made && !overflow)
				overflow = made->Get<LootOrb>();
		}
	}

	// Read from the board when the Spawner is made, so a board must stand by then. A caller that
	// gives its own place skips this.
	engine::Vec2 place = BoardCenter();
	Ref<LootOrb> overflow;
	int left = MOST;
};

// A question's answer may come when the board has gone, so this looks for itself.
void SpawnEach(int count, const std::function<bool(Kind)> &isWanted) {
	if (!HasBoard())
		return;
	// One Spawner serves the whole loop, so MOST limits all the kinds together.
	Spawner spawner;
	for (Kind kind : MatchObjectDefinition::Definitions.Values())
		if (kind->CanSpawnDirectly && isWanted(kind))
			spawner.Spawn(kind->PrefabName, count);
}

void SpawnAllObjects_Confirmed() {
	SpawnEach(1, [](Kind) { return true; });
}

void SpawnAllDragons_Confirmed() {
	SpawnEach(1, [](Kind kind) { return kind->IsAMonsterDef() || kind->IsEgg; });
}

// The answer comes later, and a plain function pointer carries no state to it. The confirmed
// function must therefore find all it needs when it runs.
void Ask(const std::string &header, const std::string &body, void (*confirmed)()) {
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(header, body, "Do it!", true, confirmed),
					   PopupAdditionMode::STACK);
}

void SpawnAllObjects() {
	Ask("Spawn All?", "Do you really want to spawn ALL OBJECTS?", SpawnAllObjects_Confirmed);
}

void SpawnAllDragons() {
	Ask("Spawn All Dragons?", "Do you really want to spawn ALL DRAGONS?", SpawnAllDragons_Confirmed);
}

// The text may stand anywhere in the prefab's name, and case counts: "Elder_Tree" fits both
// "Elder_Tree_9" and "Sp_Elder_Tree_7". An empty text fits every name.
void SpawnMass(const std::string &prefabSubstring, int numToSpawn) {
	SpawnEach(numToSpawn, [&](Kind kind) { return kind->PrefabName.find(prefabSubstring) != std::string::npos; });
}

// An exact id goes first, and any other text is handed to SpawnMass as part of a name. An exact id
// whose kind can't spawn directly makes nothing and doesn't fall back on the search.
void SpawnObjectType(const std::string &prefabID, int numToSpawn) {
	Kind kind = MatchObjectDefinition::TryGetDef(prefabID);
	if (!kind)
		return SpawnMass(prefabID, numToSpawn);
	if (!kind->CanSpawnDirectly)
		return;
	// A prefab outside the asset bundles is spawned at once. A bundled one is fetched first, and
	// its objects are made in the callback.
	if (!HwServices::GetAssetBundleService()->IsAssetBundled(prefabID))
		return Spawner().Spawn(prefabID, numToSpawn);
	// A template that arrives after the player has left brings nothing into the next level.
	PrefabDB::GetPrefabAsync<engine::Template>(
		prefabID, [prefabID, numToSpawn, level = Game::Instance->CurrentLevel](Ref<engine::Template> prefab) {
			if (prefab && HasBoard() && Game::Instance->CurrentLevel == level)
				Spawner().Spawn(prefabID, numToSpawn);
		});
}

void SpawnFlowers() {
	// Each id goes through SpawnObjectType on its own, so each has its own Spawner and its own
	// limit.
	for (const char *prefabID : {"Dreamflower_5", "LifeTree_7", "Elder_Tree_9", "Elder_Tree_10", "Sp_Elder_Tree_7",
								 "Green_Treen_9", "Green_Treen_4", "Green_Treen_5"})
		SpawnObjectType(prefabID, 3);
}

// Lists can't be typed, so from the console both are always absent.
void SpawnFromList_Ex(const std::optional<std::vector<std::string>> &ids,
					  const std::optional<std::vector<int>> &counts) {
	if (!ids || !counts)
		return Globals::ReportError("Either the IDs string array or Counts int array were null.");
	// The lengths are compared before anything is made, so the loop below finds a count for each
	// id and no partial list is spawned.
	if (ids->size() != counts->size())
		return Globals::ReportError(
			"Expected 2 arrays: string array of IDs, and int array of counts. They need to match "
			"in length. Lengths were not matching.");
	// The entries share one limit and one overflow orb. The objects start from the point 0, 0 and
	// not from the centre of the board.
	Spawner spawner{.place = {0, 0}};
	for (size_t i = 0; i < ids->size(); i++)
		spawner.Spawn(ids->at(i), counts->at(i));
}

// The form of the list that can be typed: "A,B" with "2,3" asks for two of A and three of B. The
// counts are all parsed before anything is made, so one bad count ends the command with nothing
// spawned. Lists of unequal length are left for SpawnFromList_Ex to report.
void SpawnFromList(const std::string &ids, const std::string &counts) {
	std::vector<int> numbers;
	for (std::string_view count : engine::Split(counts, ',')) {
		std::optional<int> number = engine::ParseInt(count);
		if (!number)
			return engine::Log::Warning("[CHEAT] The count \"" + std::string(count) + "\" is no whole number.");
		numbers.push_back(*number);
	}
	std::vector<std::string_view> names = engine::Split(ids, ',');
	SpawnFromList_Ex(std::vector<std::string>(names.begin(), names.end()), numbers);
}

void SpawnInBubble(const std::string &objId) {
	// For an unknown kind no orb is made, and FindOrComplain has already logged why.
	Ref<DrawnObject> orb = FindOrComplain(objId) ? LootOrb::Create(objId) : nullptr;
	if (!orb)
		return;
	// The orb is put at the centre first, so that its swoop to a free cell starts there.
	orb->SetRootPosition(BoardCenter());
	Globals::SwoopDropToFreeMetaCell(orb);
}

void DestroyAllObjects() {
	for (Ref<DrawnObject> object : DrawnObject::GetAllDrawnObjects())
		if (!object->IsIcon)
			object->TrySetToSetToDying(DeathReasonID::CheatUsed);
}

} // namespace

void AddObjectCommands(CommandTable &table) {
	using Text = const std::string &;
	table.OnlyWhen(Game::IsLoaded)
		.Add(
			"RewardBringHome", +[](Text objId) { SaveLoad::AddItemToSavedBringHomeRewards(objId); })
		.Add("DiscoverObj", DiscoverObj)
		.Add("ShowDiscoveryPopupForObj", ShowDiscoveryPopupForObj)
		.Add("DiscoverAll", DiscoverAll)
		.Add("RemoveMatchObjectData", RemoveMatchObjectData)
		.Add("ReAddMatchObjectData", ReAddMatchObjectData)
		.Add(
			"RemoveDreamflowerData", +[] { RemoveMatchObjectData("Dreamflower_1"); })
		.Add("ReAddDreamflowerData", +[] { ReAddMatchObjectData("Dreamflower_1"); });
	// Two forms of a name differ in their parameters, and CommandTable::Run picks by what was
	// typed: SpawnObjectType with an id alone makes one, and with an id and 5 it makes five. The
	// confirmed forms are commands too, and they skip the question.
	table.OnlyWhen(HasBoard)
		.Add(
			"SpawnObjectType", +[](Text prefabID) { SpawnObjectType(prefabID, 1); })
		.Add("SpawnObjectType", SpawnObjectType)
		.Add(
			"SpawnMass", +[](Text prefabSubstring) { SpawnMass(prefabSubstring, 1); })
		.Add("SpawnMass", SpawnMass)
		.Add("SpawnInBubble", SpawnInBubble)
		.Add("SpawnFromList", SpawnFromList)
		.Add("SpawnFromList_Ex", SpawnFromList_Ex)
		.Add("SpawnFlowers", SpawnFlowers)
		.Add("SpawnAllObjects", SpawnAllObjects)
		.Add("SpawnAllObjects_Confirmed", SpawnAllObjects_Confirmed)
		.Add("SpawnAllDragons", SpawnAllDragons)
		.Add("SpawnAllDragons_Confirmed", SpawnAllDragons_Confirmed)
		.Add("DestroyAllObjects", DestroyAllObjects);
}

} // namespace ConsoleCommandsNew
