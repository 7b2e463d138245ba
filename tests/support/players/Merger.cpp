/*
 * Plays a level through touches on the screen, one deed for each call of Play. Tips and popups are
 * cleared first; then the best merge is carried out, and where there is none, fog, keys and taps
 * come before a step that merely brings like things closer. The searches share m_inVain, where
 * things go that were tried to no effect or need no second try, so the player turns to something
 * else. Waiting means running the game, so a Ref held across a wait can lose its object and is
 * tested again.
 */
#include "support/players/Merger.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/MetaCell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "level/Level.h"
#include "level/land/Component_FogArea.h"
#include "support/Journey.h"
#include "support/players/Moves.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/menus/Component_Lumo_BringHomeMenuItem.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/input/BoardInputBlocker.h"

#include <algorithm>

using engine::Ref;
using engine::Vec2;
using Moves::Group;
using Moves::IsWorthATap;
using Moves::LookAt;
using Moves::WorthOf;

namespace {

// From there the spark of an orb is likely to wake it.
Ref<Cell> PlaceBesideDeadKeyhole() {
	// Null when no locked keyhole lies on dead land, or none of them has a living neighbour; the
	// orb is then tapped where it lies.
	for (Ref<Cell> cell : Board::Instance()->DeadCells)
		if (cell->IsLockedKeyhole())
			for (Ref<Cell> next : {cell->m_left, cell->m_right, cell->m_up, cell->m_down})
				if (next && !next->Dead())
					return next;
	return nullptr;
}

} // namespace

Vec2 Merger::Over(Vec2 world) {
	return CameraManager::Camera()->WorldToScreen(engine::Vec3(world)).XY();
}

void Merger::Tap(Vec2 screen) {
	TapAt(screen);
	Journey::Run(0.7f);
}

void Merger::Drag(Vec2 from, Vec2 to) {
	DragFromTo(from, to);
	Journey::Run(1.5f);
}

// The largest merge; without any, the step that brings most things together.
Merger::Plan Merger::FindPlan() {
	// Tries draggable things on the living places and scores the group that would result. Two
	// alike at the place, one of them on dead land, give 2 * 2 + 1, and the carried thing adds 2,
	// which makes 7.
	Plan best;
	for (const auto &[kind, things] : DrawnObject::DrawnObjectLists) {
		if (!kind->Matchable() || !kind->Draggable || things.size() < 3)
			continue;
		for (Ref<DrawnObject> thing : things) {
			if (!thing || !thing->m_metaCell || m_inVain.contains(thing) || thing->OnAnyDeadCell() ||
				!thing->IsInADraggableState())
				continue;
			Group around = Moves::GroupOf(thing);
			for (Ref<Cell> cell : Board::Instance()->LivingCells) {
				MetaCell place = Board::Instance()->GetMetaCell(cell->m_xIndex, cell->m_yIndex, kind->WidthInTiles,
																kind->HeightInTiles, OOBErrorTypeID::SuppressErrors);
				if (!place || place == thing->m_metaCell || place.HasAnyDeadCells())
					continue;
				// Counted as if the thing had already left its place, so it can't serve as a link
				// between its neighbours.
				Group there = Moves::AlikeAround(kind, place, thing);
				int alike = int(there.size()) + 1;
				int worth = WorthOf(there) + 2;
				// A merge may drop the thing on its own kind. A mere step needs a place that is
				// empty but for the thing itself.
				bool isFree = true;
				for (Ref<DrawnObject> other : place.GetOccupants())
					isFree &= other == thing || (alike > 2 && other->Definition == kind);
				// A step must beat the group the thing already has, or it would be carried to and
				// fro. A lone thing is worth 2 where it is: beside one other it gets 4 and goes,
				// beside none it gets 2 and stays.
				if (isFree && worth > best.worth && (alike > 2 || worth > WorthOf(around)))
					best = {thing, place.Center, alike, worth};
			}
		}
	}
	return best;
}

bool Merger::TapFog() {
	// The insertion stands last in the condition, so just an area that passes the other tests is
	// marked, and each gets a single tap.
	for (Ref<Component_FogArea> area : engine::Scenes::FindAll<Component_FogArea>())
		if (area->ExclamationIcon && area->ExclamationIcon->IsActive() && !area->m_inCompletionPhase &&
			!area->IsAnyPremiumType() && m_inVain.insert(area->m_drawnObject).second) {
			LookAt(area->m_drawnObject->DrawnObjectPosition2D());
			Tap(Over(area->m_drawnObject->DrawnObjectPosition2D()));
			Journey::Run(5);
			return true;
		}
	return false;
}

