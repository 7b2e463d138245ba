#pragma once

#include "Mistakes.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// One drawn picture: its pixels, and what the game must know to place it.
struct Picture {
	std::string name;
	int width = 0;
	int height = 0;
	// Red, green, blue, alpha; the colours are already multiplied by alpha.
	std::vector<uint32_t> pixels;
	// From the lower left corner, in pixels. May lie outside.
	float pivotX = 0;
	float pivotY = 0;
	float pixelsPerUnit = 0;

	// The widths in pixels that keep their size when the picture is stretched.
	struct Border {
		int left, bottom, right, top;
	};
	std::optional<Border> border;
	// Whether a finger may press it on the board, so that it needs an outline.
	bool isPressed = false;
	// Where its pieces hang, from the back to the front, in world units around the pivot.
	struct Joint {
		std::string name;
		float x, y;
	};
	std::vector<Joint> joints;

	// The name as an atlas's table holds it: in quotes, if it has a blank.
	std::string NameInTable() const { return name.find(' ') == name.npos ? name : '"' + name + '"'; }
	// The nearest pixel of the picture, also for places beside it.
	uint32_t Nearest(int x, int y) const;
	// A part of the picture that stands in the world where it stood before.
	Picture Part(int x, int y, int w, int h) const;
	// Without its empty edges, but for one pixel.
	Picture Trimmed() const;
};

// Reads one SVG file: one picture, or one for each form of a breed. Pieces are pictures too, named like
// "Grubbet_1.Head". What can't be drawn as written is added to the mistakes.
std::vector<Picture> Draw(const std::filesystem::path &file, const std::string &atlas, Mistakes &mistakes,
						  bool withPieces = false);

// Reads all that lie somewhere under a folder, in the order of the files.
std::vector<Picture> DrawAll(const std::filesystem::path &folder, const std::string &atlas, Mistakes &mistakes,
							 bool withPieces = false);
