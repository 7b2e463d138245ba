#pragma once

#include "engine/core/Exception.h"
#include "engine/text/EnumNames.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

enum class SqliteFieldType { Undefined, Int, Float, String };
ENUM_NAMES(SqliteFieldType, Undefined, Int, Float, String)

enum class SqliteOrderType { Ascending, Descending };

using SqliteValue = std::variant<std::monostate, int64_t, double, std::string>;

// A column of a table, or its value in one row.
struct SqliteField {
	std::string name;
	SqliteFieldType type = SqliteFieldType::Undefined;
	SqliteValue value;
};

// The columns of a table; the first is its key.
class SqliteTable {
public:
	SqliteTable(std::string tableName, std::string primaryKeyName, SqliteFieldType primaryKeyType);
	void AddField(std::string fieldName, SqliteFieldType fieldType, bool isNullable);
	const SqliteField *GetField(std::string_view fieldName) const;
	std::string GetCreateCommand() const;
	// These two say what doesn't fit the table, or give none when all does.
	std::optional<std::string> ValidateSchema(const std::vector<SqliteField> &row) const;
	std::optional<std::string> ValidatePrimaryKey(const SqliteField &field) const;

	std::string name;
	SqliteField primaryKey;
	std::vector<SqliteField> fields;
	std::vector<std::string> nullables;
};

// The tables of a database, from which it is made and by which rows can be checked.
class SqliteSchema {
public:
	SqliteSchema() = default;
	explicit SqliteSchema(std::string name) : databaseName(std::move(name)) {}
	SqliteSchema(std::string name, SqliteTable firstTable);
	void AddTable(SqliteTable table) { tables.push_back(std::move(table)); }
	const SqliteTable *GetTable(std::string_view name) const;
	std::vector<std::string> GetCreateCommands() const;

	std::string databaseName;
	std::vector<SqliteTable> tables;
};

// What a query has found.
struct SqliteQueryResultRow {
	std::vector<SqliteField> fields;
};
struct SqliteQueryResult {
	std::vector<SqliteQueryResultRow> rows;
};

// Anything that a database can run as a query.
class ISqliteCommandBuilder {
public:
	virtual ~ISqliteCommandBuilder() = default;
	virtual std::string GetCommandText() const = 0;
};

// Asks for rows of one table. Texts in the condition go through SqliteUtilities::QuotedText.
struct SqliteQuery : ISqliteCommandBuilder {
	explicit SqliteQuery(std::string table) : tableName(std::move(table)) {}
	std::string GetCommandText() const override;

	std::string tableName;
	std::string condition;
	std::string orderByFieldName;
	SqliteOrderType orderType = SqliteOrderType::Ascending;
	// 0 is all of them.
	int limit = 0;
};

struct sqlite3;

// The database has refused a command, or could not be opened.
class SqliteError : public engine::Exception {
public:
	using Exception::Exception;
};

// A database in the game's data folder. Opening, making tables and queries throw a SqliteError; writes answer -1.
class SqliteDatabase {
public:
	static inline bool EnableSchemaValidation = false;

	explicit SqliteDatabase(const SqliteSchema &schema);

	bool IsConnectionOpen() const { return _connection != nullptr; }
	void OpenConnection();
	bool TryCloseConnection();
	void CloseConnectionImmediately() { _connection.reset(); }
	void CreateSchema(const SqliteSchema &schema);
	// Says how many seconds each statement waits while another program holds the database. At first that is ten.
	void SetPatience(float seconds);

	int ReplaceRowInTable(const std::string &tableName, const std::vector<SqliteField> &row);
	// Stores all of the rows or none.
	int ReplaceRowsInTable(const std::string &tableName, const std::vector<std::vector<SqliteField>> &rows);
	int DeleteRowInTable(const std::string &tableName, const SqliteField &index);
	int DeleteAllRowsInTable(const std::string &tableName);
	// Keeps what `work` writes only if that gives true. A call inside another one joins it.
	bool InTransaction(const std::function<bool()> &work);
	// Gives none without a connection.
	std::optional<SqliteQueryResult> Query(const std::string &query);
	std::optional<SqliteQueryResult> Query(const ISqliteCommandBuilder &builder) {
		return Query(builder.GetCommandText());
	}

private:
	// Asks the table what doesn't fit it. None when all does, and while nothing is checked.
	std::optional<std::string>
	Validate(const std::string &tableName,
			 const std::function<std::optional<std::string>(const SqliteTable &table)> &check) const;
	std::optional<std::string> ValidateRow(const std::string &tableName, const std::vector<SqliteField> &row) const;

	struct Closer {
		void operator()(sqlite3 *connection) const;
	};
	std::unique_ptr<sqlite3, Closer> _connection;
	SqliteSchema _schema;
};

// What concerns a database's file, or the text of a statement.
namespace SqliteUtilities {
std::string GetSqliteVersion();
std::string GetPathToDatabaseFile(std::string_view dbName);
// Writes the text as a statement holds it, with its quotation marks made safe.
std::string QuotedText(std::string_view text);
// Reads the whole file to find out. One that is missing, or that can't be read now, isn't damaged.
bool IsDamaged(std::string_view dbName);
// The connection must be closed before.
void DeleteDatabaseFile(std::string_view dbName);
} // namespace SqliteUtilities
