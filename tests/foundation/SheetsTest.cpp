// Data sheets, their cells, and the tuning numbers.

#include "FoundationTest.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "engine/text/Strings.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/sheets/ExcelXMLDatabase.h"
#include "level/Level.h"
#include "level/LevelData.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The count of columns comes first, then one header per line, then the rows. In a row d: holds a
// value, e: a number of empty cells, and m: a number of lines that together make one cell. Apple
// and e:2 thus fill the three columns.
const std::string FRUIT = "Num Columns: 3\r\nName\r\nCount\r\nNotes\r\n"
						  "ROW:\r\nd:Apple\r\ne:2\r\n"
						  "ROW:\r\nd:Pear\r\nd:5\r\nm:2\r\nfirst\r\nsecond\r\n";

struct SheetsTest : FoundationTest {
	// The rows of a sheet made of these files.
	std::vector<std::string> Read(const std::vector<std::string> &files) {
		std::vector<std::string> names;
		for (const std::string &text : files) {
			// Names start again at "sheet 0" with each call, so a text added later has to take the
			// place of the earlier one with that name.
			names.push_back("sheet " + std::to_string(names.size()));
			AddText(names.back(), text);
		}
		std::vector<std::string> rows;
		// Rows is a member of the unnamed database, and binding the loop to it keeps the whole
		// database alive until the loop ends. Through a function that returns a reference this
		// would not hold in C++ before C++23.
		for (const ExcelRow &row : ExcelTextDatabase(names).Rows)
			rows.push_back(row.ToString());
		return rows;
	}
};

TEST_F(SheetsTest, ReadsEitherLineEnd) {
	// A cell of several lines keeps the line end of its file between them, but none after the
	// last. Elsewhere the \r belongs to the line end and must not show up in names or values.
	EXPECT_THAT(Read({FRUIT}), ElementsAre("(1 of 3 filled)[NAME: Apple][COUNT: ][NOTES: ]",
										   "(3 of 3 filled)[NAME: Pear][COUNT: 5][NOTES: first\r\nsecond]"));
	EXPECT_THAT(Read({engine::Replace(FRUIT, "\r", "")}),
				ElementsAre("(1 of 3 filled)[NAME: Apple][COUNT: ][NOTES: ]",
							"(3 of 3 filled)[NAME: Pear][COUNT: 5][NOTES: first\nsecond]"));
	EXPECT_THAT(Reports(), ElementsAre());

	AddText("fruit", FRUIT);
	std::unique_ptr<ExcelTextDatabase> sheet(new ExcelTextDatabase({"fruit"}));
	// The cell is copied, because the sheet it comes from is destroyed further down.
	ExcelCell name = sheet->Rows[0]["Name"];
	// Count is one of the two cells covered by e:2, and an empty cell doesn't know its column.
	EXPECT_EQ(sheet->Rows[0]["Count"].ColumnHeader(), "(unknown)");
	EXPECT_EQ(sheet->Rows[1].m_resourceName(), "fruit");
	// Columns are found by exact case, though ToString prints them in capitals. HasColumn is
	// silent; the bracket on the next line makes the report and still gives a cell, one without a
	// value.
	EXPECT_FALSE(sheet->Rows[1].HasColumn("name"));
	EXPECT_FALSE(sheet->Rows[1]["name"].HasValue());
	EXPECT_THAT(Reports(),
				ElementsAre("Error : Trying to access cell data for a column [name] that wasn't in the sheet: fruit"));
	// A cell outlives its sheet.
	sheet.reset();
	// Now the texts are gone as well, so neither the value nor the header may point into them.
	engine::Resources::Close();
	EXPECT_EQ(name.String() + " in " + std::string(name.ColumnHeader()), "Apple in Name");
}

