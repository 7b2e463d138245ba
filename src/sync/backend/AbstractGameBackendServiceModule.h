#pragma once

#include "framework/HwLogger.h"
#include "sync/backend/GameBackendServiceException.h"
#include "sync/backend/GameBackendServiceUtils.h"
#include "sync/backend/IGameBackendService.h"

#include <optional>

enum class EnumModuleStatus { NOT_STARTED, AWAKE, STARTED, DESTROYED };

// What the game backend's modules are built on: a status, and a log that tells of its changes.
class AbstractGameBackendServiceModule : public IGameBackendServiceModule {
public:
	EnumModuleStatus Status() const { return status; }
	void SetLogger(const LogWriter &logWriter) override { logger = logWriter; }

protected:
	// The name stands in the module's messages, as in "Common module adapter is not set."
	explicit AbstractGameBackendServiceModule(std::string name) : m_name(std::move(name)) {}

	void Become(EnumModuleStatus next);
	// Whether there are an adapter and a login. If not, the callback has been told which of them is missing.
	bool CheckAdapterAndLogin(bool hasAdapter, const BackendErrorCallback &onError) const;

	EnumModuleStatus status = EnumModuleStatus::NOT_STARTED;
	std::optional<LogWriter> logger;

private:
	std::string m_name;
};

// A module that hands its operations on to an adapter, which it gets from a factory as it awakes.
template <class Adapter>
class AdaptedBackendModule : public AbstractGameBackendServiceModule {
public:
	void Awake() override {
		adapter = m_factory(GameBackendServiceUtils::AdapterName());
		Become(EnumModuleStatus::AWAKE);
	}
	void Start() override { Become(EnumModuleStatus::STARTED); }
	void Destroy() override {
		adapter.reset();
		Become(EnumModuleStatus::DESTROYED);
	}

protected:
	using Factory = std::shared_ptr<Adapter> (*)(const std::string &adapterName);
	AdaptedBackendModule(std::string name, Factory factory)
		: AbstractGameBackendServiceModule(std::move(name)), m_factory(factory) {}

	bool CanAsk(const BackendErrorCallback &onError) const { return CheckAdapterAndLogin(adapter != nullptr, onError); }

	std::shared_ptr<Adapter> adapter;

private:
	Factory m_factory;
};
