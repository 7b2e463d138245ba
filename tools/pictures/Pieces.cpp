/*
 * Finds the pieces of a drawing and strips a drawing down to one piece or to the still picture,
 * changing the tree it is given.
 */
#include "Pieces.h"

#include "Svg.h"

#include <algorithm>
#include <set>

namespace {

bool IsShape(pugi::xml_node element) {
	static const std::set<std::string> shapes = {"path", "rect", "circle", "ellipse", "line", "polyline", "polygon"};
	return shapes.contains(element.name());
}

std::string PieceAround(pugi::xml_node element) {
	while (element && !element.attribute("data-joint"))
		element = element.parent();
	// Without a piece above, the node is null and the name empty.
	return element.attribute("id").value();
}

template <class F>
void RemoveWhere(pugi::xml_node drawing, F unwanted) {
	std::vector<pugi::xml_node> elements = ElementsOf(drawing);
	// Children go before their parents, so no element is touched after the one that held it is
	// gone.
	std::ranges::reverse(elements);
	for (pugi::xml_node element : elements)
		if (unwanted(element))
			element.parent().remove_child(element);
}

} // namespace

std::vector<Piece> PiecesOf(pugi::xml_node drawing) {
	std::vector<Piece> pieces;
	for (pugi::xml_node element : ElementsOf(drawing)) {
		if (std::vector<float> joint = NumbersOf(element.attribute("data-joint")); joint.size() == 2)
			pieces.push_back({element.attribute("id").value(), joint[0], joint[1]});
		if (!IsShape(element))
			continue;
		auto piece = std::ranges::find(pieces, PieceAround(element), &Piece::name);
		if (piece != pieces.end() && !piece->hasShapes) {
			piece->hasShapes = true;
			// The first shape moves its piece to the end. If A holds B, and B's shape comes before
			// A's own, [A, B] becomes [B, A].
			std::rotate(piece, piece + 1, pieces.end());
		}
	}
	return pieces;
}

void KeepPiece(pugi::xml_node drawing, const std::string &name) {
	RemoveWhere(drawing, [&](pugi::xml_node element) { return IsShape(element) && PieceAround(element) != name; });
}

void KeepStill(pugi::xml_node drawing) {
	// Without the attribute an element stays.
	RemoveWhere(drawing, [](pugi::xml_node element) { return !element.attribute("data-still").as_bool(true); });
}
