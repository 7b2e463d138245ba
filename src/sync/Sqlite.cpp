/*
 * Keeps rows in an SQLite file. SQL runs through Statement, which prepares, binds, steps and
 * finalizes, and throws a SqliteError when a call fails. The methods that replace or delete rows
 * catch it, log it and give -1, while opening the database and Query let it out to the caller. The
 * table descriptions serve twice: they make the CREATE TABLE commands, and rows are checked
 * against them before a write. Values of rows are bound as parameters, but names and conditions go
 * into the SQL text as they are.
 */
#include "sync/Sqlite.h"

#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"

#include <sqlite3.h>

#include <algorithm>

using engine::Format;
using engine::Log::Error;

namespace {

// A name's place is the number of its SqliteFieldType, so the order here must follow that enum.
constexpr const char *TYPE_NAMES[] = {"UNDEFINED", "INTEGER", "REAL", "TEXT"};

std::string SqlTypeName(SqliteFieldType type) {
	if (type == SqliteFieldType::Undefined || type > SqliteFieldType::String) {
		Error("[SQLITE] Tried to get undefined SQLite field type=" + engine::ToText(type));
		return "UNDEFINED";
	}
	return TYPE_NAMES[int(type)];
}

SqliteFieldType TypeOfSqlName(std::string_view name) {
	// Begins behind UNDEFINED. The match is exact, so a column declared as INT or integer comes
	// out as Undefined.
	for (int type = 1; type < int(std::size(TYPE_NAMES)); type++)
		if (name == TYPE_NAMES[type])
			return SqliteFieldType(type);
	Error("[SQLITE] Tried to get undefined SQLite field type=" + std::string(name));
	return SqliteFieldType::Undefined;
}

// One statement that is run once. Whatever fails throws.
class Statement {
public:
	Statement(sqlite3 *database, const std::string &text) : m_database(database) {
		// Only the first command in the text is compiled. On failure SQLite leaves the statement
		// null, so nothing leaks although the destructor doesn't run after a throw.
		if (sqlite3_prepare_v2(database, text.c_str(), int(text.size()), &m_statement, nullptr) != SQLITE_OK)
			Fail();
	}
	Statement(const Statement &) = delete;
	Statement &operator=(const Statement &) = delete;
	~Statement() { sqlite3_finalize(m_statement); }

	// The field must outlive the statement's run.
	void Bind(const SqliteField &field) {
		// A name that the text doesn't use gives place 0, which SQLite refuses, so Bind throws. A
		// field without a value is not bound at all, and an unbound parameter counts as NULL.
		int place = sqlite3_bind_parameter_index(m_statement, ("@" + field.name).c_str());
		int result = SQLITE_OK;
		if (const auto *number = std::get_if<int64_t>(&field.value))
			result = sqlite3_bind_int64(m_statement, place, *number);
		else if (const auto *real = std::get_if<double>(&field.value))
			result = sqlite3_bind_double(m_statement, place, *real);
		else if (const auto *text = std::get_if<std::string>(&field.value))
			result = sqlite3_bind_text64(m_statement, place, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8);
		if (result != SQLITE_OK)
			Fail();
	}

	// False behind the last row. An error is no end.
	bool Step() {
		int result = sqlite3_step(m_statement);
		if (result != SQLITE_ROW && result != SQLITE_DONE)
			Fail();
		return result == SQLITE_ROW;
	}

	// Call it only after Step gave true. The values are copied, so they outlast the next Step.
	std::vector<SqliteField> Row() {
		std::vector<SqliteField> fields;
		for (int i = 0; i < sqlite3_column_count(m_statement); i++) {
			// This is the type from the CREATE TABLE command, not that of the stored value: a NULL
			// in a TEXT column gives a String field that holds no value.
			const char *type = sqlite3_column_decltype(m_statement, i);
			// What is worked out has none.
			SqliteFieldType fieldType = type ? TypeOfSqlName(type) : SqliteFieldType::Undefined;
			fields.push_back({sqlite3_column_name(m_statement, i), fieldType, Value(i)});
		}
		return fields;
	}

private:
	// SQLite keeps the message of its latest call only, so this must come right after the one that
	// failed.
	[[noreturn]] void Fail() { throw SqliteError(sqlite3_errmsg(m_database)); }

