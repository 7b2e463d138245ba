#include "board/object/TapsLeft_Visualizer.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"

// No template has spots for the pictures yet, so there is nothing to show.
void TapsLeft_Visualizer::Start() {
	NotBuilt("board life");
}

void TapsLeft_Visualizer::OnDestroy() {
	NotBuilt("board life");
}

void TapsLeft_Visualizer::TapAmountChanged() {
	NotBuilt("board life");
}

void TapsLeft_Visualizer::Describe(engine::Description<TapsLeft_Visualizer> &d) {}
REGISTER_COMPONENT(TapsLeft_Visualizer)
