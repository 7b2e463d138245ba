/*
 * Keeps save files as rows of one SQLite table, name as key and JSON as text, and turns them back
 * into documents. A command enters at ExecuteSyncCommand, Execute chooses a handler by type, and
 * its failure, or none, goes to the callback before the call returns. Loading runs the other way:
 * the rows become one offline action on the game state, after which the watcher hears of files
 * that could not be read. DoStart has to create the database first.
 */
#include "sync/HwSyncManagerSQLite.h"

#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/ISaveWatcher.h"
#include "sync/Sqlite.h"

#include <algorithm>

using engine::Format;
using engine::Log::Error;
using engine::Log::Warning;

namespace {

SqliteSchema Schema() {
	SqliteTable table(HwSyncManagerSQLite::DB_TABLE_NAME, HwSyncManagerSQLite::DB_PRIMARY_KEY, SqliteFieldType::String);
	table.AddField(HwSyncManagerSQLite::DB_DATA_FIELD, SqliteFieldType::String, false);
	return {HwSyncManagerSQLite::DB_NAME, std::move(table)};
}

SqliteField FileField(const std::string &fileId) {
	return {HwSyncManagerSQLite::DB_PRIMARY_KEY, SqliteFieldType::String, fileId};
}

// The reference points into the row, so it lives no longer than the row does. A missing column and
// a value that isn't text both give the empty string, which is static so that a reference to it
// stays valid.
const std::string &TextOf(const SqliteQueryResultRow &row, std::string_view column) {
	static const std::string s_none;
	for (const SqliteField &field : row.fields)
		if (field.name == column)
			if (const auto *text = std::get_if<std::string>(&field.value))
				return *text;
	return s_none;
}

bool IsOfGame(const SqliteQueryResultRow &row) {
	return !HwSaveLoad::excludeFromCloud.contains(TextOf(row, HwSyncManagerSQLite::DB_PRIMARY_KEY));
}

// False for an empty table and also for one whose rows are all excluded from the cloud copy, so a
// load can meet rows and still count as a new user.
bool HoldsGame(const SqliteQueryResult &result) {
	return std::any_of(result.rows.begin(), result.rows.end(), IsOfGame);
}

// An empty document is judged by its source: the exact text {} is a real empty file, while
// anything else that yields nothing counts as damage.
bool IsDamaged(const HwSyncObject &document, const std::string &data) {
	return document.IsEmpty() && data != "{}";
}

// What can't be read counts as never saved, and may be saved over: a copy stays for those who help.
HwSyncObject ReadDocument(const std::string &file, const std::string &data) {
	HwSyncObject document(data);
	if (IsDamaged(document, data))
		HwSaveLoad::localManager->KeepCopy(file, data);
	return document;
}

void ListRows(const SqliteQueryResult &result) {
	for (const SqliteQueryResultRow &row : result.rows) {
		const std::string &file = TextOf(row, HwSyncManagerSQLite::DB_PRIMARY_KEY);
		const std::string &data = TextOf(row, HwSyncManagerSQLite::DB_DATA_FIELD);
		if (file.empty() || data.empty())
			Error("Found empty data in database??");
		else
			Warning("   [" + file + "] " + data);
	}
}

const SqliteQuery ALL_ROWS(HwSyncManagerSQLite::DB_TABLE_NAME);

} // namespace

HwSyncManagerSQLite::HwSyncManagerSQLite() = default;
HwSyncManagerSQLite::~HwSyncManagerSQLite() = default;

void HwSyncManagerSQLite::DoStart() {
	_database = std::make_unique<SqliteDatabase>(Schema());
}

std::optional<SqliteQueryResult> HwSyncManagerSQLite::Query(const std::string &query) {
	return _database ? _database->Query(query) : std::nullopt;
}

void HwSyncManagerSQLite::DoReconnect() {
	Warning("[HwSyncManager] Reconnecting to database...");
	try {
		if (_database)
			_database->OpenConnection();
		else
			DoStart();
		SetConnected();
	} catch (const SqliteError &failure) {
		Error(std::string("Failed to reconnect to database! ") + failure.what());
		ThrowInternalError("DB_CNX_FAILED", "Failed to reconnect to database");
	}
}

// Commands

void HwSyncManagerSQLite::ExecuteSyncCommand(const ISyncCommand &serverAction, CommandCallback callback) {
	// Items of a sequence go through Execute, which doesn't set the patience again, so that of the
	// outer command holds for all of them.
	if (_database)
		_database->SetPatience(serverAction.Patience);
	if (Answer failure = Execute(serverAction))
		callback({ReturnCode::ERROR, {}}, *failure);
	else
		callback({ReturnCode::Success, "ok"}, {});
}

