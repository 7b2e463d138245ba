/*
 * Checks the typed store that sits on top of the engine's preferences, together with the adapter
 * between them. Values are set through the service and then read either through it or as raw
 * preferences, which pins down the format on disk. Restart stands for a new start of the game: it
 * rereads the file and builds a new service, so whatever was not saved is lost.
 */
#include "engine/files/Preferences.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// A data folder of its own, and as many starts as a test wants.
class StoreTest : public testing::Test {
protected:
	StoreTest() { Restart(); }

	void Restart() {
		engine::Preferences::Reload();
		store = std::make_unique<PersistencyService>(
			std::vector<std::shared_ptr<IDataStoreAdapter>>{std::make_shared<PlayerPrefsAdapter>()});
		store->Awake();
	}

	DataFolder folder;
	std::unique_ptr<PersistencyService> store;
};

TEST_F(StoreTest, KeepsEachTypeOverARestart) {
	// Too large for 32 bits, so a long that is cut to an int would show.
	int64_t big = 1'234'567'890'123;
	store->SetInt("number", -5);
	store->SetLong("time", big);
	store->SetFloat("share", 0.25f);
	store->SetFloat("whole", 3);
	store->SetBool("flag", true);
	// Contains the mark that separates a stored value from its type, and must not be split there.
	store->SetString("marked", "a#T#b");
	// Looks just like a typed value of an unknown type, and still has to come back whole as text.
	store->SetString("three parts", "a#T#System.Nothing#T#mscorlib");
	store->SetString("text", "旅人\n");
	// The last argument saves, and with it everything set above; the restart relies on that.
	store->SetBool("off", false, true);

	EXPECT_EQ(engine::Preferences::GetText("time"), "1234567890123#T#System.Int64#T#mscorlib");
	// Longs are kept as text with their type behind them, so "time" stands in the list of strings
	// and there is no list of longs.
	EXPECT_EQ(engine::Preferences::GetText("database_string_Keys"), "time||marked||three parts||text");
	EXPECT_EQ(engine::Preferences::GetText("database_bool_Keys"), "flag||off");
	EXPECT_EQ(engine::Preferences::GetInt("flag"), 1);
	EXPECT_FALSE(engine::Preferences::Has("database_long_Keys"));

	Restart();
	EXPECT_EQ(store->GetInt("number"), -5);
	EXPECT_EQ(store->GetLong("time"), big);
	EXPECT_EQ(store->GetFloat("share"), 0.25f);
	EXPECT_EQ(store->GetFloat("whole"), 3);
	EXPECT_TRUE(store->GetBool("flag"));
	EXPECT_FALSE(store->GetBool("off", true));
	EXPECT_EQ(store->GetString("marked"), "a#T#b");
	EXPECT_EQ(store->GetString("three parts"), "a#T#System.Nothing#T#mscorlib");
	EXPECT_EQ(store->GetString("text"), "旅人\n");
}

TEST_F(StoreTest, TypesAreNameSpacesOfTheirOwn) {
	store->SetInt("a", 5);
	EXPECT_TRUE(store->HasKey("a"));
	// The key exists only as an int, so another type gets its default.
	EXPECT_EQ(store->GetString("a", "x"), "x");
	EXPECT_EQ(store->GetLong("a", 7), 7);
	store->SetString("a", "text");
	EXPECT_EQ(store->GetInt("a"), 5);
	// Listed once for each type that has it; Remove below takes both.
	EXPECT_THAT(store->GetKeys(), ElementsAre("a", "a"));
	store->Remove("a");
	EXPECT_FALSE(store->HasKey("a"));
}

TEST_F(StoreTest, RemovedValuesStayAway) {
	store->SetLong("last_sync_time", 5, true);
	store->SetInt("other", 1, true);
	store->Remove("last_sync_time");
	// Syncing must not bring back a value that was saved before it was removed.
	store->SyncDatabases();
	EXPECT_EQ(store->GetLong("last_sync_time", -1), -1);
	// Somebody else takes a value away; its entry in the list goes at the next start.
	engine::Preferences::Delete("other");
	engine::Preferences::SetText("stranger", "x");
	engine::Preferences::Save();
	Restart();
	EXPECT_TRUE(store->GetKeys().empty());
	// With its last key gone the list itself is deleted too.
	EXPECT_FALSE(engine::Preferences::Has("database_int_Keys"));
	EXPECT_EQ(engine::Preferences::GetText("stranger"), "x");
	// Clears all preferences, also those that the store never wrote.
	store->DeleteAll();
	EXPECT_FALSE(engine::Preferences::Has("stranger"));
}

// What a claim brings must be stored before the claim is.
TEST_F(StoreTest, WhatIsHeldBackComesLaterAndAllElseAtOnce) {
	store->SetInt("bought", 1, true);
	// The disk holds 1 at the start of both passes. Not let go, the 2 stays in memory and the
	// later 3 is held with it, so the restart finds 1, although "login" was saved meanwhile. Let
	// go, the 3 is saved along with "login".
	for (bool isLetGo : {false, true}) {
		engine::Preferences::HoldBack(true);
		store->SetInt("bought", 2, true);
		store->SetInt("bought first", 1, true);
		engine::Preferences::HoldBack(false);
		EXPECT_EQ(store->GetInt("bought"), 2);
		if (isLetGo)
			engine::Preferences::LetGo();
		store->SetInt("bought", 3);
		store->SetInt("login", 1, true);
		Restart();
		EXPECT_EQ(store->GetInt("bought"), isLetGo ? 3 : 1);
		// Never saved, it reads as 0, which equals false; let go, it is 1.
		EXPECT_EQ(store->GetInt("bought first"), isLetGo);
		EXPECT_EQ(store->GetInt("login"), 1);
	}
}

TEST_F(StoreTest, ListenersHearNewValues) {
	std::vector<int32_t> heard;
	store->Broadcaster().AddListener(
		"gems", [&](const std::string &, const std::any &value) { heard.push_back(std::any_cast<int32_t>(value)); });
	store->SetInt("gems", 3);
	store->SetInt("coins", 4);
	store->SetInt("gems", 5);
	// The 4 for "coins" is missing, as listeners are bound to one key.
	EXPECT_THAT(heard, ElementsAre(3, 5));
}

TEST_F(StoreTest, AStoreOfTextsReadsBackTheSame) {
	// Keeps every type as text, with the prefix before each key.
	PlayerPrefsAdapter texts(true, "p_");
	texts.SetInt("a", 12);
	texts.SetFloat("b", 0.5f);
	texts.SetBool("c", true, true);
	// A second adapter, so that the values come from the preferences and not from the first one's
	// memory.
	PlayerPrefsAdapter again(true, "p_");
	EXPECT_EQ(again.GetInt("a"), 12);
	EXPECT_EQ(again.GetFloat("b"), 0.5f);
	EXPECT_TRUE(again.GetBool("c"));
	EXPECT_EQ(engine::Preferences::GetText("p_c"), "True");
}

} // namespace
