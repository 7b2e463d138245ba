/*
 * Checks a builder that puts SQL together from chained calls, mostly by running its queries on a
 * small database of four dragons and three homes. The fixture fills the tables anew for each test,
 * Rows turns a result into text, and Names runs a fixed select with the conditions that a test
 * adds. Calls such as Fields, Where or Batch open a scope, and End returns to the scope around it,
 * so the number of End calls has to fit the nesting. The last test compares the text of queries
 * and needs no database.
 */
#include "sync/query/SqliteQueryBuilder.h"

#include <gmock/gmock.h>

using Sql::OrderType;
using testing::ElementsAre;

namespace {

// A database of dragons and their homes.
class QueryBuilder : public testing::Test {
protected:
	// The rows are picked for their edge cases: a cave without dragons, a quote in a name, a name
	// with a line break before the word AND, and a dragon whose power and birth are NULL. The
	// columns have no types, so SQLite keeps numbers and texts as they are inserted.
	QueryBuilder() {
		database.OpenConnection();
		for (const char *statement :
			 {"CREATE TABLE homes (id, place)", "CREATE TABLE dragons (name, home, power, born)",
			  "INSERT INTO homes VALUES (1, 'cliff'), (2, 'grove'), (3, 'cave')",
			  "INSERT INTO dragons VALUES ('Ash', 1, 8, '2020-03-04 05:06:07'), ('Bry', 1, 3, '2021-01-01 00:00:00'), "
			  "('O''Dell', 2, 5, '2022-06-01 12:00:00'), ('one\nAND two', 2, NULL, NULL)"})
			database.Query(statement);
	}

	// Each row with blanks between its cells.
	std::vector<std::string> Rows(const ISqliteCommandBuilder &query) {
		std::vector<std::string> rows;
		SqliteQueryResult result = database.Query(query).value();
		for (const SqliteQueryResultRow &row : result.rows) {
			std::vector<std::string> cells;
			for (const SqliteField &field : row.fields) {
				// At most one of the three pointers is set, since get_if gives null for a type
				// that the field doesn't hold. A NULL cell matches none and becomes "-".
				auto *text = std::get_if<std::string>(&field.value);
				auto *whole = std::get_if<int64_t>(&field.value);
				auto *number = std::get_if<double>(&field.value);
				cells.push_back(text ? *text : whole ? engine::ToText(*whole) : number ? engine::ToText(*number) : "-");
			}
			rows.push_back(engine::Join(cells, " "));
		}
		return rows;
	}
	// The names of the dragons that meet the conditions, which the function puts into the scope.
	std::string Names(const std::function<void(Sql::ConditionalExprScope<SqliteQueryBuilder> &)> &fill) {
		// No order is asked for, so the expected names in the tests stand in the order in which
		// the rows were inserted. The scope belongs to the query, which therefore has to live
		// until the rows are read.
		SqliteQueryBuilder query;
		auto &where = query.Select("dragons", "d").Fields({"name"}).Where();
		fill(where);
		return engine::Join(Rows(where.End()), ",");
	}

	SqliteDatabase database{SqliteSchema("queries")};
};

} // namespace

// The chains are laid out by their scopes.
// clang-format off

TEST_F(QueryBuilder, JoinsGroupsAndOrders) {
	// The cliff has 8 + 3 = 11, the grove 5 and a NULL that IfNull turns into 0. The cave stays in
	// the result through the left join, with a count and a sum of 0.
	SqliteQueryBuilder query;
	query.Select("homes", "h")
		.Fields().Field("h", "place", "").Count("d", "name", "n").Sum().IfNull("d", "power").SetExpr(0, "s").End().End()
		.LeftJoin("dragons", "d").Batch().Expr("d", "home").Equals("h", "id").End().End()
		.GroupBy().SetField("h", "id").End()
		.OrderBy().Desc("s").End();
	EXPECT_THAT(Rows(query), ElementsAre("cliff 2 11", "grove 2 5", "cave 0 0"));
	// The query that has already run is extended and run again. The cliff fails on its highest
	// power, 8, and the cave meets the alternative by its id but fails on its count, so only the
	// grove is left.
	query.Having().Count("d", "name").GreaterThan(1).Batch().Max("power").LowerThan(6).Or({"h.id = 3"}).End().End();
	EXPECT_THAT(Rows(query), ElementsAre("grove 2 5"));

	// Sorted by falling power the rows are Ash 8, O'Dell 5 and Bry 3. The limit takes two after
	// skipping one, and NULL is not above 0, so the fourth dragon never counts.
	EXPECT_THAT(Rows(SqliteQueryBuilder().Select("dragons", "d").Fields().Batch("d", {"name", "power"}).End()
						 .InnerJoin("homes", "h", "h.id = d.home").Where({"power > 0", "place != 'cave'"})
						 .OrderBy("d", "power", OrderType::DESC).Limit(2, 1)),
				ElementsAre("O'Dell 5", "Bry 3"));
}

