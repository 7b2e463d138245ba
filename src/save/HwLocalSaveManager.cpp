/*
 * Keeps saves as files named by ID in one folder, with temporary files and backups beside them,
 * told apart by suffixes. What the disk wouldn't take waits in m_refused: a text is content still
 * to be written, an empty entry a deletion still to be done. While an entry waits, LoadBinaryData
 * and HasBinaryFile answer from it and not from the disk. SaveRefused tries the waiting work
 * again, other saves before BRING_HOME and the deletions, so that rewards aren't dropped before
 * the file that received them is stored.
 */
#include "save/HwLocalSaveManager.h"

#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "save/HwSaveLoad.h"
#include "sync/HwSyncAction.h"

#include <algorithm>

using namespace HwFileUtilities;
using engine::Log::Error;
using engine::Log::Info;

namespace {

// An id names a file in the save folder, and none elsewhere.
bool IsFileName(std::string_view id) {
	// The length of 3 is given because the zero byte would otherwise end the text, and names with
	// a zero byte would pass.
	if (!id.empty() && id.find_first_of(std::string_view("/\\\0", 3)) == std::string_view::npos)
		return true;
	Error("[Local Save] This can't be the name of a save file: " + std::string(id));
	return false;
}

std::string IdOf(const std::string &path) {
	std::string id = GetFilename(path);
	if (id.ends_with(HwLocalSaveManager::SUFFIX_TEMP))
		id.resize(id.size() - std::string_view(HwLocalSaveManager::SUFFIX_TEMP).size());
	return id;
}

} // namespace

std::string HwLocalSaveManager::Folder() const {
	return HwSaveDirectory::GetFullPath(saveDirectory);
}

std::string HwLocalSaveManager::PathOf(std::string_view name, const char *suffix) const {
	return engine::Files::Join(Folder(), AddExtension(std::string(name) + suffix, EXTENSION));
}

bool HwLocalSaveManager::SaveBinaryData(std::string_view data, const std::string &name) {
	if (!IsFileName(name))
		return false;
	// Rewards that the new file no longer holds may lie in a camp that still waits for the disk.
	if (name == HwSaveLoad::BRING_HOME && !m_refused.empty()) {
		m_refused.insert_or_assign(name, data);
		return false;
	}
	if (!HasFolder())
		Info("[Local Save] Creating save folder.");
	if (!HasBinaryFile(name))
		Info("[Local Save] There is no save file or temp. Saving directly.");
	// The old file stays whole until the new one is.
	if (!HwFileHandler::Write(PathOf(name), data)) {
		Error("[Local Save] Save operation failed for " + name + ".");
		m_refused.insert_or_assign(name, data);
		return false;
	}
	// The temporary file may be the last whole copy, so it goes only after the write succeeded.
	// Erasing the entry also cancels a deletion that waited for this name.
	HwFileHandler::Delete(PathOf(name, SUFFIX_TEMP));
	m_refused.erase(name);
	return true;
}

bool HwLocalSaveManager::SaveRefused() {
	bool isStored = true;
	// Loops over a copy, as SaveBinaryData erases from m_refused meanwhile. After a failure the
	// other saves are still tried.
	for (const auto &[name, data] : std::map(m_refused))
		if (data && name != HwSaveLoad::BRING_HOME)
			isStored &= SaveBinaryData(*data, name);
	if (!isStored)
		return false;
	// m_refused has to be emptied first, because SaveBinaryData holds back BRING_HOME, and
	// DeleteBinaryFile its deletions, while it has entries. If BRING_HOME fails again, it is put
	// back and the deletions after it wait once more.
	for (const auto &[name, data] : std::exchange(m_refused, {})) {
		if (data)
			SaveBinaryData(*data, name);
		else
			DeleteBinaryFile(name);
	}
	return m_refused.empty();
}

std::optional<std::string> HwLocalSaveManager::LoadBinaryData(const std::string &name) {
	if (!IsFileName(name))
		return {};
	// A waiting deletion gives no bytes here, even if the file still lies on the disk.
	if (auto refused = m_refused.find(name); refused != m_refused.end())
		return refused->second;
	std::string path = PathOf(name);
	if (HwFileHandler::Exists(path)) {
		if (auto bytes = HwFileHandler::Read(path))
			return bytes;
		// It counts as never saved, so the next save would replace it.
		KeepAside(name);
	}
	// The temporary file is tried when the save is missing or unreadable, and then takes its
	// place. If the unreadable save couldn't be set aside, the move fails, but the bytes are still
	// returned.
	std::string temporary = PathOf(name, SUFFIX_TEMP);
	if (!HwFileHandler::Exists(temporary))
		return {};
	std::optional<std::string> bytes = HwFileHandler::Read(temporary);
	if (!bytes) {
		KeepAside(name + SUFFIX_TEMP);
		return {};
	}
	if (!HwFileHandler::Move(temporary, path))
		Error("[Local Save] Moving operation failed while loading for " + name + ".");
	return bytes;
}

