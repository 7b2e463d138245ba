#pragma once

#include <pugixml.hpp>

#include <string>
#include <vector>

// A group with a joint is a piece of its drawing, which the game can move by itself. A shape belongs to the nearest
// piece above it.
struct Piece {
	std::string name;
	// In drawn units.
	float jointX, jointY;
	// A piece without shapes only carries others.
	bool hasShapes = false;
};

// From the back to the front: each lies where its first shape does.
std::vector<Piece> PiecesOf(pugi::xml_node drawing);
// Takes all shapes away but those of one piece.
void KeepPiece(pugi::xml_node drawing, const std::string &name);
// Takes the pieces away that the still picture doesn't show, such as shut eyes.
void KeepStill(pugi::xml_node drawing);