	SqliteValue Value(int column) {
		switch (sqlite3_column_type(m_statement, column)) {
		case SQLITE_INTEGER:
			return int64_t(sqlite3_column_int64(m_statement, column));
		case SQLITE_FLOAT:
			return sqlite3_column_double(m_statement, column);
		case SQLITE_NULL:
			return {};
		default:
			// Texts and blobs both end here. The length comes from SQLite, so zero bytes inside
			// don't cut the text short.
			const void *bytes = sqlite3_column_blob(m_statement, column);
			return std::string(static_cast<const char *>(bytes), size_t(sqlite3_column_bytes(m_statement, column)));
		}
	}

	sqlite3 *m_database;
	sqlite3_stmt *m_statement = nullptr;
};

// Runs a write and gives the number of rows that it touched.
int Write(sqlite3 *database, const std::string &text, const std::vector<SqliteField> &fields) {
	Statement statement(database, text);
	for (const SqliteField &field : fields)
		statement.Bind(field);
	while (statement.Step()) {
	}
	// Only INSERT, UPDATE and DELETE set this count. After BEGIN or CREATE TABLE it is still that
	// of an earlier write, and the callers that run those ignore it.
	return sqlite3_changes(database);
}

// The names with something before each, and commas between.
std::string Names(const std::vector<SqliteField> &fields, const char *mark) {
	// The fields id and data give "id, data" without a mark, and "@id, @data" with @.
	std::string names;
	for (const SqliteField &field : fields)
		names += (names.empty() ? "" : ", ") + (mark + field.name);
	return names;
}

} // namespace

// The primary key is also the first of the fields, so GetField finds it and GetCreateCommand
// starts the others at 1. As fields copies primaryKey, it must be declared behind it in the class.
SqliteTable::SqliteTable(std::string tableName, std::string primaryKeyName, SqliteFieldType primaryKeyType)
	: name(std::move(tableName)), primaryKey{std::move(primaryKeyName), primaryKeyType, {}}, fields{primaryKey} {}

void SqliteTable::AddField(std::string fieldName, SqliteFieldType fieldType, bool isNullable) {
	if (isNullable)
		nullables.push_back(fieldName);
	fields.push_back({std::move(fieldName), fieldType, {}});
}

const SqliteField *SqliteTable::GetField(std::string_view fieldName) const {
	for (const SqliteField &field : fields)
		if (field.name == fieldName)
			return &field;
	return nullptr;
}

// A table saves with the key id and a field data, both texts, gives CREATE TABLE IF NOT EXISTS
// 'saves' ('id' TEXT PRIMARY KEY, 'data' TEXT NOT NULL); and a table that is there already stays
// as it is, so a field added in code doesn't reach an older file by this command.
std::string SqliteTable::GetCreateCommand() const {
	std::string command = "CREATE TABLE IF NOT EXISTS " +
						  Format("'{0}' ('{1}' {2} PRIMARY KEY", name, primaryKey.name, SqlTypeName(primaryKey.type));
	for (size_t i = 1; i < fields.size(); i++) {
		bool isNullable = std::find(nullables.begin(), nullables.end(), fields[i].name) != nullables.end();
		command +=
			Format(", '{0}' {1} {2}", fields[i].name, SqlTypeName(fields[i].type), isNullable ? "NULL" : "NOT NULL");
	}
	return command + ");";
}

// Gives the first problem, or none. It compares the declared types, not the values, and doesn't
// notice fields that the row leaves out; a missing NOT NULL one is refused by SQLite itself.
std::optional<std::string> SqliteTable::ValidateSchema(const std::vector<SqliteField> &row) const {
	for (const SqliteField &field : row) {
		const SqliteField *expected = GetField(field.name);
		if (!expected)
			return "[SQLITE] schema validation failed in table " + name + ": field " + field.name + " not found";
		if (expected->type != field.type)
			return Format("[SQLITE] type {0} for field {1} in table {2} does not match expected type {3}",
						  engine::ToText(field.type), field.name, name, engine::ToText(expected->type));
	}
	return {};
}

