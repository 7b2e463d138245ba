#include "creatures/ProjectileDefinition.h"

#include "ui/GuiManager.h"

UberDictionary<std::string, engine::Def<ProjectileDefinition>> ProjectileDefinition::Definitions{"Definitions",
	"ProjectileDefinition"};

engine::Def<ProjectileDefinition> ProjectileDefinition::TryGetDef(const std::string &id) {
	if (id.empty())
		return nullptr;
	if (engine::Def<ProjectileDefinition> *definition = Definitions.TryGetValue(id))
		return *definition;
	GuiManager::ErrorMessage("Could not find projectile definition with ID: " + id);
	return nullptr;
}
