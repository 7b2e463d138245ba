/*
 * Measures spans, draws values from them and writes them as text.
 */
#include "foundation/values/Ranges.h"

#include "engine/text/Format.h"
#include "foundation/values/Arithmetic.h"
#include "foundation/values/Chance.h"

#include <cmath>

// The sign is dropped, so a span from 5 to 2 also measures 3.
float RangeF::Span() const {
	return std::abs(Max - Min);
}

float RangeF::Random() const {
	return Globals::Random(Min, Max);
}

void RangeF::ClampMinAt(float clamp) {
	if (Min < clamp)
		Min = clamp;
}

std::string RangeF::ToString() const {
	return engine::Format("RangeF: ({0}, {1})", Min, Max);
}

// Only the whole part of the offset is added: halfway from 2 to 5 gives 2 + 1 = 3.
int RangeI::GetValueAtPercentOfRange(float percent) const {
	return Min + Globals::WholePart(float(Max - Min) * percent);
}

int RangeI::Random() const {
	return Globals::RandomInt(Min, Max);
}

std::string RangeI::ToString() const {
	return engine::Format("RangeI: [{0}, {1}]", Min, Max);
}

std::string RangeI::ToReadableString() const {
	return Min == Max ? engine::ToText(Min) : engine::Format("{0}-{1}", Min, Max);
}
