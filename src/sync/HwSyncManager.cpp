/*
 * Holds the game state in memory and carries its changes to the store. ApplyActionToGameState
 * applies a batch and queues it if it is Synchronous or Asynchronous. FlushNow or the update task
 * then takes batches from the queue, packs them into one command and sends it. The answer sets
 * _returnCode, while _updateStatus decides whether the update task goes on. Batches refused for a
 * reason that may pass wait in m_refused and lead the next command.
 */
#include "sync/HwSyncManager.h"

#include "engine/core/AfterCallbacks.h"
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/files/Preferences.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "foundation/Globals.h"
#include "framework/BrightmarrowAppConfig.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

std::shared_ptr<HwSyncManager> HwSyncManager::Instance;

using engine::Format;

namespace {
constexpr int64_t TICKS_BETWEEN_RETRIES = 3 * engine::TimeSpan::TICKS_PER_SECOND;
// A second try must not hold up the game again and again.
constexpr float PATIENCE_OF_RETRIES = 0.1f;

bool s_fileProtection = true;
} // namespace

HwSyncManager::~HwSyncManager() {
	if (m_host)
		_updateTask.Stop();
}

void HwSyncManager::CreateInstance(std::shared_ptr<HwSyncManager> instance, engine::Ref<engine::Component> host) {
	// Instance is set before Start, so code that runs during the start already finds the manager
	// there.
	Instance = std::move(instance);
	Instance->Start(host);
}

void HwSyncManager::SetEnabled(bool enabled) {
	IsEnabled = enabled;
	engine::CrashReporter::SetKey("new_save_system_enabled", enabled ? "True" : "False");
}

bool HwSyncManager::EnableFileProtection() {
	return s_fileProtection && BrightmarrowAppConfig::PROGRESS_LOSS_DETECTION_ENABLED();
}

void HwSyncManager::SetEnableFileProtection(bool enabled) {
	// The configuration counts here and again on reading. Switching protection on while detection
	// is off stores false, and a later change of the configuration alone does not turn it on.
	s_fileProtection = enabled && BrightmarrowAppConfig::PROGRESS_LOSS_DETECTION_ENABLED();
}

bool HwSyncManager::IsFileProtected(std::string_view fileId) {
	return std::find(ProtectedFiles.begin(), ProtectedFiles.end(), fileId) != ProtectedFiles.end() &&
		   EnableFileProtection();
}

bool HwSyncManager::SyncObjectHasData(std::string_view fileId, const HwSyncObject &document) {
	// These two files have their own test for data. Any other file has data as soon as its
	// document is not empty.
	if (fileId == "_ownedMonsters")
		return SyncData_OwnedMonsters::HasData(document);
	if (fileId == "Level_Home")
		return SyncData_Level::HasData(document);
	return !document.IsEmpty();
}

bool HwSyncManager::GameStateHasData(std::string_view fileId) {
	// Without an instance the answer is false, so no save counts as clearing a protected file
	// before the manager exists.
	return Instance && SyncObjectHasData(fileId, Instance->GetGameState(fileId));
}

void HwSyncManager::Start(engine::Ref<engine::Component> host) {
	m_host = host;
	DoStart();
	// Two update tasks would take batches from the same queue, so a start while one is running is
	// reported and adds no other.
	if (_updateTask.Running()) {
		const char *message = "[HwSyncManager] Failed to start update task!";
		Globals::RecordException("HwSyncException", message);
		SendSaveEvent("hwsync_startup_failed");
		engine::Log::Error(message);
		return;
	}
	_updateTask = m_host->StartRoutine(UpdateTask(), "HwSyncManager");
	engine::AfterCallbacks.Add({this, &HwSyncManager::RetryRefused});
}

void HwSyncManager::ThrowInternalError(std::string_view errorCode, std::string_view errorMessage) {
	// Nothing is thrown. The Error status ends the loop of the update task, and the stored code
	// and message are what ShutDown reports.
	_updateStatus = UpdateStatus::Error;
	m_hasDropped = true;
	_errorStatus = {std::string(errorCode), std::string(errorMessage)};
	std::string text = "[HwSyncManager] Internal error, code=" + _errorStatus.code + ", reason=" + _errorStatus.message;
	RecordSyncException(_errorStatus.code, text, "sync_error", _errorStatus.code);
	SendSaveEvent(_errorStatus.code);
	engine::Log::Error(text);
}

