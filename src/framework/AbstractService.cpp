/*
 * Leads a service through its life: each pre step sets a passing status, and its post step logs
 * and then sets the status reached. Most of the work is in preAwake, which opens the log, fills
 * the dependencies and checks the sub-context.
 */
#include "framework/AbstractService.h"

#include "engine/core/ComponentType.h"
#include "engine/log/Log.h"
#include "framework/Context.h"
#include "framework/HwException.h"

namespace {

std::string NameOf(const AbstractService &service) {
	return engine::detail::TypeName(typeid(service));
}

void LogStep(const char *step, const AbstractService &service) {
	engine::Log::Info(std::string("----------------------------> ") + step + " " + NameOf(service));
}

} // namespace

ServiceDependencyAttribute::ServiceDependencyAttribute(AbstractService &owner, std::type_index dependency)
	: Dependency(dependency) {
	// Members register while their owner is being built; the list lies in the base class and so
	// exists by then. The bare pointers hold because neither side can be copied.
	owner.m_dependencies.push_back(this);
}

AbstractService::AbstractService(std::shared_ptr<ISubContextDef> contextDef) : m_contextDef(std::move(contextDef)) {}

AbstractService::~AbstractService() = default;

void AbstractService::preAwake() {
	m_status = EnumServiceStatus::AWAKING;
	LogStep("preAwake", *this);
	// Must come before resolveDependencies, which writes to this log.
	logger = HwLogger::GetLogWriter(typeid(*this));
	resolveDependencies();
	initSubContextDef();
}

void AbstractService::postAwake() {
	LogStep("postAwake", *this);
	m_status = EnumServiceStatus::AWAKE;
}

void AbstractService::preStart() {
	m_status = EnumServiceStatus::STARTING;
	LogStep("preStart", *this);
}

void AbstractService::postStart() {
	LogStep("postStart", *this);
	m_status = EnumServiceStatus::STARTED;
}

void AbstractService::preDestroy() {
	m_status = EnumServiceStatus::DESTROYING;
	LogStep("preDestroy", *this);
}

void AbstractService::postDestroy() {
	LogStep("postDestroy", *this);
	m_status = EnumServiceStatus::DESTROYED;
}

void AbstractService::initSubContextDef() {
	// A service without a sub-context has nothing to check.
	if (!m_contextDef)
		return;
	m_contextDef->Init();
	std::string reason;
	// A failed check throws out of preAwake, so the status stays AWAKING.
	if (!m_contextDef->Validate(reason))
		throw HwExceptionHelper::CreateException(HwCoreErrors::SDK_SUB_CONTEXT_CANNOT_BE_VALIDATED, typeid(*this),
												 {reason});
}
