#include "engine/core/Vector.h"

namespace engine {

Quat Quat::AboutZ(float degrees) {
	float half = degrees * DEGREES_TO_RADIANS * 0.5f;
	return {0, 0, std::sin(half), std::cos(half)};
}

Quat Quat::FromDegrees(Vec3 degrees) {
	Vec3 half = degrees * (DEGREES_TO_RADIANS * 0.5f);
	Quat aboutX{std::sin(half.x), 0, 0, std::cos(half.x)};
	Quat aboutY{0, std::sin(half.y), 0, std::cos(half.y)};
	Quat aboutZ{0, 0, std::sin(half.z), std::cos(half.z)};
	return aboutY * aboutX * aboutZ;
}

Vec3 Quat::ToDegrees() const {
	float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
	Vec3 radians;
	if (std::abs(sinX) > 0.99999f) {
		// Looking straight up or down: y and z turn about the same axis, so z keeps all of it.
		radians = {std::copysign(1.57079637f, sinX), 2 * std::atan2(y, w), 0};
	} else {
		radians = {std::asin(sinX), std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y)),
				   std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z))};
	}
	auto degrees = [](float angle) {
		float result = angle * RADIANS_TO_DEGREES;
		return result < 0 ? result + 360 : result;
	};
	return {degrees(radians.x), degrees(radians.y), degrees(radians.z)};
}

} // namespace engine
