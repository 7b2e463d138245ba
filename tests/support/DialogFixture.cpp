#include "support/DialogFixture.h"

#include "engine/core/Description.h"
#include "world/input/InputManager.h"

namespace {

// Renews the input late in each frame, as the game does it.
class InputOfTests : public engine::Component {
public:
	static void Describe(engine::Description<InputOfTests> &d) {}

private:
	void LateUpdate() override {
		InputManager::UpdateTouches();
		InputManager::FinalUpdate();
	}
};
REGISTER_COMPONENT(InputOfTests)

} // namespace
