// What answers to taps.

#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/UITouch.h"

namespace engine::UITouch {

// A listener of another kind, such as a ScrollBar, doesn't count, so an object with nothing else
// gives false.
bool CarriesButton(const SceneObject &object) {
	return object.Get<Button>() || object.Get<Toggle>() || object.Get<Slider>() || object.Get<TextInput>();
}

} // namespace engine::UITouch
