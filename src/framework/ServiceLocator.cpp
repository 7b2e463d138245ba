/*
 * Boots the game's services and finds them again by the type of their interface. LoadServices
 * takes a batch in order and hands each entry to BootService, which wraps it in a
 * ServiceDecorator, awakes and starts it, and then appends it to m_serviceDict. Lookups by type go
 * through Find, which walks that list. The decorator adds the steps before and after each call for
 * services built on AbstractService, and leaves them out for others.
 */
#include "framework/ServiceLocator.h"

#include "engine/log/Demangle.h"
#include "engine/log/Log.h"
#include "framework/HwException.h"

namespace {

LogWriter Logger() {
	return HwLogger::GetLogWriter<ServiceLocator>();
}

} // namespace

// The cast reads serviceToDecorate, so that member has to stay declared before
// serviceAsAbstractService: members are set in the order of declaration.
ServiceDecorator::ServiceDecorator(std::shared_ptr<IService> service)
	: serviceToDecorate(std::move(service)),
	  serviceAsAbstractService(dynamic_cast<AbstractService *>(serviceToDecorate.get())) {}

void ServiceDecorator::Awake() {
	if (serviceAsAbstractService)
		serviceAsAbstractService->preAwake();
	serviceToDecorate->Awake();
	if (serviceAsAbstractService)
		serviceAsAbstractService->postAwake();
}

void ServiceDecorator::Start() {
	if (serviceAsAbstractService)
		serviceAsAbstractService->preStart();
	serviceToDecorate->Start();
	if (serviceAsAbstractService)
		serviceAsAbstractService->postStart();
}

void ServiceDecorator::Destroy() {
	if (serviceAsAbstractService)
		serviceAsAbstractService->preDestroy();
	serviceToDecorate->Destroy();
	if (serviceAsAbstractService)
		serviceAsAbstractService->postDestroy();
}

ServiceLocator &ServiceLocator::Instance() {
	static ServiceLocator instance;
	return instance;
}

std::string ServiceLocator::NameOf(std::type_index type) {
	return engine::Demangled(type.name());
}

bool ServiceLocator::LoadServices(const ServiceBatch &batch, const ConfigurationFunction &postLoadCheck) {
	for (const auto &[key, service] : batch.Services)
		BootService(key, service);
	// Only the first batch to get through marks the registry as booted. That happens before the
	// check runs, so isBooted() is true even if the check then fails.
	if (m_firstRun) {
		m_isBooted = true;
		m_firstRun = false;
	}
	bool result = !postLoadCheck || postLoadCheck();
	Logger().Info(std::string("Loading services ") + (result ? "completed successfully!" : "failed!"));
	return result;
}

void ServiceLocator::BootService(std::type_index key, std::shared_ptr<IService> service) {
	std::string name = "\"" + NameOf(key) + "\"";
	// The first service under a key wins. A duplicate or a null is logged and skipped, and the
	// rest of the batch goes on without changing the result of LoadServices.
	if (!service || HasService(key)) {
		Logger().Log(
			LogLevel::Custom,
			(service ? "Service already loaded with service key " : "Service object is null with service key ") + name +
				". Skipping in this load operation.",
			"#ff0000");
		return;
	}
	auto decorator = std::make_unique<ServiceDecorator>(std::move(service));
	decorator->Awake();
	Logger().Info("Service " + name + " is awake!");
	decorator->Start();
	Logger().Info("Service " + name + " is started!");
	// Registering comes last, so a service can't find itself during its own Awake or Start, and
	// one that throws there is never listed.
	m_serviceDict.emplace_back(key, std::move(decorator));
}

const ServiceDecorator *ServiceLocator::Find(std::type_index type) const {
	for (const auto &[key, decorator] : m_serviceDict)
		if (key == type)
			return decorator.get();
	return nullptr;
}

IService *ServiceLocator::GetService(std::type_index type) {
	if (const ServiceDecorator *decorator = Find(type))
		return decorator->getOriginalService();
	constexpr int CODE = HwCoreErrors::SERVICE_NOT_INITIALIZED_OR_NOT_FOUND;
	std::string message = HwErrorRepository::GetErrorMessage(CODE).value() + " [source:" + NameOf(type) + "]";
	HwException missing = HwExceptionHelper::CreateException(CODE, message, HwExceptionHelper::Args{NameOf(type)});
	Logger().Critical(missing.what());
	throw missing;
}

bool ServiceLocator::HasService(std::type_index type) const {
	return Find(type) != nullptr;
}

bool ServiceLocator::IsServiceStarted(std::type_index type) const {
	const ServiceDecorator *decorator = Find(type);
	if (!decorator)
		return false;
	const AbstractService *service = decorator->serviceAsAbstractService;
	// A service without AbstractService has no status to ask for, but being listed proves that its
	// Start has returned.
	return !service || service->Status() == EnumServiceStatus::STARTED;
}

EnumServiceStatus ServiceLocator::GetServiceStatus(std::type_index type) const {
	const ServiceDecorator *decorator = Find(type);
	if (!decorator)
		return EnumServiceStatus::NOT_STARTED;
	if (decorator->serviceAsAbstractService)
		return decorator->serviceAsAbstractService->Status();
	Logger().Critical("Trying to check status of a service which is implemented with Service API V1 from a V2 API "
					  "method. \"ServiceLocator.Instance.GetServiceStatus(Type)\" method only works with services "
					  "implemnented V2. Please update your service implementation.");
	return EnumServiceStatus::NOT_STARTED;
}

void ServiceLocator::Destroy() {
	// Services end in the order in which they started, so one may end after those it leans on. The
	// entries stay, because GetService<T> keeps the pointers it has handed out.
	for (const auto &[key, decorator] : m_serviceDict)
		decorator->Destroy();
	m_isBooted = false;
}
