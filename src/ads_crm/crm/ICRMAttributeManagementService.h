#pragma once

#include "framework/IService.h"

#include <string>

// Named attributes of the player, which stay on this device.
class ICRMAttributeManagementService : public virtual IService {
public:
	virtual void SetAttribute(const std::string &key, const std::string &value) = 0;
};
