#pragma once

#include "Picture.h"

#include <string>

// Traces what is seen of a picture, with a little margin, for the finger to hit. The answer is a line of the atlas's
// table: closed loops of points in world units around the pivot. A loop inside another one is a hole.
std::string OutlineOf(const Picture &picture);
