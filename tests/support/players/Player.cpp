/*
 * Plays at random on a board made at random, to see whether the books of Accounts still balance.
 * The seed goes into both m_chance and the engine's generator; land, settings, things and moves
 * are drawn from there. Move makes one weighted choice among touches of the screen and events of
 * the game, and Rest lets the board settle before it asks for what is still restless. Time passes
 * through Frame, which stops at the first fault, so Fault can show the board as it was then.
 */
#include "support/players/Player.h"

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Colliders.h"
#include "engine/random/Random.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/records/SaveData_Level.h"
#include "ui/dialogs/DialogClosers.h"

#include <utility>

using engine::Ref;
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
// A kind listed twice is drawn twice as often: a has 2 chances in 14, D has 1.
const std::vector<std::string> MADE = {"a", "a", "b", "b", "c", "c", "D", "E", "f", "f", "G", "H", "R", "o"};

} // namespace

Player::Player(uint64_t seed, bool isWatched)
	: m_chance(seed), m_board(Land(), KINDS), m_hand(m_board), m_isWatched(isWatched) {
	// Land has already drawn from m_chance by now, so m_chance has to be initialized before
	// m_board.
	engine::Random::SetSeed(seed);
	m_slow = Chance(0.2f);
	ChooseSettings();
	for (int kinds = Number(1, 3); kinds > 0; kinds--)
		m_kinds.push_back(MADE.at(size_t(Number(0, int(MADE.size()) - 1))));
	if (!m_board->LoadedFromSave())
		Furnish();
	// Must come after Furnish, or the furniture would count as things from nowhere.
	m_accounts.Open();
	m_board.Reports();
}

// These switches are static and outlive the player, so they are set back for whoever runs next.
Player::~Player() {
	Game::CampAllowChainReactions = MasterObjectMover::MouseDownOnNewObjectAlwaysSelectsNewObject = true;
	Game::CampMergeRequiresOverlapToInitiate = Game::PreferDragonMerge5 = MasterObjectMover::AllowTapTapToSwapObjects =
		false;
}

void Player::Furnish() {
	for (const Ref<Cell> &cell : m_board->AllCells) {
		cell->IsSticky = Chance(0.03f);
		cell->IsKeyhole = Chance(0.03f);
		cell->KeyObjectDefinition = DrawnBoard::Kind("a");
	}
	// This is a number of tries, not of things: PutSomewhere gives up when the place it draws is
	// taken.
	for (int things = Number(0, int(m_board->AllCells.size())); things > 0; things--)
		PutSomewhere();
}

// What a player may choose for his camp, and the switches of the developers.
void Player::ChooseSettings() {
	m_board.levelData.IsAHomeArea = Chance(0.4f);
	Game::CampAllowChainReactions = Chance(0.8f);
	Game::CampMergeRequiresOverlapToInitiate = Chance(0.3f);
	Game::PreferDragonMerge5 = Chance(0.3f);
	MasterObjectMover::MouseDownOnNewObjectAlwaysSelectsNewObject = Chance(0.7f);
	MasterObjectMover::AllowTapTapToSwapObjects = Chance(0.5f);
}

bool Player::Move() {
	using Act = void (Player::*)();
	// The weights add up to 134, which is why the draw below goes from 0 to 133; a change to one
	// needs a change to the other. A pick of 70 falls to 20, then 5, then -5, and so lands on
	// TapToMove.
	static constexpr std::pair<Act, int> ACTS[] = {
		{&Player::Drag, 50},        {&Player::Tap, 15},     {&Player::TapToMove, 10}, {&Player::DoubleTap, 5},
		{&Player::Hold, 5},         {&Player::Wait, 10},    {&Player::Create, 25},    {&Player::ThingEnds, 3},
		{&Player::ThingChanges, 3}, {&Player::LandDies, 3}, {&Player::LandHeals, 4},  {&Player::FogLifts, 1}};
	if (m_isWatched)
		m_before = m_board.Text();
	int pick = Number(0, 133);
	for (auto [act, weight] : ACTS)
		if ((pick -= weight) < 0) {
			(this->*act)();
			break;
		}
	if (Chance(0.3f))
		Frames(Number(1, 60));
	// Reports with either of these two texts are let through; any other one is a fault.
	if (m_isWatched)
		for (const std::string &report : m_board.Reports())
			if (report.find("failed to find a free cell") == report.npos &&
				report.find("larger grid footprint") == report.npos)
				m_fault += "Reported: " + report + "\n";
	return m_fault.empty();
}

