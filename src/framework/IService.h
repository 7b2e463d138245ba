#pragma once

// What every service of the registry has. The registry calls these, not the engine.
class IService {
public:
	virtual ~IService() = default;
	virtual void Awake() = 0;
	virtual void Start() = 0;
	virtual void Destroy() = 0;
};
