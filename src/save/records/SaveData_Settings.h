#pragma once

#include "save/records/SaveRecord.h"

#include <memory>
#include <string>

// What the player has set in the options, their name, and how many videos they have watched for a reward.
struct SaveData_Settings : ISaveFile {
	static constexpr int Format = 8;

	static std::shared_ptr<SaveData_Settings> GetSaveDataObject();
	void InitSettingsFromSaveData() const;

	bool m_soundOn = false;
	bool m_musicOn = false;
	bool m_tutorialOn = false;
	bool m_noPurchaseModeOn = false;
	float m_performanceVsBatteryRatio = 0;
	bool m_tapConfirmOn = false;
	bool m_campAutonomyOn = false;
	std::string m_playerName;
	// Times are file times in UTC.
	int m_rvChaliceWatchCount = 0;
	int64_t m_rvChaliceWatchTime = 0;
	int m_rvDragonSleepWatchCount = 0;
	int64_t m_rvDragonSleepWatchTime = 0;
	bool m_isDorviEnabled = false;
	bool m_preferDragonMerge = false;

	RECORD_OPERATIONS
};
