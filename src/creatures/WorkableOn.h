#pragma once

#include "engine/core/Component.h"

// A place at which dragons work.
class WorkableOn : public engine::Component {};
