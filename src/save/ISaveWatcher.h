#pragma once

#include <memory>
#include <string>
#include <vector>

class ISaveFile;

// What the cloud copy hears of the saves on this device. The copy saves in its turn, so the saves know it only by this.
class ISaveWatcher {
public:
	using FileIds = std::vector<std::string>;

	// The files are about to be stored or cleared. Gives the record of "CloudState" that goes into the same write, or
	// none when the stored one still holds.
	virtual std::shared_ptr<const ISaveFile> OnFilesChanging(const FileIds &fileIds) = 0;
	virtual void OnFilesStored(const FileIds &fileIds) = 0;
	// A stored file is damaged or lost, and a fresh one will take its place.
	virtual void OnFileUnreadable(const std::string &fileId) = 0;

protected:
	~ISaveWatcher() = default;
};

namespace HwSaveLoad {
// None before the services run. The cloud copy defines it.
ISaveWatcher *Watcher();
} // namespace HwSaveLoad
