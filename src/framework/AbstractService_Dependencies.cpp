// A service gets the others that it wants from the registry.

#include "engine/core/ComponentType.h"
#include "engine/text/Format.h"
#include "framework/AbstractService.h"
#include "framework/HwException.h"
#include "framework/ServiceLocator.h"

// Fetches the wanted services from the registry, in the order in which the members registered, and
// hands each to its member. The log must already be open. A service that isn't found is reported
// anew with both the waiting service and the wanted one; other errors pass through unchanged.
void AbstractService::resolveDependencies() {
	for (ServiceDependencyAttribute *dependency : m_dependencies) {
		IService *service = nullptr;
		try {
			service = ServiceLocator::Instance().GetService(dependency->Dependency);
		} catch (const HwException &failure) {
			if (failure.ErrorCode != HwCoreErrors::SERVICE_NOT_INITIALIZED_OR_NOT_FOUND)
				throw;
			throw HwExceptionHelper::CreateException(HwCoreErrors::SERVICE_DEPENDENCY_NOT_INITIALIZED_OR_NOT_FOUND,
													 typeid(*this), {ServiceLocator::NameOf(dependency->Dependency)});
		}
		dependency->Fill(service);
		logger->Info(engine::Format("Injecting service \"{0}\" as dependency to \"{1}\"",
									engine::detail::TypeName(typeid(*service)),
									engine::detail::TypeName(typeid(*this))));
	}
}
