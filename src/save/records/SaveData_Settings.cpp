/*
 * Lists the options and video counters for saving and loading, with the version that brought each
 * later field.
 */
#include "save/records/SaveData_Settings.h"

#include "save/records/RecordFields.h"

void SaveData_Settings::Fields(RecordFields &f) {
	// What old bytes stand for that lack them.
	if (f.IsLoading()) {
		// Must come before the fields: bytes of version 3 bring the ratio but not the autonomy,
		// which then stays true.
		m_performanceVsBatteryRatio = 1;
		m_campAutonomyOn = true;
	}
	f.Version(Format);
	f(0, m_soundOn);
	f(1, m_musicOn);
	f(2, m_tutorialOn);
	f(3, m_noPurchaseModeOn);
	f(4, m_performanceVsBatteryRatio, 2);
	f(5, m_tapConfirmOn, 3);
	f(6, m_campAutonomyOn, 4);
	f(7, m_playerName, 5);
	f(8, m_rvChaliceWatchCount, 6);
	f(9, m_rvChaliceWatchTime, 6);
	f(10, m_rvDragonSleepWatchCount, 6);
	f(11, m_rvDragonSleepWatchTime, 6);
	f(12, m_isDorviEnabled, 7);
	f(13, m_preferDragonMerge, 8);
}
RECORD_FROM_FIELDS(SaveData_Settings)
