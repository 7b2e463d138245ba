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
using SyncFiles = std::vector<std::pair<std::string, std::shared_ptr<HwSyncObject>>>;

// One step on one save file.
class SyncAction {
public:
	SyncAction(SyncCommandType type, std::string fileId, HwSyncObject document);

	// "replace", "patch", "unsafe_patch" or "clear_file".
	const char *Name() const;
	SyncCommandType ServerActionType() const { return m_type; }
	// A file with its document. Once the step has replaced the file, the game state holds the same document.
	const SyncFiles &Patch() const { return m_patch; }

private:
	SyncCommandType m_type;
	SyncFiles m_patch;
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
	// The wallet is saved like any other file.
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
	const SyncFiles &Files() const { return _fileData; }
	// The document itself, or an empty one that belongs to nobody.
	HwSyncObject &GetFile(std::string_view fileId);
	bool HasFile(std::string_view fileId) const { return Find(fileId) < _fileData.size(); }
	bool IsEmpty() const { return _fileData.empty(); }
	void Clear() { _fileData.clear(); }
	void SetFile(std::string_view fileId, std::shared_ptr<HwSyncObject> document);
	bool ConsumeAction(HwSyncAction &action) { return action.Execute(*this); }
	void Print() const;

private:
	// The file's position, or the number of files when there is no such file.
	size_t Find(std::string_view fileId) const;

	SyncFiles _fileData;
};

// A file's id and its document as JSON.
struct HwKeyValuePair {
	std::string key;
	std::string value;
};

// What the store is told to do: a command on files, or a sequence of commands.
struct ISyncCommand {
	static constexpr float PATIENCE = 10;
	// A player who can try again need not wait long for another program.
	static constexpr float PATIENCE_OF_PLAYERS = 1;

	SyncCommandType ActionID = SyncCommandType::Undefined;
	std::vector<HwKeyValuePair> Data;
	std::vector<ISyncCommand> Items;
	// How many seconds the store may wait while another program holds it.
	float Patience = PATIENCE;
};

// Tells the analytics of a step or fault in saving. What fails there costs no save.
void SendSaveEvent(const std::string &type);
// Reports it with one key that tells more.
void RecordSyncException(const std::string &name, const std::string &message, const char *key,
						 const std::string &value);
