#pragma once

#include "engine/text/EnumNames.h"
#include "sync/HwSyncObject.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

enum class SyncCommandType { Undefined, save, patch, unsafe_patch, clear_file, sequence };
ENUM_NAMES(SyncCommandType, Undefined, save, patch, unsafe_patch, clear_file, sequence)

// Whether a change of the game state stays in memory, is stored at once, or with the next flush.
enum class SyncType { Undefined, Offline, Synchronous, Asynchronous };
ENUM_NAMES(SyncType, Undefined, Offline, Synchronous, Asynchronous)

// Documents by the ids of their files, in order.
using SyncFiles = std::vector<std::pair<std::string, HwSyncObject>>;

// One step on one save file.
class SyncAction {
public:
	SyncAction(SyncCommandType type, std::string fileId, HwSyncObject document)
		: m_type(type), m_fileId(std::move(fileId)), m_document(std::move(document)) {}

	// "replace", "patch", "unsafe_patch" or "clear_file".
	const char *Name() const;
	SyncCommandType ServerActionType() const { return m_type; }
	const std::string &FileId() const { return m_fileId; }
	const HwSyncObject &Patch() const { return m_document; }

private:
	SyncCommandType m_type;
	std::string m_fileId;
	HwSyncObject m_document;
};

// Refuses to empty a protected file.
SyncAction SyncAction_ReplaceFile(std::string fileId, HwSyncObject document);
SyncAction SyncAction_PatchFile(std::string fileId, HwSyncObject document);
SyncAction SyncAction_UnsafePatchFile(std::string fileId, HwSyncObject document);
SyncAction SyncAction_ClearFile(std::string fileId);

class HwMutableSnapshot;

// A batch of steps that change the game state together.
class HwSyncAction {
public:
	explicit HwSyncAction(SyncType type) : syncType(type) {}
	HwSyncAction(SyncType type, SyncAction firstAction);

	void Add(SyncAction action);
	const std::vector<SyncAction> &Payload() const;
	bool IsWalletTransaction() const { return false; }
	bool Execute(HwMutableSnapshot &gameState);
	static bool ApplyAction(SyncCommandType actionType, const SyncFiles &src, HwMutableSnapshot &dst);
	static void ApplyPatch(const SyncFiles &src, HwMutableSnapshot &dst);
	static void ThrowSyncException(std::string_view errorCode, std::string_view errorMessage);

	SyncType syncType;

private:
	std::vector<SyncAction> _payload;
	bool _isConsumed = false;
	static inline uint32_t _action_counter = 0;
};

// The game state: one document for each save file.
class HwMutableSnapshot {
public:
	std::vector<std::string> fileNames() const;
	// The document itself, or an empty one that belongs to nobody.
	HwSyncObject &GetFile(std::string_view fileId);
	bool HasFile(std::string_view fileId) const;
	bool IsEmpty() const { return _fileData.empty(); }
	void Clear() { _fileData.clear(); }
	void SetFile(std::string_view fileId, HwSyncObject document);
	void RemoveFile(std::string_view fileId);
	bool ConsumeAction(HwSyncAction &action) { return action.Execute(*this); }
	void Print() const;

private:
	std::vector<std::pair<std::string, std::unique_ptr<HwSyncObject>>> _fileData;
};

// A file's id and its document as JSON.
struct HwKeyValuePair {
	std::string key;
	std::string value;
};

// What the store is told to do: a command on files, or a sequence of commands.
struct ISyncCommand {
	SyncCommandType ActionID = SyncCommandType::Undefined;
	std::vector<HwKeyValuePair> Data;
	std::vector<ISyncCommand> Items;
};
