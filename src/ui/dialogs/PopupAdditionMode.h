#pragma once

// Where a new dialog goes: behind those that wait, over the one that shows, which comes back later, or in its place.
enum class PopupAdditionMode { ENQUEUE, STACK, REPLACE };