bool Merger::TapSomething() {
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		if (m_inVain.contains(thing) || !IsWorthATap(*thing))
			continue;
		if (Ref<Cell> place = thing->HasCategory(CategoryID::LifeOrbs) ? PlaceBesideDeadKeyhole() : nullptr)
			Moves::Carry(thing, place->Center());
		// Carrying the orb may already have used it up; that was the deed of this turn.
		if (!thing)
			return true;
		int taps = thing->m_tapsLeft;
		LookAt(thing->Position2D());
		// It may go while the view comes to rest.
		if (!thing)
			return true;
		Tap(Over(thing->DrawnCenter().XY()));
		Journey::Run(1);
		// No tap was used up, so another try would go the same way.
		if (thing && thing->m_tapsLeft == taps)
			m_inVain.insert(thing);
		return true;
	}
	return false;
}

bool Merger::CarryKey() {
	for (Ref<Cell> keyhole : Board::Instance()->LivingCells) {
		if (!keyhole->IsLockedKeyhole())
			continue;
		for (Ref<DrawnObject> key : DrawnObject::DrawnObjectLists[keyhole->KeyObjectDefinition]) {
			// The key is marked before it is carried, so it gets one try, whichever keyhole that
			// was for.
			if (!key->IsInADraggableState() || !m_inVain.insert(key).second)
				continue;
			Moves::Carry(key, keyhole->Center());
			Journey::Run(3);
			return true;
		}
	}
	return false;
}

// A tip may have one before it.
static void WatchCinematic() {
	Ref<HwCinematicController> cinematics =
		InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->HwCinematicController_ : nullptr;
	if (!cinematics || !cinematics->Object()->IsActive())
		return;
	if (cinematics->IsInTakeover())
		::Tap("Takeover/OK");
	// The controller may be destroyed while the game runs, so the wait tests the Ref each time.
	Journey::Wait([&] { return !cinematics || !cinematics->IsInCinematic(); });
	Journey::Run(0.7f);
}

void Merger::ReadTips() {
	// Pages already open are read first; the tome that blocks the board is tapped after that, and
	// opens pages of its own.
	ReadPages();
	if (Ref<BoardInputBlocker> blocker = BoardInputBlocker::Active()) {
		Vec2 tome = blocker->Object()->GetAbove<DrawnObject>()->Position2D();
		LookAt(tome);
		Tap(Over(tome));
		Journey::Run(0.7f);
		ReadPages();
	}
}

void Merger::ReadPages() {
	WatchCinematic();
	// Twenty rounds at most, so a tip that won't close can't hold the player for ever.
	for (int pages = 0; pages < 20 && TomeTip::AnyTutorialShowing(); pages++) {
		if (IsShown("Controls/Next") || IsShown("Controls/Done"))
			::Tap(IsShown("Controls/Next") ? "Controls/Next" : "Controls/Done");
		Journey::Run(0.7f);
	}
}

bool Merger::LeaveWinScreen() {
	using Menu = Component_Lumo_BringHomeMenu;
	// The wait calls this again and again: each pass does what the present screen allows, and the
	// end is reached on the map with no menu open.
	return Journey::Wait([] {
		if (Journey::Place() != "map")
			ReadPages();
		if (IsShown("ModalChallengeVictory/Okay") && !Journey::Current()->RewardsSavedToFile)
			::Tap("ModalChallengeVictory/Okay");
		if (!Menu::IsOpen()) {
			Tap({float(engine::Screen::Width()) / 2, float(engine::Screen::Height()) / 2});
			return Journey::Place() == "map";
		}
		// Rows further on would have to be scrolled to.
		for (size_t i = 0; i < std::min<size_t>(3, Menu::Lumo_MenuItems.size()); i++)
			if (Menu::Lumo_MenuItems[i]->m_free)
				::Tap(Menu::Lumo_MenuItems[i]->Object());
		::Tap("TakeHome/Done");
		// Another pass has to see that the menu has really closed.
		return false;
	});
}

bool Merger::Play() {
	ReadTips();
	// Some things answer a tap with an offer.
	if (ModalDialogCounter::AreAnyPopupsShowing()) {
		PressBack();
		Journey::Run(0.7f);
	}
	Plan plan = FindPlan();
	// The first of the three that finds something ends the turn. They come before a mere step, but
	// a merge goes before them.
	if (plan.alike < 3 && (TapFog() || CarryKey() || TapSomething()))
		return true;
	if (!plan.thing)
		return false;
	merges += plan.alike > 2;
	// Kept from before the carry, to tell afterwards whether the thing has moved at all.
	MetaCell from = plan.thing->m_metaCell;
	Moves::Carry(plan.thing, plan.place);
	// Other things hide it.
	if (plan.thing && plan.thing->m_metaCell == from)
		m_inVain.insert(plan.thing);
	return true;
}