TEST_F(SheetsTest, BearsEveryCut) {
	for (const std::string &text : {FRUIT, engine::Replace(FRUIT, "\r", "")}) {
		// This is the place right behind "e:2", where the first row has all its cells even without
		// a line end.
		size_t firstRowEnds = text.find("e:2") + 3;
		// Every shorter beginning of the file is read, the empty one included. A cut inside the
		// first row must give no row at all, and one behind it must leave that row whole. A cut
		// makes at most one report, as reading stops at the first problem.
		for (size_t length = 0; length <= text.size(); length++) {
			std::vector<std::string> rows = Read({text.substr(0, length)});
			EXPECT_LE(Reports().size(), 1u) << "cut at " << length;
			EXPECT_EQ(!rows.empty(), length >= firstRowEnds) << "cut at " << length;
			if (length >= firstRowEnds)
				EXPECT_EQ(rows.at(0), "(1 of 3 filled)[NAME: Apple][COUNT: ][NOTES: ]");
		}
	}
}

TEST_F(SheetsTest, ReportsWhatIsWrongAndKeepsTheRowsBefore) {
	const std::string start = "Num Columns: 2\nA\nB\nROW:\nd:1\nd:2\n";
	struct {
		std::string text;
		// Only this part of the message is compared, since the report holds more text around it.
		const char *report;
		// The 1 stands for the good row of the start, which stays when a later row fails. The huge
		// counts in some cases have to end in a report as well, by running out of lines or
		// columns.
		size_t rows;
	} cases[] = {
		{"Num Columns: x\n", "line 1: \"x\" is no whole number", 0},
		{"Num Columns: 2000000000\nA\nB\n", "line 4: the file ends too early", 0},
		{"Num Columns: -3\nA\n", "line 1: a sheet needs columns", 0},
		{"", "line 1: the count of columns is missing", 0},
		{start + "ROW:\nd:3\ne:2\n", "line 9: there are more empty cells than columns", 1},
		{start + "ROW:\ne:2000000000\n", "line 8: there are more empty cells than columns", 1},
		{start + "ROW:\nm:0\n", "line 8: a cell needs at least one line", 1},
		{start + "ROW:\nm:2000000000\nx\n", "the file ends too early", 1},
		{start + "ROW:\nd\nd:\n", "line 8: a cell begins with two characters", 1},
		{start + "\n\n", "line 8: a cell begins with two characters", 1},
	};
	// The good sheet that follows each broken one would add a row: 0 would become 1, and 1 would
	// become 2.
	for (auto &c : cases) {
		// A file behind the broken one isn't read any more.
		EXPECT_EQ(Read({c.text, start}).size(), c.rows) << c.text;
		EXPECT_THAT(Reports(), ElementsAre(HasSubstr(c.report))) << c.text;
	}
	// Such counts cover no column: the next line does.
	EXPECT_THAT(Read({"Num Columns: 1\nA\nROW:\ne:0\ne:-1\nd:x\n"}), ElementsAre("(1 of 1 filled)[A: x]"));
	EXPECT_THAT(Reports(), ElementsAre());
	// No names at all is reported too, and this report is still waiting when the unknown name on
	// the next line adds the second.
	EXPECT_THAT(Read({}), ElementsAre());
	EXPECT_THAT(ExcelTextDatabase({"../secret"}).Rows.size(), 0u);
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("No resource names were passed in to load!"),
									   "Error : Could not find ../secret or load it as a text resource."));
}

TEST_F(SheetsTest, AppendsFilesByTheirOwnColumns) {
	const std::string first = "Num Columns: 2\nA\nB\nROW:\nd:1\nd:2\n";
	// The first file decides the columns, but each file is cut into rows by its own count. So the
	// 5 under C is dropped without shifting the next row. In the last row e:2 covers A and B and
	// the 6 falls into C, which leaves a row with nothing filled.
	EXPECT_THAT(Read({first, "Num Columns: 3\nA\nB\nC\nROW:\nd:3\nd:4\nd:5\nROW:\ne:2\nd:6\n"}),
				ElementsAre("(2 of 2 filled)[A: 1][B: 2]", "(2 of 2 filled)[A: 3][B: 4]", "(0 of 2 filled)[A: ][B: ]"));
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("Expected header count of:\n    2\n...but found header:\n    3")));
	// With fewer columns each value makes a row of its own and B stays empty. Cut by the first
	// file's count, the second ROW: line would be taken for a cell.
	EXPECT_THAT(Read({first, "Num Columns: 1\nA\nROW:\nd:3\nROW:\nd:4\n"}),
				ElementsAre("(2 of 2 filled)[A: 1][B: 2]", "(1 of 2 filled)[A: 3][B: ]", "(1 of 2 filled)[A: 4][B: ]"));
	// The report of the differing count is thrown away here, so that the next check sees only its
	// own.
	Reports();
	// A differing name is reported, but cells go by their place: the 4 stands under B although its
	// file calls the column b.
	EXPECT_THAT(Read({first, "Num Columns: 2\nA\nb\nROW:\nd:3\nd:4\n"}),
				ElementsAre("(2 of 2 filled)[A: 1][B: 2]", "(2 of 2 filled)[A: 3][B: 4]"));
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("Expected header:\n    B\n...but found header:\n    b")));
	// Of two columns with one name the first counts.
	EXPECT_THAT(Read({"Num Columns: 2\nA\nA\nROW:\nd:1\nd:2\n"}), ElementsAre("(1 of 1 filled)[A: 1]"));
	// The second A is refused as a key, so the sheet has one column and the 2 goes with the other.
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("*** Trying to add Duplicate Key: A")));
}

