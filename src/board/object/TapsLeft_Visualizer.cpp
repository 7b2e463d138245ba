#include "board/object/TapsLeft_Visualizer.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"

// No template has spots for the pictures yet, so there is nothing to show.
void TapsLeft_Visualizer::Start() {}

void TapsLeft_Visualizer::OnDestroy() {}

void TapsLeft_Visualizer::TapAmountChanged() {}

void TapsLeft_Visualizer::Describe(engine::Description<TapsLeft_Visualizer> &d) {}
REGISTER_COMPONENT(TapsLeft_Visualizer)
