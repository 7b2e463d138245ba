#pragma once

#include "Sheets.h"

#include <limits>

// What things are worth to somebody who must make one kind, counted in the first kind of its chain. Three of a kind
// make one of the next, so each is worth three times the one before. Anything else is worth what it is sure to give.
class Worth {
public:
	static constexpr double ENDLESS = std::numeric_limits<double>::infinity();

	Worth(const Sheets &sheets, const Row &wanted);

	// Whether it is the wanted kind, or an earlier one of its chain.
	bool LeadsToIt(const Row &kind) const;
	double OfKind(const Row &kind);
	// Of a kind or a loot table that is rolled so often. Whoever may roll for ever gets even the rarest item.
	double OfLoot(const std::string &name, double rolls);

private:
	double OfGifts(const Row &kind);

	const Sheet &m_kinds, &m_tables;
	const Row &m_wanted;
	// Things may give each other in a circle.
	std::set<const Row *> m_asked;
};
