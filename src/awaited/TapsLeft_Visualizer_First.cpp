/*
 * Starting a TapsLeft_Visualizer does nothing and leaves its fields as they were.
 */
#include "board/object/TapsLeft_Visualizer.h"

void TapsLeft_Visualizer::Start() {}
