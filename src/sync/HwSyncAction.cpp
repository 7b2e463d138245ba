/*
 * Changes the game state in batches of steps on save files. The SyncAction_ functions make the
 * steps, HwSyncAction collects them, and HwMutableSnapshot::ConsumeAction runs Execute, which
 * applies them in order. Add belongs before Execute and Payload after it, since a batch is
 * consumed once. Replacing a file hands over its document, while patching changes the document
 * that the snapshot already holds.
 */
#include "sync/HwSyncAction.h"

#include "analytics/ServiceEvents.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "foundation/collections/UberDictionary.h"
#include "sync/HwSyncManager.h"

#include <algorithm>

namespace {

// The value of SyncCommandType is the index, so both lists must keep the same order: save has the
// value 1 and gives "replace".
constexpr const char *ACTION_NAMES[] = {"", "replace", "patch", "unsafe_patch", "clear_file", ""};

bool WouldClearProtectedFile(std::string_view fileId, const HwSyncObject &document) {
	// All three conditions must hold. An empty document for a protected file passes when the game
	// state has no data for it either.
	return HwSyncManager::IsFileProtected(fileId) && !HwSyncManager::SyncObjectHasData(fileId, document) &&
		   HwSyncManager::GameStateHasData(fileId);
}

} // namespace

void SendSaveEvent(const std::string &type) {
	try {
		HwAnalyticsHelper::SendSaveEvent(type);
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
	}
}

void RecordSyncException(const std::string &name, const std::string &message, const char *key,
						 const std::string &value) {
	UberDictionary<std::string, std::string> keys("keys of a report", "HwSyncManager");
	keys.Add(key, value);
	Globals::RecordException(name, message, &keys);
}

SyncAction::SyncAction(SyncCommandType type, std::string fileId, HwSyncObject document) : m_type(type) {
	m_patch.emplace_back(std::move(fileId), std::make_shared<HwSyncObject>(std::move(document)));
}

const char *SyncAction::Name() const {
	return ACTION_NAMES[int(m_type)];
}

SyncAction SyncAction_ReplaceFile(std::string fileId, HwSyncObject document) {
	// The loss is only reported here and the step is still made. The refusal comes in ApplyAction,
	// which asks the same question again when the step is applied.
	if (WouldClearProtectedFile(fileId, document)) {
		std::string message = "Created a save action that would clear a protected file: " + fileId;
		engine::Log::Error(message);
		engine::CrashReporter::SetKey("ploss_key", fileId);
		Globals::RecordException("ProgressLossException", message);
		SendSaveEvent("ploss_create");
	}
	return {SyncCommandType::save, std::move(fileId), std::move(document)};
}

SyncAction SyncAction_PatchFile(std::string fileId, HwSyncObject document) {
	return {SyncCommandType::patch, std::move(fileId), std::move(document)};
}

SyncAction SyncAction_UnsafePatchFile(std::string fileId, HwSyncObject document) {
	return {SyncCommandType::unsafe_patch, std::move(fileId), std::move(document)};
}

SyncAction SyncAction_ClearFile(std::string fileId) {
	return {SyncCommandType::clear_file, std::move(fileId), HwSyncObject()};
}

HwSyncAction::HwSyncAction(SyncType type, SyncAction firstAction) : syncType(type) {
	Add(std::move(firstAction));
}

void HwSyncAction::Add(SyncAction action) {
	if (_isConsumed)
		engine::Log::Error("Tried to modify a sync action that was already consumed!");
	_payload.push_back(std::move(action));
}

const std::vector<SyncAction> &HwSyncAction::Payload() const {
	if (!_isConsumed)
		engine::Log::Error("Tried to read the payload for a sync action that was not applied to the game state!");
	return _payload;
}

