#include "engine/motion/Easing.h"

#include "engine/core/Vector.h"

namespace engine {

namespace {

constexpr float PI = 3.14159265f;

// Each family by its slow start; the other two are made of it.
float EasedIn(int family, float t) {
	switch (family) {
	case 0:
		return t * t;
	case 1:
		return t * t * t;
	case 2:
		return t * t * t * t;
	case 3:
		return t * t * t * t * t;
	case 4:
		return 1 - std::cos(t * PI / 2);
	case 5:
		return std::exp2(10 * (t - 1));
	case 6:
		return 1 - std::sqrt(1 - t * t);
	default:
		return t;
	}
}

float BounceOut(float t) {
	constexpr float HEIGHT = 7.5625f;
	constexpr float WIDTH = 2.75f;
	if (t < 1 / WIDTH)
		return HEIGHT * t * t;
	if (t < 2 / WIDTH) {
		t -= 1.5f / WIDTH;
		return HEIGHT * t * t + 0.75f;
	}
	if (t < 2.5f / WIDTH) {
		t -= 2.25f / WIDTH;
		return HEIGHT * t * t + 0.9375f;
	}
	t -= 2.625f / WIDTH;
	return HEIGHT * t * t + 0.984375f;
}

// Draws back by a tenth before it sets off.
float BackIn(float t) {
	constexpr float SWING = 1.70158f;
	return t * t * ((SWING + 1) * t - SWING);
}

float ElasticIn(float t) {
	return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * PI / 0.3f);
}

} // namespace

float Eased(EaseType type, float t) {
	if (t <= 0)
		return 0;
	if (t >= 1)
		return 1;
	if (type == EaseType::Linear)
		return t;
	// The three of a family stand side by side: in, out, in and out.
	int place = int(type) - (type > EaseType::Linear ? 1 : 0);
	int family = place / 3;
	auto in = [family](float t) {
		switch (family) {
		case 7:
			return 1 - BounceOut(1 - t);
		case 8:
			return BackIn(t);
		case 9:
			return ElasticIn(t);
		default:
			return EasedIn(family, t);
		}
	};
	switch (place % 3) {
	case 0:
		return in(t);
	case 1:
		return 1 - in(1 - t);
	default:
		return t < 0.5f ? in(t * 2) / 2 : 1 - in(2 - t * 2) / 2;
	}
}

} // namespace engine