TEST_F(QueryBuilder, ComparesInEveryWay) {
	// A quote within a value must be escaped, and a value that looks like SQL must remain plain
	// text and match nobody. A line break followed by AND must not be taken for a condition
	// either.
	EXPECT_EQ(Names([](auto &w) { w.Expr("name").Equals("O'Dell"); }), "O'Dell");
	EXPECT_EQ(Names([](auto &w) { w.Expr("name").Equals("x' OR '1' = '1"); }), "");
	EXPECT_EQ(Names([](auto &w) { w.Batch().Expr("name").Equals("one\nAND two").End(); }), "one\nAND two");
	// True is compared as 1, the home of Ash and Bry. Conditions that follow one another are
	// joined by AND.
	EXPECT_EQ(Names([](auto &w) { w.Expr("home").Equals(true).Expr("name").Not().Equals("Ash"); }), "Bry");
	// EqualsOr widens a comparison to include the limit, and Not turns the whole of it round. Of
	// the powers 8, 3 and 5, "not above 5" gives 3 and 5, while "not above or equal to 5" leaves
	// only 3. NULL meets none of them.
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").EqualsOr().GreaterThan(5); }), "Ash,O'Dell");
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").Not().GreaterThan(5); }), "Bry,O'Dell");
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").EqualsOr().Not().GreaterThan(5); }), "Bry");
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").EqualsOr().LowerThan(5); }), "Bry,O'Dell");
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").Not().LowerThan(5); }), "Ash,O'Dell");
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").EqualsOr().Not().LowerThan(5); }), "Ash");
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").Between(2.5, 5.5f); }), "Bry,O'Dell");
	EXPECT_EQ(Names([](auto &w) { w.Expr("born").Equals(engine::DateTime(2020, 3, 4, 5, 6, 7)); }), "Ash");
	EXPECT_EQ(Names([](auto &w) { w.Expr("name").In({"Ash", "Bry"}).Expr("power").Not().In({3, 4}); }), "Bry");
	// Like ignores case in SQLite and finds Ash with a small a, whereas Glob respects it and wants
	// exactly three letters here.
	EXPECT_EQ(Names([](auto &w) { w.Or().Expr("name").Like("a%").Expr("name").Glob("B??").End(); }), "Ash,Bry");
	EXPECT_EQ(Names([](auto &w) { w.Expr("power").EqualsToNull(); }), "one\nAND two");
	EXPECT_EQ(Names([](auto &w) { w.Expr("home").Equals(2).And().Expr("born").Not().EqualsToNull().End(); }), "O'Dell");
}

TEST_F(QueryBuilder, AsksSubQueries) {
	// The sub-query is returned with its Where still open, so a caller can add conditions. It must
	// then close the Where and the select with two End calls, and a surrounding Or with a third.
	auto ofThe = [](auto &query, const char *place) -> auto & {
		return query.Select("homes", "h").Fields({"id"}).Where().Expr("place").Equals(place);
	};
	EXPECT_EQ(Names([&](auto &w) { ofThe(w.Expr("home").In(), "cliff").End().End(); }), "Ash,Bry");
	// The inner condition refers to d, the dragons of the outer select, so the sub-query is
	// answered anew for each dragon.
	EXPECT_EQ(Names([&](auto &w) { ofThe(w.Exists(), "cliff").Expr("h", "id").Equals("d", "home").End().End(); }), "Ash,Bry");
	EXPECT_EQ(Names([&](auto &w) { ofThe(w.Or().Expr("power").Equals(5).Expr("home").In(), "cliff").End().End().End(); }),
			  "Ash,Bry,O'Dell");
}

