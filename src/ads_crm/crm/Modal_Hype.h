#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

#include <string>
#include <vector>

// Tells the players of one segment that something special is coming.
class Modal_Hype : public engine::Component {
public:
	void Show(const std::vector<std::string> &segments) { NotBuilt("offers"); }

	static void Describe(engine::Description<Modal_Hype> &d) { NotBuilt("offers"); }
};
