#pragma once

#include "framework/IService.h"

// Named attributes of the player.
class ICRMAttributeManagementService : public virtual IService {};
