#pragma once

#include "save/HwSaveLoad.h"

// The save files as the cloud copy takes and gives them. The roads that start an upload are in HwSaveLoad.h.
namespace HwSaveLoad {

// Files by their ids, each as the Base64 of the gzip of its JSON.
using EncodedFiles = std::map<std::string, std::string>;

// A set of file ids is sorted into the groups that go up together. Each Extract gives its group and leaves the set as
// it is.
bool HasCoreFiles(const std::set<std::string> &fileIds);
std::set<std::string> ExtractCoreFiles(const std::set<std::string> &fileIds);
bool HasCamp(const std::set<std::string> &fileIds);
std::set<std::string> ExtractCamp(const std::set<std::string> &fileIds);
// Old events are the levels of live events other than the one under way. They never go up.
std::set<std::string> ExtractOldEvents(const std::set<std::string> &fileIds);
std::set<std::string> DiscardOldEvents(const std::set<std::string> &fileIds);

// Every file that the game state knows, also a cleared one, except those that never go up.
std::set<std::string> GetCloudFileIds();
// The next group of pending files: the core files, or else the camp, or else all the others.
EncodedFiles GetCloudPendingData(const std::set<std::string> &except = {});
// What a full upload carries: the core files and the camp. None, after a report, when one of them can't be encoded.
std::optional<EncodedFiles> GetCloudFullData();
// Uploads group after group, and always calls back: with the last upload's result, or with none when no upload could
// start or was left to do.
void UploadPendingGroups(engine::Callback<std::optional<bool>> callback);

// Stores these files in the place of all others, in one transaction, and switches the database on. When it answers
// false, nothing has changed. The owners of the player's state must be reloaded in the same frame.
bool ReplaceAllFiles(FileDocuments files);

} // namespace HwSaveLoad
