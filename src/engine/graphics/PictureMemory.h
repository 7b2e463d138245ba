#pragma once

// Large pictures pass through memory several times on their way to the graphics card, and new memory from the system
// can cost more than what is done with it. So the program reserves one stretch, in large pages, and uses it again and
// again.
namespace engine::PictureMemory {

// Takes no memory until it is used.
void Reserve();
// Has a thread make ready what the first level's pictures need, or the frames that hand them over would wait for it.
// While it works, others wait a little whenever they ask the system for memory.
void MakeReady();

} // namespace engine::PictureMemory
