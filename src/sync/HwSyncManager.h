#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/text/EnumNames.h"
#include "sync/HwSyncAction.h"

#include <array>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Component;
}

// The one owner of the saved game state. It changes it batch by batch, packs what must be stored into commands, hands
// them to the store one at a time, and stops for good at the first error.
class HwSyncManager : public engine::Referable {
public:
	~HwSyncManager() override;

	enum class UpdateStatus { Ok, Error };
	enum class ReturnCode { WaitingForResponse, Success, ERROR = 1000, TIMEOUT };
	struct ResponseStatus {
		ReturnCode returnCode = ReturnCode::WaitingForResponse;
		std::string response;
	};
	struct ErrorStatus {
		std::string code;
		std::string message;
		// Whether the store itself has refused the command, as on a full disk. It may take the same later.
		bool mayPass = false;
	};
	using CommandCallback = engine::Callback<const ResponseStatus &, const ErrorStatus &>;

	static constexpr float CONNECTION_TIMEOUT_WARNING = 8;
	static constexpr float CONNECTION_TIMEOUT_ERROR = 11;
	static constexpr float CONNECTION_TIMEOUT_AUTO_RECONNECT = 3;
	static constexpr float CONNECTION_TIMEOUT_RETHROW = 5;
	static constexpr std::array<const char *, 2> ProtectedFiles = {"Level_Home", "_ownedMonsters"};

	// While this is off, each record is a file of its own, as before there was a database.
	static inline bool IsEnabled = false;
	static std::shared_ptr<HwSyncManager> Instance;
	// The store, or none while each record is a file of its own.
	static HwSyncManager *InUse() { return IsEnabled ? Instance.get() : nullptr; }
	static void CreateInstance(std::shared_ptr<HwSyncManager> instance, engine::Ref<engine::Component> host);
	static void SetEnabled(bool enabled);

	// Whether files of progress may not be emptied.
	static bool EnableFileProtection();
	static void SetEnableFileProtection(bool enabled);
	static bool IsFileProtected(std::string_view fileId);
	static bool SyncObjectHasData(std::string_view fileId, const HwSyncObject &document);
	static bool GameStateHasData(std::string_view fileId);

	void Start(engine::Ref<engine::Component> host);
	bool IsConnected() const { return _isConnected && _updateStatus == UpdateStatus::Ok; }
	const std::string &ErrorCode() const { return _errorStatus.code; }
	const std::string &ErrorMessage() const { return _errorStatus.message; }
	// Stops the engine.
	void ThrowInternalError(std::string_view errorCode, std::string_view errorMessage);
	void Reconnect() { DoReconnect(); }

	std::vector<std::string> GetFilenames() const { return _gameState.fileNames(); }
	// The live document, or an empty one that is stored nowhere.
	HwSyncObject &GetGameState(std::string_view fileId) { return _gameState.GetFile(fileId); }
	bool ApplyActionToGameState(HwSyncAction action, engine::Callback<bool> flushRequest = nullptr);
	bool ApplyActionToGameState(SyncType syncType, SyncAction syncAction);

	// Stores what waits. The callback is always called, also after a failure.
	void Flush(SyncType syncType, engine::Callback<bool> callback);
	void Flush(engine::Callback<bool> callback) { Flush(SyncType::Synchronous, std::move(callback)); }
	// Stores all that waits, right now. Here the store's own refusal doesn't end it.
	bool TryFlush(float patience = ISyncCommand::PATIENCE);
	// Writes once more what the store has refused: the newest state of all of it, in one write. The next write does so
	// too, and every three seconds the game itself, also while its window is minimised. False when it is refused again.
	bool FlushRefused(float patience = ISyncCommand::PATIENCE);
	bool HasRefused() const { return !m_refused.empty(); }
	// Whether the last write could not be stored and never will be, such as one that the guard of the protected files
	// refuses.
	bool HasDropped() const { return m_hasDropped; }
	// Puts another game in this one's place: first in the store, whole or not at all, and only then in the game state.
	// The guard of the player's progress doesn't judge it. A failure leaves all as it was, and doesn't end the store.
	bool ReplaceAllData(const SyncFiles &files);

	// What a store provides.
	virtual void DoStart() = 0;
	virtual void DoReconnect() = 0;
	// The one store there is answers before it returns.
	virtual void ExecuteSyncCommand(const ISyncCommand &serverAction, CommandCallback callback) = 0;
	virtual void LoadGameState(engine::Callback<bool> callback) = 0;
	virtual void QueryAllData() = 0;
	virtual void ClearAllData();

	engine::Event<bool> OnConnectionWarningEvent;
	engine::Event<const std::string &> OnConnectionErrorEvent;
	engine::Event<const std::string &, const std::string &> OnSyncErrorEvent;

protected:
	void SetConnected() { _isConnected = true; }
	// Stores the files of a save command and drops all others, in one transaction. Not every store can.
	virtual bool StoreInPlaceOfAll(const ISyncCommand &) { return false; }

	HwMutableSnapshot _gameState;

private:
	static std::optional<std::vector<ISyncCommand>>
	GeneratePackedServerActionListFromSnapshotList(const std::vector<HwSyncAction> &snapshots);
	static std::optional<ISyncCommand> CreateServerAction(SyncCommandType type, const SyncFiles &files);
	static ISyncCommand CreateSequenceServerAction(std::vector<ISyncCommand> commands);

	// What was refused, and what waits to be stored: all of it, or only the oldest batch. None when no command can be
	// made of it.
	std::optional<ISyncCommand> TakePending(bool all);
	std::optional<ISyncCommand> Pack(const std::vector<HwSyncAction> &snapshots);
	void Send(const ISyncCommand &command);
	void RetryRefused();
	// What was refused is stored, or belongs to a game that is gone. Either way no claim waits for it any more.
	void ForgetRefused();
	bool FlushNow(bool all, float patience = ISyncCommand::PATIENCE);

	// These routines do what FlushNow does, for a store that takes its time.
	engine::Routine UpdateTask();
	engine::Routine FlushPending();
	engine::Routine WaitForAnswer(SyncCommandType action);
	engine::Routine WaitForConnection();
	void ShutDown();

	std::deque<HwSyncAction> _pendingSnapshots;
	// What the last command holds, and what the store has refused. Both are older than all that is pending.
	std::vector<HwSyncAction> m_underWay;
	std::vector<HwSyncAction> m_refused;
	int64_t m_lastRefusal = 0;
	bool m_hasDropped = false;
	std::deque<engine::Callback<bool>> _flushRequests;
	bool _isConnected = true;
	UpdateStatus _updateStatus = UpdateStatus::Ok;
	ReturnCode _returnCode = ReturnCode::WaitingForResponse;
	ErrorStatus _errorStatus;
	// Counts what was sent: a late answer is not that of a later command.
	uint32_t m_sent = 0;
	engine::Ref<engine::Component> m_host;
	engine::RoutineHandle _updateTask;
};
ENUM_NAMES(HwSyncManager::UpdateStatus, Ok, Error)
ENUM_NAMES(HwSyncManager::ReturnCode, WaitingForResponse, Success, ERROR, TIMEOUT)
