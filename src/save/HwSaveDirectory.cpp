/*
 * Remembers the current and the previous save folder in the key-value store, and turns folder
 * names into full paths and back. Change records a switch of folders, and
 * FixPersistedSaveDirectoryFullPaths cuts stored full paths down to bare names. A bare name still
 * holds when the data folder has moved, because GetFullPath puts root() in front anew at each
 * call. Nothing here creates, moves or deletes a folder.
 */
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/text/Format.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "save/HwLocalSaveManager.h"

namespace {

constexpr const char *CURRENT_KEY = "hw_save_folder_path";
constexpr const char *PREVIOUS_KEY = "hw_save_previous_folder_path";

// 100 ns since 1601 begin so many after year 1.
constexpr int64_t FILE_TIME_START = 504911232000000000;

} // namespace

std::string HwSaveDirectory::current() {
	return HwServices::GetDB()->GetString(CURRENT_KEY);
}

std::string HwSaveDirectory::previous() {
	return HwServices::GetDB()->GetString(PREVIOUS_KEY);
}

std::string HwSaveDirectory::root() {
	return engine::Files::DataFolder();
}

void HwSaveDirectory::FixPersistedSaveDirectoryFullPaths() {
	IPersistencyService *store = HwServices::GetDB();
	for (const char *key : {CURRENT_KEY, PREVIOUS_KEY}) {
		std::string folder = store->GetString(key);
		if (IsFullPath(folder))
			store->SetString(key, ExtractSaveDirectoryNameFromFullPath(folder), true);
	}
}

void HwSaveDirectory::Clear() {
	IPersistencyService *store = HwServices::GetDB();
	store->Remove(CURRENT_KEY);
	store->Remove(PREVIOUS_KEY);
	store->PersistData();
}

void HwSaveDirectory::Change(const std::string &newFolderFullPath) {
	IPersistencyService *store = HwServices::GetDB();
	// This goes first, for current() reads the key that the next statement overwrites.
	store->SetString(PREVIOUS_KEY, GetFullPath(current()));
	store->SetString(CURRENT_KEY, IsFullPath(newFolderFullPath)
									  ? ExtractSaveDirectoryNameFromFullPath(newFolderFullPath)
									  : newFolderFullPath);
	store->PersistData();
}

void HwSaveDirectory::DeletePrevious() {
	HwServices::GetDB()->SetString(PREVIOUS_KEY, "", true);
}

std::string HwSaveDirectory::GetNewName() {
	return engine::Format("save_{0}", engine::Clock::UtcTicks() - FILE_TIME_START);
}

bool HwSaveDirectory::IsFullPath(std::string_view path) {
	return path.starts_with('/');
}

// "/data/save_5/" loses its last slash and gives "save_5". Without a slash, rfind answers npos,
// which plus 1 wraps to 0, so the whole text comes back.
std::string HwSaveDirectory::ExtractSaveDirectoryNameFromFullPath(const std::string &fullPath) {
	std::string_view path = fullPath;
	while (path.ends_with('/'))
		path.remove_suffix(1);
	return std::string(path.substr(path.rfind('/') + 1));
}

std::string HwSaveDirectory::GetFullPath(std::string_view folder) {
	return CombinePaths(root(), folder);
}

// An empty name gives the first path unchanged, so GetFullPath("") is root() itself.
std::string HwSaveDirectory::CombinePaths(std::string_view a, std::string_view b) {
	return b.empty() ? std::string(a) : engine::Files::Join(a, b);
}
