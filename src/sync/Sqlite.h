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
ENUM_NAMES(SqliteOrderType, Ascending, Descending)

using SqliteValue = std::variant<std::monostate, int64_t, double, std::string>;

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
	// What doesn't fit, or none.
	std::optional<std::string> ValidateSchema(const std::vector<SqliteField> &row) const;
	std::optional<std::string> ValidatePrimaryKey(const SqliteField &field) const;

	std::string name;
	SqliteField primaryKey;
	std::vector<SqliteField> fields;
	std::vector<std::string> nullables;
};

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

struct SqliteQueryResultRow {
	std::vector<SqliteField> fields;
};
struct SqliteQueryResult {
	std::vector<SqliteQueryResultRow> rows;
};

class ISqliteCommandBuilder {
public:
	virtual ~ISqliteCommandBuilder() = default;
	virtual std::string GetCommandText() const = 0;
};

// Rows of one table. Texts in the condition go through SqliteUtilities::QuotedText.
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

	int ReplaceRowInTable(const std::string &tableName, const std::vector<SqliteField> &row);
	// All of them or none.
	int ReplaceRowsInTable(const std::string &tableName, const std::vector<std::vector<SqliteField>> &rows);
	int DeleteRowInTable(const std::string &tableName, const SqliteField &index);
	int DeleteAllRowsInTable(const std::string &tableName);
	// Keeps what `work` writes only if that gives true. A call inside another one joins it.
	bool InTransaction(const std::function<bool()> &work);
	// None without a connection.
	std::optional<SqliteQueryResult> Query(const std::string &query);
	std::optional<SqliteQueryResult> Query(const ISqliteCommandBuilder &builder) {
		return Query(builder.GetCommandText());
	}

private:
	// What doesn't fit the schema, while that is looked at.
	std::optional<std::string> ValidateRow(const std::string &tableName, const std::vector<SqliteField> &row) const;

	struct Closer {
		void operator()(sqlite3 *connection) const;
	};
	std::unique_ptr<sqlite3, Closer> _connection;
	SqliteSchema _schema;
};

namespace SqliteUtilities {
std::string GetSqliteVersion();
std::string GetPathToDatabaseFile(std::string_view dbName);
// As a text inside a statement.
std::string QuotedText(std::string_view text);
// Only once the connection is closed.
void DeleteDatabaseFile(std::string_view dbName);
} // namespace SqliteUtilities
