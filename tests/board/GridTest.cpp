// The board's grid: where cells lie, who stands on them, and where there is room.

#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "level/Level.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/FogMap.h"
#include "level/maps/MapData.h"
#include "save/records/SaveData_Level.h"
#include "support/DrawnBoard.h"
#include "ui/motion/ParticleManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>
#include <unordered_set>

using engine::Ref;
using engine::Vec2;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

constexpr auto CLOSER = CellProximitySearchTypeID::PreferCloser;
constexpr auto FROM_ALL = CellProximitySearchTypeID::RandomFromAll;
constexpr auto ADJACENT = CellAdjacencySearchTypeID::PreferAdjacent;
constexpr auto ALL_AROUND = CellAdjacencySearchTypeID::AllowAll;

// In drawings a letter stands at the lower left cell of its thing and "+" at the other cells it
// covers, so L drawn at (1,0) also holds (2,0), (1,1) and (2,1). Drawings run from the top row
// down: their last line is y = 0.
const DrawnBoard::Tables LARGE_KINDS = {.objects = "Prefab | W | H\n"
												   "L      | 2 | 2\n"
												   "W      | 2 | 1\n"
												   "H      | 3 | 3\n"};

// The places of cells and of footprints, as "x,y".
std::string Place(int x, int y) {
	return engine::ToText(x) + "," + engine::ToText(y);
}
// A footprint that fits nowhere converts to false and reads "none", so tests can compare failures
// as text too.
std::string Place(const MetaCell &footprint) {
	return footprint ? Place(footprint.m_xCellIndexLowerLeft, footprint.m_yCellIndexLowerLeft) : "none";
}
// Order is kept, so an ElementsAre on the result also pins the order in which the board found
// things.
std::vector<std::string> Places(const std::vector<MetaCell> &footprints) {
	std::vector<std::string> places;
	for (const MetaCell &footprint : footprints)
		places.push_back(Place(footprint));
	return places;
}
std::vector<std::string> Places(const Board::Cells &cells) {
	std::vector<std::string> places;
	for (const Ref<Cell> &cell : cells)
		places.push_back(Place(cell->XIndex(), cell->YIndex()));
	return places;
}

} // namespace

// ---- Places ----

TEST(Grid, TheGridIsSkewed) {
	struct Case {
		Vec2 grid;
		Vec2 world;
	};
	// The map is linear, so the first two rows are its basis and the rest follow: (0.5, 0.5) gives
	// x = 0.5 * 1.2021 - 0.5 * 0.4997 = 0.3512.
	const Case cases[] = {
		{{1, 0}, {1.20210695f, 0.261094004f}},        {{0, 1}, {-0.499749988f, 0.607450008f}},
		{{0.5f, 0.5f}, {0.351178467f, 0.434271991f}}, {{2.5f, 7.5f}, {-0.742857456f, 5.20860958f}},
		{{12, 12}, {8.42828369f, 10.4225283f}},
	};
	// This is the determinant of the two basis vectors: 1.2021 * 0.6075 + 0.4997 * 0.2611 =
	// 0.8607. The inverse map needs it, and it must hold its value even before
	// SetUpGridCoordinateSystem has been called here.
	EXPECT_EQ(Board::AD_minus_BC, 0.860701621f) << "before any board";
	Board::SetUpGridCoordinateSystem();
	EXPECT_EQ(Board::AD_minus_BC, 0.860701621f);
	for (const Case &c : cases)
		EXPECT_EQ(Board::MapGridToWorld(c.grid), c.world);
	for (int x = 0; x < 100; x++)
		for (int y = 0; y < 100; y++) {
			// Cell centres go there and back. Half a cell of slack on each side keeps small
			// rounding errors from moving the floor to a neighbour.
			Vec2 back = Board::MapWorldToGrid(Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f));
			ASSERT_EQ(Place(int(std::floor(back.x)), int(std::floor(back.y))), Place(x, y));
		}
}

TEST(Grid, FootprintsAreCentred) {
	struct Case {
		// Centre and corner are on one axis, in grid units.
		float centre;
		int size;
		int corner;
	};
	// The rows agree with the centre minus half the size, rounded to the nearest index: 5.9 - 1.5
	// = 4.4 gives 4, and 5.6 - 2 = 3.6 gives 4. The tie at 5.5 - 1 = 4.5 goes to 4. The first row
	// spells out Case so that the type of the braced list can be deduced.
	for (Case c :
		 {Case{5.5f, 1, 5}, {5.99f, 1, 5}, {5.5f, 2, 4}, {5.6f, 2, 5}, {5.4f, 2, 4}, {5.9f, 3, 4}, {5.6f, 4, 4}})
		EXPECT_EQ(Board::GetLowerLeftMetaCellCornerIndex(c.centre, c.size), c.corner) << c.centre << " " << c.size;

	DrawnBoard board(". . . .\n"
					 ". # . .\n"
					 ". . . .\n");
	auto centred = [&](float x, float y, int w, int h) {
		Vec2 world = Board::MapGridToWorld(x, y);
		return Place(board->GetMetaCell_CenteredOn(world.x, world.y, w, h, true));
	};
	EXPECT_EQ(centred(3.5f, 1.5f, 1, 1), "3,1");
	// A point off the board is pulled back until the whole footprint fits: on 4 columns a width of
	// 2 can start no further right than column 2.
	EXPECT_EQ(centred(40, 1.2f, 2, 2), "2,0");
	EXPECT_EQ(centred(-7, -7, 1, 1), "0,0");
	// NaN compares false with everything, so a plain range check could let it through; the
	// expected result is still a real place.
	EXPECT_EQ(centred(NAN, NAN, 1, 1), "0,0");
	// Over the hole it goes to a place beside that; one that fits nowhere is none.
	EXPECT_THAT(centred(1.5f, 1.5f, 2, 2), testing::AnyOf("2,0", "2,1"));
	// A 3x3 can start at column 0 or 1 of this board, and either way it covers the hole at (1,1).
	// The next one is wider than the board.
	EXPECT_EQ(centred(1.5f, 1.5f, 3, 3), "none");
	EXPECT_EQ(centred(1.5f, 1.5f, 5, 1), "none");
}

