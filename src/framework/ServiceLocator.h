#pragma once

#include "framework/AbstractService.h"
#include "framework/IService.h"

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

// A check that answers whether all is well.
using ConfigurationFunction = std::function<bool()>;

// Services in the order in which they start, each with the interface it is asked for by.
class ServiceBatch {
public:
	template <class I, class S>
	ServiceBatch &Add(std::shared_ptr<S> service) {
		static_assert(std::is_base_of_v<I, S>);
		Services.emplace_back(typeid(I), std::move(service));
		return *this;
	}

	std::vector<std::pair<std::type_index, std::shared_ptr<IService>>> Services;
};

// The registry's own view of a service: it wraps each call into the steps of an AbstractService.
class ServiceDecorator {
public:
	explicit ServiceDecorator(std::shared_ptr<IService> service);

	void Awake();
	void Start();
	void Destroy();
	IService *getOriginalService() const { return serviceToDecorate.get(); }

	const std::shared_ptr<IService> serviceToDecorate;
	// A null pointer for a service that isn't built on an AbstractService.
	AbstractService *const serviceAsAbstractService;
};

// Where every long-lived service of the game is found, by its interface. A service awakes, starts, and only then is
// registered, before the next of its batch is touched: so it may lean on all before it.
class ServiceLocator {
public:
	static ServiceLocator &Instance();

	// Gives the answer of the check, or true without one. What a service throws ends the batch.
	bool LoadServices(const ServiceBatch &batch, const ConfigurationFunction &postLoadCheck = nullptr);

	// Throws HwException 10002 when there is none.
	IService *GetService(std::type_index type);
	// The game asks for services all the time. None ever leaves, so each is looked up once.
	template <class T>
	T *GetService() {
		static T *found = nullptr;
		if (!found)
			found = &dynamic_cast<T &>(*GetService(typeid(T)));
		return found;
	}
	bool HasService(std::type_index type) const;
	template <class T>
	bool HasService() const {
		static bool found = false;
		return found = found || HasService(typeid(T));
	}
	bool IsServiceStarted(std::type_index type) const;
	EnumServiceStatus GetServiceStatus(std::type_index type) const;
	bool isBooted() const { return m_isBooted; }
	// Gives the name of an interface, for messages.
	static std::string NameOf(std::type_index type);
	// Ends all services; they stay registered.
	void Destroy();

private:
	ServiceLocator() = default;
	void BootService(std::type_index key, std::shared_ptr<IService> service);
	const ServiceDecorator *Find(std::type_index type) const;

	// In the order of registration.
	std::vector<std::pair<std::type_index, std::unique_ptr<ServiceDecorator>>> m_serviceDict;
	bool m_firstRun = true;
	bool m_isBooted = false;
};
