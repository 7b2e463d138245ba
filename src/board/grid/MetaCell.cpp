/*
 * Gives a footprint its hash, its text for messages, and two tests of how it lies against another
 * footprint. All of it works from the numbers the footprint holds, without asking the board, so it
 * can be used when no board exists.
 */
#include "board/grid/MetaCell.h"

#include "engine/text/Numbers.h"

#include <bit>

using engine::ToText;

namespace {

// Minus zero equals zero but has other bits, so both are hashed as 0.0f; otherwise equal centers
// could get different hashes.
unsigned HashOf(float f) {
	return std::bit_cast<unsigned>(f == 0 ? 0.0f : f);
}

bool LiesBetween(int value, int low, int high) {
	return low < value && value < high;
}

} // namespace

unsigned MetaCell::GetHashCode() const {
	// The shift binds before the ^, so only y is moved. Without it, centers (1, 2) and (2, 1)
	// would hash alike.
	unsigned center = HashOf(Center.x) ^ HashOf(Center.y) << 2;
	return (center ^ 16777619u) * (unsigned(m_widthInCells) ^ 16777619u) * (unsigned(m_heightInCells) ^ 16777619u) *
		   2166136261u;
}

std::string MetaCell::ToString() const {
	std::string place = "[" + ToText(m_xCellIndexLowerLeft) + ", " + ToText(m_yCellIndexLowerLeft) + "]";
	if (m_widthInCells == 1 && m_heightInCells == 1)
		return "-=MetaCell=- Size 1, Cell Index: " + place;
	return "-=MetaCell=- Size(" + ToText(m_widthInCells) + ", " + ToText(m_heightInCells) +
		   ") Lower Left Cell Index: " + place;
}

// Whether an edge column or row of this one lies within the other's span. What encloses the other on both sides doesn't
// count.
bool MetaCell::SharesXorYOverlap(const MetaCell &compareTo) const {
	int left = m_xCellIndexLowerLeft;
	int right = CellIndex_Right();
	int bottom = m_yCellIndexLowerLeft;
	int top = bottom + m_heightInCells - 1;
	int otherLeft = compareTo.m_xCellIndexLowerLeft;
	int otherRight = compareTo.CellIndex_Right();
	int otherBottom = compareTo.m_yCellIndexLowerLeft;
	int otherTop = otherBottom + compareTo.m_heightInCells - 1;
	// Columns 2 to 4 against 3 to 6 overlap, since 4 lies between 3 and 6. One axis is enough.
	return left == otherLeft || right == otherRight || bottom == otherBottom || top == otherTop ||
		   LiesBetween(left, otherLeft, otherRight) || LiesBetween(right, otherLeft, otherRight) ||
		   LiesBetween(bottom, otherBottom, otherTop) || LiesBetween(top, otherBottom, otherTop);
}

bool MetaCell::OverlapsLeftwardOn(const MetaCell &otherMetaCell) const {
	if (!otherMetaCell)
		return true;
	if (m_xCellIndexLowerLeft == otherMetaCell.m_xCellIndexLowerLeft && m_widthInCells == otherMetaCell.m_widthInCells)
		return true;
	// Columns 0 to 1 against 0 to 2 give 1 < 2, so true; equal right edges with different widths
	// give false.
	return CellIndex_Right() < otherMetaCell.CellIndex_Right();
}