bool Player::Rest() {
	m_before = m_board.Text();
	m_move = "rest";
	// The board sees a finger lifted one frame later.
	Frames(2);
	// A touch may have left something selected, and that would keep it from coming to rest.
	MasterObjectMover::Instance().DeselectActiveObject(false);
	// At the even pace this is ten seconds; a slow player, with 1 to 12 units of 1/120 second a
	// frame, gets between 5 and 60.
	Frames(600);
	m_fault += m_accounts.Restless();
	return m_fault.empty();
}

std::shared_ptr<SaveData_Level> Player::Save() const {
	auto level = std::make_shared<SaveData_Level>();
	level->m_boardData = *m_board->GetSaveDataObject();
	level->m_drawnObjectsData = DrawnObject::GetSaveDataForAllDrawnObjects();
	return level;
}

std::string Player::Fault() const {
	return m_fault.empty() ? "" : m_fault + "before " + m_move + ":\n" + m_before + "after:\n" + m_board.Text();
}

std::string Player::Land() {
	int width = Number(2, 9);
	int height = Number(3, 9);
	// Holes and dead land are each left out of about half the boards, and fog out of most, so
	// plain boards turn up too.
	float holes = Chance(0.5f) ? 0.1f : 0;
	float dead = Chance(0.5f) ? 0.2f : 0;
	float fog = Chance(0.3f) ? 0.3f : 0;
	std::string land;
	for (int y = 0; y < height; y++)
		for (int x = 0; x < width; x++) {
			// The first two squares of the left column are plain on any board, so there is living
			// land to begin with. Elsewhere the chances are tried in turn: with all three in play,
			// a square is a hole in 10% of cases, dead in 0.9 * 0.2 = 18%, fog in 0.72 * 0.3 =
			// 21.6%, and plain otherwise.
			bool isSafe = x == 0 && y < 2;
			land += std::string(isSafe          ? "."
								: Chance(holes) ? "#"
								: Chance(dead)  ? "~"
								: Chance(fog)   ? "?"
												: ".") +
					(x + 1 < width ? " " : "\n");
		}
	return land;
}

void Player::PutSomewhere() {
	const MatchObjectDefinition &kind = *DrawnBoard::Kind(RandomKind());
	// A kind larger than the board would give the draws below a negative upper end: 3 wide on a
	// board of 2 makes -1.
	if (!kind.RequiresCellPlacement || kind.WidthInTiles > m_board->m_widthInCells ||
		kind.HeightInTiles > m_board->m_heightInCells)
		return;
	// The last column drawn still leaves room for the whole width: a kind 3 wide on a board of 9
	// may start at 0 to 6.
	int x = Number(0, m_board->m_widthInCells - kind.WidthInTiles);
	int y = Number(0, m_board->m_heightInCells - kind.HeightInTiles);
	MetaCell place = m_board->GetMetaCell(x, y, kind.WidthInTiles, kind.HeightInTiles, OOBErrorTypeID::SuppressErrors);
	if (place && !place.Occupied())
		m_board.Put(kind.PrefabName, x, y);
}

void Player::Frame() {
	// Once a fault is known the board stands still, though the rest of the move goes on calling.
	if (!m_fault.empty())
		return;
	// A slow player draws a new length for each frame, from 1/120 to a tenth of a second. Accounts
	// is given the same length as the engine, so both measure a merge alike.
	float seconds = m_slow ? float(Number(1, 12)) / 120 : 1 / 60.0f;
	engine::Engine::Step(seconds);
	m_frames++;
	if (m_isWatched)
		m_fault = m_accounts.Check(seconds);
}