TEST(Grid, CellsAreFoundByPlace) {
	DrawnBoard board(". . .\n"
					 "# . .\n");
	auto under = [&](float x, float y) {
		Vec2 world = Board::MapGridToWorld(x, y);
		Ref<Cell> cell = board->GetCell(world.x, world.y);
		// With true as its second argument the bounds check treats a hole as outside, so it must
		// agree with whether a cell was found.
		EXPECT_EQ(bool(cell), board->InBounds_WorldSpace(world, true));
		return cell ? Place(cell->XIndex(), cell->YIndex()) : "none";
	};
	EXPECT_EQ(under(2.999f, 1.01f), "2,1");
	EXPECT_EQ(under(-0.001f, 1.5f), "none");
	EXPECT_EQ(under(0.5f, 0.5f), "none");
	EXPECT_EQ(under(3.001f, 1), "none");
	EXPECT_THAT(board.Reports(), IsEmpty());

	// The third argument turns on the report for places out of bounds, the fourth the one for
	// holes. Here the hole at (0,0) is asked for with the hole report off, so nothing is logged.
	EXPECT_FALSE(board->GetCell(0, 0, true, false));
	EXPECT_THAT(board.Reports(), IsEmpty());
	EXPECT_FALSE(board->GetCell(0, 0, false, true));
	EXPECT_FALSE(board->GetCell(3, 0, true, false));
	EXPECT_THAT(board.Reports(), ElementsAre("Trying to access internal null Board Cell at: [0, 0]   :(",
											 "Trying to access Board Cell out of bounds: [3, 0]   :("));

	Vec2 far = Board::MapGridToWorld(30, 1.5f);
	// Row 1 has the point's own grid height, yet (2,0) is expected: in the skewed world its centre
	// is nearer, about 33.5 away against 33.8 for (2,1).
	EXPECT_EQ(board->GetCellNear(far.x, far.y), board.At(2, 0));
	// The ring runs clockwise from the right. Squares above the board and the hole at (0,0) are
	// left out without leaving null entries.
	EXPECT_THAT(Places(board->GetCellRing(board.At(1, 1), 1)), ElementsAre("2,1", "2,0", "1,0", "0,1"));
	// Everything lies inside the bounds, and the view starts in their middle.
	for (Vec2 corner : {Vec2{0, 0}, {3, 0}, {3, 2}, {0, 2}})
		EXPECT_TRUE(board->m_bounds.Contains(Board::MapGridToWorld(corner) * 0.999f)) << corner.x << " " << corner.y;
	// The wide bounds reach past the right edge at 3: 5.9 still counts as inside, 9 doesn't.
	EXPECT_TRUE(board->InWideBounds_WorldSpace(engine::Vec3(Board::MapGridToWorld(5.9f, 1))));
	EXPECT_FALSE(board->InWideBounds_WorldSpace(engine::Vec3(Board::MapGridToWorld(9, 1))));
}

TEST(Grid, TheOuterRingLooksInFromEachEdge) {
	DrawnBoard board("# . .\n"
					 "# . .\n"
					 ". . .\n");
	// The eight border squares are walked clockwise from the top left, and each looks inward for
	// its first cell. The top left corner is a hole and looks down to (0,0), which therefore turns
	// up again at its own corner. The left edge at row 1 looks past its hole to (1,1).
	EXPECT_THAT(Places(board->OutterRingCells), ElementsAre("0,0", "1,2", "2,2", "2,1", "2,0", "1,0", "0,0", "1,1"));
	EXPECT_TRUE(board.At(1, 1)->IsOutterRingCell);
}

// ---- Room ----

