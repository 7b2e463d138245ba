/*
 * Stores the enemy director and the places where enemies appear. The director's two states go
 * through StateField, which picks number or name by the kind of storage; the other values are
 * passed straight to the field list.
 */
#include "save/records/SaveData_Enemies.h"

#include "foundation/Globals.h"
#include "save/records/RecordFields.h"

namespace {

// Bytes hold the state's name, documents its number.
template <class State>
void StateField(RecordFields &f, int key, State &state) {
	if (f.IsDocument()) {
		// Wave of OnslaughtStateID is stored as 2, so reordering the enumerators would change the
		// meaning of saved documents.
		int number = int(state);
		f(key, number);
		if (f.IsLoading())
			state = State(number);
	} else {
		// Here the name counts, so a renamed enumerator would no longer match saved bytes.
		std::string name = engine::ToText(state);
		f(key, name);
		if (f.IsLoading())
			state = Globals::GetEnumValue<State>(name);
	}
}

} // namespace

void SaveData_EnemyDirector::Fields(RecordFields &f) {
	f.Version(Format);
	StateField(f, 0, m_spawnState);
	StateField(f, 1, m_onslaughtState);
	f(2, m_normalSpawnIntervalSeconds);
	f(3, m_numToSpawnThisInterval);
	f(4, m_totalSpawned_Normal);
	f(5, m_numSpawned_thisOnslaught);
	f(6, m_numSpawnedThisInterval);
	f(7, m_onslaughtWave);
	f(8, m_numToSpawnThisOnslaught);
	f(9, m_onslaughtTimeRange);
	f(10, m_spawnTimer);
	f(11, m_onslaughtTimer);
	f(12, m_onslaughtRapidSpawnTimer);
	f(13, m_initialSpawnPointItemLevelTotal);
}
RECORD_FROM_FIELDS(SaveData_EnemyDirector)

void SaveData_EnemyNexus::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_enemyPrefabName);
	f(1, m_spawned);
}
RECORD_FROM_FIELDS(SaveData_EnemyNexus)
