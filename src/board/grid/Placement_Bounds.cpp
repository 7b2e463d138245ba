/*
 * Replaces an object's impossible position with a random point on the board's grid and logs the
 * old one. Other positions come back unchanged, as do all of them outside a level or home.
 */
#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"

using engine::ToText;

engine::Vec3 Globals::WideLevelBoundsCheck(engine::Def<const MatchObjectDefinition> definition, engine::Vec3 vec) {
	if (!Game::InLevelOrHome())
		return vec;
	auto isCrazy = [](float f) { return !k_CRAZY_FLOAT_POSITION_CHECK_RANGE.Contains(f); };
	std::string fault;
	// Kinds that may drop far out are only held to a range of numbers on each axis. The others
	// must lie within the board's wide bounds.
	if (definition->CanDropFarOutOfBounds) {
		if (isCrazy(vec.x) || isCrazy(vec.y) || isCrazy(vec.z))
			fault = "Fixing a position that seems crazy for ";
	} else if (!Board::Instance()->InWideBounds_WorldSpace(vec)) {
		fault = "Fixing a position that is out of level bounds for ";
	}
	if (fault.empty())
		return vec;
	engine::Log::Error(fault + definition->PrefabName + " with position: (" + ToText(vec.x) + ", " + ToText(vec.y) +
					   ", " + ToText(vec.z) + ")");
	return engine::Vec3(Board::Instance()->GetRandomPointOnInternalGridJoint());
}
