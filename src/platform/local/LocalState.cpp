#include "platform/local/LocalState.h"

#include "engine/bytes/SecureRandom.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"

#include <atomic>
#include <memory>

#include <nlohmann/json.hpp>
#include <sqlite3.h>
#include <sys/stat.h>

using engine::Json;
namespace Files = engine::Files;

namespace {

constexpr int WAIT_IN_MILLISECONDS = 20'000;
// What is erased is overwritten, for it may be the e-mail address of a player who has had their data deleted.
constexpr const char *BEGIN =
	"PRAGMA secure_delete = ON;"
	"BEGIN IMMEDIATE;"
	"CREATE TABLE IF NOT EXISTS entries (shelf TEXT, key TEXT, value TEXT NOT NULL, PRIMARY KEY (shelf, key));";

std::string s_folder;
std::atomic<bool> s_wasChecked = false;

// Reads every page of the file, and gives SQLITE_CORRUPT when one is damaged. The quick check would pass an index that
// names a row which isn't there, and whoever asks for that entry would fail.
int CheckPages(sqlite3 *database) {
	auto stopUnlessSound = [](void *, int, char **cells, char **) {
		return int(!cells[0] || std::string_view(cells[0]) != "ok");
	};
	int result = sqlite3_exec(database, "PRAGMA integrity_check", stopUnlessSound, nullptr, nullptr);
	return result == SQLITE_ABORT ? SQLITE_CORRUPT : result;
}

// Makes the index from the entries once more. Nothing is lost as long as these are sound.
int MakeIndexAnew(sqlite3 *database) {
	int result = sqlite3_exec(database, "REINDEX; COMMIT;", nullptr, nullptr, nullptr);
	if (result == SQLITE_OK)
		result = sqlite3_exec(database, BEGIN, nullptr, nullptr, nullptr);
	return result == SQLITE_OK ? CheckPages(database) : result;
}

// Gives a number from 0 on that is less than the count.
int64_t Draw(uint64_t count) {
	uint64_t chance = 0;
	for (unsigned char byte : engine::SecureRandomBytes(sizeof chance))
		chance = chance << 8 | byte;
	return int64_t(chance % count);
}

} // namespace

std::string LocalState::Folder() {
	return s_folder.empty() ? Files::Join(Files::DataFolder(), "local") : s_folder;
}

void LocalState::SetFolder(std::string_view folder) {
	s_folder = folder;
}

LocalState::~LocalState() {
	Close();
}

Json LocalState::Get(std::string_view shelf, std::string_view key) {
	std::vector<std::string> cells = Run("SELECT value FROM entries WHERE shelf = ? AND key = ?", {shelf, key});
	return cells.empty() ? Json() : engine::ReadJson(cells[0]);
}

void LocalState::Put(std::string_view shelf, std::string_view key, const Json &value) {
	Run("INSERT INTO entries VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET value = excluded.value",
		{shelf, key, engine::PrintJson(value)});
}

void LocalState::Erase(std::string_view shelf, std::string_view key) {
	Run("DELETE FROM entries WHERE shelf = ? AND key = ?", {shelf, key});
}

std::vector<std::pair<std::string, Json>> LocalState::All(std::string_view shelf) {
	std::vector<std::string> cells = Run("SELECT key, value FROM entries WHERE shelf = ? ORDER BY rowid", {shelf});
	std::vector<std::pair<std::string, Json>> all;
	for (size_t i = 0; i < cells.size(); i += 2)
		all.emplace_back(cells[i], engine::ReadJson(cells[i + 1]));
	return all;
}

int64_t LocalState::Next(std::string_view counter, uint64_t firsts) {
	Json last = Get("counters", counter);
	int64_t next = 1 + (last.is_null() ? Draw(firsts) : last.get<int64_t>());
	Put("counters", counter, next);
	return next;
}

void LocalState::Commit() {
	if (m_database)
		Run("COMMIT");
	Close();
}

void LocalState::Begin() {
	if (!Files::IsFolder(m_folder)) {
		Files::MakeFolder(m_folder);
		chmod(m_folder.c_str(), 0700);
	}
	std::string path = Files::Join(m_folder, "state.db");
	int result = Open(path);
	// Opening reads only the head of the file. The rest is checked once in a run.
	if (result == SQLITE_OK && !s_wasChecked) {
		result = CheckPages(m_database);
		if (result == SQLITE_CORRUPT)
			result = MakeIndexAnew(m_database);
	}
	// Two entries of one name break the index's constraint.
	if (result == SQLITE_NOTADB || result == SQLITE_CORRUPT || result == SQLITE_CONSTRAINT) {
		// Nobody could sign in any more, and so nobody could play.
		engine::Log::Warning("The state of the local services can't be read and is set aside.");
		Close();
		Files::Move(path, path + ".damaged");
		result = Open(path);
	}
	if (result != SQLITE_OK)
		Fail(result);
	s_wasChecked = true;
}

int LocalState::Open(const std::string &path) {
	// SQLite would make the file readable for all. Opening and closing it here instead would take away the locks that
	// other threads hold on it.
	mknod(path.c_str(), S_IFREG | 0600, 0);
	int result = sqlite3_open_v2(path.c_str(), &m_database, SQLITE_OPEN_READWRITE, nullptr);
	if (result != SQLITE_OK)
		return result;
	sqlite3_busy_timeout(m_database, WAIT_IN_MILLISECONDS);
	return sqlite3_exec(m_database, BEGIN, nullptr, nullptr, nullptr);
}

void LocalState::Close() {
	sqlite3_close_v2(std::exchange(m_database, nullptr));
}

std::vector<std::string> LocalState::Run(const char *statement, std::initializer_list<std::string_view> values) {
	if (!m_database)
		Begin();
	sqlite3_stmt *prepared = nullptr;
	if (int result = sqlite3_prepare_v2(m_database, statement, -1, &prepared, nullptr); result != SQLITE_OK)
		Fail(result);
	std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> finalizer(prepared, sqlite3_finalize);
	int place = 0;
	for (std::string_view value : values)
		sqlite3_bind_text(prepared, ++place, value.empty() ? "" : value.data(), int(value.size()), SQLITE_STATIC);

	std::vector<std::string> cells;
	int result;
	while ((result = sqlite3_step(prepared)) == SQLITE_ROW) {
		for (int column = 0; column < sqlite3_column_count(prepared); column++) {
			const char *text = reinterpret_cast<const char *>(sqlite3_column_text(prepared, column));
			cells.emplace_back(text ? text : "", size_t(sqlite3_column_bytes(prepared, column)));
		}
	}
	if (result != SQLITE_DONE)
		Fail(result);
	return cells;
}

void LocalState::Fail(int result) {
	Close();
	if (result == SQLITE_FULL)
		throw engine::Exception("The disk that holds " + m_folder + " is full. Free some space.");
	throw engine::Exception("The state of the local services can't be kept in " + m_folder + ": " +
							sqlite3_errstr(result) + ".");
}
