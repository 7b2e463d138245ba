#pragma once

#include "framework/IService.h"

#include <memory>
#include <type_traits>
#include <typeinfo>

class LogWriter;

// One feature of the game backend, such as the sign-in or the stored data.
class IGameBackendServiceModule {
public:
	virtual ~IGameBackendServiceModule() = default;
	virtual void Awake() = 0;
	virtual void Start() = 0;
	virtual void Destroy() = 0;
	virtual void SetLogger(const LogWriter &logWriter) = 0;
};

// Names a class in a list of modules. The default one names none.
struct BackendModuleType {
	template <class T>
	static BackendModuleType Of() {
		return {&typeid(T), []() -> std::shared_ptr<IGameBackendServiceModule> {
					if constexpr (std::is_base_of_v<IGameBackendServiceModule, T>)
						return std::make_shared<T>();
					return nullptr;
				}};
	}

	const std::type_info *type = nullptr;
	// Gives none for a class that is no module.
	std::shared_ptr<IGameBackendServiceModule> (*create)() = nullptr;
};

// The remote game backend: the cloud copy of saves, the server's time and the push registration, each in a module.
class IGameBackendService : public virtual IService {
public:
	virtual bool IsAuthenticated() = 0;
	virtual bool IsAvailable() = 0;

	// Makes the module and starts it at once, unless it is there already.
	template <class T>
	void AddModule() {
		AddModule(BackendModuleType::Of<T>());
	}
	// None when it wasn't added.
	template <class T>
	std::shared_ptr<T> GetModule() {
		return std::static_pointer_cast<T>(FindModule(typeid(T)));
	}
	// The module goes on running for those who hold it.
	template <class T>
	void RemoveModule() {
		ForgetModule(typeid(T));
	}
	virtual void AddModule(const BackendModuleType &type) = 0;

protected:
	virtual std::shared_ptr<IGameBackendServiceModule> FindModule(const std::type_info &type) = 0;
	virtual void ForgetModule(const std::type_info &type) = 0;
};