HwSyncManagerSQLite::Answer HwSyncManagerSQLite::Execute(const ISyncCommand &command) {
	switch (command.ActionID) {
	case SyncCommandType::save:
		return SaveFiles(command);
	case SyncCommandType::clear_file:
		return ClearFiles(command);
	case SyncCommandType::sequence:
		return RunSequence(command);
	case SyncCommandType::patch:
		Error("PATCH action not yet supported!");
		return ErrorStatus{"PATCH_UNSUPPORTED", "patch command is not yet supported"};
	case SyncCommandType::unsafe_patch:
		Error("UNSAFE_PATCH action not yet supported!");
		return ErrorStatus{"UNSAFE_PATCH_UNSUPPORTED", "unsafe_patch command is not yet supported"};
	default:
		Error("Unhandled action type: " + engine::ToText(command.ActionID));
		return ErrorStatus{"UNHANDLED_ACTION", "unhandled server action: " + engine::ToText(command.ActionID)};
	}
}

HwSyncManagerSQLite::Answer HwSyncManagerSQLite::SaveFiles(const ISyncCommand &command) {
	if (command.Data.empty())
		return ErrorStatus{"SAVE_INVALID", "save command has an empty payload"};
	// All files are checked before any is written: if the third of three is a protected one with
	// an empty value, the first two are not stored either.
	std::vector<std::vector<SqliteField>> rows;
	for (const HwKeyValuePair &file : command.Data) {
		if (file.value.empty() && IsFileProtected(file.key))
			return ErrorStatus{"SAVE_DENIED", "tried to save empty data to a protected file: " + file.key};
		rows.push_back({FileField(file.key), {DB_DATA_FIELD, SqliteFieldType::String, file.value}});
	}
	// A negative count is a failure, zero is not. The trailing true sets mayPass, which the
	// refusals above leave false.
	if (!_database || _database->ReplaceRowsInTable(DB_TABLE_NAME, rows) < 0)
		return ErrorStatus{"SAVE_FAILED", "failed to save files!", true};
	return {};
}

HwSyncManagerSQLite::Answer HwSyncManagerSQLite::ClearFiles(const ISyncCommand &command) {
	if (command.Data.empty())
		return ErrorStatus{"CLEARFILE_INVALID", "clear file command has an empty payload"};
	// Here a protected file is refused whatever it holds. This loop runs to its end before the
	// first row is deleted, since the deletes go one by one.
	for (const HwKeyValuePair &file : command.Data)
		if (IsFileProtected(file.key))
			return ErrorStatus{"CLEARFILE_DENIED", "tried to clear a protected file: " + file.key};
	for (const HwKeyValuePair &file : command.Data)
		if (!_database || _database->DeleteRowInTable(DB_TABLE_NAME, FileField(file.key)) < 0)
			return ErrorStatus{"CLEARFILE_FAILED", "failed to clear file: " + file.key, true};
	return {};
}

HwSyncManagerSQLite::Answer HwSyncManagerSQLite::RunSequence(const ISyncCommand &command) {
	if (command.Items.empty())
		return ErrorStatus{"SEQUENCE_INVALID", "sequence command has an empty payload"};
	// Stays true when the items went well but the transaction itself failed, so the whole sequence
	// may be tried again. A failing item puts its own answer here.
	bool mayPass = true;
	auto runAll = [&] {
		for (const ISyncCommand &item : command.Items)
			if (Answer failure = Execute(item)) {
				Error("[HwSyncManager] " + failure->code + ": " + failure->message);
				mayPass = failure->mayPass;
				return false;
			}
		return true;
	};
	// A file that is cleared belongs with those that are saved beside it.
	if (_database ? _database->InTransaction(runAll) : runAll())
		return {};
	return ErrorStatus{"SEQUENCE_FAILED", "sequence command failed", mayPass};
}

// The lambda uses _database untested, which holds because the return line tests it first.
// SaveFiles answers with a failure or none, hence the negation: no answer means stored.
bool HwSyncManagerSQLite::StoreInPlaceOfAll(const ISyncCommand &save) {
	auto replace = [&] { return _database->DeleteAllRowsInTable(DB_TABLE_NAME) >= 0 && !SaveFiles(save); };
	return _database && _database->InTransaction(replace);
}

// Loading

void HwSyncManagerSQLite::LoadGameState(engine::Callback<bool> callback) {
	std::optional<SqliteQueryResult> result;
	try {
		result = Query(ALL_ROWS.GetCommandText());
	} catch (const SqliteError &failure) {
		// Half of the files must not pass for all of them.
		ThrowInternalError("LOAD_FAILED", failure.what());
		callback(false);
		return;
	}
	// No database at all counts as a new user too. Rows that aren't part of the game are still
	// loaded below, before LoadNewUserGameState is called.
	bool isNewUser = !result || !HoldsGame(*result);
	if (result && !result->rows.empty() && !LoadRows(*result)) {
		callback(false);
		return;
	}
	// An old setting outside the database may have switched the cloud copy on, though the game itself is lost.
	if (ISaveWatcher *watcher = HwSaveLoad::Watcher(); watcher && !GameStateHasData(HwSaveLoad::PLAYER))
		watcher->OnFileUnreadable(HwSaveLoad::PLAYER);
	if (isNewUser) {
		Warning("[HwSyncManager] LOAD GAME STATE: no data found in database! Is this a new user?");
		LoadNewUserGameState(std::move(callback));
		return;
	}
	for (const char *file : ProtectedFiles) {
		if (!GameStateHasData(file)) {
			std::string message = std::string("Protected file is empty after loading the game state: ") + file;
			Warning(message);
			engine::CrashReporter::Log(message);
		}
	}
	Flush(std::move(callback));
}

