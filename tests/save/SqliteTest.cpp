/*
 * Drives the SQLite layer through one table of dragons with a text key, a required age and an
 * optional weight. Rows go in as lists of fields and come back through queries, either put
 * together from parts or written as SQL. Writes answer with the number of rows, or -1 when they
 * fail, while a query throws on an SQL error and gives no result on a closed connection. The
 * fixture opens the database with its schema, so a test that closes it has to open it and create
 * the schema again.
 */
#include "sync/Sqlite.h"
#include "support/LogListener.h"
#include "support/SyncFixture.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Sqlite : public SyncFixture {
protected:
	static SqliteTable Table() {
		SqliteTable table("dragons", "name", SqliteFieldType::String);
		table.AddField("age", SqliteFieldType::Int, false);
		table.AddField("weight", SqliteFieldType::Float, true);
		return table;
	}
	// A value that is left out becomes NULL, which the table accepts for the weight and refuses
	// for the age.
	static std::vector<SqliteField> Row(const std::string &name, SqliteValue age, SqliteValue weight = {}) {
		return {{"name", SqliteFieldType::String, name},
				{"age", SqliteFieldType::Int, age},
				{"weight", SqliteFieldType::Float, weight}};
	}
	// An empty condition matches every row, and a limit of 0 means no limit.
	std::vector<std::string> Names(const std::string &condition = "", int limit = 0,
								   SqliteOrderType order = SqliteOrderType::Ascending) {
		SqliteQuery query("dragons");
		query.condition = condition;
		query.orderByFieldName = "name";
		query.orderType = order;
		query.limit = limit;
		std::vector<std::string> names;
		SqliteQueryResult result = database.Query(query).value();
		for (const SqliteQueryResultRow &row : result.rows)
			names.push_back(std::get<std::string>(row.fields.at(0).value));
		return names;
	}

	SqliteDatabase database{SqliteSchema("test", Table())};
};

TEST_F(Sqlite, RowsComeBackWithTheirTypes) {
	EXPECT_EQ(
		Table().GetCreateCommand(),
		"CREATE TABLE IF NOT EXISTS 'dragons' ('name' TEXT PRIMARY KEY, 'age' INTEGER NOT NULL, 'weight' REAL NULL);");
	EXPECT_EQ(database.ReplaceRowInTable("dragons", Row("it's", int64_t(5), 2.5)), 1);
	// The same key replaces the whole row: the count is 1 again, and the weight of 2.5 becomes
	// NULL because this row has none.
	EXPECT_EQ(database.ReplaceRowInTable("dragons", Row("it's", int64_t(6))), 1);
	SqliteQueryResult result =
		database.Query("SELECT * FROM dragons WHERE name = " + SqliteUtilities::QuotedText("it's")).value();
	ASSERT_EQ(result.rows.size(), 1u);
	EXPECT_EQ(result.rows[0].fields[1].type, SqliteFieldType::Int);
	EXPECT_EQ(result.rows[0].fields[1].value, SqliteValue(int64_t(6)));
	EXPECT_EQ(result.rows[0].fields[2].value, SqliteValue());
	EXPECT_EQ(database.DeleteRowInTable("dragons", {"name", SqliteFieldType::String, "it's"}), 1);
	EXPECT_EQ(database.DeleteRowInTable("dragons", {"name", SqliteFieldType::String, "it's"}), 0);
}

