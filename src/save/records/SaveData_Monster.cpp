/*
 * Stores what a dragon carries and where it belongs, and who is inside a dragon home. A carried
 * object is a whole SaveData_DrawnObject, so records can nest.
 */
#include "save/records/SaveData_Monster.h"

#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "save/records/RecordFields.h"
#include "save/records/SaveData_DrawnObject.h"

void SaveData_Monster::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_homeLevelID);
	f(1, m_currentLevelID);
	f.HasFilled(m_exists_carryObject, 2, m_carryObject);
	f(3, m_workCapacityLeft);
	f(4, m_name, 2);
}
RECORD_FROM_FIELDS(SaveData_Monster)

void SaveData_MonsterHome::Fields(RecordFields &f) {
	auto guids = [&](int key, std::vector<uint64_t> &list, const char *who) {
		// Bytes hold the GUIDs as numbers, documents as text.
		if (!f.IsDocument())
			return f.InBytes(list);
		std::vector<std::string> texts;
		for (uint64_t guid : list)
			texts.push_back(engine::ToText(guid));
		f(key, texts);
		if (!f.IsLoading())
			return;
		list.clear();
		for (const std::string &text : texts) {
			// Text that is no number is logged and left out, so "7", "x", "9" gives a list of 7
			// and 9.
			if (std::optional<uint64_t> guid = engine::ParseUInt64(text))
				list.push_back(*guid);
			else
				engine::Log::Error(std::string("Failed to import ") + who + " guid: " + text);
		}
	};
	f.VersionOrReport(Format);
	guids(0, m_sleeperGuids, "sleeper");
	guids(1, m_relaxerGuids, "relaxer");
	if (f.Has(m_existsSleepAppt, 2))
		f(2, m_sleepTimeAppointment);
}
RECORD_FROM_FIELDS(SaveData_MonsterHome)