bool HwLocalSaveManager::HasBinaryFile(const std::string &fileId) const {
	if (auto refused = m_refused.find(fileId); refused != m_refused.end())
		return refused->second.has_value();
	return HwFileHandler::Exists(PathOf(fileId)) || HwFileHandler::Exists(PathOf(fileId, SUFFIX_TEMP));
}

void HwLocalSaveManager::DeleteBinaryFile(const std::string &name) {
	if (!IsFileName(name))
		return;
	// A deletion waits as long as anything else does, since the waiting data may hold what was
	// taken out of this file.
	if (!m_refused.empty()) {
		m_refused.insert_or_assign(name, std::nullopt);
		return;
	}
	Info("[Local Save] Deleting " + name);
	HwFileHandler::Delete(PathOf(name));
	HwFileHandler::Delete(PathOf(name, SUFFIX_TEMP));
}

void HwLocalSaveManager::KeepCopy(const std::string &name, std::string_view content) {
	if (!IsFileName(name))
		return;
	std::string path = PathOf(name, SUFFIX_BACKUP);
	if (!HwFileHandler::Exists(path))
		HwFileHandler::Write(path, content);
	// A temporary file beside a damaged one may be sound, and the next save would delete it.
	KeepAside(name + SUFFIX_TEMP);
}

// Gives true when neither file exists; if the first can't be moved, the temporary one is left
// alone.
bool HwLocalSaveManager::KeepFile(const std::string &name) {
	return KeepAside(name) && KeepAside(name + SUFFIX_TEMP);
}

// "X" becomes "X_BACKUP", or "X_2_BACKUP" and so on where earlier ones lie.
bool HwLocalSaveManager::KeepAside(const std::string &name) {
	if (!HwFileHandler::Exists(PathOf(name)))
		return true;
	std::string kept = PathOf(name, SUFFIX_BACKUP);
	for (int number = 2; HwFileHandler::Exists(kept); number++)
		kept = PathOf(name + "_" + std::to_string(number), SUFFIX_BACKUP);
	return HwFileHandler::Move(PathOf(name), kept);
}

bool HwLocalSaveManager::HasFolder() const {
	return HwFileHandler::ExistsFolder(Folder());
}

std::vector<std::string> HwLocalSaveManager::FilesWithExtension() const {
	// Throws if the save folder doesn't exist, so DeleteAllBinaryFiles asks for the folder first.
	std::vector<std::string> files = HwFileHandler::GetAllFiles(Folder());
	std::erase_if(files, [](const std::string &path) { return !HasExtension(path, EXTENSION); });
	return files;
}

// The save files, then the temporary ones that stand alone.
std::vector<std::string> HwLocalSaveManager::FilesToLoad() const {
	std::vector<std::string> saves, temporary;
	for (std::string &path : FilesWithExtension()) {
		if (HasSuffix(path, SUFFIX_TEMP))
			temporary.push_back(std::move(path));
		else if (!HasSuffix(path, SUFFIX_BACKUP))
			saves.push_back(std::move(path));
	}
	for (std::string &path : temporary) {
		if (std::find(saves.begin(), saves.end(), PathOf(IdOf(path))) != saves.end())
			continue;
		Globals::ReportError("Found temp file without save file: " + GetFilename(path));
		saves.push_back(std::move(path));
	}
	return saves;
}

std::map<std::string, std::string> HwLocalSaveManager::LoadAllBinaryData() {
	std::map<std::string, std::string> data;
	// A file that can't be read gives an empty text, so its ID is still listed.
	for (const std::string &path : FilesToLoad())
		data.emplace(IdOf(path), HwFileHandler::Read(path).value_or(""));
	return data;
}

std::vector<std::string> HwLocalSaveManager::LoadAllFilenames() {
	std::vector<std::string> names;
	for (const std::string &path : FilesToLoad())
		names.push_back(IdOf(path));
	return names;
}

int HwLocalSaveManager::GetBinaryFileCount() const {
	// Temporary files and backups count too.
	return int(FilesWithExtension().size());
}

void HwLocalSaveManager::DeleteAllBinaryFiles() {
	engine::Log::Warning("[Local Save] Deleting all saves.");
	// Otherwise SaveRefused would later write the deleted saves again.
	m_refused.clear();
	if (HasFolder())
		for (const std::string &path : FilesWithExtension())
			HwFileHandler::Delete(path);
	SendSaveEvent("delete_binary");
}

bool HwLocalSaveManager::DeleteFolder(bool recursive) {
	if (saveDirectory.empty())
		return false;
	Info("[Local Save] Deleting save folder: " + Folder());
	return HwFileHandler::DeleteFolder(Folder(), recursive);
}

void HwLocalSaveManager::BackupAllSaveFiles(const std::string &pathToBackup) {
	for (const std::string &path : FilesWithExtension()) {
		std::string copy = engine::Files::Join(pathToBackup, AddExtension(GetFilename(path), EXTENSION));
		// Copies that already lie in the target folder stay as they are, so repeated backups to
		// one folder keep the first version of each save.
		if (!HasSuffix(path, SUFFIX_TEMP) && !HasSuffix(path, SUFFIX_BACKUP) && !HwFileHandler::Exists(copy))
			HwFileHandler::Copy(path, copy);
	}
}
