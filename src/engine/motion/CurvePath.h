#pragma once

#include "engine/core/Vector.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {

// A way along cubic Bézier curves, measured so that the speed is even. The first point is the start, and each curve
// adds two control points and its end.
class CurvePath {
public:
	explicit CurvePath(std::vector<Vec2> points) : m_points(std::move(points)) {
		Vec2 last = m_points.front();
		for (int i = 1; i <= Steps(); i++) {
			Vec2 here = AtStep(float(i));
			m_lengths.push_back((m_lengths.empty() ? 0 : m_lengths.back()) + Distance(last, here));
			last = here;
		}
	}

	Vec2 At(float share) const {
		if (share <= 0)
			return m_points.front();
		if (share >= 1)
			return m_points.back();
		float length = share * m_lengths.back();
		size_t step = size_t(std::lower_bound(m_lengths.begin(), m_lengths.end(), length) - m_lengths.begin());
		float before = step ? m_lengths[step - 1] : 0;
		float part = m_lengths[step] - before;
		return AtStep(float(step) + (part > 0 ? (length - before) / part : 0));
	}

private:
	static constexpr int STEPS_PER_CURVE = 24;

	int Steps() const { return int(m_points.size() - 1) / 3 * STEPS_PER_CURVE; }
	Vec2 AtStep(float step) const {
		size_t curve = std::min(size_t(step / STEPS_PER_CURVE), (m_points.size() - 1) / 3 - 1);
		const Vec2 *p = &m_points[curve * 3];
		float t = step / STEPS_PER_CURVE - float(curve);
		float u = 1 - t;
		return u * u * u * p[0] + 3 * u * u * t * p[1] + 3 * u * t * t * p[2] + t * t * t * p[3];
	}

	std::vector<Vec2> m_points;
	std::vector<float> m_lengths;
};

} // namespace engine