TEST_F(SheetsTest, CellsConvert) {
	// The header is given by hand because the reports quote it.
	auto cell = [](const char *text) { return ExcelCell(text, "Count"); };
	// Blanks on either side and a plus sign are accepted. An empty cell counts as 0 and isn't
	// reported.
	EXPECT_EQ(cell(" 7").Int32(), 7);
	EXPECT_EQ(cell("+7 ").Int32(), 7);
	EXPECT_EQ(cell("").Int32(), 0);
	EXPECT_EQ(cell("-0.5").Float(), -0.5f);
	EXPECT_EQ(cell(" 1e2").Float(), 100);
	// The ends stay in the order they were written, even when the first is larger. A single number
	// serves as both ends.
	EXPECT_EQ(cell("5,3").RangeI(), RangeI(5, 3));
	EXPECT_EQ(cell("3").RangeI(), RangeI(3, 3));
	EXPECT_EQ(cell("0.5, 2").RangeF(), RangeF(0.5f, 2));
	// An empty cell gives no range and no report. A broken one gives no range either, so only the
	// report tells them apart.
	EXPECT_EQ(cell("").RangeF(), std::nullopt);
	for (const char *yes : {"x", "X", "TRUE", "t", "1"})
		EXPECT_TRUE(cell(yes).Bool()) << yes;
	// Whatever isn't one of the accepted words is false without a report. Blanks aren't removed
	// first, so " 1" is false although "1" is true.
	for (const char *no : {"", " 1", "Yes", "yes", "0"})
		EXPECT_FALSE(cell(no).Bool()) << no;
	// Blanks in front of a part are dropped and an empty part between two commas is kept. An empty
	// cell has no parts, rather than a single empty one.
	EXPECT_THAT(cell("a, b,,c").StringArray(), ElementsAre("a", "b", "", "c"));
	EXPECT_THAT(cell("").StringArray(), ElementsAre());
	// Only spaces are taken out; the tab stays.
	EXPECT_EQ(cell(" a b\t").StringNoSpaces(), "ab\t");
	EXPECT_EQ(cell("Stone").Enum<CurrencyID>(), CurrencyID::Stone);
	EXPECT_THAT(Reports(), ElementsAre());

	// None of these three is a number of the kind asked for: a whole number may have no decimal
	// point, 3000000000 is above the int limit of 2147483647, and a comma is no decimal point.
	// Each gives 0 and a report.
	EXPECT_EQ(cell("7.0").Int32(), 0);
	EXPECT_EQ(cell("3000000000").Int32(), 0);
	EXPECT_EQ(cell("1,5").Float(), 0);
	// Three numbers are too many, which has its own message with the count. In "1," the count is
	// right, but the second part is empty and fails to convert.
	EXPECT_EQ(cell("1,2,3").RangeI(), std::nullopt);
	EXPECT_EQ(cell("1,").RangeF(), std::nullopt);
	EXPECT_THAT(
		Reports(),
		ElementsAre(
			"CellError: Error in ExcelCell::Int32(). Trying to convert:\n\n   7.0\n\n...to an Int32 under row Count.",
			testing::_, testing::_,
			"Error : Error in ExcelCell::RangeI(). Trying to convert:\n\n   1,2,3\n\n...to a RangeI. This expects 1 or "
			"2 "
			"numbers, but it got 3.  Under row Count.",
			"CellError: Error in ExcelCell::RangeF(). Trying to convert:\n\n   1,\n\n...to a RangeF under row Count."));
}

