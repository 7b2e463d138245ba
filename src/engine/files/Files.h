#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Exception.h"

namespace engine {

// A file or folder that can't be read, written or moved; the message names it and the system's reason.
class FileError : public Exception {
public:
	using Exception::Exception;
};

// Paths are UTF-8 texts with "/" between folders. Whatever fails throws a FileError, save where a line says otherwise.
namespace Files {

// Where the game keeps progress: wyrmhold below the user's data folder, or the folder that was set. It exists.
const std::string &DataFolder();
void SetDataFolder(std::string_view folder);
// Where settings of this machine lie. It need not exist.
std::string ConfigFolder();
// Whether the disk of the data folder has no room for a save.
bool IsDiskFull();

std::string Join(std::string_view folder, std::string_view name);

bool Exists(std::string_view path);
bool IsFolder(std::string_view path);
uint64_t Size(std::string_view path);
// Whether the system lets this program write to the file or folder, apart from the room that needs.
bool MayWrite(std::string_view path);
// Reads a whole file. None when there is no such file.
std::optional<std::string> Read(std::string_view path);

// Replaces the file as a whole: after a crash or a full disk it holds the old bytes or the new ones, never a mixture.
// Folders on the way are made.
void Write(std::string_view path, std::string_view bytes);
// Writes a file that nobody but its owner may read.
void WritePrivate(std::string_view path, std::string_view bytes);
void Append(std::string_view path, std::string_view bytes);

// The names in the folder, sorted; none when there is no such folder.
std::vector<std::string> List(std::string_view folder);
void MakeFolder(std::string_view folder);
// Both replace the target.
void Copy(std::string_view from, std::string_view to);
void Move(std::string_view from, std::string_view to);
// A file, or a folder with all that is in it. False when there was none.
bool Delete(std::string_view path);

} // namespace Files

// Keeps a second game off a data folder, for two running games would overwrite each other's progress. Held until its
// end.
class FolderLock {
public:
	FolderLock() = default;
	FolderLock(const FolderLock &) = delete;
	FolderLock &operator=(const FolderLock &) = delete;
	~FolderLock();

	// False when another game holds the folder.
	bool Take(std::string_view folder);

private:
	int m_file = -1;
};

} // namespace engine
