#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

#include <string>

// The portrait of the guide, who takes part in what happens.
class HwIvroHud : public engine::Component {
public:
	enum class Expression { Normal, Happy, Excited, Worried, Surprised, Impressed };

	void SetExpression(Expression expression, float chance) { NotBuilt("world map"); }
	// Shows for a few seconds what wins the level.
	void ShowGoalBubble(const std::string &goalPrefabName, int count) { NotBuilt("world map"); }

	static void Describe(engine::Description<HwIvroHud> &d) { NotBuilt("world map"); }
};
