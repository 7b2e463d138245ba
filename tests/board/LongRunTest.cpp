// A player who does everything that a board allows, in no order. After every frame, all must be there that was there.
//
// ./test plays a while. Any number of moves, from any seed, by hand:
//
//	LONG_RUN=100000 LONG_RUN_SEED=7 build/test_board --gtest_filter=LongRun.*
#include "app/Game.h"
#include "board/Accounts.h"
#include "board/DrawnBoard.h"
#include "board/Hand.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/merge/ChainMatchInfo.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <random>

using engine::Ref;
using engine::ToText;
using engine::TouchPhase;
using engine::Vec2;

namespace {

// Three `a` make a `b`, and so on to the large ones; `f` is taken for an `a`. `R` stays where it is.
const DrawnBoard::Tables KINDS = {.objects = "Prefab | W | H | Can Drag | Categories | Dragon Power | Off-Grid\n"
											 "a      | 1 | 1 | x        |            |              |\n"
											 "b      | 1 | 1 | x        | Eggs       |              |\n"
											 "c      | 1 | 1 | x        |            | 2            |\n"
											 "D      | 2 | 2 | x        |            | 5            |\n"
											 "E      | 3 | 3 | x        |            | 9            |\n"
											 "f      | 1 | 1 | x        | Fruit      |              |\n"
											 "G      | 2 | 1 | x        |            |              |\n"
											 "H      | 1 | 2 | x        |            |              |\n"
											 "R      | 1 | 1 |          |            |              |\n"
											 "o      | 1 | 1 | x        |            |              | x\n",
	.recipes = "Match Input Item | Default Output | Merge Category\n"
			   "a                | b              | Fruit\n"
			   "b                | c              |\n"
			   "c                | D              |\n"
			   "D                | E              |\n"
			   "f                | G              |\n"
			   "G                | H              |\n"
			   "H                | a              |\n"
			   "o                | a              |\n"};
const std::vector<std::string> MADE = {"a", "a", "b", "b", "c", "c", "D", "E", "f", "f", "G", "H", "R", "o"};

class Player {
public:
	Player(uint64_t seed, int width, int height) : m_chance(seed), m_board(Land(width, height), KINDS), m_hand(m_board) {
		engine::Random::SetSeed(seed);
		m_slow = Chance(0.2f);
		// With few kinds, much merges.
		for (int kinds = Number(1, 5); kinds > 0; kinds--)
			m_kinds.push_back(MADE.at(size_t(Number(0, int(MADE.size()) - 1))));
		int things = Number(0, width * height);
		for (int i = 0; i < things; i++)
			PutSomewhere();
		m_accounts.Open();
		m_board.Reports();
	}

	// One thing that players do, or that happens to them.
	void Move() {
		m_before = m_board.Text();
		using Act = void (Player::*)();
		static constexpr std::pair<Act, int> ACTS[] = {{&Player::Drag, 50}, {&Player::Tap, 15}, {&Player::TapToMove, 10},
			{&Player::DoubleTap, 5}, {&Player::Hold, 5}, {&Player::Wait, 10}, {&Player::Create, 12}, {&Player::LandDies, 3},
			{&Player::LandHeals, 4}};
		int pick = Number(0, 113);
		for (auto [act, weight] : ACTS)
			if ((pick -= weight) < 0) {
				(this->*act)();
				break;
			}
		if (Chance(0.3f))
			Frames(Number(1, 60));
		for (const std::string &report : m_board.Reports())
			if (report.find("failed to find a free cell") == report.npos)
				ADD_FAILURE() << "Reported: " << report;
	}
	// Until nothing moves any more, for nothing may keep anything awake.
	void Rest() {
		m_before = m_board.Text();
		m_move = "rest";
		MasterObjectMover::Instance().DeselectActiveObject(false);
		Frames(600);
		EXPECT_EQ(m_accounts.Awake(), "");
	}
	std::string Text() const { return m_board.Text(); }
	std::string Story() const {
		return "\nbefore " + m_move + ":\n" + m_before + "after:\n" + m_board.Text();
	}

private:
	int Number(int min, int max) { return min + int(m_chance() % uint64_t(max - min + 1)); }
	bool Chance(float share) { return float(m_chance() % 1000) < share * 1000; }