bool HwSyncManager::ApplyActionToGameState(HwSyncAction action, engine::Callback<bool> flushRequest) {
	// Copied now, because the action may be moved into the queue before its type is needed for the
	// last time.
	SyncType type = action.syncType;
	if (!_gameState.ConsumeAction(action)) {
		ThrowInternalError("ACTION_FAILED", "Failed to consume a sync action: " + engine::ToText(type));
		return false;
	}
	if (_gameState.IsEmpty()) {
		ThrowInternalError("EMPTY_GAMESTATE", "Game state is empty after applying action: " + engine::ToText(type));
		return false;
	}
	if (type == SyncType::Synchronous || type == SyncType::Asynchronous)
		_pendingSnapshots.push_back(std::move(action));
	// The return value tells only that the game state has changed. Whether the store took the
	// change goes to flushRequest.
	if (type == SyncType::Synchronous)
		flushRequest(FlushNow(true));
	return true;
}

bool HwSyncManager::ApplyActionToGameState(SyncType syncType, SyncAction syncAction) {
	return ApplyActionToGameState(HwSyncAction(syncType, std::move(syncAction)));
}

void HwSyncManager::ClearAllData() {
	_gameState.Clear();
	_pendingSnapshots.clear();
	ForgetRefused();
}

bool HwSyncManager::ReplaceAllData(const SyncFiles &files) {
	// The store comes first, so a failure there leaves the current game and its queue as they
	// were. CreateServerAction gives a command for save, so value() has one to return.
	if (!IsConnected() || !StoreInPlaceOfAll(CreateServerAction(SyncCommandType::save, files).value()))
		return false;
	// What still waits to be stored belongs to the game that is gone.
	HwSyncManager::ClearAllData();
	for (const auto &[fileId, document] : files)
		_gameState.SetFile(fileId, document);
	return true;
}

void HwSyncManager::Flush(SyncType syncType, engine::Callback<bool> callback) {
	if (syncType == SyncType::Offline) {
		engine::Log::Warning("HwSyncManager updated with syncType=Offline -- was this intentional?");
		callback(true);
	} else if (syncType != SyncType::Asynchronous) {
		// With a callback the whole queue goes out, without one only the oldest batch.
		callback(FlushNow(bool(callback)));
	} else if (!callback) {
		engine::Log::Error("[HwSyncManager] You must provide a non-null callback when requesting a server flush!");
	} else if (_updateTask.Running()) {
		// The update task takes these requests one at a time, in order, and answers each after its
		// flush.
		_flushRequests.push_back(std::move(callback));
	} else {
		callback(FlushNow(true));
	}
}

bool HwSyncManager::TryFlush(float patience) {
	bool wasStopped = _updateStatus != UpdateStatus::Ok;
	// Only the first refusal takes that long.
	bool isStored = FlushNow(true, HasRefused() ? PATIENCE_OF_RETRIES : patience);
	// FlushNow sets Error on a failed save, which would end the update task. That is taken back
	// only when the failure may pass and the status was Ok before, so an earlier error stays in
	// force.
	if (!isStored && !wasStopped && _returnCode == ReturnCode::ERROR && _errorStatus.mayPass)
		_updateStatus = UpdateStatus::Ok;
	return isStored;
}

bool HwSyncManager::FlushRefused(float patience) {
	if (m_refused.empty())
		return true;
	// A copy, so the batches stay in m_refused until a successful answer clears them through
	// ForgetRefused.
	m_underWay = m_refused;
	std::optional<ISyncCommand> command = Pack(m_underWay);
	if (!command)
		return false;
	command->Patience = patience;
	Send(*command);
	return m_refused.empty();
}

// Time counts in both directions. After a refusal at second 100, a clock at 103 or set back to 97
// allows a try, and one at 102 does not.
void HwSyncManager::RetryRefused() {
	// The clock may be set back meanwhile.
	if (HasRefused() && std::abs(engine::Clock::UtcTicks() - m_lastRefusal) >= TICKS_BETWEEN_RETRIES)
		FlushRefused(PATIENCE_OF_RETRIES);
}

