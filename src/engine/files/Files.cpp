/*
 * Reads and replaces files, finds the user's folders and locks a folder against a second running
 * game. Failed operations become a FileError with the action, the path and the system's reason,
 * while questions such as Exists simply answer false. Whole files are written beside the target
 * and renamed over it, so a failed write leaves the old contents. The data folder is shared state,
 * settled by SetDataFolder or else by the first call of DataFolder.
 */
#include "engine/files/Files.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <utility>

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/log/Log.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

constexpr std::string_view GAME_FOLDER = "wyrmhold";
constexpr mode_t FOR_ALL = 0644;
constexpr mode_t FOR_THE_OWNER = 0600;

std::string s_dataFolder;

[[noreturn]] void Fail(std::string_view what, std::string_view path, std::string_view reason) {
	throw FileError("Can't " + std::string(what) + " " + std::string(path) + ": " + std::string(reason));
}

void Check(const std::error_code &error, std::string_view what, std::string_view path) {
	if (error)
		Fail(what, path, error.message());
}

// A service or a bare shell may run without HOME. Then the system's list of users knows it.
std::string HomeFolder() {
	// An empty HOME counts as none.
	if (const char *home = std::getenv("HOME"); home && *home)
		return home;
	const passwd *user = getpwuid(getuid());
	if (!user || !user->pw_dir || !*user->pw_dir)
		throw FileError("You have no home folder to keep the progress in. Name one in HOME.");
	return user->pw_dir;
}

// A folder that an environment variable names, or the usual one in the user's home.
std::string UserFolder(const char *variable, std::string_view inHome) {
	const char *folder = std::getenv(variable);
	// Relative ones don't count, by the rules of these variables.
	if (folder && folder[0] == '/')
		return Files::Join(folder, GAME_FOLDER);
	return Files::Join(Files::Join(HomeFolder(), inHome), GAME_FOLDER);
}

// An open file that closes itself.
struct OpenFile {
	int id;

	// On failure id is negative and errno tells why, so callers must look at it before another
	// call changes it. O_CLOEXEC keeps the file from passing to programs that the game starts.
	OpenFile(std::string_view path, int flags, mode_t mode = 0)
		: id(open(std::string(path).c_str(), flags | O_CLOEXEC, mode)) {}
	OpenFile(const OpenFile &) = delete;
	~OpenFile() { Close(); }
	bool Close() {
		// Forgets the number before closing it, so the destructor can't close it again after it
		// has gone to another file.
		int closing = std::exchange(id, -1);
		return closing < 0 || close(closing) == 0;
	}

	bool Write(std::string_view bytes) {
		while (!bytes.empty()) {
			ssize_t written = write(id, bytes.data(), bytes.size());
			if (written < 0 && errno != EINTR)
				return false;
			// The system may take fewer bytes than offered: of 10 with 4 written, 6 go round
			// again. After an interruption nothing is removed and the write is repeated.
			bytes.remove_prefix(size_t(std::max<ssize_t>(written, 0)));
		}
		return true;
	}
};

std::string FolderOf(std::string_view path) {
	return fs::path(path).parent_path().string();
}

void Replace(std::string_view path, std::string_view bytes, mode_t mode) {
	std::string folder = FolderOf(path);
	if (!folder.empty())
		Files::MakeFolder(folder);
	// Beside the target, for a rename works within one disk only.
	std::string scratch = std::string(path) + ".scratch";
	// A scratch file left by an interrupted write would make O_EXCL fail. Starting with a new file
	// also makes `mode` apply, which an existing one would ignore.
	unlink(scratch.c_str());
	OpenFile file(scratch, O_WRONLY | O_CREAT | O_EXCL, mode);
	// The order matters: the bytes must be on the disk before the rename, or a crash could leave
	// the new name on an incomplete file.
	if (file.id < 0 || !file.Write(bytes) || fsync(file.id) != 0 || !file.Close() ||
		rename(scratch.c_str(), std::string(path).c_str()) != 0) {
		// Kept before unlink, which may change errno.
		std::string reason = std::strerror(errno);
		unlink(scratch.c_str());
		Fail("write", path, reason);
	}
	// The new name lasts once the folder is on the disk too.
	OpenFile directory(folder.empty() ? "." : folder, O_RDONLY);
	if (directory.id >= 0)
		fsync(directory.id);
}

} // namespace

const std::string &Files::DataFolder() {
	if (s_dataFolder.empty())
		SetDataFolder(UserFolder("XDG_DATA_HOME", ".local/share"));
	return s_dataFolder;
}

void Files::SetDataFolder(std::string_view folder) {
	// Only a folder made here gets its rights set; one that exists keeps its own.
	if (!IsFolder(folder)) {
		MakeFolder(folder);
		// A player's progress and reports are nobody else's business.
		chmod(std::string(folder).c_str(), 0700);
	}
	s_dataFolder = folder;
}

std::string Files::ConfigFolder() {
	return UserFolder("XDG_CONFIG_HOME", ".config");
}

