#pragma once

#include "engine/core/Component.h"

// The sprite behind the points. Once the level has loaded it takes its alpha, which is stronger in a score puzzle.
class ScoreBackdrop : public engine::Component {
public:
	static void Describe(engine::Description<ScoreBackdrop> &d);

	float eventLevelAlpha = 173 / 255.0f;
	float normalAlpha = 46 / 255.0f;

private:
	void Update() override;
};