std::optional<std::string> SqliteTable::ValidatePrimaryKey(const SqliteField &field) const {
	if (field.name != primaryKey.name)
		return "[SQLITE] schema validation failed in table " + name + ": index " + field.name +
			   " does not match primary key " + primaryKey.name;
	if (field.type != primaryKey.type)
		return Format(
			"[SQLITE] schema validation failed in table {0}: index type {1} does not match primary key type {2}", name,
			engine::ToText(field.type), engine::ToText(primaryKey.type));
	return {};
}

SqliteSchema::SqliteSchema(std::string name, SqliteTable firstTable) : databaseName(std::move(name)) {
	AddTable(std::move(firstTable));
}

const SqliteTable *SqliteSchema::GetTable(std::string_view name) const {
	for (const SqliteTable &table : tables)
		if (table.name == name)
			return &table;
	return nullptr;
}

std::vector<std::string> SqliteSchema::GetCreateCommands() const {
	std::vector<std::string> commands;
	for (const SqliteTable &table : tables)
		commands.push_back(table.GetCreateCommand());
	return commands;
}

// The condition must be finished SQL, with its texts quoted. A limit of 5 on saves, ordered by
// time descending, gives SELECT * FROM saves ORDER BY time DESC LIMIT 5; while 0 or less means no
// limit.
std::string SqliteQuery::GetCommandText() const {
	std::string text = "SELECT * FROM " + tableName;
	if (!condition.empty())
		text += " WHERE " + condition;
	if (!orderByFieldName.empty())
		text += " ORDER BY " + orderByFieldName + (orderType == SqliteOrderType::Ascending ? " ASC" : " DESC");
	if (limit > 0)
		text += " LIMIT " + engine::ToText(limit);
	return text + ";";
}

SqliteDatabase::SqliteDatabase(const SqliteSchema &schema) : _schema(schema) {
	OpenConnection();
	CreateSchema(schema);
}

void SqliteDatabase::Closer::operator()(sqlite3 *connection) const {
	sqlite3_close_v2(connection);
}