bool HwSyncManagerSQLite::LoadRows(const SqliteQueryResult &result) {
	HwSyncAction files(SyncType::Offline);
	std::vector<std::string> unreadable;
	// Protection is off only while rows become actions, where a damaged protected file can yield
	// an empty document. It is on again before the action is applied.
	SetEnableFileProtection(false);
	for (const SqliteQueryResultRow &row : result.rows) {
		const std::string &file = TextOf(row, DB_PRIMARY_KEY);
		const std::string &data = TextOf(row, DB_DATA_FIELD);
		if (file.empty() || data.empty()) {
			Error("[HwSyncManager] Found empty data in database??");
			unreadable.push_back(file);
			continue;
		}
		HwSyncObject document = ReadDocument(file, data);
		// ReadDocument returns the document alone, so the test is made again. The empty document
		// is added all the same.
		if (IsDamaged(document, data))
			unreadable.push_back(file);
		files.Add(SyncAction_ReplaceFile(file, std::move(document)));
	}
	SetEnableFileProtection(true);
	if (!ApplyActionToGameState(std::move(files)))
		return false;
	// The cloud copy may store its state in answer, so it hears of them once the rows are in.
	if (ISaveWatcher *watcher = HwSaveLoad::Watcher())
		for (const std::string &file : unreadable)
			watcher->OnFileUnreadable(file);
	return true;
}

// True also when there is no database or no such row, as nothing had to be loaded. A failed query
// is logged and gives false, but doesn't stop the engine as in LoadGameState.
bool HwSyncManagerSQLite::LoadFileImmediate(const std::string &name) {
	SqliteQuery row(DB_TABLE_NAME);
	row.condition = std::string(DB_PRIMARY_KEY) + " = " + SqliteUtilities::QuotedText(name);
	std::optional<SqliteQueryResult> result;
	try {
		result = Query(row.GetCommandText());
	} catch (const SqliteError &failure) {
		engine::Log::Exception(failure);
		return false;
	}
	if (!result || result->rows.empty())
		return true;
	return ApplyActionToGameState(
		SyncType::Offline, SyncAction_ReplaceFile(name, ReadDocument(name, TextOf(result->rows[0], DB_DATA_FIELD))));
}

// Asks for the names alone, as the data isn't needed. Throws without a database, so that a missing
// connection isn't taken for an empty store.
bool HwSyncManagerSQLite::IsEmpty() {
	std::optional<SqliteQueryResult> result = Query(std::string("SELECT ") + DB_PRIMARY_KEY + " FROM " + DB_TABLE_NAME);
	if (!result)
		throw SqliteError("no active connection");
	return !HoldsGame(*result);
}

// The call names the base class because a plain ClearAllData would reach the override below, which
// calls this method again without end. The connection closes before its file is deleted. _database
// stays set but closed, so DoStart or DoReconnect must come before further use.
void HwSyncManagerSQLite::DeleteDatabase() {
	// What was refused would be tried again, and there is no connection any more.
	HwSyncManager::ClearAllData();
	if (_database)
		_database->CloseConnectionImmediately();
	SqliteUtilities::DeleteDatabaseFile(DB_NAME);
}

void HwSyncManagerSQLite::ClearAllData() {
	DeleteDatabase();
	DoStart();
}

// For developers

void HwSyncManagerSQLite::QueryAllData() {
	Warning("[HwSyncManager] ====================== QUERY ALL DATA:");
	std::optional<SqliteQueryResult> result = Query(ALL_ROWS.GetCommandText());
	if (!result) {
		Error("[HwSyncManager] Query failed!");
		return;
	}
	Warning(Format("[HwSyncManager] Query result: found {0} files", result->rows.size()));
	ListRows(*result);
}

void HwSyncManagerSQLite::DEBUG_QueryPlayerDatabase() {
	Warning(" ====================== QUERY PLAYER DB:");
	if (Instance) {
		Instance->QueryAllData();
		return;
	}
	try {
		// The database is a temporary that goes at the end of this statement, so the result is
		// held by value.
		SqliteQueryResult result = SqliteDatabase(Schema()).Query(ALL_ROWS.GetCommandText()).value();
		Warning(Format("Query result: found {0} files in database", result.rows.size()));
		ListRows(result);
	} catch (const SqliteError &failure) {
		Error(std::string("Failed to open database! ") + failure.what());
	}
}