TEST(Grid, RoomIsSearchedInRings) {
	// One search from the centre of the anchor cell. A radius of -1 sets no limit, and "none"
	// among the found places means that the search came back empty.
	struct Case {
		const char *what;
		const char *drawing;
		Vec2 anchor;
		int inner;
		bool overlap;
		int radius;
		int w, h;
		CellProximitySearchTypeID proximity;
		CellAdjacencySearchTypeID adjacency;
		bool dead;
		std::set<std::string> found;
	};
	// The rows come in pairs that differ in one thing. In "within reach" the free column lies 3
	// rings from the anchor, so a radius of 2 finds nothing. In "dead land at need" the dead
	// anchor itself becomes the answer once dead land is allowed.
	const Case cases[] = {
		{"the place itself", ". . .\n. . .\n. . .", {1, 1}, 1, true, -1, 1, 1, CLOSER, ALL_AROUND, false, {"1,1"}},
		{"around it", "a a a\n. a a\na a .", {1, 1}, 1, true, -1, 1, 1, CLOSER, ALL_AROUND, false, {"0,1", "2,0"}},
		{"beside it first", "a a a\n. a a\na a .", {1, 1}, 1, true, -1, 1, 1, CLOSER, ADJACENT, false, {"0,1"}},
		{"corners at need", "a a a\na a a\na a .", {1, 1}, 1, true, -1, 1, 1, CLOSER, ADJACENT, false, {"2,0"}},
		{"nearer before farther", "a a a .\na . a .", {0, 0}, 1, true, -1, 1, 1, CLOSER, ALL_AROUND, false, {"1,0"}},
		{"from all rings",
		 "a a a .\na . a .",
		 {0, 0},
		 1,
		 true,
		 -1,
		 1,
		 1,
		 FROM_ALL,
		 ALL_AROUND,
		 false,
		 {"1,0", "3,0", "3,1"}},
		{"within reach", "a a a .\na a a .", {0, 0}, 1, true, 2, 1, 1, CLOSER, ALL_AROUND, false, {"none"}},
		{"not on dead land", "a a ~\na . a", {2, 1}, 1, true, -1, 1, 1, CLOSER, ALL_AROUND, false, {"1,0"}},
		{"dead land at need", "a a ~\na . a", {2, 1}, 1, true, -1, 1, 1, CLOSER, ALL_AROUND, true, {"2,1"}},
		{"a large thing", "a . . .\na . . .\na a . .", {0, 0}, 1, true, -1, 2, 2, CLOSER, ALL_AROUND, false, {"1,1"}},
		{"none so large", "a . a\n. . a\n. a .", {1, 1}, 1, true, -1, 2, 2, CLOSER, ALL_AROUND, false, {"none"}},
		{"clear of a large one",
		 "a a . . .\na a . . .",
		 {0, 0},
		 2,
		 false,
		 -1,
		 2,
		 2,
		 CLOSER,
		 ALL_AROUND,
		 false,
		 {"2,0"}},
	};
	for (const Case &c : cases) {
		DrawnBoard board(c.drawing);
		std::set<std::string> found;
		Vec2 anchor = Board::MapGridToWorld(c.anchor + Vec2{0.5f, 0.5f});
		// The search picks at random among equally good places, so one call proves little.
		// Collecting 60 results shows both that the expected places do turn up and that no others
		// do. With three places chosen evenly, the chance of missing one is far below one in a
		// billion.
		for (int i = 0; i < 60; i++)
			found.insert(Place(board->GetEmptyMetaCellNear(anchor, c.inner, c.inner, c.overlap, c.radius, c.w, c.h,
														   c.proximity, c.adjacency, c.dead, true)));
		EXPECT_EQ(found, c.found) << c.what;
		EXPECT_THAT(board.Reports(), IsEmpty()) << c.what;
	}
}

TEST(Grid, ABoardCanBeTooFull) {
	struct Case {
		const char *drawing;
		const char *kind;
		bool tooFull;
	};
	// The rows agree with a need for the thing's own area plus two free living cells, and a spot
	// where it fits. L covers 4: six free cells will do, five are too few although L would fit at
	// (0,0). In the last row seven cells are free, but no 2x2 block is.
	for (const Case &c : {
			 Case{". . .", "a", false},
			 {". . ~ a", "a", true},
			 {". . .\n. . .", "L", false},
			 {". . .\n. . #", "L", true},
			 {". . a .\n. a . .\n. . . .", "L", false},
			 {". a . a\n. . a .\n. a . .", "L", true},
		 }) {
		DrawnBoard board(c.drawing, LARGE_KINDS);
		if (!DrawnBoard::Kind(c.kind))
			continue;
		EXPECT_EQ(board->BoardTooFullFor(c.kind), c.tooFull) << c.drawing << " for " << c.kind;
	}
	// A locked keyhole is no room.
	DrawnBoard board(". . . a");
	EXPECT_FALSE(board->BoardTooFullFor("a"));
	// Three free cells are enough for "a" and two are not, so taking one away and giving it back
	// flips the answer each time.
	board.At(1, 0)->IsKeyhole = true;
	EXPECT_TRUE(board->BoardTooFullFor("a"));
	board.At(1, 0)->IsUnlocked = true;
	EXPECT_FALSE(board->BoardTooFullFor("a"));
}

