#include "save/records/SaveData_DrawnObject.h"
#include "support/Dragons.h"
#include "sync/HwSyncObject.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using Json = nlohmann::json;

namespace {

template <class Record>
Json ToJson(const Record &record) {
	return Json::parse(record.Export().WriteToJson());
}

// Puts something under each key from the first on that the record knows, whatever its type.
template <class Record>
void Fill(Json &document, int first) {
	for (int i = first; i < first + 20; i++) {
		std::string key = std::to_string(i);
		for (const Json &value : {Json(1), Json(true), Json({{"0", 1}})})
			try {
				document[key] = value;
				Record record;
				record.Import(HwSyncObject(document.dump()));
				if (ToJson(record).contains(key))
					break;
			} catch (const InvalidCastException &) {
			}
	}
}

} // namespace

// Whatever a save holds of a dragon must be in the next save too, also values that are still to come. The same goes for
// all other things, for a dragon's record is theirs with a part of its own.
TEST(DragonRecord, ComesBackWhole) {
	EmptyCamp camp;
	engine::Ref<Monster> dragon = Hatch();
	Json document = ToJson(*dragon->GetSaveDataObject());
	dragon->DestroyDrawnObject();
	camp.Run(0.1f);

	// The keys before these have their values, or are for other kinds.
	Fill<SaveData_Monster>(document["15"], 5);
	Fill<SaveData_DrawnObject>(document, 28);
	auto saved = std::make_shared<SaveData_DrawnObject>();
	saved->Import(HwSyncObject(document.dump()));
	document = ToJson(*saved);
	engine::Ref<DrawnObject> loaded = DrawnObject::LoadFromSave_Entity(saved, false);
	EXPECT_THAT(Json::diff(document, ToJson(*loaded->GetSaveDataObject())), testing::IsEmpty());
}
