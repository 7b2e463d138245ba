// A download is read and checked, before it may take the place of the player's game.

#include "cloud/HwCloudSaveManager.h"
#include "economy/PurchaseHistoryManager.h"
#include "engine/bytes/Base64.h"
#include "engine/log/Log.h"
#include "engine/text/Strings.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/text/HwJson.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "save/HwSaveLoad.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace {

using Documents = HwCloudSaveManager::Documents;

// The records of the egg bank and of the purchases are read straight into their owners. While this lives those are
// empty, and afterwards they hold again what the player has.
class OwnersSetAside {
public:
	// The members below are initialised before this body runs, so both copies are taken before the
	// owners are emptied.
	OwnersSetAside() {
		HwEggBankManager::CollectedEggs.clear();
		PurchaseHistoryManager::PurchaseHistory.Clear();
	}
	// This runs on each way out of the reading, also when it gives up halfway. Whatever the
	// records have put into the owners is dropped then.
	~OwnersSetAside() {
		HwEggBankManager::CollectedEggs = std::move(m_eggs);
		PurchaseHistoryManager::PurchaseHistory = std::move(m_purchases);
	}

private:
	decltype(HwEggBankManager::CollectedEggs) m_eggs = HwEggBankManager::CollectedEggs;
	UberDictionary<std::string, int> m_purchases = PurchaseHistoryManager::PurchaseHistory;
};

bool Holds(const Documents &files, std::string_view fileId) {
	return std::ranges::any_of(files, [=](const auto &file) { return file.first == fileId; });
}

bool CanBeLoaded(const std::string &fileId, const HwSyncObject &document) {
	try {
		// This import is a trial in which only an exception counts. It is logged, and the file is
		// then treated as one that can't be read. A file without a name is refused as well.
		HwSaveLoad::GetDataType(fileId)->Import(document);
		return !fileId.empty();
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		return false;
	}
}

bool IsEmptyObject(std::string_view json) {
	json = engine::Trim(json);
	// A text that begins with one brace and ends with the other has at least two characters, so
	// size() - 2 can't wrap around. For "{ }" the middle is one blank, which trims to nothing.
	return json.starts_with('{') && json.ends_with('}') && engine::Trim(json.substr(1, json.size() - 2)).empty();
}

// A file that was cleared has gone up as an empty document.
bool IsCleared(const std::string &value) {
	std::string bytes = engine::FromBase64(value).value_or("");
	// Without gzip only an empty value counts as cleared. Text that isn't Base64, or an old
	// record, is not.
	if (!HwSaveLoad::IsGZipped(bytes))
		return value.empty();
	// When it can't be unpacked the text is "", which is no empty object, so the file counts as
	// damaged and not as cleared.
	return IsEmptyObject(HwSaveLoad::Decompress(bytes).value_or(""));
}

// A game isn't whole without these, where it has them at all.
bool IsVital(const std::string &fileId) {
	return fileId == Globals::k_homeLevelID ||
		   std::ranges::find(HwSaveLoad::coreFiles, fileId) != HwSaveLoad::coreFiles.end();
}

} // namespace

std::optional<HwCloudSaveManager::Texts> HwCloudSaveManager::DeserializeSaveString(std::string_view json) {
	return HwJson::Deserialize<Texts>(json);
}

std::optional<std::string> HwCloudSaveManager::TryConvertFromBase64(std::string_view text) {
	return engine::FromBase64(text);
}

std::optional<HwSyncObject> HwCloudSaveManager::TryConvertFromJson(std::string_view text) {
	HwSyncObject document(text);
	// The empty document alone doesn't tell a text that can't be read from a plain "{}", so the
	// text itself decides.
	if (document.IsEmpty() && !IsEmptyObject(text))
		return std::nullopt;
	return document;
}

HwCloudSaveManager::CloudSaveSplitData HwCloudSaveManager::SplitMigratedData(const Texts &files) {
	CloudSaveSplitData split;
	for (const auto &[fileId, value] : files) {
		if (value.empty())
			continue;
		std::optional<std::string> bytes = TryConvertFromBase64(value);
		if (!bytes) {
			Globals::RecordException("InvalidCloudDataFormat", "Failed to deserialize " + fileId);
		} else if (!HwSaveLoad::IsGZipped(*bytes)) {
			// Bytes without gzip are taken for a record of an older version, and are converted
			// later by ReadDownload.
			split.dataBinary.emplace(fileId, std::move(*bytes));
		} else if (std::optional<std::string> json = HwSaveLoad::Decompress(*bytes)) {
			if (std::optional<HwSyncObject> document = TryConvertFromJson(*json); document && !document->IsEmpty())
				split.dataSyncObject.emplace_back(fileId, std::move(*document));
		}
	}
	return split;
}

std::optional<HwCloudSaveManager::Download> HwCloudSaveManager::ReadDownload(std::string_view json) {
	std::optional<Texts> values = DeserializeSaveString(json);
	if (!values)
		return std::nullopt;
	for (const std::string &fileId : HwSaveLoad::excludeFromCloud)
		values->erase(fileId);

	// It has to stand before the old records are converted and the trial imports run, and it lasts
	// until the function returns.
	OwnersSetAside aside;
	CloudSaveSplitData split = SplitMigratedData(*values);
	Download download{std::move(split.dataSyncObject), !split.dataBinary.empty()};
	for (auto &file : HwSaveLoad::DeserializeSaveDataIntoSyncObjects(split.dataBinary))
		download.files.push_back(std::move(file));
	std::erase_if(download.files, [](const auto &file) { return !CanBeLoaded(file.first, file.second); });

	// The player's file must be there and loadable in any case. The other vital ones count only
	// when the envelope names them.
	bool isWhole = Holds(download.files, HwSaveLoad::PLAYER);
	for (const auto &[fileId, value] : *values) {
		// What was in the envelope but not among the loaded files is damaged, unless it was
		// cleared. A damaged camp makes the result none, while a damaged ordinary level is only
		// reported. The loop goes on after the first, so that each one is reported.
		if (fileId == HwCloudHandler::SAVE_METADATA || Holds(download.files, fileId) || IsCleared(value))
			continue;
		Globals::ReportError("[CloudSave] A file of the cloud copy is damaged: " + fileId);
		isWhole = isWhole && !IsVital(fileId);
	}
	return isWhole ? std::optional(std::move(download)) : std::nullopt;
}
