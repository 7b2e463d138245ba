/*
 * Fills a static table of projectile kinds from a data sheet and looks them up by id.
 * LoadProjectileDefinitions makes one definition per row and LoadRow fills it, so lookups find
 * nothing until the load has run. The sound getters turn an optional reference into a clip or a
 * bundle through ClipOf and BundleOf.
 */
#include "creatures/ProjectileDefinition.h"

#include "board/kinds/RowReader.h"
#include "engine/audio/AudioClip.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"

UberDictionary<std::string, engine::Def<ProjectileDefinition>> ProjectileDefinition::Definitions{
	"Definitions", "ProjectileDefinition"};

void ProjectileDefinition::LoadProjectileDefinitions() {
	ExcelTextDatabase sheet({k_DataResourceFileName});
	for (const ExcelRow &row : sheet.Rows) {
		// A row without an id could not be looked up, so it is passed over.
		if (!row["Projectile ID"].HasValue())
			continue;
		engine::Def<ProjectileDefinition> definition = MakeDef<ProjectileDefinition>();
		definition->LoadRow(row);
		Definitions.Add(definition->ID, definition);
	}
}

void ProjectileDefinition::LoadRow(const ExcelRow &excelRow) {
	RowReader row(excelRow);
	row.Read("Projectile ID", ID);
	row.Read("Prefab", PrefabName);
	row.Read("Hit Effect Prefab", HitParticleEffectPrefabName);
	row.Read("Move Speed", MoveSpeed);
	row.Read("Reload Seconds", SecondsToReload);
	float seconds = excelRow["Seconds to Fire"].Float();
	float deviation = excelRow["Seconds to Fire Deviation"].Float();
	// The sheet gives a middle and a deviation: 2 seconds with a deviation of 0.5 becomes the
	// range 1.5 to 2.5.
	SecondsToFireRange = {seconds - deviation, seconds + deviation};
	row.ReadFilled("Bullets per Shot", BulletsPerShot);
	// HasMultishot looks at BulletsPerShot, so that column must be read before this test. With one
	// bullet the delay column is not read at all; with more, a missing delay is reported but the
	// row is kept.
	if (HasMultishot() && !row.ReadFilled("Multishot Delay", MultishotDelay))
		Globals::ReportError(
			"Projectile Definition has multiple bullets per shot, but no multishot delay is defined: " + ID);
	row.Read("Damage per Hit", DamagePerHit);
	row.ReadFilled("SFX - Chamber", _sfxChamberRef);
	row.ReadFilled("SFX - Loop", _sfxInChamberLoopRef);
	row.ReadFilled("SFX - Shoot", _sfxShootRef);
	row.ReadFilled("SFX - Hit", _sfxHitTargetRef);
}

engine::Def<ProjectileDefinition> ProjectileDefinition::TryGetDef(const std::string &id) {
	if (id.empty())
		return nullptr;
	if (engine::Def<ProjectileDefinition> *definition = Definitions.TryGetValue(id))
		return *definition;
	Globals::ReportError("Could not find projectile definition with ID: " + id);
	return nullptr;
}

// A sound that the sheet left out gives null here and in BundleOf, so callers must expect it.
ProjectileDefinition::Clip ProjectileDefinition::ClipOf(const Sound &sound) {
	return sound ? sound->AudioClip() : nullptr;
}

ProjectileDefinition::Bundle ProjectileDefinition::BundleOf(const Sound &sound) {
	return sound ? sound->AudioBundleClip() : nullptr;
}