TEST_F(SheetsTest, TwoColumnsMakeADictionary) {
	AddText("pairs",
			"Num Columns: 2\nN\nV\nROW:\nd:x\nd:1\nROW:\ne:2\nROW:\nd:y\ne:1\nROW:\ne:1\nd:3\nROW:\nd:x\nd:4\n");
	// Of the five rows one is used. The row with both cells empty is passed over silently, a name
	// without a value and a value without a name are each reported, and the second x is refused,
	// so x keeps its 1.
	auto pairs = ExcelTextDatabase({"pairs"}).GetTwoColumnDictionary("N", "V");
	EXPECT_THAT(pairs.GetKeysAsStrings(), ElementsAre("x"));
	EXPECT_EQ(pairs["x"].Int32(), 1);
	EXPECT_THAT(
		Reports(),
		ElementsAre("Error : Herpaderp loading Global Variable [y]. The value cell in the data sheet is empty!",
					"Error : Herpaderp loading Global Variable. Variable name is empty, but value is set to [3]!",
					HasSubstr("Duplicate Key: x\n--> In dictionary: "
							  "columnDictionary[ExcelTextDatabase::GetTwoColumnDictionary()]")));
}

TEST_F(SheetsTest, ReadsSpreadsheetsSavedAsXml) {
	// The other worksheet comes first, so the right one has to be found by name. Its last header
	// is marked as a number, which is reported, yet the column is kept under the name 3.
	AddText("book", R"(<Workbook><Worksheet ss:Name="Other"/><Worksheet ss:Name="Fruit"><Table>
		<Row><Cell><Data ss:Type="String">Name</Data></Cell><Cell><Data ss:Type="String">Count</Data></Cell>
			<Cell><Data ss:Type="Number">3</Data></Cell></Row>
		<Row/>
		<Row><Cell ss:Index="2"><Data>5</Data></Cell></Row>
		<Row><Cell/><Cell><Data>6</Data></Cell></Row></Table></Worksheet></Workbook>)");
	ExcelXMLDatabase sheet("book", "Fruit");
	// The row without cells makes no row, so two remain. The test stops here otherwise, as the
	// next lines reach into both.
	ASSERT_EQ(sheet.Rows.size(), 2u);
	// ss:Index counts from 1 and moves the cell to the second column. In the other row an empty
	// cell takes the first place, which brings the 6 under Count as well.
	EXPECT_EQ(sheet.Rows[0].ToString(), "(1 of 3 filled)[NAME: ][COUNT: 5][3: ]");
	EXPECT_EQ(sheet.Rows[1].ToString(), "(1 of 3 filled)[NAME: ][COUNT: 6][3: ]");
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("Found non-string header:\n3")));
	// No text of this name is added here, and the outcome is a sheet without rows.
	EXPECT_EQ(ExcelXMLDatabase("fruit", "Fruit").Rows.size(), 0u);
}

// All 47 numbers, each with a value of its own.
struct TuningTest : SheetsTest {
	struct Number {
		const char *name;
		std::string value;
		// This reads the number anew at each call, so the same list serves before and after a
		// load.
		std::function<std::string()> target;
	};

	template <class T>
	static std::function<std::string()> Text(const T &target) {
		// The lambda holds the variable itself and not a copy, so it gives the value at the time
		// of the call. The variable therefore has to outlive the list.
		return [&] {
			// The branches bring each type to the form the sheet uses: a true bool is x, and a
			// range is its two ends with a comma. A range may be missing and is then empty text.
			// Testing for Min picks out the ranges without naming their types.
			if constexpr (std::is_same_v<T, std::string>)
				return target;
			else if constexpr (std::is_same_v<T, bool>)
				return std::string(target ? "x" : "-");
			else if constexpr (requires { target->Min; })
				return target ? engine::ToText(target->Min) + "," + engine::ToText(target->Max) : "";
			else
				return engine::ToText(target);
		};
	}
	static std::function<std::string()> Storage(CurrencyID currency) {
		// The currency is copied because the parameter is gone when this runs. The table is asked
		// at each call, so values set by a later Init are seen.
		return [=] { return engine::ToText(Globals::CurrencyBaseStorageAmounts[currency]); };
	}

