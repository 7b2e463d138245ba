/*
 * Keeps the template once found; an empty name never reaches the database.
 */
#include "foundation/assets/PrefabRef.h"

#include "foundation/assets/PrefabDB.h"

engine::Ref<engine::Template> PrefabRef::Prefab() const {
	if (!_prefab && !_prefabName.empty())
		_prefab = PrefabDB::GetPrefab(_prefabName);
	return _prefab;
}