TEST(Grid, LikeThingsAndDeadLandAreFound) {
	// L stands at (2,1), so the two "+" in the top row are its upper half. The numbered kinds
	// leave W and H blank and take one cell.
	DrawnBoard board("~  4 + + .\n"
					 "2  ~ L + ~1\n"
					 "~4 . 1 4 ~\n",
					 {.objects = "Prefab | W | H | Key - Chain | Chain Order\n"
								 "L      | 2 | 2 |             |\n"
								 "1      |   |   | Digits      | 1\n"
								 "2      |   |   | Digits      | 2\n"
								 "4      |   |   | Digits      | 4\n"});
	const std::string chain = DrawnBoard::Kind("4")->EnglishChainName;
	EXPECT_THAT(Places(board->GetMetaCellsWithOccupantOfType(DrawnBoard::Kind("L"), true)), ElementsAre("2,1"));
	// The chain has no kind of order 3, and what comes back are those of order 2 and 4, one step
	// off on either side. The 4 at (0,0) is missing because false leaves out things on dead land.
	EXPECT_THAT(Places(board->GetMetaCellsWithOccupantOfSameChainAs(chain, 3, false)),
				ElementsAre("0,1", "1,2", "3,0"));
	// Order 1 exists, so its neighbour of order 2 isn't offered. With true, the 1 on dead land at
	// (4,1) counts as well.
	EXPECT_THAT(Places(board->GetMetaCellsWithOccupantOfSameChainAs(chain, 1, true)), ElementsAre("2,0", "4,1"));
	// -1 asks for the whole chain: one 2, three 4s and two 1s.
	EXPECT_EQ(board->GetMetaCellsWithOccupantOfSameChainAs(chain, -1, true).size(), 6u);

	Vec2 corner = Board::MapGridToWorld(0.4f, 0.5f);
	// The nearest comes first. (1,1) beats (0,2) by its distance in the world, about 1.2 against
	// 1.5.
	EXPECT_THAT(Places(board->GetDeadCellsClosestTo(corner, 2, DeadCellSearchID::Any)), ElementsAre("0,0", "1,1"));
	// The count is a ceiling, so asking for more than there are returns the five dead cells.
	EXPECT_EQ(board->GetDeadCellsClosestTo(corner, 99, DeadCellSearchID::Any).size(), 5u);
	for (const Ref<Cell> &cell : board->DeadCells)
		cell->TryInstantHeal();
	// No frame is run after the healing starts, so cells must stop counting as in need of it right
	// away.
	EXPECT_THAT(board->GetDeadCellsClosestTo(corner, 99, DeadCellSearchID::NeedsHealing), IsEmpty());
}

// ---- Footprints ----

TEST(Footprints, AreValues) {
	DrawnBoard board(". . # .\n"
					 ". . . .\n");
	MetaCell square(0, 0, 2, 2);
	EXPECT_EQ(square, board->GetMetaCell(0, 0, 2, 2, OOBErrorTypeID::ShowIfAnyOOB));
	EXPECT_EQ(square.GetHashCode(), MetaCell(0, 0, 2, 2).GetHashCode());
	EXPECT_NE(square, MetaCell(0, 0, 2, 1));
	EXPECT_EQ(square.Center, Board::MapGridToWorld(1, 1));
	EXPECT_EQ(square.ToString(), "-=MetaCell=- Size(2, 2) Lower Left Cell Index: [0, 0]");
	EXPECT_EQ(MetaCell(board.At(3, 1)).ToString(), "-=MetaCell=- Size 1, Cell Index: [3, 1]");
	// Cells are listed column by column, from the bottom up. Other results that follow the cells,
	// such as GetOccupants, share this order.
	EXPECT_THAT(Places(square.Cells()), ElementsAre("0,0", "0,1", "1,0", "1,1"));
	EXPECT_THAT(board.Reports(), IsEmpty());

	// In turn: one over the hole at (2,1), one past the right edge, one starting left of the
	// board, and one without width. Each collapses to the same empty value and leaves one report,
	// hence four below.
	for (MetaCell none : {MetaCell(1, 0, 2, 2), MetaCell(3, 0, 2, 1), MetaCell(-1, 0, 1, 1), MetaCell(0, 0, 0, 1)}) {
		EXPECT_FALSE(none);
		EXPECT_EQ(none, MetaCell());
	}
	EXPECT_EQ(board.Reports().size(), 4u);
}

TEST(Footprints, TellHowTheyLie) {
	DrawnBoard board(". . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .");
	struct Case {
		MetaCell one, other;
		float rings;
		bool shares;
		bool leftward;
	};
	// The rings are the larger of the two axis distances between centres, so they may be
	// fractional: 2.5 against 2 gives 0.5. The last two rows swap the same pair: the distance
	// stays, but the other two answers flip, so for those it matters which footprint is asked.
	for (const Case &c : {
			 Case{MetaCell(0, 0, 1, 1), MetaCell(2, 1, 1, 1), 2, false, true},
			 {MetaCell(0, 1, 1, 1), MetaCell(2, 1, 1, 1), 2, true, true},
			 {MetaCell(2, 0, 2, 2), MetaCell(2, 2, 2, 2), 2, true, true},
			 {MetaCell(4, 0, 1, 1), MetaCell(0, 2, 3, 3), 3, false, false},
			 {MetaCell(0, 0, 5, 5), MetaCell(1, 1, 2, 2), 0.5f, false, false},
			 {MetaCell(1, 1, 2, 2), MetaCell(0, 0, 5, 5), 0.5f, true, true},
		 }) {
		SCOPED_TRACE(c.one.ToString() + " and " + c.other.ToString());
		EXPECT_NEAR(c.one.GetCellSeparationInCellRings(c.other), c.rings, 1e-5f);
		EXPECT_EQ(c.one.SharesXorYOverlap(c.other), c.shares);
		EXPECT_EQ(c.one.OverlapsLeftwardOn(c.other), c.leftward);
	}
	// An empty footprint as the other one counts as overlapped leftward.
	EXPECT_TRUE(MetaCell(0, 0, 1, 1).OverlapsLeftwardOn(MetaCell()));
	EXPECT_TRUE(MetaCell(1, 0, 1, 1).IsCloserToInCellRingCount(MetaCell(4, 4, 1, 1), MetaCell(0, 0, 1, 1)));
	// Both distances are 1 ring here, and a tie isn't closer. Above it was 1 against 4.
	EXPECT_FALSE(MetaCell(1, 0, 1, 1).IsCloserToInCellRingCount(MetaCell(0, 1, 1, 1), MetaCell(0, 0, 1, 1)));
}