bool Files::IsDiskFull() {
	// A save that failed has given its room back, so a full disk is seldom full to the last byte.
	constexpr uintmax_t ROOM_FOR_A_SAVE = 4 << 20;
	std::error_code unknown;
	// If the room can't be found out, `available` is the largest number, and the disk doesn't
	// count as full.
	return fs::space(DataFolder(), unknown).available < ROOM_FOR_A_SAVE;
}

std::string Files::Join(std::string_view folder, std::string_view name) {
	std::string path(folder);
	if (!path.empty() && !path.ends_with('/'))
		path += '/';
	return path.append(name);
}

bool Files::Exists(std::string_view path) {
	std::error_code error;
	return fs::exists(path, error);
}

bool Files::IsFolder(std::string_view path) {
	std::error_code error;
	return fs::is_directory(path, error);
}

uint64_t Files::Size(std::string_view path) {
	std::error_code error;
	uint64_t size = fs::file_size(path, error);
	Check(error, "measure", path);
	return size;
}

bool Files::MayWrite(std::string_view path) {
	// AT_EACCESS asks with the effective user's rights, the ones that opening a file goes by.
	return faccessat(AT_FDCWD, std::string(path).c_str(), W_OK, AT_EACCESS) == 0;
}

std::optional<std::string> Files::Read(std::string_view path) {
	OpenFile file(path, O_RDONLY);
	// A missing file gives an empty optional, as does a path that leads through something other
	// than a folder. Other failures throw.
	if (file.id < 0 && (errno == ENOENT || errno == ENOTDIR))
		return {};
	struct stat state;
	if (file.id < 0 || fstat(file.id, &state) != 0)
		Fail("read", path, std::strerror(errno));
	std::string bytes;
	size_t length = 0;
	// One byte more than stated leaves room for the read that finds the end: 100 bytes get 101,
	// and the second read returns 0 without growing the buffer.
	if (S_ISREG(state.st_mode))
		bytes.resize(size_t(state.st_size) + 1);
	// The stated size is a guess: the file may grow meanwhile, and devices state none.
	for (;;) {
		// The added 1 gets an empty buffer going: 0, 1, 3, 7.
		if (length == bytes.size())
			bytes.resize(length * 2 + 1);
		ssize_t count = read(file.id, bytes.data() + length, bytes.size() - length);
		if (count < 0 && errno != EINTR)
			Fail("read", path, std::strerror(errno));
		if (count == 0)
			break;
		length += size_t(std::max<ssize_t>(count, 0));
	}
	bytes.resize(length);
	return bytes;
}

void Files::Write(std::string_view path, std::string_view bytes) {
	Replace(path, bytes, FOR_ALL);
}

void Files::WritePrivate(std::string_view path, std::string_view bytes) {
	Replace(path, bytes, FOR_THE_OWNER);
}

// Writes straight into the file, without a scratch file, so a failure can leave part of the bytes
// behind.
void Files::Append(std::string_view path, std::string_view bytes) {
	OpenFile file(path, O_WRONLY | O_CREAT | O_APPEND, FOR_ALL);
	if (file.id < 0 || !file.Write(bytes) || !file.Close())
		Fail("write", path, std::strerror(errno));
}

std::vector<std::string> Files::List(std::string_view folder) {
	std::vector<std::string> names;
	// A missing folder has no names and is no error.
	if (!Exists(folder))
		return names;
	std::error_code error;
	for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
		names.push_back(entry->path().filename().string());
	Check(error, "list", folder);
	// The system lists names in no certain order.
	std::sort(names.begin(), names.end());
	return names;
}

void Files::MakeFolder(std::string_view folder) {
	std::error_code error;
	fs::create_directories(folder, error);
	// The outcome decides, not the error code: a folder that was already there is fine.
	if (!IsFolder(folder))
		Fail("make the folder", folder, error ? error.message() : "a file has its name");
}

void Files::Copy(std::string_view from, std::string_view to) {
	std::error_code error;
	fs::copy_file(from, to, fs::copy_options::overwrite_existing, error);
	Check(error, "copy", from);
}

void Files::Move(std::string_view from, std::string_view to) {
	std::error_code error;
	fs::rename(from, to, error);
	Check(error, "move", from);
}

// Deletes a folder with all that is in it. False means that there was nothing to delete.
bool Files::Delete(std::string_view path) {
	std::error_code error;
	uintmax_t count = fs::remove_all(path, error);
	Check(error, "delete", path);
	return count > 0;
}

FolderLock::~FolderLock() {
	if (m_file >= 0)
		close(m_file);
}

bool FolderLock::Take(std::string_view folder) {
	Files::MakeFolder(folder);
	std::string path = Files::Join(folder, ".lock");
	// The system lets go of it whatever way the game ends.
	OpenFile file(path, O_RDWR | O_CREAT, FOR_THE_OWNER);
	if (file.id < 0)
		Fail("write to", folder, std::strerror(errno));
	// LOCK_NB answers at once instead of waiting until the other game ends.
	if (flock(file.id, LOCK_EX | LOCK_NB) != 0) {
		Log::Error("Wyrmhold is already running with the progress in " + std::string(folder) + ". Close it first.");
		return false;
	}
	// Takes the file over from `file`, whose destructor would otherwise close it and so give up
	// the lock.
	m_file = std::exchange(file.id, -1);
	return true;
}

} // namespace engine