TEST_F(Sqlite, SeveralRowsAreWrittenTogetherOrNotAtAll) {
	EXPECT_EQ(database.ReplaceRowsInTable("dragons", {Row("a", int64_t(1)), Row("b", int64_t(2))}), 2);
	Errors errors;
	// "c" is valid, but "d" has no age, so the transaction is rolled back and "c" is not stored
	// either.
	EXPECT_EQ(database.ReplaceRowsInTable("dragons", {Row("c", int64_t(1)), Row("d", {})}), -1);
	EXPECT_THAT(errors.Take(), ElementsAre(testing::StartsWith("[SQLITE] INSERT command failed, reason=NOT NULL"),
										   "[SQLITE] Transaction failed -- rolling back"));
	EXPECT_THAT(Names(), ElementsAre("a", "b"));
	// The connection is usable again after the rollback.
	EXPECT_EQ(database.ReplaceRowsInTable("dragons", {Row("c", int64_t(1)), Row("d", int64_t(1))}), 2);
	// Three rows have age 1: a, c and d. Sorting comes before the limit, so the last two names are
	// left.
	EXPECT_THAT(Names("age = 1", 2, SqliteOrderType::Descending), ElementsAre("d", "c"));
}

TEST_F(Sqlite, FailuresAreNoEmptyAnswers) {
	// An empty list counts as a failure, not as 0 rows written.
	EXPECT_EQ(database.ReplaceRowsInTable("dragons", {}), -1);
	EXPECT_THROW(database.Query("SELECT * FROM nowhere"), SqliteError);
	// The third row fails.
	EXPECT_EQ(database.ReplaceRowsInTable("dragons", {Row("a", int64_t(1)), Row("b", int64_t(2)), Row("c", INT64_MIN)}),
			  3);
	// abs() overflows for the smallest 64-bit integer, as its positive value doesn't fit. Two rows
	// have been read by then, and the query throws instead of returning those two.
	EXPECT_THROW(database.Query("SELECT abs(age) FROM dragons"), SqliteError);

	EXPECT_TRUE(database.TryCloseConnection());
	EXPECT_FALSE(database.TryCloseConnection());
	EXPECT_FALSE(database.Query("SELECT * FROM dragons"));
	EXPECT_EQ(database.ReplaceRowInTable("dragons", Row("a", int64_t(1))), -1);
	EXPECT_EQ(database.DeleteRowInTable("dragons", {"name", SqliteFieldType::String, "a"}), -1);
	// The file is deleted while the connection is closed; the new one starts without tables, so
	// the schema must be created before the query.
	SqliteUtilities::DeleteDatabaseFile("test");
	database.OpenConnection();
	database.CreateSchema(SqliteSchema("test", Table()));
	EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(Sqlite, FieldsCanBeCheckedFirst) {
	// The switch is static and holds for every database, so it is turned off again before the test
	// ends.
	SqliteDatabase::EnableSchemaValidation = true;
	Errors errors;
	std::vector<SqliteField> row = Row("a", int64_t(1));
	// The value is still an integer; it is the declared type that gets compared with the table.
	row[1].type = SqliteFieldType::String;
	EXPECT_EQ(database.ReplaceRowInTable("dragons", row), -1);
	// The type is still wrong as well, but an unknown field is reported as not found, since there
	// is no type to compare it with.
	row[1].name = "colour";
	EXPECT_EQ(database.ReplaceRowInTable("dragons", row), -1);
	// With checking on, a row can be deleted by its primary key alone.
	EXPECT_EQ(database.DeleteRowInTable("dragons", {"age", SqliteFieldType::Int, int64_t(1)}), -1);
	EXPECT_EQ(database.DeleteRowInTable("nowhere", {"name", SqliteFieldType::String, "a"}), -1);
	SqliteDatabase::EnableSchemaValidation = false;
	std::string start = "[SQLITE] INSERT OR REPLACE single row failed -- validation error: [SQLITE] ";
	EXPECT_THAT(errors.Take(),
				ElementsAre(start + "type String for field age in table dragons does not match expected type Int",
							start + "schema validation failed in table dragons: field colour not found",
							"[SQLITE] DELETE command failed -- validation error: [SQLITE] schema validation failed in "
							"table dragons: index age does not match primary key name",
							"[SQLITE] DELETE command failed -- validation error: [SQLITE] schema validation failed: "
							"table nowhere not found in database test"));
}

} // namespace