TEST(Footprints, KnowWhoStandsThere) {
	DrawnBoard board("a . . .\n"
					 ". + + ~\n"
					 ". L + .\n",
					 LARGE_KINDS);
	// A large thing can be reached through whichever cell it covers; (2,1) is its upper right one.
	Ref<DrawnObject> large = board.Thing(2, 1);
	Ref<DrawnObject> small = board.Thing(0, 2);
	ASSERT_TRUE(large && small);
	MetaCell home = large->m_metaCell;
	EXPECT_THAT(home.GetOccupants(), ElementsAre(large));
	// The four cells hold the small thing at (0,2) and the large one at (1,1), in cell order. A
	// thing that covers several cells is listed once, as the line above shows.
	EXPECT_THAT(MetaCell(0, 1, 2, 2).GetOccupants(), ElementsAre(small, large));
	EXPECT_THAT(MetaCell(2, 2, 2, 1).GetOccupants(), IsEmpty());
	EXPECT_TRUE(home.IsFullyOccupiedBy(large, true));
	// This footprint covers just the upper half of the large thing; its other two cells are empty.
	EXPECT_FALSE(MetaCell(1, 1, 2, 2).IsFullyOccupiedBy(large, true));

	EXPECT_TRUE(home.CanBeOccupiedBy(large));
	// The right half of this place is held by the large thing itself, which doesn't stand in its
	// own way.
	EXPECT_TRUE(MetaCell(0, 0, 2, 2).OccupantsCanBePushedOutAndOccupiedBy(large));
	EXPECT_FALSE(MetaCell(2, 0, 2, 2).OccupantsCanBePushedOutAndOccupiedBy(large)) << "dead land";
	EXPECT_THAT(board.Reports(), IsEmpty());
	EXPECT_FALSE(home.CanBeOccupiedBy(small));
	EXPECT_THAT(board.Reports(),
				ElementsAre("Size mismatch in MetaCell. Object size: [1, 1] and MetaCell Size: [2, 2]"));

	// The second argument lets dead land pass and the third a keyhole, as the pairs of calls below
	// show. The occupied home fails while the first is false.
	EXPECT_TRUE(MetaCell(3, 1, 1, 1).MeetsRequirements(true, true, false));
	EXPECT_FALSE(MetaCell(3, 1, 1, 1).MeetsRequirements(true, false, true));
	EXPECT_FALSE(home.MeetsRequirements(false, true, true));
	board.At(3, 0)->IsSticky = true;
	EXPECT_FALSE(MetaCell(3, 0, 1, 1).MeetsRequirements(true, true, false));
	board.At(3, 2)->IsKeyhole = true;
	EXPECT_FALSE(MetaCell(3, 2, 1, 1).MeetsRequirements(true, true, false));
	EXPECT_TRUE(MetaCell(3, 2, 1, 1).MeetsRequirements(true, true, true));

	// Who isn't there can't leave; the cells where he is become free all the same.
	board.At(1, 0)->m_occupant = nullptr;
	// The footprint is now mixed: one cell holds the large thing as overlap, one holds the small
	// thing, and two still hold the large one. Vacate must clear the large one from both roles,
	// leave the small one, and report once rather than per cell.
	board.At(1, 0)->m_overlapOccupant = large;
	board.At(2, 0)->m_occupant = small;
	home.Vacate(large);
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("is trying to vacate a MetaCell, but it's not there.")));
	EXPECT_THAT(home.GetOccupants(), ElementsAre(small));
	EXPECT_FALSE(home.IsOverlapObject(large));
	large->m_metaCell = MetaCell();
}

TEST(Footprints, AverageTheDeathBelow) {
	DrawnBoard board(". . .\n"
					 ". . .\n");
	EXPECT_EQ(MetaCell(0, 0, 2, 2).GetAverageDeathLevel(), 0);
	board.At(0, 0)->MakeDead(1);
	// 1 / 4 would truncate to 0, but land with some death in it must not pass for healthy, so the
	// result is 1.
	EXPECT_EQ(MetaCell(0, 0, 2, 2).GetAverageDeathLevel(), 1);
	board.At(1, 0)->MakeDead(3);
	board.At(1, 1)->MakeDead(3);
	// The sum is divided as whole numbers, so 6 / 4 gives 1 and not 2.
	EXPECT_EQ(MetaCell(1, 0, 2, 2).GetAverageDeathLevel(), 1) << "6 / 4";
	EXPECT_EQ(MetaCell(0, 0, 2, 2).GetAverageDeathLevel(), 1) << "7 / 4";
	EXPECT_EQ(MetaCell(1, 0, 1, 2).GetAverageDeathLevel(), 3);
}

TEST(Footprints, FindTheirLikeAround) {
	DrawnBoard board("a . a b . a\n"
					 "a a b . a a\n"
					 ". a a a . b\n"
					 "a b . a . a\n");
	auto partnersOf = [&](Ref<DrawnObject> requester) {
		std::vector<Ref<DrawnObject>> partners;
		// The requester is passed along so that it isn't listed as its own partner.
		requester->m_metaCell.FindAvailableMatchesFor_Recursive(requester->Definition, partners, requester);
		std::vector<std::string> places;
		for (const Ref<DrawnObject> &partner : partners)
			places.push_back(Place(partner->m_metaCell));
		return places;
	};
	// The search goes depth first over the four sides: right to (2,1) and (3,1), down to (3,0),
	// then up from the start through (1,2) and (0,2) to (0,3). Corners don't connect, so the "a"
	// at (0,0) and at (4,2) stay out.
	EXPECT_THAT(partnersOf(board.Thing(1, 1)), ElementsAre("2,1", "3,1", "3,0", "1,2", "0,2", "0,3"));
	// The first search leaves its mark on the things it found, so a second one gets nothing.
	EXPECT_THAT(partnersOf(board.Thing(1, 1)), IsEmpty()) << "all are claimed";
}