bool HwSyncManager::FlushNow(bool all, float patience) {
	// With an empty queue the answer is only whether saving is still in order. Refused batches are
	// not sent from here; FlushRefused does that.
	if (_pendingSnapshots.empty())
		return _updateStatus == UpdateStatus::Ok;
	std::optional<ISyncCommand> command = TakePending(all);
	if (!command)
		return false;
	command->Patience = _updateStatus == UpdateStatus::Ok ? patience : PATIENCE_OF_RETRIES;
	Send(*command);
	// An answer that has not come when Send returns counts as a failure too, since _returnCode is
	// then still WaitingForResponse.
	if (_returnCode != ReturnCode::Success)
		_updateStatus = UpdateStatus::Error;
	return _returnCode == ReturnCode::Success;
}

void HwSyncManager::Send(const ISyncCommand &command) {
	// Set before the command goes out, so that an answer given during ExecuteSyncCommand is not
	// overwritten.
	_returnCode = ReturnCode::WaitingForResponse;
	// Each command gets its own number, and only the answer to the latest counts. If command 7
	// times out and is sent again as 8, a late answer to 7 is ignored.
	auto answer = [this, sent = ++m_sent](const ResponseStatus &response, const ErrorStatus &error) {
		if (sent != m_sent)
			return;
		_returnCode = response.returnCode;
		m_hasDropped = _returnCode != ReturnCode::Success && !error.mayPass;
		if (_returnCode == ReturnCode::Success)
			return ForgetRefused();
		_errorStatus = error;
		if (error.mayPass) {
			// Replaces the list instead of adding to it, because m_underWay already begins with
			// the batches refused earlier.
			m_refused = m_underWay;
			m_lastRefusal = engine::Clock::UtcTicks();
		}
	};
	ExecuteSyncCommand(command, CommandCallback(engine::Ref<HwSyncManager>(this), answer));
}

void HwSyncManager::ForgetRefused() {
	if (!std::exchange(m_refused, {}).empty())
		engine::Preferences::LetGo();
}

// Packing

std::optional<ISyncCommand> HwSyncManager::TakePending(bool all) {
	size_t count = all ? _pendingSnapshots.size() : 1;
	auto end = _pendingSnapshots.begin() + ptrdiff_t(count);
	// Refused batches are older, so they go before the queued ones. With A refused, B and C queued
	// and all false, A and B go out and C stays. The callers make sure that the queue is not
	// empty, as one batch is taken even when all is false.
	m_underWay = m_refused;
	std::move(_pendingSnapshots.begin(), end, std::back_inserter(m_underWay));
	_pendingSnapshots.erase(_pendingSnapshots.begin(), end);
	return Pack(m_underWay);
}

std::optional<ISyncCommand> HwSyncManager::Pack(const std::vector<HwSyncAction> &snapshots) {
	std::optional<std::vector<ISyncCommand>> commands = GeneratePackedServerActionListFromSnapshotList(snapshots);
	if (!commands || commands->empty()) {
		engine::Log::Error("[HwSyncManager] Snapshots in the queue generated an empty server action list. Something "
						   "went horribly wrong.");
		ThrowInternalError("INVALID_SNAPSHOT", "Failed to generate server actions from the snapshot queue.");
		return {};
	}
	// A single command goes out as it is; only several need a sequence around them.
	return commands->size() == 1 ? std::move(commands->front()) : CreateSequenceServerAction(std::move(*commands));
}

