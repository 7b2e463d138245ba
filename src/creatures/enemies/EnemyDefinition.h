#pragma once

#include "creatures/BeingDefinition.h"

// A kind of enemy: how fast it is, how often it thinks of mischief, and of which. Its row has all the columns of an
// object and a few more, and it joins the same registry.
class EnemyDefinition : public BeingDefinition {
public:
	static constexpr const char *k_DataResourceFileName = "_Data_Enemy Definitions";

	// Load script 10.
	static void LoadEnemyDefs();

	// The seconds between two decisions.
	RangeF IdleTimeRange;
	float Chance_EvilAction = 0;
	// The distance from which the enemy can kill a square.
	float AttackObjectRange = 0;
	float Weight_Break = 0;
	float Weight_KillTile = 0;
	float Weight_Steal = 0;
	bool Breaks = false;
	bool KillsTiles = false;
	bool Steals = false;
	int Break_UpToLevel = 0;
	RangeF SecondsToAttackForRange;
	// The deepest level of dead land that it leaves.
	int KillTile_UpToLevel = 0;
	float KillTile_Seconds = 0;
	// Sheets may hold these two, but nothing is ever stolen.
	int Steal_UpToLevel = 0;
	float Steal_SecondsPerLevel = 0;
	std::string ChannelSpellPrefabEffectName;

private:
	void LoadRowEnemyData(const ExcelRow &row);
};
