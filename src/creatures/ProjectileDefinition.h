#pragma once

#include "foundation/collections/UberDictionary.h"
#include "foundation/values/Ranges.h"
#include "ui/sound/AudioClipRef.h"

#include <optional>
#include <string>

class ExcelRow;

// A kind of shot: how it looks and sounds, how often it can be fired, and what it does to its target.
class ProjectileDefinition {
public:
	using Clip = engine::Ref<engine::AudioClip>;
	using Bundle = engine::Def<const AudioClips>;

	static constexpr const char *k_DataResourceFileName = "_Data_Projectiles";
	static UberDictionary<std::string, engine::Def<ProjectileDefinition>> Definitions;

	// Load script 8.
	static void LoadProjectileDefinitions();
	// Finds a kind of shot. An empty id gives none, and so does an unknown one after a report.
	static engine::Def<ProjectileDefinition> TryGetDef(const std::string &id);

	bool HasMultishot() const { return BulletsPerShot > 1; }

	// Each sound is a single clip, a bundle, or neither.
	Clip SFX_Chamber() const { return ClipOf(_sfxChamberRef); }
	Clip SFX_InChamberLoop() const { return ClipOf(_sfxInChamberLoopRef); }
	Clip SFX_Shoot() const { return ClipOf(_sfxShootRef); }
	Clip SFX_HitTarget() const { return ClipOf(_sfxHitTargetRef); }
	Bundle SFX_Bundle_Chamber() const { return BundleOf(_sfxChamberRef); }
	Bundle SFX_Bundle_InChamberLoop() const { return BundleOf(_sfxInChamberLoopRef); }
	Bundle SFX_Bundle_Shoot() const { return BundleOf(_sfxShootRef); }
	Bundle SFX_Bundle_HitTarget() const { return BundleOf(_sfxHitTargetRef); }

	std::string ID;
	std::string PrefabName;
	std::string HitParticleEffectPrefabName;
	float MoveSpeed = 0;
	float SecondsToReload = 0;
	// How long a shot stays in the chamber.
	RangeF SecondsToFireRange;
	int BulletsPerShot = 1;
	// The seconds between the shots of a volley.
	float MultishotDelay = 0;
	float DamagePerHit = 0;

private:
	using Sound = std::optional<AudioClipBundleRef>;

	static Clip ClipOf(const Sound &sound);
	static Bundle BundleOf(const Sound &sound);
	void LoadRow(const ExcelRow &row);

	Sound _sfxChamberRef;
	Sound _sfxInChamberLoopRef;
	Sound _sfxShootRef;
	Sound _sfxHitTargetRef;
};
