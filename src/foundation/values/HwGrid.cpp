/*
 * Writes grid places and isometric factors as text, the factors labelled by letter.
 */
#include "foundation/values/HwGrid.h"

#include "engine/text/Format.h"

std::string HwIndex::ToString() const {
	return engine::Format("({0}, {1})", x, y);
}

std::string HwIsometric::ToString() const {
	return engine::Format("(A: {0}, B: {1}, C: {2}, D: {3})", A, B, C, D);
}
