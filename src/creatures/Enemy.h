#pragma once

#include "creatures/Being.h"

// A creature that harms the board and fights dragons.
class Enemy : public Being {};