	std::string Land(int width, int height) {
		std::string land;
		float holes = Chance(0.5f) ? 0.1f : 0;
		float dead = Chance(0.5f) ? 0.2f : 0;
		for (int y = 0; y < height; y++)
			for (int x = 0; x < width; x++)
				land += std::string(x == 0 && y < 2 ? "." : Chance(holes) ? "#" : Chance(dead) ? "~" : ".") + (x + 1 < width ? " " : "\n");
		return land;
	}
	void PutSomewhere() {
		const MatchObjectDefinition &kind = *DrawnBoard::Kind(RandomKind());
		if (!kind.RequiresCellPlacement || kind.WidthInTiles > m_board->m_widthInCells ||
			kind.HeightInTiles > m_board->m_heightInCells)
			return;
		int x = Number(0, m_board->m_widthInCells - kind.WidthInTiles);
		int y = Number(0, m_board->m_heightInCells - kind.HeightInTiles);
		MetaCell place = m_board->GetMetaCell(x, y, kind.WidthInTiles, kind.HeightInTiles, OOBErrorTypeID::SuppressErrors);
		if (place && !place.Occupied())
			m_board.Put(kind.PrefabName, x, y);
	}
	std::string RandomKind() { return m_kinds.at(size_t(Number(0, int(m_kinds.size()) - 1))); }

	void Frame() {
		float seconds = m_slow ? float(Number(1, 12)) / 120 : 1 / 60.0f;
		engine::Engine::Step(seconds);
		std::string fault = m_accounts.Check(seconds);
		if (!fault.empty())
			ADD_FAILURE() << fault;
	}
	void Frames(int count) {
		for (int i = 0; i < count && !testing::Test::HasFailure(); i++)
			Frame();
	}

	// ---- Fingers ----

	// Mostly the middle of a square; sometimes anywhere, also beside the board.
	Vec2 Somewhere() {
		if (Chance(0.1f))
			return {float(Number(0, 1279)), float(Number(0, 719))};
		return m_hand.Over(float(Number(0, m_board->m_widthInCells - 1)), float(Number(0, m_board->m_heightInCells - 1)));
	}
	Vec2 OverSomething() {
		const Board::Cells &cells = m_board->AllCells;
		for (int i = 0; i < 10; i++)
			if (Ref<Cell> cell = cells.at(size_t(Number(0, int(cells.size()) - 1))); cell->Occupied())
				return m_hand.Over(float(cell->m_xIndex), float(cell->m_yIndex));
		return Somewhere();
	}
	// Where what is held may merge.
	Vec2 BesideItsLike() {
		Ref<DrawnObject> held = MasterObjectMover::Instance().m_activeObject;
		const std::vector<Ref<DrawnObject>> *alike =
			held ? DrawnObject::DrawnObjectLists.TryGetValue(held->Definition) : nullptr;
		Ref<DrawnObject> like = alike ? alike->at(size_t(Number(0, int(alike->size()) - 1))) : nullptr;
		if (!like || !like->m_metaCell)
			return Somewhere();
		Vec2 aside = Chance(0.5f) ? Vec2(float(Number(-1, 1)), 0) : Vec2(0, float(Number(-1, 1)));
		return m_hand.Over(float(like->m_metaCell.m_xCellIndexLowerLeft) + aside.x, float(like->m_metaCell.m_yCellIndexLowerLeft) + aside.y);
	}
	void Feed(TouchPhase phase, Vec2 place, int finger = 1) {
		engine::Input::FeedTouch(finger, phase, place);
		Frame();
	}
	void Touch(Vec2 place, int frames) {
		Feed(TouchPhase::Began, place);
		Frames(frames);
		Feed(TouchPhase::Ended, place);
	}

