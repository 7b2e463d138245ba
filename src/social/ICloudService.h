#pragma once

#include "framework/IService.h"

// The player's storage on the game server.
class ICloudService : public virtual IService {};
