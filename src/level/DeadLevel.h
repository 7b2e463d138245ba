#pragma once

// One depth of death, from 1 up: how much life it takes to heal it, and how it looks.
class DeadLevel {
public:
	DeadLevel(int level, int hp, float saturation, float brightness, int revivalScore);

	// The deepest one.
	static inline int s_MaxDeadLevel = 0;

	int Level_;
	int HP;
	float DeadSaturation;
	float DeadBrightness;
	int RevivalScore;
};