TEST(Footprints, OfLargeThingsLookAroundEachCell) {
	DrawnBoard wide("W + .\n"
					". W +\n"
					"W + .\n",
					LARGE_KINDS);
	std::vector<Ref<DrawnObject>> partners;
	Ref<DrawnObject> middle = wide.Thing(1, 1);
	middle->m_metaCell.FindAvailableMatchesFor_Recursive(middle->Definition, partners, middle);
	// Both partners have their corner in column 0 and touch the middle one through their second
	// cell, at (1,0) and (1,2). A search around lower left corners alone would miss them.
	EXPECT_THAT(partners, ElementsAre(wide.Thing(0, 0), wide.Thing(0, 2)));
}

// ---- Land that dies and lives ----

TEST(Cells, KeepTheListsOfTheBoard) {
	DrawnBoard board("a . ~\n"
					 ". ~b .\n");
	// The four lists must change together. Comparing each list's size with that of a set built
	// from it catches a cell entered twice.
	auto expectLists = [&](size_t living, size_t dead, size_t empty, size_t emptyLiving) {
		EXPECT_EQ(board->LivingCells.size(), living);
		EXPECT_EQ(board->DeadCells.size(), dead);
		EXPECT_EQ(board->EmptyCells.size(), empty);
		EXPECT_EQ(board->EmptyLivingCells.size(), emptyLiving);
		for (const Board::Cells *list :
			 {&board->LivingCells, &board->DeadCells, &board->EmptyCells, &board->EmptyLivingCells})
			EXPECT_EQ(std::unordered_set<Ref<Cell>>(list->begin(), list->end()).size(), list->size());
	};
	expectLists(4, 2, 4, 3);

	Goal &pulledOff = board.AddGoal(GameActionTypeID::HealDeadLandWithMatch, 9);
	Goal &healed = board.AddGoal(GameActionTypeID::HealLandCell, 9);
	Goal &healedAll = board.AddGoal(GameActionTypeID::HealAllLand, 9);

	// Who leaves dead land heals it.
	board.Run(1);
	// Leaving frees the cell at once, so the empty cells rise from 4 to 5, but the land is still
	// dead until the next frames run.
	board.Thing(1, 0)->VacateMetaCell();
	EXPECT_TRUE(board.At(1, 0)->Dead());
	expectLists(4, 2, 5, 3);
	board.Run(2);
	EXPECT_FALSE(board.At(1, 0)->Dead());
	expectLists(5, 1, 5, 4);
	EXPECT_EQ(pulledOff.TimesDoneSoFar, 1);
	EXPECT_EQ(healed.TimesDoneSoFar, 1);
	EXPECT_EQ(healedAll.TimesDoneSoFar, 0);

	board.At(2, 1)->TryInfiniteHeal();
	board.Run(60);
	expectLists(6, 0, 5, 5);
	// There is nothing left to heal.
	EXPECT_TRUE(healed.Complete());
	EXPECT_TRUE(healedAll.Complete());

	// An occupied cell dies and lives again.
	board.At(0, 1)->MakeDead(2);
	// The cell is occupied, so its death changes the living and dead lists but neither of the
	// empty ones.
	expectLists(5, 1, 5, 5);
	board.At(0, 1)->TryInstantHeal();
	board.Run(2);
	expectLists(6, 0, 5, 5);
	EXPECT_EQ(board->GetHealedCellCount(), 6);
	EXPECT_EQ(board->GetInitialHealedCellCount(), 4);
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Cells, DieByAndBy) {
	// This setting is static and outlives the board, so the last line of the test puts -1 back for
	// the tests that follow.
	Board::k_tilesLeftAtWhichToAddLevelDyingVFX = 1;
	DrawnBoard board(". .");
	board.kinds.Templates({"ParticleRoot_TileDeadeningInProgress", "ParticleRoot_LevelIsDying"});
	Ref<Cell> cell = board.At(0, 0);
	cell->AddDeadeningProgress(0.4f, 3);
	// Progress adds up: 0.8 is still short of 1, and the third 0.4 after the pause brings 1.2 and
	// kills the cell. The meter that went away in between took no progress with it.
	cell->AddDeadeningProgress(0.4f, 3);
	EXPECT_FALSE(cell->Dead());
	EXPECT_TRUE(cell->m_deadeningMeter);
	board.Run(31, 0.1f);
	EXPECT_FALSE(cell->m_deadeningMeter) << "gone after three quiet seconds";
	EXPECT_FALSE(cell->Enabled());

	cell->AddDeadeningProgress(0.4f, 3);
	EXPECT_TRUE(cell->Dead());
	// One of the two cells still lives, which meets the limit of 1 set above.
	EXPECT_TRUE(ParticleManager::AttachedParticles.ContainsKey("levelDyingParticles1"));
	cell->TryInstantHeal();
	board.Run(2);
	EXPECT_FALSE(cell->Dead());
	EXPECT_TRUE(ParticleManager::AttachedParticles.IsEmpty());
	cell->AddDeadeningProgress(0.01f, 3);
	EXPECT_TRUE(cell->Dead()) << "progress stays when land lives again";

	EXPECT_EQ(Game::Instance->CurrentLevel->m_state, LevelStateID::Playing);
	board.At(1, 0)->MakeDead(99);
	// A level beyond the maximum is cut to 3 and reported rather than refused.
	EXPECT_EQ(board.At(1, 0)->DeathComponent()->m_startingDeadLevel, 3);
	EXPECT_EQ(Game::Instance->CurrentLevel->m_state, LevelStateID::Defeat) << "no living land is left";
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("higher than the maximum dead level of 3")));
	Board::k_tilesLeftAtWhichToAddLevelDyingVFX = -1;
}

