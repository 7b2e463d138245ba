/*
 * Stores the player's dragons as bytes and as a document, and loads them back one by one, so that
 * a record that fails its check is reported and left out. Both ways of loading empty the list
 * first and file each dragon under the GUID in its own record. The list and m_haveAllLeft belong
 * together: HasData looks at both in a document to tell a list emptied by play from a lost one.
 */
#include "save/records/SaveData_OwnedMonsters.h"

#include "engine/core/Exception.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"

void SaveData_OwnedMonsters::Write(HwBinaryWriter &writer) const {
	writer.Int32(SaveFormat);
	writer.Int32(int(OwnedMonsters.Count()));
	for (const auto &[guid, monster] : OwnedMonsters)
		monster->Write(writer);
}

// One damaged dragon must not cost the others.
void SaveData_OwnedMonsters::Read(HwBinaryReader &reader) {
	OwnedMonsters.Clear();
	int version = reader.Int32();
	if (version < 1)
		return;
	int count = reader.Int32();
	int errors = 0;
	for (int i = 0; i < count; i++) {
		auto monster = std::make_shared<SaveData_DrawnObject>();
		monster->Read(reader);
		// The check comes after the whole record has been read, because the next one starts right
		// behind it in the bytes.
		if (!monster->m_prefabName.empty() && monster->m_exists_monsterData) {
			OwnedMonsters.Add(monster->m_guid, monster);
			continue;
		}
		errors++;
		const char *what =
			monster->m_prefabName.empty() ? "empty prefab ID" : "null monster data in the DrawnObject definition";
		Globals::ReportError(engine::Format("Found invalid monster save data ({0}) when loading monster number {1} "
											"Other parts of its data may be corrupted as well.",
											what, i));
	}
	if (errors > 0)
		Globals::ReportError("Total errors when loading saved monster data: " + engine::ToText(errors));
	// Write stamps version 1 and adds no flag, so with its bytes the && stops before Bool reads
	// past the last dragon.
	m_haveAllLeft = version >= 2 && reader.Bool();
}

HwSyncObject SaveData_OwnedMonsters::Export() const {
	HwSyncObject monsters;
	// The key is the low 32 bits as a signed number: GUID 3000000000 becomes -1294967296. Import
	// doesn't look at it and uses m_guid.
	for (const auto &[guid, monster] : OwnedMonsters)
		monsters.SetValue(int(uint32_t(guid)), monster->Export());
	HwSyncObject document;
	document.SetValue(0, std::move(monsters));
	if (m_haveAllLeft)
		document.SetValue(1, true);
	return document;
}

void SaveData_OwnedMonsters::Import(const HwSyncObject &document) {
	OwnedMonsters.Clear();
	m_haveAllLeft = document.GetBool(1);
	for (const HwSyncObject &data : document.GetSyncObjectReference(0).GetUnorderedReferences()) {
		if (data.IsEmpty())
			continue;
		auto monster = std::make_shared<SaveData_DrawnObject>();
		try {
			// Thrown into the catch below, so a missing GUID and a failing Import both drop just
			// this entry.
			if (!SaveData_DrawnObject::ValidateDrawnObjectGuid(data))
				throw engine::Exception("It has no GUID");
			monster->Import(data);
		} catch (const std::exception &failure) {
			engine::Log::Exception(failure);
			engine::Log::Error("Found invalid monster in owned monsters list!");
			engine::CrashReporter::Log("Found invalid monster in owned monsters list!");
			continue;
		}
		OwnedMonsters.Add(monster->m_guid, monster);
	}
}

bool SyncData_OwnedMonsters::HasData(const HwSyncObject &document) {
	return !document.GetSyncObjectReference(0).IsEmpty() || document.GetBool(1);
}