void SqliteDatabase::OpenConnection() {
	CloseConnectionImmediately();
	std::string path = SqliteUtilities::GetPathToDatabaseFile(_schema.databaseName);
	sqlite3 *connection = nullptr;
	int result = sqlite3_open_v2(path.c_str(), &connection, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
	// SQLite mostly hands out a connection even when opening fails, and that one must be closed
	// too.
	_connection.reset(connection);
	if (result != SQLITE_OK) {
		// The text is copied before the connection that owns it is closed. Without a connection,
		// only the result code can tell the reason.
		std::string reason = connection ? sqlite3_errmsg(connection) : sqlite3_errstr(result);
		CloseConnectionImmediately();
		throw SqliteError("The database can't be opened: " + reason);
	}
	// Somebody may be looking into it with another program.
	SetPatience(10);
	engine::Log::Info("[SQLITE] opened connection to database: URI=file:" + path);
}

bool SqliteDatabase::TryCloseConnection() {
	if (!IsConnectionOpen())
		return false;
	CloseConnectionImmediately();
	return true;
}

void SqliteDatabase::SetPatience(float seconds) {
	// SQLite counts in milliseconds, so 10 becomes 10000. With 0 it doesn't wait and a locked
	// database fails at once.
	sqlite3_busy_timeout(_connection.get(), int(seconds * 1000));
}

void SqliteDatabase::CreateSchema(const SqliteSchema &schema) {
	for (const std::string &command : schema.GetCreateCommands())
		Write(_connection.get(), command, {});
}

std::optional<std::string>
SqliteDatabase::Validate(const std::string &tableName,
						 const std::function<std::optional<std::string>(const SqliteTable &table)> &check) const {
	// None means no problem, so with the validation off wrong names and types are left for SQLite
	// to refuse.
	if (!EnableSchemaValidation)
		return {};
	const SqliteTable *table = _schema.GetTable(tableName);
	return table ? check(*table)
				 : "[SQLITE] schema validation failed: table " + tableName + " not found in database " +
					   _schema.databaseName;
}

std::optional<std::string> SqliteDatabase::ValidateRow(const std::string &tableName,
													   const std::vector<SqliteField> &row) const {
	return Validate(tableName, [&](const SqliteTable &table) { return table.ValidateSchema(row); });
}

int SqliteDatabase::ReplaceRowInTable(const std::string &tableName, const std::vector<SqliteField> &row) {
	if (!IsConnectionOpen()) {
		Error(Format("[SQLITE] tried to replace row in table {0} but database connection is closed", tableName));
		return -1;
	}
	if (row.empty()) {
		Error(Format("[SQLITE] tried to replace row in table {0} but no data was provided", tableName));
		return -1;
	}
	if (auto problem = ValidateRow(tableName, row)) {
		Error("[SQLITE] INSERT OR REPLACE single row failed -- validation error: " + *problem);
		return -1;
	}
	// The fields id and data give INSERT OR REPLACE INTO saves (id, data) VALUES (@id, @data); and
	// an old row with the same key is deleted first, so fields that are left out don't keep their
	// old values.
	std::string command =
		"INSERT OR REPLACE INTO " + tableName + " (" + Names(row, "") + ") VALUES (" + Names(row, "@") + ");";
	try {
		int count = Write(_connection.get(), command, row);
		// SQLite doesn't count the row that was replaced, so success is 1 in both cases.
		if (count == 1)
			return 1;
		Error(Format("[SQLITE] Tried to update a row in table {0} but got unexpected result={1}", tableName, count));
	} catch (const SqliteError &failure) {
		Error(std::string("[SQLITE] INSERT command failed, reason=") + failure.what() + ", command=" + command);
	}
	return -1;
}

int SqliteDatabase::ReplaceRowsInTable(const std::string &tableName,
									   const std::vector<std::vector<SqliteField>> &rows) {
	if (!IsConnectionOpen()) {
		Error(Format("[SQLITE] tried to replace rows in table {0} but database connection is closed", tableName));
		return -1;
	}
	if (rows.size() == 1)
		return ReplaceRowInTable(tableName, rows[0]);
	if (rows.empty()) {
		Error(Format("[SQLITE] tried to replace rows in table {0} but no data was provided", tableName));
		return -1;
	}
	// All rows are checked before the first is written, so a bad one costs no rollback.
	for (const std::vector<SqliteField> &row : rows) {
		if (auto problem = ValidateRow(tableName, row)) {
			Error("[SQLITE] INSERT OR REPLACE multiple rows failed -- validation error: " + *problem);
			return -1;
		}
	}
	auto replace = [&](const auto &row) { return ReplaceRowInTable(tableName, row) == 1; };
	// The first row that fails stops the loop, and the false it gives makes InTransaction roll
	// back the rows before it.
	return InTransaction([&] { return std::ranges::all_of(rows, replace); }) ? int(rows.size()) : -1;
}

bool SqliteDatabase::InTransaction(const std::function<bool()> &work) {
	// Without autocommit a transaction is open already, and SQLite can't nest them. The work then
	// joins the outer one, whose work must pass a false on to have it all rolled back.
	if (!IsConnectionOpen() || !sqlite3_get_autocommit(_connection.get()))
		return work();
	try {
		Write(_connection.get(), "BEGIN;", {});
		if (work()) {
			Write(_connection.get(), "COMMIT;", {});
			return true;
		}
	} catch (const SqliteError &failure) {
		// A failed COMMIT ends here too. It can leave the transaction open, so it goes on to the
		// rollback like work that gave false.
		Error(std::string("[SQLITE] ") + failure.what());
	}
	Error("[SQLITE] Transaction failed -- rolling back");
	try {
		// A full disk has rolled it back already.
		if (!sqlite3_get_autocommit(_connection.get()))
			Write(_connection.get(), "ROLLBACK;", {});
	} catch (const SqliteError &failure) {
		Error(std::string("[SQLITE] Rollback failed with exception: ") + failure.what());
	}
	return false;
}

// Gives 1 for a deleted row, 0 when no row has the key, and -1 for a failure.
int SqliteDatabase::DeleteRowInTable(const std::string &tableName, const SqliteField &index) {
	if (!IsConnectionOpen()) {
		Error(Format("[SQLITE] tried to delete rows in table {0} but database connection is closed", tableName));
		return -1;
	}
	if (std::holds_alternative<std::monostate>(index.value)) {
		engine::Log::Warning(Format("[SQLITE]  tried to delete rows in table {0} but no data was provided", tableName));
		return -1;
	}
	if (auto problem = Validate(tableName, [&](const SqliteTable &table) { return table.ValidatePrimaryKey(index); })) {
		Error("[SQLITE] DELETE command failed -- validation error: " + *problem);
		return -1;
	}
	std::string command = "DELETE FROM " + tableName + " WHERE " + index.name + " = @" + index.name + ";";
	try {
		// The temporary list lives until Write returns, which the bound text needs as it is not
		// copied.
		int count = Write(_connection.get(), command, {index});
		if (count <= 1)
			return count;
		Error(Format("[SQLITE] Tried to DELETE a row in table {0} but got unexpected result={1}", tableName, count));
	} catch (const SqliteError &failure) {
		Error(std::string("[SQLITE] DELETE command failed, reason='") + failure.what() + "', command=" + command);
	}
	return -1;
}

int SqliteDatabase::DeleteAllRowsInTable(const std::string &tableName) {
	if (!IsConnectionOpen()) {
		Error(Format("[SQLITE] tried to delete rows in table {0} but database connection is closed", tableName));
		return -1;
	}
	try {
		return Write(_connection.get(), "DELETE FROM " + tableName + ";", {});
	} catch (const SqliteError &failure) {
		Error(std::string("[SQLITE] DELETE command failed, reason='") + failure.what() + "', table=" + tableName);
		return -1;
	}
}

// None means a closed connection; a query that finds nothing gives a result without rows. Errors
// in the SQL are thrown.
std::optional<SqliteQueryResult> SqliteDatabase::Query(const std::string &query) {
	if (!IsConnectionOpen())
		return {};
	SqliteQueryResult result;
	Statement statement(_connection.get(), query);
	while (statement.Step())
		result.rows.push_back({statement.Row()});
	return result;
}

std::string SqliteUtilities::GetSqliteVersion() {
	return sqlite3_libversion();
}

std::string SqliteUtilities::GetPathToDatabaseFile(std::string_view dbName) {
	return engine::Files::Join(engine::Files::DataFolder(), std::string(dbName) + ".db");
}

std::string SqliteUtilities::QuotedText(std::string_view text) {
	std::string quoted = "'";
	// Doubles each single quote, as SQL wants it: it's becomes 'it''s'.
	for (char c : text)
		quoted.append(c == '\'' ? 2 : 1, c);
	return quoted += '\'';
}

bool SqliteUtilities::IsDamaged(std::string_view dbName) {
	sqlite3 *database = nullptr;
	// Read-only, so a missing file is not created. A failed open needs no test here: preparing the
	// check then throws, and the code below tells the reason.
	sqlite3_open_v2(GetPathToDatabaseFile(dbName).c_str(), &database, SQLITE_OPEN_READONLY, nullptr);
	bool isDamaged = false;
	try {
		Statement check(database, "PRAGMA quick_check(1)");
		// The check gives one row: ok, or the first problem found.
		isDamaged = check.Step() && std::get<std::string>(check.Row().front().value) != "ok";
	} catch (const SqliteError &) {
		// Only these two codes speak of bad content. A file that is missing or locked gives
		// another one and doesn't count as damaged.
		int reason = sqlite3_errcode(database);
		isDamaged = reason == SQLITE_CORRUPT || reason == SQLITE_NOTADB;
	}
	sqlite3_close_v2(database);
	return isDamaged;
}

// Connections to the file must be closed before, for SQLite doesn't expect it to vanish while in
// use.
void SqliteUtilities::DeleteDatabaseFile(std::string_view dbName) {
	std::string path = GetPathToDatabaseFile(dbName);
	bool existed = engine::Files::Delete(path);
	// One that stayed would be played into the next database of that name.
	engine::Files::Delete(path + "-journal");
	if (existed)
		engine::Log::Warning("[SQLITE] deleted database file: " + path);
	else
		engine::Log::Info("[SQLITE] database file does not exist: " + path);
}