TEST(Cells, KeyholesTakeTheirKeyAlone) {
	DrawnBoard board("k a .");
	Ref<Cell> keyhole = board.At(2, 0);
	keyhole->IsKeyhole = true;
	keyhole->KeyObjectDefinition = DrawnBoard::Kind("k");
	Ref<DrawnObject> key = board.Thing(0, 0);
	Ref<DrawnObject> other = board.Thing(1, 0);
	EXPECT_TRUE(keyhole->CanBeOccupiedBy(key));
	EXPECT_FALSE(keyhole->CanBeOccupiedBy(other));
	EXPECT_FALSE(keyhole->CanBeOverlapOccupiedBy(other));
	EXPECT_FALSE(keyhole->OccupantsCanBePushedOutAndOccupiedBy(key)) << "nothing is pushed out of a keyhole";
	EXPECT_FALSE(board.At(1, 0)->CanBeOverlapOccupiedBy(key)) << "another kind stands there";
	// A full cell refuses a second occupant with false and a report that names the one already
	// there.
	EXPECT_FALSE(board.At(0, 0)->SetOccupant(other));
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("already full.\nExisting occupant: ")));
}

// ---- Loading ----

TEST(BoardLoading, ABoardIsDrawnAndWrittenBack) {
	DrawnBoard board("1 ~  .  #\n"
					 "+ +  ~a ?b\n"
					 "L +  .  .\n",
					 LARGE_KINDS);
	// Fogged land is written as a bare "?", because what lies under it isn't loaded yet.
	EXPECT_EQ(board.Text(), Drawing("1 ~  .  #\n"
									"+ +  ~a ?\n"
									"L +  .  .\n"));
}

TEST(BoardLoading, WhatCantStandIsLeftOut) {
	struct Case {
		const char *drawing;
		const char *board;
		const char *report;
	};
	// Where two things want the same cell, the first one loaded keeps it: L takes (1,0) and b is
	// dropped. A null report means that the messages aren't checked for that row.
	for (const Case &c : {
			 Case{". . .\n. . L", ". . .\n. . .", "extend over the edge"},
			 {". # .\nL . .", ". # .\n. . .", "over a null cell"},
			 {". # b\n. . .", ". # b\n. . .", nullptr},
			 {". . .\nL b .", "+ + .\nL + .", "that is occupied by"},
		 }) {
		SCOPED_TRACE(c.drawing);
		DrawnBoard board(c.drawing, LARGE_KINDS);
		EXPECT_EQ(board.Text(), Drawing(c.board));
		if (c.report)
			EXPECT_THAT(board.Reports(), Contains(HasSubstr(c.report)));
	}

	// A thing on no land, and one of a kind that nobody knows.
	DrawnBoard board("# .\n"
					 ". b\n");
	// The entity of the square (1,0) is loaded again at other coordinates: first onto the hole at
	// (0,1), then, with its kind removed, onto free land. Map layers are indexed by x, then y. The
	// b that already stands must survive both failures.
	board->LoadCellFromMapData(board->m_mapData->Entities[1][0], 0, 1, MapTileLayerID::Entities);
	EXPECT_THAT(board.Reports(), Contains(HasSubstr("in a square that has no ground tile")));
	MatchObjectDefinition::Definitions.Remove("b");
	board->LoadCellFromMapData(board->m_mapData->Entities[1][0], 0, 0, MapTileLayerID::Entities);
	EXPECT_THAT(board.Reports(), Contains(HasSubstr("Error loading cell Entity")));
	EXPECT_EQ(board.Text(), Drawing("# .\n. b\n"));
}

namespace {

class Spoilt : public DrawnObject {
public:
	static void Describe(engine::Description<Spoilt> &d) {}

private:
	// Throwing here makes the thing fail while it is being created, after its kind and template
	// were found.
	void Awake() override { throw engine::Exception("It is spoilt."); }
};
REGISTER_COMPONENT(Spoilt)

} // namespace

TEST(BoardLoading, OneSpoiltThingSpoilsNoOther) {
	// Fog keeps the three from being created with the board, so the spoilt template can take b's
	// place before the loads below.
	DrawnBoard board("?a ?b ?c\n");
	engine::Resources::Add("template", engine::TemplateFile("template b\n\tSpoilt\n", "test").Read("b"));
	for (int x = 0; x < 3; x++)
		board->LoadCellDuringGameplay_Unfogged(x, 0);
	EXPECT_THAT(board.Reports(), Contains(HasSubstr("It is spoilt.")));
	EXPECT_TRUE(board.Thing(0, 0));
	EXPECT_FALSE(board.Thing(1, 0));
	EXPECT_TRUE(board.Thing(2, 0));
}

