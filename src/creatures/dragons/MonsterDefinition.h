#pragma once

#include "creatures/BeingDefinition.h"
#include "creatures/dragons/MonsterTypeID.h"

// A kind of dragon: one level of one breed. Its row has all the columns of an object and a few more, and it joins the
// same registry, so that dragons are made, merged and saved like anything else.
class MonsterDefinition : public BeingDefinition {
public:
	static const std::vector<std::string> k_DataResourceFileNames;
	static constexpr float k_fastSpeedMultiplierOnWalkSpeed = 2;

	// Load script 9.
	static void LoadMonsterDefs();
	void LoadRowMonsterData(const ExcelRow &row);

	std::string InfoPanelHeadlineText() const override;
	// Empty for the types that have no name.
	std::string GetMonsterTypeLocalizedString() const;

	MonsterTypeID MonsterType = MonsterTypeID::NONE;
	// Whether such a dragon harvests without being told.
	bool Harvests = false;
	float HarvestSpeedMultiplier = 1;
	float BuildSpeedMultiplier = 1;
	// The actions that a sleep gives it.
	int WorkCapacity = 0;
};