	// Differing values reveal a number that lands in the wrong variable. The blanks around " Coin
	// 2 " check that a text is taken over unchanged.
	const std::vector<Number> numbers = {
		{"Base Coin Storage", "501", Storage(CurrencyID::Emblems)},
		{"Base Stone Storage", "502", Storage(CurrencyID::Stone)},
		{"Base Premium Storage", "503", Storage(CurrencyID::Premium)},
		{"Base Energy Storage", "504", Storage(CurrencyID::Energy)},
		{"Base Life Storage", "505", Storage(CurrencyID::Life)},
		{"Chance of Free Item on Level Recomplete", "0.25", Text(Globals::k_chanceToGetFreeItemOnLevelRecomplete)},
		{"Max Concurrent Monsters Harvesting", "5", Text(Monster::s_baseNumConcurrentHarvesters)},
		{"Speed Bonus Points Multiplier Range", "1.5,2.5", Text(Level::s_speedBonusPointsMutliplierRange)},
		{"Multiplier of Level Good Time to get Default Best Time", "3.5",
		 Text(LevelData::k_goodTimeMultForDefaultBestTime)},
		{"Dead Tile Revival Points Multiplier On Level Win", "4.5", Text(Level::s_winDeadTileRestorePointsMult)},
		{"Dead Tile Revival Points Multiplier On Pull Object Off", "5.5",
		 Text(Cell::k_pointMultiplierForHealingDeadTileByPullingObjectFromIt)},
		{"Tiles Left At Which To Add Level Dying VFX", "6", Text(Board::k_tilesLeftAtWhichToAddLevelDyingVFX)},
		{"Premium Cost per Energy", "7", Text(Currencies::k_energyCostInPremium)},
		{"Energy Every N Minutes", "30", Text(Currencies::k_energyEveryNSeconds)},
		{"DropBonusPoints_InHomeLevels", "x", Text(Globals::DropBonusPoints_InHomeLevels)},
		{"DropBonusPoints_InAwayLevels", "x", Text(Globals::DropBonusPoints_InAwayLevels)},
		{"DropBonusPoints_MinStars", "8", Text(Globals::DropBonusPoints_MinStars)},
		{"Rare Egg Chance in Level Rewards", "0.01", Text(Globals::k_rareEggChance)},
		{"Pick and Choose Rewards: Elite Nest Chance", "0.02", Text(Globals::k_pickAndChoose_EliteNestChance)},
		{"Pick and Choose Rewards: Exalted Nest Chance", "0.03", Text(Globals::k_pickAndChoose_ExaltedNestChance)},
		{"Pick and Choose Rewards: Basic Egg Free Chance", "0.04", Text(Globals::k_pickAndChoose_BasicEggIsFreeChance)},
		{"Pick and Choose Rewards: Basic Egg Free Chance - Victory Chests", "0.05",
		 Text(Globals::k_pickAndChoose_BasicEggIsFreeChance_VictoryChest)},
		{"Pick and Choose Rewards: Chance of Basic Egg if Not Free", "0.06",
		 Text(Globals::k_pickAndChoose_ChanceOfBasicEggIfNotFree)},
		{"Level_Progress_Reward_2", " Coin 2 ", Text(LevelData::k_levelProgressReward2)},
		{"Level_Progress_Reward_3", "Coin_3", Text(LevelData::k_levelProgressReward3)},
		{"Level_WinsToReward1", "11", Text(LevelData::k_baseWinsToReward1)},
		{"Level_WinsToReward2", "12", Text(LevelData::k_baseWinsToReward2)},
		{"Level_WinsToReward3", "13", Text(LevelData::k_baseWinsToReward3)},
		{"Level_WinsToReward_Inc", "14", Text(LevelData::k_winRequirementIncrement)},
		{"BringHome_CountRangePerNormalFreeItem", "1,4", Text(LevelData::k_countRangePerNormalFreeItem)},
		{"BringHome_ChanceOfFreeNestChest", "0.07", Text(LevelData::k_chanceOfFreeEggChest)},
		{"BringHome_ChanceOfFreeVaultInsteadOfChest", "0.08", Text(LevelData::k_chanceOfFreeEggVaultInsteadOfChest)},
		{"Premium Cost per Life", "15", Text(Currencies::k_lifeCostPerEachInPremium)},
		{"Premium Cost to refill Life", "16", Text(Currencies::k_lifeCostToRefill)},
		{"Life Every N Minutes", "20", Text(Currencies::k_lifeEveryNSeconds)},
		{"Booster_Initial_Value_Shovel", "21", Text(Currencies::k_Booster_Initial_Value_Shovel)},
		{"Booster_Initial_Value_Bomb", "22", Text(Currencies::k_Booster_Initial_Value_Bomb)},
		{"Booster_Initial_Value_Swapper", "23", Text(Currencies::k_Booster_Initial_Value_Swapper)},
		{"Premium Cost per Shovel", "24", Text(Currencies::k_PremiumCostShovel)},
		{"Premium Cost per Bomb", "25", Text(Currencies::k_PremiumCostBomb)},
		{"Premium Cost per Swapper", "26", Text(Currencies::k_PremiumCostSwapper)},
		{"Premium Cost per Many Shovel", "27", Text(Currencies::k_PremiumCostBundleShovel)},
		{"Premium Cost per Many Bomb", "28", Text(Currencies::k_PremiumCostBundleBomb)},
		{"Premium Cost per Many Swapper", "29", Text(Currencies::k_PremiumCostBundleSwapper)},
		{"Shovel Bundle Size", "31", Text(Currencies::k_ShovelBundleSize)},
		{"Bomb Bundle Size", "32", Text(Currencies::k_BombBundleSize)},
		{"Swapper Bundle Size", "33", Text(Currencies::k_SwapperBundleSize)},
	};

