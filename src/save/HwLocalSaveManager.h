#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Keeps each record in a file of its own, as the game did before there was a database. It still does so where no
// database can be opened.
class HwLocalSaveManager {
public:
	static constexpr const char *EXTENSION = "txt";
	static constexpr const char *SUFFIX_TEMP = "_TEMP";
	static constexpr const char *SUFFIX_BACKUP = "_BACKUP";

	explicit HwLocalSaveManager(std::string directory) : saveDirectory(std::move(directory)) {}

	// False when the disk refuses it, or what it has to wait for. Then it is kept in memory, where loads find it.
	bool SaveBinaryData(std::string_view data, const std::string &name);
	// Writes once more what was refused. False when some of it is refused again.
	bool SaveRefused();
	std::optional<std::string> LoadBinaryData(const std::string &name);
	bool HasBinaryFile(const std::string &fileId) const;
	void DeleteBinaryFile(const std::string &name);
	// Throws a FileError when there is no such folder.
	std::map<std::string, std::string> LoadAllBinaryData();
	std::vector<std::string> LoadAllFilenames();
	int GetBinaryFileCount() const;
	void DeleteAllBinaryFiles();
	bool DeleteFolder(bool recursive);
	void BackupAllSaveFiles(const std::string &pathToBackup);
	// Keeps the content of a file that can't be read, before a new file takes its place. An earlier copy stays, and
	// nothing loads it.
	void KeepCopy(const std::string &name, std::string_view content);
	// Moves the file and its temporary file to where nothing loads or replaces them. False when that could not be done.
	bool KeepFile(const std::string &name);
	bool HasFolder() const;

	// The folder's name below the data folder. An empty one is the data folder itself.
	std::string saveDirectory;

private:
	std::string Folder() const;
	std::string PathOf(std::string_view name, const char *suffix = "") const;
	bool KeepAside(const std::string &name);
	std::vector<std::string> FilesWithExtension() const;
	std::vector<std::string> FilesToLoad() const;

	// The bytes of each file that the disk has refused. A file that was deleted since has none. It stays on the disk
	// until the others are stored, and so do the rewards of before: they may lie in a camp that waits.
	std::map<std::string, std::optional<std::string>> m_refused;
};

// Remembers in the key-value store which folder holds the save files, and which one held them before.
namespace HwSaveDirectory {
std::string current();
std::string previous();
std::string root();
void FixPersistedSaveDirectoryFullPaths();
void Clear();
void Change(const std::string &newFolderFullPath);
void DeletePrevious();
std::string GetNewName();
bool IsFullPath(std::string_view path);
std::string ExtractSaveDirectoryNameFromFullPath(const std::string &fullPath);
std::string GetFullPath(std::string_view folder);
std::string CombinePaths(std::string_view a, std::string_view b);
} // namespace HwSaveDirectory

// Reads and changes files without exceptions: what fails is logged, and answers false or none.
namespace HwFileHandler {
bool Write(const std::string &path, std::string_view bytes);
std::optional<std::string> Read(const std::string &path);
bool Delete(const std::string &path);
// Fails when the target exists.
bool Move(const std::string &fromPath, const std::string &toPath);
bool Copy(const std::string &fromPath, const std::string &toPath);
bool DeleteFolder(const std::string &folder, bool recursive);
bool Exists(const std::string &path);
bool ExistsFolder(const std::string &folder);
// These two throw.
void CreateFolder(const std::string &folder);
std::vector<std::string> GetAllFiles(const std::string &folder);
} // namespace HwFileHandler

// Takes paths apart and puts them together, and touches no file.
namespace HwFileUtilities {
std::string GetFilename(std::string_view fullpath);
std::string AddExtension(std::string_view path, std::string_view extension);
bool HasExtension(std::string_view fullPath, std::string_view extension);
bool HasSuffix(std::string_view fullPath, std::string_view suffix);
} // namespace HwFileUtilities
