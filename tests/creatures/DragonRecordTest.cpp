#include "creatures/dragons/Monster.h"
#include "save/records/SaveData_DrawnObject.h"
#include "support/Dragons.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

// A dragon must take every value of its record from a save, and give it to the next one.
TEST(DragonRecord, ComesBackWhole) {
	EmptyCamp camp;
	engine::Ref<Monster> dragon = Hatch();
	camp.Run(1);
	auto document = nlohmann::json::parse(dragon->GetMonsterSaveDataObject().Export().WriteToJson());
	constexpr int CARRIED = 2;
	for (int key = 0; key < 50; key++)
		if (key != CARRIED)
			document.emplace(std::to_string(key), 1);
	SaveData_Monster saved;
	saved.Import(HwSyncObject(document.dump()));
	dragon->InitMonsterFromSaveData(saved);
	EXPECT_EQ(dragon->GetMonsterSaveDataObject().Export().WriteToJson(), saved.Export().WriteToJson());
}
