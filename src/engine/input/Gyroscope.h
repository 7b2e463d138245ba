#pragma once

#include "engine/input/Input.h"

// The device's gyroscope behind one switch, which anybody may turn on or off for all.
namespace engine::Gyroscope {

inline bool Enabled = false;

// In radians a second; zero while it is off.
inline Vec3 RotationRate() {
	return Enabled ? Input::RotationRate() : Vec3{};
}

} // namespace engine::Gyroscope
