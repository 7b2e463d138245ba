#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

#include <memory>

class HwUserModel;
struct HwFriendCamp;

// The camp of a friend, to look at. Nobody can visit one yet.
class HwCamp : public engine::Component {
public:
	void LoadCamp(std::shared_ptr<HwUserModel>, std::shared_ptr<HwFriendCamp>) { NotBuilt("friends"); }
};