// Steps of one type in a row become one command, across batches too.
std::optional<std::vector<ISyncCommand>>
HwSyncManager::GeneratePackedServerActionListFromSnapshotList(const std::vector<HwSyncAction> &snapshots) {
	std::vector<ISyncCommand> commands;
	HwMutableSnapshot files;
	// No step that gets past the check below has this type, so the first one always sets the real
	// type. finish has no files then and adds no command.
	SyncCommandType type = SyncCommandType::Undefined;
	auto finish = [&] {
		if (files.IsEmpty())
			return true;
		std::optional<ISyncCommand> command = CreateServerAction(type, files.Files());
		if (!command) {
			std::string message =
				Format("[HwSyncManager] Failed to generate server action from sync action: ActionID={0}",
					   engine::ToText(type));
			Globals::RecordException("CREATE_FAILED", message);
			engine::Log::Error(message);
			return false;
		}
		commands.push_back(std::move(*command));
		// The command already holds the documents as text, so the collected files can go.
		files.Clear();
		return true;
	};
	for (const HwSyncAction &snapshot : snapshots) {
		for (const SyncAction &step : snapshot.Payload()) {
			if (step.ServerActionType() == SyncCommandType::Undefined) {
				engine::Log::Error("[HwSyncManager] Tried to apply an undefined action type!");
				return {};
			}
			if (step.ServerActionType() != type) {
				if (!finish())
					return {};
				type = step.ServerActionType();
			}
			// Patches are merged into a document that belongs to this packing, so the command
			// carries the changes and not the whole file. For other types the last document of a
			// file wins. Saving a, saving b, patching a and clearing c gives three commands, the
			// first with both a and b.
			if (type == SyncCommandType::patch || type == SyncCommandType::unsafe_patch)
				HwSyncAction::ApplyPatch(step.Patch(), files);
			else
				for (const auto &[fileId, document] : step.Patch())
					files.SetFile(fileId, document);
		}
	}
	// No step of another type follows the last run, so it is closed here.
	if (!finish())
		return {};
	return commands;
}

std::optional<ISyncCommand> HwSyncManager::CreateServerAction(SyncCommandType type, const SyncFiles &files) {
	// A sequence carries Items instead of Data, and CreateSequenceServerAction makes it.
	if (type == SyncCommandType::Undefined || type == SyncCommandType::sequence) {
		engine::Log::Error(Format("[HwSyncManager] Unhandled server action type: {0}", engine::ToText(type)));
		return {};
	}
	ISyncCommand command{type, {}, {}};
	// The text is fixed at this moment. Later changes of the game state do not reach a command
	// that is already packed, even when it is sent again.
	for (const auto &[fileId, document] : files)
		command.Data.push_back({fileId, document->WriteToJson()});
	return command;
}

ISyncCommand HwSyncManager::CreateSequenceServerAction(std::vector<ISyncCommand> commands) {
	return {SyncCommandType::sequence, {}, std::move(commands)};
}

// Waiting for the store

engine::Routine HwSyncManager::UpdateTask() {
	engine::Log::Warning("[HwSyncManager] Starting update task...");
	if (_updateStatus == UpdateStatus::Error) {
		Globals::RecordException("SYNC_BREAK", "broke out of the update task: " + engine::ToText(_updateStatus));
		engine::Log::Error("[HwSyncManager] Broke out of the update task: " + engine::ToText(_updateStatus));
	}
	// Whoever wants to hear of errors listens by then.
	co_await engine::NextFrame{};
	while (_updateStatus == UpdateStatus::Ok) {
		// Requests come before the plain queue. The first flush sends all that is queued, so a
		// second request may find nothing left and is answered by the status alone.
		if (!_flushRequests.empty()) {
			engine::Callback<bool> request = std::move(_flushRequests.front());
			_flushRequests.pop_front();
			co_await FlushPending();
			request(_updateStatus == UpdateStatus::Ok);
		} else if (!_pendingSnapshots.empty()) {
			co_await FlushPending();
		}
		if (_updateStatus == UpdateStatus::Ok)
			co_await engine::NextFrame{};
	}
	// The loop ends only when the status is no longer Ok, so this is the way out after an error
	// and not a normal end.
	ShutDown();
}

engine::Routine HwSyncManager::FlushPending() {
	if (_pendingSnapshots.empty())
		co_return;
	std::optional<ISyncCommand> command = TakePending(true);
	// Pack has already reported the fault and set the status to Error, which ends the update task.
	if (!command)
		co_return;
	for (;;) {
		Send(*command);
		co_await WaitForAnswer(command->ActionID);
		// Only a timeout leads to another try, with the same command, once the connection is back.
		// Every other answer, good or bad, ends the loop.
		if (_returnCode != ReturnCode::TIMEOUT)
			break;
		co_await WaitForConnection();
		if (_updateStatus == UpdateStatus::Error)
			co_return;
		engine::Log::Warning("[HwSyncManager] Trying to sync last action again...");
	}
	if (_returnCode != ReturnCode::Success)
		_updateStatus = UpdateStatus::Error;
}

