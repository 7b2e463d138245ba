#pragma once

#include "framework/IService.h"

// The remote game backend: the cloud copy of saves, and the server's time.
class IGameBackendService : public virtual IService {
public:
	virtual bool IsAuthenticated() = 0;
	virtual bool IsAvailable() = 0;
};
