// Like things that touch become the next thing.
#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/merge/ChainMatchInfo.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "level/goals/GameActionHandler.h"
#include "support/DrawnBoard.h"
#include "support/Hand.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

using engine::Ref;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Ge;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Le;
using testing::Not;
using testing::Pair;
using testing::UnorderedElementsAre;

namespace {

using Action = std::pair<GameActionTypeID, int>;

// A board whose things can be let go somewhere, as a finger does it once they have arrived.
class Merging : public DrawnBoard {
public:
	using DrawnBoard::DrawnBoard;
	// The listener holds a pointer to this board. It goes first, before the list of actions is
	// destroyed, so that nothing can still write to it.
	~Merging() { GameActionHandler::OnAction.Remove(m_listener); }

	// Does the steps of a drop in their order: take the squares, move there, look for partners,
	// then merge. TryActivateMatch works with the partners that the search has just found, so the
	// search must come first and from the new place. x and y name the lower left square.
	void Drop(Ref<DrawnObject> object, int x, int y) {
		MetaCell place(x, y, object->Definition->WidthInTiles, object->Definition->HeightInTiles);
		object->OccupyMetaCell(place);
		object->SetRootPosition(place.Center);
		object->CheckForMatchPartners();
		object->TryActivateMatch();
	}
	// Lets all go on until nothing merges or flies any more.
	void Settle() { Run(200); }
	// Kinds without any object are left out, so an expected map names just what is there.
	std::map<std::string, int> Count() const {
		std::map<std::string, int> count;
		for (auto &[kind, objects] : DrawnObject::DrawnObjectLists)
			if (!objects.empty())
				count[kind->PrefabName] = int(objects.size());
		return count;
	}

	// What was reported to the goals, without creations.
	std::vector<Action> actions;

private:
	// Declared after the list of actions, which therefore exists before the first call can add to
	// it.
	engine::ListenerHandle m_listener =
		GameActionHandler::OnAction.Add([this](GameActionTypeID id, Ref<DrawnObject>, int count) {
			if (id != GameActionTypeID::Create)
				actions.emplace_back(id, count);
		});
};

// The first n squares of six rows.
std::string Row(int n) {
	// Squares fill from the top left, six to a line: Row(8) is a full line of "a" and two more
	// below it.
	std::string text;
	for (int i = 0; i < 36; i++)
		text += (i < n ? "a" : ".") + std::string(i % 6 == 5 ? "\n" : " ");
	return text;
}

// Two groups of "a" that meet just at corners must stay apart here. The lowest line is y = 0.
constexpr const char *CLUSTER = "a . a b . a\n"
								"a a b . a a\n"
								". a a a . b\n"
								"a b . a . a\n";

// Keeps the order of the list, since the tests also check in which order partners are found.
std::vector<std::string> Places(const std::vector<Ref<DrawnObject>> &objects) {
	std::vector<std::string> places;
	for (Ref<DrawnObject> object : objects)
		places.push_back(engine::ToText(object->m_metaCell.m_xCellIndexLowerLeft) + "," +
						 engine::ToText(object->m_metaCell.m_yCellIndexLowerLeft));
	return places;
}

} // namespace