TEST(BoardLoading, LandComesOutOfTheFog) {
	DrawnBoard board(". ? ?\n"
					 ". ?L ?~\n",
					 LARGE_KINDS);
	EXPECT_EQ(board.Text(), Drawing(". ? ?\n. ? ?"));
	int unhealed, healed, fogged;
	board->SetLandHealthStats(unhealed, healed, fogged);
	// Fogged squares count as unhealed and are also counted apart: 4 + 2 makes up the six squares,
	// and the 4 fogged ones lie within the unhealed.
	EXPECT_THAT((std::vector{unhealed, healed, fogged}), ElementsAre(4, 2, 4));
	// L at (1,0) needs the other three squares it covers, so their land must be there before it
	// can stand.
	EXPECT_THAT(board->Fog_PreLoadCellEntity_GetDependentCellCoords(1, 0),
				ElementsAre(IntCoordinate2D{1, 1}, IntCoordinate2D{2, 0}, IntCoordinate2D{2, 1}));

	// The last known cell shows a wall towards the fog below until land appears there.
	Ref<Cell> upper = board.At(0, 1);
	upper->VerticalFaceLocator = upper->Object();
	// Pointing the left neighbour at the cell itself leaves the one below as the sole reason for a
	// wall.
	upper->m_left = upper;
	upper->InitWallsAndTufts();
	EXPECT_FALSE(upper->m_wall);
	upper->m_down = nullptr;
	upper->InitWallsAndTufts();
	EXPECT_TRUE(upper->m_wall);
	EXPECT_FALSE(board.At(0, 0)->m_right);
	// The square that holds L comes last, after the land L depends on. For each, the fog is lifted
	// in the map first and then the cell is loaded.
	for (IntCoordinate2D square : {IntCoordinate2D{1, 1}, {2, 0}, {2, 1}, {1, 0}}) {
		board->m_fogMap->Set(square.X, square.Y, FogGroupID::NONE);
		board->LoadCellDuringGameplay_Unfogged(square.X, square.Y);
	}
	EXPECT_EQ(board.Text(), Drawing(". + +\n. L ~+"));
	EXPECT_EQ(board.At(0, 0)->m_right, board.At(1, 0));
	// The link cut by hand above is restored, although neither of these two cells is among those
	// just loaded.
	EXPECT_EQ(upper->m_down, board.At(0, 0));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(BoardLoading, ASavedBoardComesBack) {
	std::shared_ptr<SaveData_Board> saved;
	{
		DrawnBoard board("~ . .\n"
						 ". ~ .\n");
		board.At(0, 1)->TryInstantHeal();
		board.At(2, 0)->MakeDead(3);
		board.At(2, 0)->DeathComponent()->HitByLifeParticle(4, 1);
		board.At(0, 0)->IsKeyhole = true;
		board.At(0, 0)->KeyedFogGroupId = FogGroupID::Key_B;
		board.Run(2);
		// The save data must outlive the board it came from, which is gone before the second one
		// is drawn.
		saved = board->GetSaveDataObject();
		EXPECT_EQ(saved->m_cellsData.size(), 6u);
	}
	auto level = std::make_shared<SaveData_Level>();
	level->m_boardData = *saved;
	// The board picks up the loaded save while it is being built, so it is set before and cleared
	// straight after, lest later boards load it too.
	SaveData_Level::CurrentLoadedData = level;
	// Meanwhile the map has lost a square, and another one was dead from the start.
	DrawnBoard board("~ # .\n"
					 ". ~ .\n");
	SaveData_Level::CurrentLoadedData = nullptr;
	// For land the save wins: (0,1) was healed and stays so although the map draws it dead, and
	// (2,0) stays dead. For holes the map wins: the saved cell at (1,1) is dropped.
	EXPECT_EQ(board.Text(), Drawing(". # .\n. ~ ~"));
	// The damage done before saving is kept; the thing isn't reset to the full strength of its
	// level.
	EXPECT_EQ(board.At(2, 0)->DeathComponent()->m_HP, 11);
	EXPECT_EQ(board.At(1, 0)->DeathComponent()->m_startingDeadLevel, 1);
	EXPECT_TRUE(board.At(0, 0)->IsLockedKeyhole());
	EXPECT_EQ(board.At(0, 0)->KeyedFogGroupId, FogGroupID::Key_B);
	// A locked keyhole offers no room, so it must stay out of this list after loading too.
	EXPECT_THAT(Places(board->EmptyLivingCells), testing::Not(Contains("0,0")));
}

TEST(BoardLoading, ASavedFogMapWithAShortColumnIsNone) {
	auto level = std::make_shared<SaveData_Level>();
	// Column 0 is saved as free of fog and column 1 has no entries. Using the part that does exist
	// would clear column 0, so the drawing below shows that the saved map is dropped whole and the
	// level's own fog is used.
	level->m_boardData.emplace().m_fogMapData.m_fogGroupIDMap = {{FogGroupID::NONE, FogGroupID::NONE}, {}};
	SaveData_Level::CurrentLoadedData = level;
	DrawnBoard board("? .\n"
					 "? .\n");
	SaveData_Level::CurrentLoadedData = nullptr;
	EXPECT_EQ(board.Text(), Drawing("? .\n? ."));
}
