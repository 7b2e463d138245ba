#pragma once

#include "save/records/SaveData_TimeStamp.h"

#include <memory>
#include <string>
#include <vector>

struct SaveData_DrawnObject;

// What a board object stores besides when it is a dragon: where it lives, what it carries, and how much it can still
// work.
struct SaveData_Monster {
	static constexpr int Format = 2;

	bool IsAtHome() const { return !m_homeLevelID.empty() && m_homeLevelID == m_currentLevelID; }
	void SetHomeAndCurrentIDsToBaseCamp() { m_homeLevelID = m_currentLevelID = "Level_Home"; }

	std::string m_homeLevelID;
	std::string m_currentLevelID;
	bool m_exists_carryObject = false;
	std::shared_ptr<SaveData_DrawnObject> m_carryObject;
	int m_workCapacityLeft = 0;
	std::string m_name;

	RECORD_OPERATIONS
};

// What a dragon home stores: the GUIDs of those inside, and when they wake.
struct SaveData_MonsterHome {
	static constexpr int Format = 1;

	std::vector<uint64_t> m_sleeperGuids;
	std::vector<uint64_t> m_relaxerGuids;
	bool m_existsSleepAppt = false;
	SaveData_TimeStamp m_sleepTimeAppointment;

	RECORD_OPERATIONS
};