TEST_F(QueryBuilder, SelectsFunctionsAndCases) {
	SqliteQueryBuilder query;
	// The condition is given before the fields although SQL wants them the other way round. It
	// leaves Ash and Bry, both in home 1, so the case without an Else finds no 2 and gives NULL.
	auto &fields = query.Select("dragons").Where({"home = 1"}).Fields();
	fields.Case("power", "rank").When(8, "strong").Else("weak")
		.Case("home").When(2, true).End()
		.Upper().SetField("name")
		.Substr(2, 1).SetField("name")
		.Replace("s", "'").SetField("name")
		.Strftime("%Y", {"+1 year"}).SetField("born")
		.Date().SetField("born")
		.Round(1).SetExpr(1.26)
		.Expr().SetExpr("text", "t");
	EXPECT_THAT(Rows(fields.End()), ElementsAre("strong - ASH s A'h 2021 2020-03-04 1.3 text",
												"weak - BRY r Bry 2022 2021-01-01 1.3 text"));
	EXPECT_THAT(Rows(SqliteQueryBuilder().Select("homes").Fields().GroupConcat("place", "+", "").Min("id").End()),
				ElementsAre("cliff+grove+cave 1"));

	// A count takes a single field. Setting it a second time on the same scope throws instead of
	// replacing the first.
	auto &count = fields.Count();
	count.SetField("id", "n");
	EXPECT_THAT([&] { count.SetField("id", "n"); }, testing::ThrowsMessage<engine::Exception>("This method is already used."));
}

TEST_F(QueryBuilder, CombinesTwoStatements) {
	using Builder = Sql::ISelect<SqliteQueryBuilder>;
	// The homes have the ids 1, 2, 3 and the dragons live in 1, 1, 2, 2. UnionAll keeps all seven
	// values, the others drop duplicates, and Except leaves the one home without a dragon.
	for (auto [combine, ids] : {std::pair(&Builder::Union, "1 2 3"), {&Builder::UnionAll, "1 2 3 1 1 2 2"},
								{&Builder::Except, "3"}, {&Builder::Intercept, "1 2"}}) {
		SqliteQueryBuilder query;
		(query.Select("homes").Fields({"id"}).*combine)().Select("dragons").Fields({"home"}).End();
		EXPECT_EQ(engine::Join(Rows(query), " "), ids);
		EXPECT_THAT([&] { query.Union(); }, testing::ThrowsMessage<engine::Exception>("Cannot use combined Query second time."));
	}
}

TEST(QueryText, HasItsClausesInOrder) {
	EXPECT_EQ(SqliteQueryBuilder().Select("t").GetCommandText(), "SELECT * \nFROM t\n\n");
	// The clauses are called from last to first, and the text still has them in the order that SQL
	// needs.
	EXPECT_EQ(SqliteQueryBuilder().Limit(10).OrderBy("a", OrderType::ASC).Having({"n > 1"}).GroupBy("t", "b")
				  .Where({"a = 1", "b = 2"}).CrossJoin("u", "", "1").Fields({"a", "b"}).Select("t").GetCommandText(),
			  "SELECT a, b\nFROM t\nCROSS JOIN u ON (1) \nWHERE \n\ta = 1\n\tAND b = 2 \nGROUP BY \n\tt.b\n "
			  "\nHAVING \n\tn > 1 \nORDER BY \n\ta ASC \nLIMIT 10\n\n");
	// An operator goes only where it starts a line, after blanks at most. The one behind a tab
	// stays, ORDER isn't cut although it begins with OR, and the line within quotes is part of a
	// value.
	EXPECT_EQ(Sql::Helper::LeftLogicalOprTrim(" AND a\nOR  b\n\tOR c\nORDER 'it''s\nOR d'\nAND e "),
			  "a\nb\n\tOR c\nORDER 'it''s\nOR d'\ne");

	std::string text;
	// A scope works on a plain string too. It hands its finished text to the function, and End
	// returns the string it was made with.
	Sql::ExprScope<std::string> scope(text, [&](Sql::Text token) { text = token; });
	EXPECT_EQ(scope.Expr("t", "a").LowerThan(2).End(), "t.a < 2");
}

// clang-format on