void Player::Frames(int count) {
	for (int i = 0; i < count; i++)
		Frame();
}

// ---- Fingers ----

// Mostly the middle of a square; sometimes anywhere, also beside the board.
Vec2 Player::Somewhere() {
	if (Chance(0.1f))
		return {float(Number(0, 1279)), float(Number(0, 719))};
	return m_hand.Over(float(Number(0, m_board->m_widthInCells - 1)), float(Number(0, m_board->m_heightInCells - 1)));
}

Vec2 Player::OverSomething() {
	// Things off the grid occupy no cell, so the search below would not find them; one time in
	// five the finger goes for one of these.
	if (const auto &loose = DrawnObject::OffGridObjects; !loose.empty() && Chance(0.2f)) {
		engine::Vec3 place = loose.at(size_t(Number(0, int(loose.size()) - 1)))->Root()->Position();
		return CameraManager::Camera()->WorldToScreen(place).XY();
	}
	const Board::Cells &cells = m_board->AllCells;
	// Ten tries and no more, since a board may have no occupied cell at all.
	for (int i = 0; i < 10; i++)
		if (Ref<Cell> cell = cells.at(size_t(Number(0, int(cells.size()) - 1))); cell->Occupied())
			return m_hand.Over(float(cell->m_xIndex), float(cell->m_yIndex));
	return Somewhere();
}

// Where what is held may merge.
Vec2 Player::BesideItsLike() {
	Ref<DrawnObject> held = MasterObjectMover::Instance().m_activeObject;
	const std::vector<Ref<DrawnObject>> *alike =
		held ? DrawnObject::DrawnObjectLists.TryGetValue(held->Definition) : nullptr;
	// The list may hand back the held thing itself; the finger then aims at the place it is held
	// from, or beside it.
	Ref<DrawnObject> like = alike && !alike->empty() ? alike->at(size_t(Number(0, int(alike->size()) - 1))) : nullptr;
	if (!like || !like->m_metaCell)
		return Somewhere();
	// Moves along one axis only, by -1, 0 or 1; with 0 the finger goes right onto the like thing.
	Vec2 aside = Chance(0.5f) ? Vec2(float(Number(-1, 1)), 0) : Vec2(0, float(Number(-1, 1)));
	return m_hand.Over(float(like->m_metaCell.m_xCellIndexLowerLeft) + aside.x,
					   float(like->m_metaCell.m_yCellIndexLowerLeft) + aside.y);
}

// A frame follows each event, so the game gets to see one phase before the next is fed.
void Player::Feed(TouchPhase phase, Vec2 place, int finger) {
	engine::Input::FeedTouch(finger, phase, place);
	Frame();
}

// Feed adds a frame of its own, so the finger is down for one frame more than asked: Touch(place,
// 2) holds it for 3.
void Player::Touch(Vec2 place, int frames) {
	Feed(TouchPhase::Began, place);
	Frames(frames);
	Feed(TouchPhase::Ended, place);
}