bool HwSyncAction::Execute(HwMutableSnapshot &gameState) {
	if (_isConsumed) {
		ThrowSyncException("ALREADY_CONSUMED", "Tried to execute a sync action that was already consumed!");
		return false;
	}
	if (_payload.empty()) {
		ThrowSyncException("EMPTY_ACTION", "Tried to execute an empty sync action!");
		return false;
	}
	_action_counter++;
	for (const SyncAction &action : _payload) {
		SyncCommandType type = action.ServerActionType();
		// Steps before a rejected one stay applied: if the second of three fails, the first has
		// already changed the state and the third is not tried. An Offline batch goes on past the
		// failure and still counts as consumed.
		if (!ApplyAction(type, action.Patch(), gameState) && syncType != SyncType::Offline) {
			ThrowSyncException("ACTION_FAILED", "Failed to apply action, action was rejected: " + engine::ToText(type));
			return false;
		}
	}
	_isConsumed = true;
	return true;
}

bool HwSyncAction::ApplyAction(SyncCommandType actionType, const SyncFiles &src, HwMutableSnapshot &dst) {
	switch (actionType) {
	case SyncCommandType::save:
		for (const auto &[fileId, document] : src) {
			// The comparison is with the game state of HwSyncManager's instance, not with dst.
			if (WouldClearProtectedFile(fileId, *document)) {
				RecordSyncException("ProgressLossException",
									"Detected a save action that would clear a protected file: " + fileId, "ploss_key",
									fileId);
				SendSaveEvent("ploss_apply");
				return false;
			}
			// The pointer is shared, so a later patch of this file shows in the step's document
			// too.
			dst.SetFile(fileId, document);
		}
		return true;
	case SyncCommandType::clear_file:
		// A cleared file stays in the snapshot with an empty document, so HasFile still finds it.
		for (const auto &[fileId, document] : src)
			dst.SetFile(fileId, std::make_shared<HwSyncObject>());
		return true;
	case SyncCommandType::patch:
	case SyncCommandType::unsafe_patch:
		ApplyPatch(src, dst);
		return true;
	default:
		engine::Log::Error("Unhandled action type: " + engine::ToText(actionType));
		return false;
	}
}

void HwSyncAction::ApplyPatch(const SyncFiles &src, HwMutableSnapshot &dst) {
	for (const auto &[fileId, patch] : src) {
		// Without this entry GetFile would hand out its spare document, and the patch would never
		// reach dst.
		if (!dst.HasFile(fileId))
			dst.SetFile(fileId, std::make_shared<HwSyncObject>());
		dst.GetFile(fileId).ApplyPatch(*patch);
	}
}

void HwSyncAction::ThrowSyncException(std::string_view errorCode, std::string_view errorMessage) {
	std::string code(errorCode), message(errorMessage);
	RecordSyncException(code, message, "sync_exception", code);
	engine::Log::Error("sync_exception=" + code + ", message=" + message);
}

std::vector<std::string> HwMutableSnapshot::fileNames() const {
	std::vector<std::string> names;
	for (const auto &[fileId, document] : _fileData)
		names.push_back(fileId);
	return names;
}

size_t HwMutableSnapshot::Find(std::string_view fileId) const {
	auto isFile = [&](const auto &file) { return file.first == fileId; };
	return size_t(std::find_if(_fileData.begin(), _fileData.end(), isFile) - _fileData.begin());
}

HwSyncObject &HwMutableSnapshot::GetFile(std::string_view fileId) {
	static HwSyncObject s_nobodys;
	size_t place = Find(fileId);
	if (place < _fileData.size())
		return *_fileData[place].second;
	// All misses share one object. Emptying it keeps what one caller wrote there from reaching the
	// next, but also empties it for whoever still holds the earlier reference.
	s_nobodys = HwSyncObject();
	return s_nobodys;
}

void HwMutableSnapshot::SetFile(std::string_view fileId, std::shared_ptr<HwSyncObject> document) {
	size_t place = Find(fileId);
	// A new file goes to the end and a known one keeps its place, so the order is that in which
	// the files first came.
	if (place == _fileData.size())
		_fileData.emplace_back(fileId, nullptr);
	_fileData[place].second = std::move(document);
}

void HwMutableSnapshot::Print() const {
	HwSyncObject all;
	for (const auto &[fileId, document] : _fileData)
		all.SetValue(fileId, *document);
	Globals::LogCorvaMessage(all.WriteToJson());
}
