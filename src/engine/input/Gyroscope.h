#pragma once

#include "engine/input/Input.h"

// The device's gyroscope behind one switch, which anybody may turn on or off for all.
namespace engine::Gyroscope {

inline bool Enabled = false;

// How fast the device turns, in radians a second; zero while the gyroscope is off.
inline Vec3 RotationRate() {
	return Enabled ? Input::RotationRate() : Vec3{};
}

} // namespace engine::Gyroscope
