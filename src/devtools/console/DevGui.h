#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Vector.h"

// The plain windows of the developers' tools, made with Dear ImGui. They lie over everything, get their input from
// engine::Input and are drawn by the engine's own batcher. Nothing of it exists until somebody first paints.
namespace DevGui {

// Has the painter called later in this frame, between ImGui's NewFrame and Render. A tool asks anew in each frame in
// which it shows. While a painter runs, engine::Input also answers with what is kept from the game.
void Paint(engine::Callback<> painter);

// The rest is for painters. Places are pixels from the upper left, as ImGui counts them.

// Begins a window that stays where it is put; ImGui::End ends it. The pointer over it doesn't reach the game, unless
// the flags say that the window takes no input.
void Begin(const char *name, engine::Rect place, int windowFlags = 0);
// No key reaches the game until a frame passes without this call.
void KeepKeys();

// Tells how often ImGui was asked for a frame.
int FramesMade();

} // namespace DevGui