void Player::Drag() {
	m_move = "a drag";
	Vec2 place = OverSomething();
	Feed(TouchPhase::Began, place);
	for (int stops = Number(1, 3); stops > 0; stops--) {
		Vec2 next = Chance(0.5f) ? BesideItsLike() : Somewhere();
		int steps = Number(1, 8);
		// Starts at 1 because the finger is already at the old place, and ends exactly on the new
		// one: four steps go to 1/4, 1/2, 3/4 and 1 of the way.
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

void Player::SecondFinger(Vec2 first) {
	m_move += " with a second finger";
	Vec2 second = Somewhere();
	Feed(TouchPhase::Began, second, 2);
	// The first finger moves while the second is down, so the board has to tell the two apart in
	// the middle of a drag.
	Feed(TouchPhase::Moved, first + Vec2(20, 5));
	Feed(TouchPhase::Ended, second, 2);
}

void Player::Popup() {
	m_move += " with a popup";
	// The counter on an object of its own makes the game believe that a dialog is open, until the
	// object is destroyed.
	Ref<engine::SceneObject> popup = engine::SceneObject::Create("Popup");
	popup->Add<ModalDialogCounter>();
	Frames(Number(1, 20));
	engine::Destroy(popup);
}

void Player::Tap() {
	m_move = "a tap";
	Touch(OverSomething(), Number(1, 5));
}

void Player::DoubleTap() {
	m_move = "a double tap";
	// Drawn once, so that both touches fall on the same point.
	Vec2 place = OverSomething();
	Touch(place, 2);
	Frames(2);
	Touch(place, 2);
}

void Player::TapToMove() {
	m_move = "a tap, and one somewhere else";
	Touch(OverSomething(), 2);
	Frames(Number(1, 40));
	Touch(Somewhere(), 2);
}

void Player::Hold() {
	m_move = "a long press";
	// 46 frames with the finger down, about three quarters of a second at the even pace.
	Touch(OverSomething(), 45);
}

void Player::Wait() {
	m_move = "nothing";
	Frames(Number(1, 200));
}

// ---- What else happens ----

void Player::Create() {
	std::string kind = RandomKind();
	m_move = "a new " + kind;
	// Entered before any frame runs, because the next Check would otherwise report the thing as
	// come from nowhere.
	m_accounts.Expect(kind);
	Vec2 place = m_board->GetRandomLivingCell(false)->Center();
	Ref<DrawnObject> made = Chance(0.5f)
								? DrawnObject::CreateAtPointAndSwoopToFreeCell(kind, place)
								: DrawnObject::CreateInFreeCell(kind, nullptr, false, true, true, engine::Vec3(place));
	// What stands on no square is found by its own area.
	if (!made->RequiresCellPlacement())
		made->Object()->Add<engine::BoxCollider>()->SetSize({0.5f, 0.5f});
	Frame();
}

// Whatever it is doing.
Ref<DrawnObject> Player::AnyThing() {
	std::vector<Ref<DrawnObject>> things = DrawnObject::GetAllDrawnObjects();
	// Leaves the things that CountKinds counts under their own kind, so the books can follow what
	// is done to them.
	std::erase_if(things, [](const Ref<DrawnObject> &thing) {
		return thing->Get<LootOrb>() || thing->Get<Component_FogArea>() || thing->Definition->IsFog || thing->IsDying();
	});
	return things.empty() ? nullptr : things.at(size_t(Number(0, int(things.size()) - 1)));
}

void Player::ThingEnds() {
	m_move = "something's time is over";
	Ref<DrawnObject> thing = AnyThing();
	// Accounts takes nothing off by itself for this reason of death, so it is told here, and only
	// if the thing has really begun to die.
	if (thing && thing->TrySetToSetToDying(DeathReasonID::LifeTimedOut))
		m_accounts.ExpectEnd(thing->Definition->PrefabName);
	Frame();
}

// As when a level is won.
void Player::ThingChanges() {
	m_move = "something becomes something else";
	Ref<DrawnObject> thing = AnyThing();
	std::string kind = RandomKind();
	// Just the new kind is entered; the old one is taken off by Accounts when it is destroyed as
	// replaced.
	if (thing && thing->IsInAKillableState() && !thing->Selected()) {
		m_accounts.Expect(kind);
		thing->DestroyAndReplaceWith(DrawnBoard::Kind(kind), false);
	}
	Frame();
}

void Player::LandDies() {
	m_move = "land dies";
	// Nothing dies once three living cells or fewer are left, since Create needs a living cell to
	// start from.
	if (m_board->LivingCells.size() > 3)
		m_board->GetRandomLivingCell(false)->MakeDead(Number(1, 3));
	Frame();
}

void Player::LandHeals() {
	m_move = "land heals";
	// Walks over a copy, because a healed cell leaves the board's own list during the loop.
	for (Ref<Cell> cell : Board::Cells(m_board->DeadCells))
		if (Chance(0.5f))
			cell->TryInstantHeal();
	Frame();
}

void Player::FogLifts() {
	m_move = "the fog lifts";
	for (auto &[group, area] : m_board->m_fogMap->FogAreas)
		area->DEBUG_UnfogInstantly();
	Frame();
}