	// The default leaves nothing out, since no number has an empty name.
	void Load(const std::string &without = "") {
		std::string text = "Num Columns: 2\nVariable\nValue\n";
		for (const Number &number : numbers)
			if (number.name != without)
				text += std::string("ROW:\nd:") + number.name + "\nd:" + number.value + "\n";
		AddText(Globals::k_DataResourceFileName, text);
		// Init has to come after the text is added, or it would read the sheet of an earlier load
		// or none.
		Globals::Init();
	}
	static std::string Expected(const Number &number) {
		// Minutes in the sheet are kept as seconds, so 30 is expected as 1800 and 20 as 1200. The
		// rest must come back as written.
		return std::string(number.name).ends_with("Every N Minutes") ? engine::ToText(std::stoi(number.value) * 60)
																	 : number.value;
	}
};

TEST_F(TuningTest, SetsEveryNumber) {
	ASSERT_EQ(numbers.size(), 47u);
	// This has to be asked before the first load, which sets it to 6.
	EXPECT_EQ(Board::k_tilesLeftAtWhichToAddLevelDyingVFX, -1);
	// One row is left out on purpose. Its number becomes 0 and is named in the one report, while
	// the other 46 must still be set.
	Load("Premium Cost per Life");
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("[Premium Cost per Life]")));
	for (const Number &number : numbers)
		EXPECT_EQ(number.target(), number.name == std::string("Premium Cost per Life") ? "0" : Expected(number))
			<< number.name;
	// A second Init over the first sets everything again, so the number that was missing goes from
	// 0 to 15 and nothing is reported.
	Load();
	EXPECT_THAT(Reports(), ElementsAre());
	EXPECT_EQ(Currencies::k_lifeCostPerEachInPremium, 15);
	// The sheet has no row for this amount, so 99 comes from the code. The same goes for the 2 on
	// the next line.
	EXPECT_EQ(Globals::CurrencyBaseStorageAmounts[CurrencyID::Booster_Bomb], 99);
	EXPECT_EQ(Globals::k_minDragonPowerMultiplierToDropT2ProxyChest(), 2);
}

} // namespace
