#pragma once

#include "engine/core/Ref.h"
#include "framework/HwLogger.h"

#include <memory>
#include <optional>
#include <string>
#include <typeindex>
#include <vector>

class AbstractService;
class IService;
class ISubContextDef;

enum class EnumServiceStatus { NOT_STARTED, AWAKING, AWAKE, STARTING, STARTED, DESTROYING, DESTROYED };

// Says that a member wants a service. The registry fills it before the owner awakes.
class ServiceDependencyAttribute {
public:
	ServiceDependencyAttribute(const ServiceDependencyAttribute &) = delete;
	ServiceDependencyAttribute &operator=(const ServiceDependencyAttribute &) = delete;

	const std::type_index Dependency;
	virtual void Fill(IService *service) = 0;

protected:
	ServiceDependencyAttribute(AbstractService &owner, std::type_index dependency);
	~ServiceDependencyAttribute() = default;
};

// A member that wants the service T, such as `ServiceDependency<IUserService> userService{*this};`. It is used like a
// pointer to that service.
template <class T>
class ServiceDependency final : public ServiceDependencyAttribute {
public:
	explicit ServiceDependency(AbstractService &owner) : ServiceDependencyAttribute(owner, typeid(T)) {}

	explicit operator bool() const { return m_service != nullptr; }
	T *operator->() const {
		if (!m_service)
			engine::ThrowMissingObject(__PRETTY_FUNCTION__, false);
		return m_service;
	}
	T *Get() const { return m_service; }
	// For tests that start a service without the registry.
	void Set(T *service) { m_service = service; }
	void Fill(IService *service) override { m_service = dynamic_cast<T *>(service); }

private:
	T *m_service = nullptr;
};

// What most services are built on: a status, a log of their own, and dependencies that are there when they awake. Each
// service implements its interface beside it.
class AbstractService {
public:
	explicit AbstractService(std::shared_ptr<ISubContextDef> contextDef = nullptr);
	AbstractService(const AbstractService &) = delete;
	AbstractService &operator=(const AbstractService &) = delete;
	virtual ~AbstractService();

	EnumServiceStatus Status() const { return m_status; }

	// Only the registry calls these, around the service's own steps.
	void preAwake();
	void postAwake();
	void preStart();
	void postStart();
	void preDestroy();
	void postDestroy();

protected:
	// The service's own log, which begins when the service awakes.
	std::optional<LogWriter> logger;

private:
	friend class ServiceDependencyAttribute;
	void resolveDependencies();
	void initSubContextDef();

	EnumServiceStatus m_status = EnumServiceStatus::NOT_STARTED;
	std::shared_ptr<ISubContextDef> m_contextDef;
	std::vector<ServiceDependencyAttribute *> m_dependencies;
};
