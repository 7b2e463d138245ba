#pragma once

#include "sync/HwSyncManager.h"

#include <memory>

class SqliteDatabase;
struct SqliteQueryResult;

// Keeps the game state in a database on the device: one row for each save file.
class HwSyncManagerSQLite : public HwSyncManager {
public:
	static constexpr const char *DB_NAME = "qd_db";
	static constexpr const char *DB_TABLE_NAME = "storage";
	static constexpr const char *DB_PRIMARY_KEY = "file";
	static constexpr const char *DB_DATA_FIELD = "data";

	HwSyncManagerSQLite();
	~HwSyncManagerSQLite() override;

	void DoStart() override;
	void DoReconnect() override;
	void ExecuteSyncCommand(const ISyncCommand &serverAction, CommandCallback callback) override;
	void LoadGameState(engine::Callback<bool> callback) override;
	void QueryAllData() override;
	void ClearAllData() override;

	// Puts one file's row into the game state before it returns.
	bool LoadFileImmediate(const std::string &name);
	// Whether no game was ever stored. The cloud copy's own state is none.
	bool IsEmpty();
	void DeleteDatabase();
	void LoadNewUserGameState(engine::Callback<bool> callback);
	static void DEBUG_QueryPlayerDatabase();

protected:
	bool StoreInPlaceOfAll(const ISyncCommand &save) override;

	// It is null when it could not be opened.
	std::unique_ptr<SqliteDatabase> _database;

private:
	std::optional<SqliteQueryResult> Query(const std::string &query);
	bool LoadRows(const SqliteQueryResult &result);

	using Answer = std::optional<ErrorStatus>;
	// An answer is the failure, or none when all went well.
	Answer Execute(const ISyncCommand &command);
	Answer SaveFiles(const ISyncCommand &command);
	Answer ClearFiles(const ISyncCommand &command);
	Answer RunSequence(const ISyncCommand &command);
};