engine::Routine HwSyncManager::WaitForAnswer(SyncCommandType action) {
	double pushed = engine::Clock::Now();
	bool warned = false;
	while (_returnCode == ReturnCode::WaitingForResponse) {
		co_await engine::NextFrame{};
		double waited = engine::Clock::Now() - pushed;
		// The answer may have come during that frame. Without this second look it could be
		// overwritten by TIMEOUT and the command sent twice.
		if (_returnCode != ReturnCode::WaitingForResponse)
			break;
		// The warning goes first even when one long frame passes both limits; the timeout then
		// follows a frame later.
		if (!warned && waited > CONNECTION_TIMEOUT_WARNING) {
			engine::Log::Warning(Format(" !!! Server connection timeout warning !!! -- {0}", float(waited)));
			warned = true;
			OnConnectionWarningEvent.Fire(true);
		} else if (waited > CONNECTION_TIMEOUT_ERROR) {
			_returnCode = ReturnCode::TIMEOUT;
			_errorStatus = {"TIMEOUT", "Timed out waiting for response to action: " + engine::ToText(action)};
		}
	}
	// Each warning is paired with a false, whether the wait ended in an answer or a timeout.
	if (warned)
		OnConnectionWarningEvent.Fire(false);
}

engine::Routine HwSyncManager::WaitForConnection() {
	// Cleared before Reconnect, so that only a connection made from now on ends the wait.
	_isConnected = false;
	double since = engine::Clock::Now();
	bool isKnown = false;
	Reconnect();
	while (!_isConnected && _updateStatus == UpdateStatus::Ok) {
		co_await engine::NextFrame{};
		// The first limit fires CNX_TIMEOUT. From then on CNX_WAITING is fired each time the other
		// limit passes, counted from the last event. Time alone never ends the wait; only a
		// connection or a status other than Ok does.
		float patience = isKnown ? CONNECTION_TIMEOUT_RETHROW : CONNECTION_TIMEOUT_AUTO_RECONNECT;
		if (_isConnected || engine::Clock::Now() - since <= patience)
			continue;
		if (isKnown)
			engine::Log::Error("!!! Re-throw connection error event!");
		else
			engine::CrashReporter::Log("CNX_TIMEOUT");
		OnConnectionErrorEvent.Fire(isKnown ? "CNX_WAITING" : "CNX_TIMEOUT");
		since = engine::Clock::Now();
		isKnown = true;
	}
}

void HwSyncManager::ShutDown() {
	const std::string &code = _errorStatus.code, &message = _errorStatus.message;
	RecordSyncException("SYNC_SHUTDOWN",
						Format("HwSyncManager shutdown: status={0}, code={1}, message={2}",
							   engine::ToText(_updateStatus), code, message),
						"sync_shutdown", code.empty() ? "unknown" : code);
	SendSaveEvent(code);
	engine::Log::Error(Format(
		"[HwSyncManager] exited with an error! This is a catastrophic failure: status={0}, code={1}, message={2}",
		engine::ToText(_returnCode), code, message));
	_isConnected = false;
	// The list is emptied before the callbacks run, so a request made by one of them does not
	// change the list being walked. The waiting ones get false, as the update task is ending.
	for (engine::Callback<bool> &request : std::exchange(_flushRequests, {}))
		request(false);
	// Play goes on with the old files when the engine was switched off.
	if (!IsEnabled)
		return;
	// The code is still TIMEOUT when an error ended the wait for a connection, and listeners then
	// hear of a lost connection instead of a sync error.
	if (_returnCode == ReturnCode::TIMEOUT)
		OnConnectionErrorEvent.Fire("CNX_GIVEUP");
	else
		OnSyncErrorEvent.Fire(code, message);
}