TEST(Merge, FivesGiveABonusAndTheRestComesBack) {
	struct Case {
		int inputs, outputs, bonus, leftovers;
	};
	// Three inputs give one output, five give an output and a bonus. The inputs are split to give
	// the most things, and among equal splits the one with the fewest leftovers. 12 as 5 + 3 + 3
	// gives 4 things and leaves 1, while 5 + 5 would also give 4 but leave 2. 9 becomes three
	// threes, as 5 + 3 gives just as much and leaves one over.
	for (Case c : {Case{3, 1, 0, 0},
				   {4, 1, 0, 1},
				   {5, 1, 1, 0},
				   {6, 2, 0, 0},
				   {7, 2, 0, 1},
				   {8, 2, 1, 0},
				   {9, 3, 0, 0},
				   {10, 2, 2, 0},
				   {11, 3, 1, 0},
				   {12, 3, 1, 1},
				   {13, 3, 2, 0},
				   {14, 4, 1, 0},
				   {15, 3, 3, 0},
				   {16, 4, 2, 0},
				   {17, 4, 2, 1},
				   {20, 4, 4, 0},
				   {22, 5, 3, 1},
				   {30, 6, 6, 0}}) {
		SCOPED_TRACE(c.inputs);
		Merging board(Row(c.inputs));
		board.Run(2);
		// The thing at the top left is dropped on its own square, which is enough to start the
		// merge.
		board.Drop(board.Thing(0, 5), 0, 5);
		board.Settle();
		std::map<std::string, int> expected = {{"A", c.outputs + c.bonus}};
		if (c.leftovers)
			expected["a"] = c.leftovers;
		EXPECT_EQ(board.Count(), expected);

		// The goals hear of the groups of five first, then of the match, then of each bonus. The
		// groups are simply the inputs divided by five: 12 inputs report 2, although they give one
		// bonus.
		std::vector<Action> actions;
		if (c.inputs >= 5)
			actions.emplace_back(GameActionTypeID::Match5Groups, c.inputs / 5);
		actions.emplace_back(GameActionTypeID::Match, 1);
		actions.insert(actions.end(), size_t(c.bonus), {GameActionTypeID::Match5Plus, 1});
		EXPECT_EQ(board.actions, actions);
		EXPECT_TRUE(ChainMatchInfo::ChainMatchInfos.IsEmpty());
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

TEST(Merge, PartnersAreFoundThroughTheirNeighbors) {
	Merging board(CLUSTER);
	board.Run(2);
	Ref<DrawnObject> dropped = board.Thing(1, 1);
	dropped->CheckForMatchPartners();
	// The search goes deep before it goes wide: from (1, 1) right to (2, 1), (3, 1) and down to
	// (3, 0), and just then up to (1, 2) and on to (0, 3).
	EXPECT_THAT(Places(dropped->MatchPartners()), ElementsAre("2,1", "3,1", "3,0", "1,2", "0,2", "0,3"));
	// This one touches (1, 1) at a corner, which does not count.
	board.Thing(0, 0)->CheckForMatchPartners();
	EXPECT_THAT(board.Thing(0, 0)->MatchPartners(), IsEmpty());
	dropped->TryActivateMatch();
	board.Settle();
	// The leader and six partners make 7 inputs: 2 outputs and 1 left over. With the 6 that took
	// no part, 7 of the 13 remain.
	EXPECT_THAT(board.Count(), UnorderedElementsAre(Pair("A", 2), Pair("a", 7), Pair("b", 4)));
}

TEST(Merge, ARecipeMayTakeACategoryToo) {
	Merging board(CLUSTER, {.objects = "Prefab | Categories\n"
									   "b      | Eggs\n",
							.recipes = "Match Input Item | Default Output | Merge Category\n"
									   "a                | A              | Eggs\n"});
	board.Run(2);
	Ref<DrawnObject> dropped = board.Thing(1, 1);
	dropped->CheckForMatchPartners();
	// An egg now counts as a partner and also leads on to others: (0, 0) is reached through the
	// egg at (1, 0), and the top row through the one at (2, 2).
	EXPECT_THAT(Places(dropped->MatchPartners()),
				ElementsAre("2,1", "3,1", "3,0", "2,2", "1,2", "0,2", "0,3", "2,3", "3,3", "1,0", "0,0"));
}

TEST(Merge, AThingDroppedOntoItsLikeMergesWithIt) {
	Merging board(". . . .\n"
				  "a . a a\n"
				  ". . . .\n");
	Hand hand(board);
	hand.Press(0, 1);
	hand.Slide(2, 1);
	hand.Run(0.5f);
	// While the finger holds it, the thing shares the square with its like, drawn as "a&a". The
	// merge waits for the finger to lift.
	EXPECT_EQ(board.Text(), Drawing(". . . .\n"
									". . a&a a\n"
									". . . .\n"));
	hand.Lift();
	board.Settle();
	EXPECT_EQ(board.Text(), Drawing(". . . .\n"
									". . A .\n"
									". . . .\n"));
}

TEST(Merge, TooFewPartnersStayFree) {
	Merging board("a a .\n"
				  ". b a\n");
	board.Run(2);
	// Just (1, 1) touches it. The third "a" at (2, 0) meets that one at a corner, so there are two
	// and not three.
	board.Thing(0, 1)->CheckForMatchPartners();
	// A search that fails must not leave the thing or its neighbor marked as busy.
	for (int x : {0, 1})
		EXPECT_TRUE(board.Thing(x, 1)->Idle());
	EXPECT_FALSE(board.Thing(0, 1)->TryActivateMatch());
	EXPECT_THAT(board.Reports(), IsEmpty());
}

// The 1 dragged to (1, 1) makes a 2 there, which touches the 2s in the top row and makes a 3,
// which touches the 3s on the right and makes the 4.
TEST(Merge, AnOutputMergesOn) {
	const char *drawing = "2 2 3\n"
						  "1 . 3\n"
						  "1 1 .\n";
	const char *after = ". . .\n"
						". 4 .\n"
						". . .\n";
	{
		Merging board(drawing);
		Hand hand(board);
		hand.Press(1, 0);
		hand.Slide(1, 1);
		hand.Run(0.5f);
		hand.Lift();
		// Holds on to the chain after it has left the shared map, so that the count of its last
		// merge can still be read.
		std::shared_ptr<ChainMatchInfo> chain;
		std::vector<int> ends;
		for (int frame = 1; frame <= 200; frame++) {
			board.Run(1);
			for (auto &[guid, info] : ChainMatchInfo::ChainMatchInfos)
				chain = info;
			// Notes the frame in which each merge of the chain is first seen as counted.
			if (chain && chain->ChainCount > int(ends.size()))
				ends.push_back(frame);
		}
		EXPECT_EQ(board.Text(), Drawing(after));
		EXPECT_THAT(board.actions,
					ElementsAre(Action(GameActionTypeID::Match, 1), Action(GameActionTypeID::MatchCombo, 1),
								Action(GameActionTypeID::Match, 1), Action(GameActionTypeID::MatchCombo, 2),
								Action(GameActionTypeID::Match, 1)));
		// Quick enough for one sweep, slow enough to count.
		ASSERT_EQ(ends.size(), 3u);
		// The first merge ends about 20 frames after the finger lifts, and each further one 22 to
		// 28 frames after the last.
		EXPECT_THAT(ends[0], AllOf(Ge(19), Le(22)));
		EXPECT_THAT(ends[1] - ends[0], AllOf(Ge(22), Le(28)));
		EXPECT_THAT(ends[2] - ends[1], AllOf(Ge(22), Le(28)));
		EXPECT_TRUE(ChainMatchInfo::ChainMatchInfos.IsEmpty());
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
	// Whoever touches what the chain has taken changes nothing.
	for (int frames = 15; frames < 80; frames += 3) {
		SCOPED_TRACE(frames);
		Merging board(drawing);
		Hand hand(board);
		hand.Press(1, 0);
		hand.Slide(1, 1);
		hand.Run(0.5f);
		hand.Lift();
		board.Run(frames);
		hand.Tap(1, 2);
		hand.Tap(2, 0);
		board.Settle();
		EXPECT_EQ(board.Text(), Drawing(after));
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

TEST(Merge, WhatNobodyKnowsLeavesTheInputsWhereTheyWere) {
	Merging board("a a .\n"
				  ". a .\n",
				  {.recipes = "Match Input Item | Default Output\n"
							  "a                | Unheard of\n"});
	board.Run(2);
	// Drops what loading such a recipe has reported, so that the later check counts from here.
	board.Reports();
	std::string before = board.Text();
	board.Drop(board.Thing(1, 0), 1, 0);
	board.Settle();
	EXPECT_EQ(board.Text(), before);
	EXPECT_THAT(board.Reports(), Contains(HasSubstr("It merges no more.")).Times(1));
	// Each input must be free again and back in the middle of its own square, not where the merge
	// had pulled it.
	for (auto [x, y] : {std::pair(0, 1), {1, 1}, {1, 0}}) {
		EXPECT_TRUE(board.Thing(x, y)->Idle());
		EXPECT_EQ(board.Thing(x, y)->Position2D().x, board.At(x, y)->Center().x);
	}
	// A second try does not even begin: the partner stays idle.
	board.Drop(board.Thing(1, 0), 1, 0);
	EXPECT_TRUE(board.Thing(1, 1)->Idle());
}

TEST(Merge, APartnerThatIsShotWhileTheFingerHoldsTheLeaderNoLongerCounts) {
	struct Case {
		const char *drawing;
		int heldOver;
		std::map<std::string, int> left;
	};
	// In the first two cases the shot leaves two of a kind, too few to merge. In the second the
	// held thing also lies over another and must find a square of its own. In the third, three are
	// still left and merge.
	for (const auto &[drawing, heldOver, left] :
		 {Case{"a a . . . a", 2, {{"a", 2}}}, {"a a . . . a", 1, {{"a", 2}}}, {"a a a . . a", 3, {{"A", 1}}}}) {
		SCOPED_TRACE(drawing);
		Merging board(drawing);
		Hand hand(board);
		hand.Press(5, 0);
		hand.Slide(float(heldOver), 0);
		hand.Run(1);
		board.Thing(0, 0)->DestroyDrawnObject(DeathReasonID::NoHPLeft);
		hand.Run(0.1f);
		hand.Lift();
		board.Settle();
		EXPECT_EQ(board.Count(), left);
		// Two things drawn with "&" would still share a square.
		EXPECT_THAT(board.Text(), Not(HasSubstr("&")));
		EXPECT_TRUE(std::ranges::all_of(DrawnObject::GetAllDrawnObjects(), [](auto thing) { return thing->Idle(); }));
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

TEST(Merge, AShotBreaksNothingThatAlreadySlides) {
	for (int target : {0, 1, 2}) {
		SCOPED_TRACE(target);
		Merging board("a a a . . .");
		Ref<DrawnObject> shot = board.Thing(target, 0);
		// The merge starts from the middle thing, so the targets cover the leader as well as a
		// partner on each side.
		ASSERT_TRUE(board.Thing(1, 0)->TryFindAndTriggerAnyMerges());
		// Damage is refused once the merge has begun, so the shot thing still counts and the merge
		// ends as one match.
		EXPECT_FALSE(shot->DoDamage(1000));
		board.Settle();
		EXPECT_THAT(board.Count(), ElementsAre(Pair("A", 1)));
		EXPECT_THAT(board.actions, ElementsAre(Action(GameActionTypeID::Match, 1)));
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

TEST(Merge, ALeaderWithoutOutputLeavesThePlaceOfItsPartner) {
	Merging board("a . a a\n"
				  "b b b b\n",
				  {.recipes = "Match Input Item | Default Output\n"
							  "a                | Unheard of\n"});
	Hand hand(board);
	// The leader was dropped on the "a" at (2, 1). Since no output replaces them, it cannot stay
	// there and moves to the free square beside it.
	hand.Drag(0, 1, 2, 1);
	EXPECT_EQ(board.Text(), Drawing(". a a a\n"
									"b b b b\n"));
}

TEST(Merge, WhatFindsNoRoomWaitsInAnOrb) {
	Merging board("b a b\n"
				  "b a b\n"
				  "b . a\n",
				  {.objects = "Prefab | W | H\n"
							  "A      | 2 | 2\n"});
	Hand hand(board);
	// Four squares are free then, and no block of them.
	hand.Drag(2, 0, 1, 0);
	// The three inputs leave column 1 and (2, 0) free, which has no 2 by 2 block, so an orb with
	// the "A" inside takes the place of the drop.
	const char *orb = "b . b\n"
					  "b . b\n"
					  "b Loot_Orb_1_Root .\n";
	EXPECT_EQ(board.Text(), Drawing(orb));
	Ref<DrawnObject> waiting = board.Thing(1, 0);
	EXPECT_THAT(waiting->CustomLootBundle()->PrefabLoot, ElementsAre("A"));
	// There is still no block, so the tap is refused: the orb keeps its last tap and its loot.
	hand.Tap(1, 0);
	board.Settle();
	EXPECT_EQ(board.Text(), Drawing(orb));
	EXPECT_EQ(waiting->m_tapsLeft, 1);
	const Action tapped(GameActionTypeID::Activate, 1);
	EXPECT_THAT(board.actions, Not(Contains(tapped))) << "a tap that is refused counts for no goal";
	// Selling these three frees a block from (1, 1) to (2, 2), where the next tap can put the "A".
	for (auto [x, y] : {std::pair(2, 1), {2, 2}, {0, 0}})
		board.Thing(x, y)->DestroyDrawnObject(DeathReasonID::Sold);
	hand.Tap(1, 0);
	board.Settle();
	// A plus marks the other squares that a large thing covers.
	EXPECT_EQ(board.Text(), Drawing("b + +\n"
									"b A +\n"
									". . .\n"));
	EXPECT_THAT(board.actions, Contains(tapped).Times(1));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Merge, TheCameraFollowsWhatIsRare) {
	struct Case {
		const char *categories;
		int level;
		CameraStateID camera;
	};
	// The camera follows the Wonder at level 9 and the nest at level 6, but not the nest at level
	// 5.
	for (Case c : {Case{"Wonders", 9, CameraStateID::GlideToFollowTarget},
				   {"Nests", 6, CameraStateID::GlideToFollowTarget},
				   {"Nests", 5, CameraStateID::Idle}}) {
		SCOPED_TRACE(c.categories + engine::ToText(c.level));
		Merging board("a . a a\n", {.objects = "Prefab | Categories | iLvl\n"
											   "A | " +
											   std::string(c.categories) + " | " + engine::ToText(c.level) + "\n"});
		Hand hand(board);
		engine::SceneObject::Create("HUD")->Add<InLevel_UIEventHandler>();
		board.kinds.Templates({"FireworksFX"});
		hand.Press(0, 0);
		hand.Slide(1, 0);
		hand.Run(0.5f);
		hand.Lift();
		// Stops in the frame in which the output appears, so the state of the camera is read
		// before the glide can be over.
		for (int frame = 0; frame < 60 && !board.Count().contains("A"); frame++)
			board.Run(1);
		EXPECT_EQ(hand.camera->State, c.camera);
		board.Run(600);
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

// ---- What the player may choose at home ----

namespace {

// At home, with the choices of a new player until a test says otherwise.
class MergeAtHome : public testing::Test {
protected:
	~MergeAtHome() {
		// These choices are shared by the whole program and would otherwise reach the tests that
		// follow, also when a test here has failed.
		Game::PreferDragonMerge5 = Game::CampMergeRequiresOverlapToInitiate = false;
		Game::CampAllowChainReactions = true;
	}
};

} // namespace

TEST_F(MergeAtHome, EggsMayAskForFive) {
	Merging board("e e e . e e e e e\n"
				  "b b b . . . . . .\n",
				  {.objects = "Prefab | Categories\n"
							  "e      | Eggs\n"});
	board.Run(2);
	// Counts the partners and then lets them go again, so that one search does not hold things the
	// next one needs.
	auto finds = [&](int x, int y) {
		Ref<DrawnObject> object = board.Thing(x, y);
		object->CheckForMatchPartners();
		size_t found = object->MatchPartners().size();
		object->ClearMatchPartners();
		return found;
	};
	Game::PreferDragonMerge5 = true;
	// The wish for five changes nothing away from home: three eggs are still enough.
	EXPECT_EQ(finds(0, 1), 2u);
	board.levelData.IsAHomeArea = true;
	// At home the group of three eggs is too small, the five on the right give four partners, and
	// "b" is no egg and still needs three.
	EXPECT_EQ(finds(0, 1), 0u);
	EXPECT_EQ(finds(4, 1), 4u);
	EXPECT_EQ(finds(0, 0), 2u);
}

TEST_F(MergeAtHome, OnlyWhatIsDroppedOntoItsLikeMayMerge) {
	Merging board("a . a a .\n");
	board.levelData.IsAHomeArea = true;
	Game::CampMergeRequiresOverlapToInitiate = true;
	Hand hand(board);
	// Beside the other two it makes three in a row, but it was not dropped onto one of them, so it
	// just stays there.
	hand.Drag(0, 0, 1, 0);
	EXPECT_EQ(board.Text(), Drawing(". a a a .\n"));
	hand.Drag(1, 0, 2, 0);
	EXPECT_EQ(board.Text(), Drawing(". . A . .\n"));
}

TEST_F(MergeAtHome, ChainsMayBeLeftToTheHand) {
	Merging board("1 . 1 1\n"
				  "2 . . .\n"
				  "2 . . .\n");
	board.levelData.IsAHomeArea = true;
	Game::CampAllowChainReactions = false;
	Hand hand(board);
	// Three 1s lie in the top row now and make a 2 where the drop was. The 2s on the left stay as
	// they are.
	hand.Drag(3, 2, 1, 2);
	const char *waits = ". 2 . .\n"
						"2 . . .\n"
						"2 . . .\n";
	EXPECT_EQ(board.Text(), Drawing(waits));
	// Brought to (1, 1) by hand, the new 2 touches the one at (0, 1), and that one the 2 at (0,
	// 0). A merge by hand is still allowed when chains are not.
	hand.Drag(1, 2, 1, 1);
	EXPECT_EQ(board.Text(), Drawing(". . . .\n"
									". 3 . .\n"
									". . . .\n"));
}

// ---- Off the grid ----

TEST(Merge, OffTheGridThreeOfAKindMergeWhereTheyAreNear) {
	Merging board(". . . . .\n"
				  ". . . . .\n",
				  {.objects = "Prefab | Off-Grid\n"
							  "o      | x\n"
							  "O      | x\n",
				   .recipes = "Match Input Item | Default Output\n"
							  "o                | O\n"});
	// Takes map coordinates with fractions, since these things stand between squares.
	auto put = [&](float x, float y) {
		Ref<DrawnObject> object = DrawnObject::Create("o");
		object->SetRootPosition(Board::MapGridToWorld(x, y));
		return object;
	};
	Ref<DrawnObject> held = put(0.5f, 0.5f);
	put(1.2f, 0.6f);
	board.Run(2);
	held->CheckForMatchPartners_OffGrid();
	EXPECT_THAT(held->MatchPartners(), IsEmpty());
	// Three are needed, and this one is too far off: in map units about 1.6 from the nearer of the
	// two.
	Ref<DrawnObject> third = put(2.5f, 1.5f);
	board.Run(2);
	held->CheckForMatchPartners_OffGrid();
	EXPECT_THAT(held->MatchPartners(), IsEmpty());
	EXPECT_TRUE(third->Idle());
	// Now it is about 1.1 from the second thing and 1.6 from the held one, and both are found.
	third->SetRootPosition(Board::MapGridToWorld(1.8f, 1.5f));
	// A repeated search starts afresh; were partners added to those found before, the second count
	// would be 4.
	for (int again = 0; again < 2; again++) {
		held->CheckForMatchPartners_OffGrid();
		EXPECT_EQ(held->MatchPartners().size(), 2u);
	}
	// What has gone away is not found where it was.
	third->SetRootPosition(Board::MapGridToWorld(4.5f, 1.5f));
	held->CheckForMatchPartners_OffGrid();
	EXPECT_THAT(held->MatchPartners(), IsEmpty());
	third->SetRootPosition(Board::MapGridToWorld(1.8f, 1.5f));
	// The search must be made again after the move back, since the merge takes its partners from
	// the last one.
	held->CheckForMatchPartners_OffGrid();
	EXPECT_TRUE(held->TryActivateMatch());
	board.Settle();
	EXPECT_THAT(board.Count(), ElementsAre(Pair("O", 1)));
	EXPECT_THAT(board.Reports(), IsEmpty());
}
