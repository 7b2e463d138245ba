#include "creatures/ProjectileDefinition.h"

#include "foundation/Reports.h"

UberDictionary<std::string, engine::Def<ProjectileDefinition>> ProjectileDefinition::Definitions{
	"Definitions", "ProjectileDefinition"};

engine::Def<ProjectileDefinition> ProjectileDefinition::TryGetDef(const std::string &id) {
	if (id.empty())
		return nullptr;
	if (engine::Def<ProjectileDefinition> *definition = Definitions.TryGetValue(id))
		return *definition;
	Globals::ReportError("Could not find projectile definition with ID: " + id);
	return nullptr;
}
