// What the services of this machine remember must never keep a player out.

#include "platform/local/LocalState.h"

#include "engine/files/Files.h"
#include "support/DataFolder.h"
#include "support/FullDisk.h"
#include "support/Journey.h"

#include <gtest/gtest.h>

TEST(LocalState, ADamagedFileIsSetAsideAndASoundOneKept) {
	constexpr size_t PAGE = 4096;
	// The three pages hold the file's head, its entries and their index. In the fourth round the index names a row that
	// isn't there, and the entries are sound. The fifth damages nothing.
	for (size_t page = 0; page < 5; page++) {
		SCOPED_TRACE(page);
		DataFolder folder;
		auto visit = [] {
			LocalState state;
			Tell(std::to_string(state.Next("inn/visits")));
			state.Commit();
		};
		ASSERT_EQ(Live(visit), "1");

		const std::string path = folder.path + "/local/state.db";
		std::string bytes = engine::Files::Read(path).value();
		ASSERT_EQ(bytes.size(), 3 * PAGE);
		bool isDamaged = page < 3;
		if (isDamaged)
			bytes.replace(page * PAGE, PAGE, PAGE, 'x');
		else if (page == 3)
			// The last byte before the texts stands for row 1, and an 8 for row 0.
			bytes.at(bytes.rfind("countersinn/visits") - 1) = 8;
		engine::Files::Write(path, bytes);

		auto visitOnceThereIsRoom = [&] {
			OnAFullDisk([] {
				LocalState state;
				EXPECT_ANY_THROW(state.Next("inn/visits"); state.Commit());
			});
			visit();
		};
		EXPECT_EQ(Live(visitOnceThereIsRoom), isDamaged ? "1" : "2");
		EXPECT_EQ(engine::Files::Exists(path + ".damaged"), isDamaged);
	}
}
