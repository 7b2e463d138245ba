#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The portrait of the guide, who takes part in what happens.
class HwIvroHud : public engine::Component {
public:
	enum class Expression { Normal, Happy, Excited, Worried, Surprised, Impressed };

	void SetExpression(Expression expression, float chance) { NotBuilt("world map"); }
};
