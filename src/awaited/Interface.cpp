/*
 * Gives object labels and the tap display bodies that change nothing: creating a label yields
 * null, and the other calls return at once without touching any object.
 */
#include "awaited/Awaited.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "board/object/DrawnObject.h"
#include "board/object/TapsLeft_Visualizer.h"

using engine::Ref;

AWAITED Ref<Component_ObjectLabel> Component_ObjectLabel::Create(Ref<DrawnObject> drawnObject, const std::string &label) {
	// No label comes back for any object or text, so callers must test the result before using it.
	return nullptr;
}
AWAITED void Component_ObjectLabel::SetLabel(const std::string &label) {}
AWAITED void Component_ObjectLabel::Destroy() {}
AWAITED void TapsLeft_Visualizer::OnDestroy() {}
AWAITED void TapsLeft_Visualizer::TapAmountChanged() {}
