#pragma once

#include "framework/IService.h"

// Asks the parent firm which offer fits the player.
class ICRMServiceForOffer : public virtual IService {};
