/*
 * Wraps the engine's file operations for the save code, and takes names and extensions out of
 * paths. Writing, reading, moving, copying and deleting run through Try, which turns an exception
 * into a log entry and a false or empty result. CreateFolder and GetAllFiles don't, so their
 * failures reach the caller as exceptions.
 */
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/Strings.h"
#include "save/HwLocalSaveManager.h"

namespace Files = engine::Files;

namespace {

// Whether it went well; what didn't is logged.
template <class F>
bool Try(F &&act) {
	try {
		act();
		return true;
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		return false;
	}
}

// What stands behind the last separator.
std::string_view LastName(std::string_view path) {
	// Without a separator the search gives npos, and adding 1 wraps it to 0, so the whole path is
	// kept.
	return path.substr(path.find_last_of('/') + 1);
}

std::string_view WithoutExtension(std::string_view name) {
	return name.substr(0, name.rfind('.'));
}

} // namespace

bool HwFileHandler::Write(const std::string &path, std::string_view bytes) {
	return Try([&] { Files::Write(path, bytes); });
}

std::optional<std::string> HwFileHandler::Read(const std::string &path) {
	std::optional<std::string> bytes;
	Try([&] {
		bytes = Files::Read(path);
		// Thrown to be caught by Try right away, so a missing file is logged like other failures.
		if (!bytes)
			throw engine::FileError("There is no file " + path);
	});
	return bytes;
}

bool HwFileHandler::Delete(const std::string &path) {
	return Try([&] { Files::Delete(path); });
}

bool HwFileHandler::Move(const std::string &fromPath, const std::string &toPath) {
	return Try([&] {
		// An existing target makes the move fail instead of being replaced.
		if (Files::Exists(toPath))
			throw engine::FileError("Can't move " + fromPath + ": there is a file " + toPath);
		Files::Move(fromPath, toPath);
	});
}

bool HwFileHandler::Copy(const std::string &fromPath, const std::string &toPath) {
	return Try([&] { Files::Copy(fromPath, toPath); });
}

bool HwFileHandler::DeleteFolder(const std::string &folder, bool recursive) {
	return Try([&] {
		if (!Files::IsFolder(folder))
			throw engine::FileError("There is no folder " + folder);
		// Both cases end in the same Delete below, so this check alone keeps a non-recursive call
		// from a folder that has content.
		if (!recursive && !Files::List(folder).empty())
			throw engine::FileError("The folder is not empty: " + folder);
		Files::Delete(folder);
	});
}

bool HwFileHandler::Exists(const std::string &path) {
	return Files::Exists(path) && !Files::IsFolder(path);
}

bool HwFileHandler::ExistsFolder(const std::string &folder) {
	return Files::IsFolder(folder);
}

void HwFileHandler::CreateFolder(const std::string &folder) {
	Files::MakeFolder(folder);
}

std::vector<std::string> HwFileHandler::GetAllFiles(const std::string &folder) {
	if (!Files::IsFolder(folder))
		throw engine::FileError("There is no folder " + folder);
	std::vector<std::string> files;
	// Subfolders are left out and not searched.
	for (const std::string &name : Files::List(folder))
		if (std::string path = Files::Join(folder, name); !Files::IsFolder(path))
			files.push_back(std::move(path));
	return files;
}

// "saves/map.v2.dat" gives "map.v2", since just the last point ends the name.
std::string HwFileUtilities::GetFilename(std::string_view fullpath) {
	return std::string(WithoutExtension(LastName(fullpath)));
}

std::string HwFileUtilities::AddExtension(std::string_view path, std::string_view extension) {
	return std::string(path) + "." + std::string(extension);
}

// Case is ignored in the path alone: "A.DAT" has the extension "dat", but asking for "DAT" never
// matches.
bool HwFileUtilities::HasExtension(std::string_view fullPath, std::string_view extension) {
	std::string_view name = LastName(fullPath);
	size_t point = name.rfind('.');
	return point != std::string_view::npos && engine::ToLower(name.substr(point + 1)) == extension;
}

bool HwFileUtilities::HasSuffix(std::string_view fullPath, std::string_view suffix) {
	return WithoutExtension(LastName(fullPath)).ends_with(suffix);
}