	void Drag() {
		m_move = "a drag";
		Vec2 place = OverSomething();
		Feed(TouchPhase::Began, place);
		for (int stops = Number(1, 3); stops > 0; stops--) {
			Vec2 next = Chance(0.5f) ? BesideItsLike() : Somewhere();
			int steps = Number(1, 8);
			for (int i = 1; i <= steps; i++)
				Feed(TouchPhase::Moved, engine::Lerp(place, next, float(i) / float(steps)));
			place = next;
			if (Chance(0.05f))
				SecondFinger(place);
			if (Chance(0.05f))
				Popup();
			Frames(Number(0, 30));
		}
		Feed(TouchPhase::Ended, place);
		Frames(Number(0, 5));
	}
	void SecondFinger(Vec2 first) {
		m_move += " with a second finger";
		Vec2 second = Somewhere();
		Feed(TouchPhase::Began, second, 2);
		Feed(TouchPhase::Moved, first + Vec2(20, 5));
		Feed(TouchPhase::Ended, second, 2);
	}
	void Popup() {
		m_move += " with a popup";
		Game::PausedByPlayer = true;
		Frames(Number(1, 20));
		Game::PausedByPlayer = false;
	}
	void Tap() {
		m_move = "a tap";
		Touch(OverSomething(), Number(1, 5));
	}
	void DoubleTap() {
		m_move = "a double tap";
		Vec2 place = OverSomething();
		Touch(place, 2);
		Frames(2);
		Touch(place, 2);
	}
	void TapToMove() {
		m_move = "a tap, and one somewhere else";
		Touch(OverSomething(), 2);
		Frames(Number(1, 40));
		Touch(Somewhere(), 2);
	}
	void Hold() {
		m_move = "a long press";
		Touch(OverSomething(), 45);
	}
	void Wait() {
		m_move = "nothing";
		Frames(Number(1, 200));
	}

	// ---- What else happens ----

	void Create() {
		std::string kind = RandomKind();
		m_move = "a new " + kind;
		m_accounts.Expect(kind);
		Vec2 place = m_board->GetRandomLivingCell(false)->Center();
		if (Chance(0.5f))
			DrawnObject::CreateAtPointAndSwoopToFreeCell(kind, place);
		else
			DrawnObject::CreateInFreeCell(kind, nullptr, false, true, true, engine::Vec3(place));
		Frame();
	}
	void LandDies() {
		m_move = "land dies";
		if (m_board->LivingCells.size() > 3)
			m_board->GetRandomLivingCell(false)->MakeDead(Number(1, 3));
		Frame();
	}
	void LandHeals() {
		m_move = "land heals";
		for (Ref<Cell> cell : Board::Cells(m_board->DeadCells))
			if (Chance(0.5f))
				cell->TryInstantHeal();
		Frame();
	}

	std::mt19937_64 m_chance;
	bool m_slow = false;
	std::vector<std::string> m_kinds;
	DrawnBoard m_board;
	Hand m_hand;
	Accounts m_accounts;
	std::string m_before;
	std::string m_move;
};

uint64_t FromEnvironment(const char *name, uint64_t otherwise) {
	const char *text = std::getenv(name);
	return text ? std::strtoull(text, nullptr, 10) : otherwise;
}

// A board and what a player does on it.
std::string Play(uint64_t seed, int moves) {
	std::mt19937_64 size(seed);
	Player player(seed, 2 + int(size() % 8), 3 + int(size() % 7));
	for (int i = 0; i < moves && !testing::Test::HasFailure(); i++)
		player.Move();
	if (!testing::Test::HasFailure())
		player.Rest();
	if (testing::Test::HasFailure())
		std::printf("seed %llu%s", static_cast<unsigned long long>(seed), player.Story().c_str());
	return player.Text();
}

constexpr int MOVES_ON_A_BOARD = 100;

} // namespace

TEST(LongRun, NothingIsLost) {
	uint64_t moves = FromEnvironment("LONG_RUN", 2000);
	uint64_t seed = FromEnvironment("LONG_RUN_SEED", 1);
	std::printf("%llu moves from seed %llu\n", static_cast<unsigned long long>(moves), static_cast<unsigned long long>(seed));
	for (uint64_t done = 0; done < moves && !HasFailure(); done += MOVES_ON_A_BOARD, seed++) {
		Play(seed, MOVES_ON_A_BOARD);
		EXPECT_TRUE(ChainMatchInfo::ChainMatchInfos.IsEmpty());
		EXPECT_TRUE(DrawnObject::GuidMap.IsEmpty());
	}
}

TEST(LongRun, TheSameSeedIsTheSameDay) {
	EXPECT_EQ(Play(12, 50), Play(12, 50));
}
