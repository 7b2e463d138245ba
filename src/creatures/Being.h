#pragma once

#include "board/object/DrawnObject.h"

// A creature: a board object with a will of its own.
class Being : public DrawnObject {};
