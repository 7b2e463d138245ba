#include "app/Game.h"
#include "app/player/Owners.h"
#include "app/player/SaveLoad.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/log/Log.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/HwSaveLoad.h"
#include "save/OneWrite.h"
#include "save/records/SaveData_Level.h"
#include "social/gameserver/HwNakamaCloudService.h"
#include "ui/hud/InLevel_UIEventHandler.h"

namespace HwSaveLoad {

namespace {

// Stands for a record that could not be made. Its file stays as it is, and the save is not complete. Nothing is ever
// read into it.
struct MissingRecord final : ISaveFile {
	void Write(HwBinaryWriter &) const override { std::rethrow_exception(reason); }
	void Read(HwBinaryReader &) override {}
	HwSyncObject Export() const override { std::rethrow_exception(reason); }
	void Import(const HwSyncObject &) override {}

	std::exception_ptr reason = std::current_exception();
};

// One broken object must not cost the player all that was to be saved with it.
template <class F>
std::shared_ptr<const ISaveFile> TryToMake(F &&make) {
	try {
		return make();
	} catch (const std::exception &) {
		return std::make_shared<MissingRecord>();
	}
}

// All of it in one batch: what hatched on the board is a dragon too, or neither is.
SaveObjects EssentialsAndLevel(Level &level) {
	// What a dragon has dropped lies on this board, and no longer in its claws.
	engine::Guarded("UpdateAllOwnedMonsterData", OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel);
	// The level's record is made first, for with it the newest objects get their GUIDs and are discovered.
	std::shared_ptr<const ISaveFile> board = TryToMake([&] { return level.GetSaveDataObject(); });
	SaveObjects files = GetEssentialSaveObjects();
	files.emplace_back(GetLevelFileName(level.ID), std::move(board));
	files.emplace_back(GetLevelStatsFileName(level.ID), TryToMake([&] { return level.Data->GetSaveDataObject(); }));
	return files;
}

void SaveWithBoard(const SaveObjects &files) {
	InOneWrite([&] {
		// A board whose record could not be made leaves the rewards where they wait.
		if (Save(files, true))
			SaveLoad::ForgetRewardsTakenHome();
	});
}

engine::Routine SaveEssentialsLater() {
	for (int frame = 0; frame < 3; frame++)
		co_await engine::NextFrame{};
	SaveEssentials();
}

} // namespace

// A level that is being left is stored already as it should stay. Before the load has finished the owners hold their
// start values.
std::string FileOfLevelInPlay() {
	bool isPlayed = Game::IsLoaded() && Game::InLevelOrHome() && !Game::IsChangingScenes;
	return isPlayed && Game::Instance->CurrentLevel->Data->Saves ? GetLevelFileName(Game::Instance->CurrentLevel->ID)
																 : "";
}

SaveObjects GetEssentialSaveObjects() {
	SaveObjects files;
	for (const std::string &file : essentialFiles)
		files.emplace_back(file, TryToMake([&] { return Owners::Save(file); }));
	return files;
}

void SaveEssentials() {
	engine::Log::Info("[Save] Saving essentials.");
	Save(GetEssentialSaveObjects(), true);
}

void WaitAndSaveEssentials() {
	engine::Routines::Start(SaveEssentialsLater(), "SaveEssentials");
}

void SaveLevel(engine::Ref<Level> level) {
	engine::Log::Info("[Save] Saving level " + level->ID + ".");
	SaveWithBoard(EssentialsAndLevel(*level));
}

void SaveCamp(engine::Ref<Level> camp) {
	engine::Log::Info("[Save] Saving camp.");
	SaveObjects files = EssentialsAndLevel(*camp);
	files.emplace_back(HOME_STATS, TryToMake([&] { return camp->GetHomeStatsSaveDataObject(); }));
	SaveWithBoard(files);
	HwNakamaCloudSave::UploadCampAndDragons();
}

void AutoSaveLevel() {
	engine::Ref<Level> level = Game::Instance->CurrentLevel;
	engine::Log::Info("[Save] Autosaving level " + level->ID + "...");
	// This runs the hooks of new objects, and a purchase may depend on the save.
	if (InLevel_UIEventHandler::Exists())
		engine::Guarded("DropOwedRewards", [] { InLevel_UIEventHandler::Instance()->DropOwedRewards(); });
	SaveWithBoard(EssentialsAndLevel(*level));
	if (level->Data->IsAHomeArea)
		HwNakamaCloudSave::UploadCampAndDragons();
}

} // namespace HwSaveLoad
