#pragma once

// What every service of the registry has. The registry calls these, not the engine.
class IService {
public:
	virtual ~IService() = default;
	virtual void Awake() = 0;
	virtual void Start() = 0;
	virtual void Destroy() = 0;
};

// Marks the services that stand for somebody outside.
class IProvider : public virtual IService {};

// Takes an outside provider before the service is registered.
template <class T>
class IHasOPDependency {
public:
	virtual ~IHasOPDependency() = default;
	virtual void RegisterProvider(T *provider) = 0;
};
