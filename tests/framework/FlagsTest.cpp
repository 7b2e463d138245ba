/*
 * Follows the configuration functions as their sources appear one after another: no services, then
 * a store and a backend, then chosen dates, then a context with test variants. The order matters,
 * because ServiceLocator, the clock and the contexts are shared by the whole process, and the
 * early checks need them unfilled. The functions are called again after each change and must give
 * the new answer.
 */
#include "framework/BrightmarrowAppConfig.h"

#include "engine/core/Clock.h"
#include "engine/log/CrashReporter.h"
#include "engine/time/DateTime.h"
#include "framework/Context.h"
#include "framework/ServiceLocator.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"
#include "framework/timer/TimerService.h"
#include "support/DataFolder.h"
#include "sync/backend/GameBackendService.h"

#include <gtest/gtest.h>

using namespace BrightmarrowAppConfig;

namespace {

// A backend whose availability the test switches by hand.
class Backend final : public GameBackendService {
public:
	bool IsAvailable() override { return available; }
	void Start() override {}

	bool available = true;
};

TEST(FlagsTest, ComeFromTheStoreTheTestAndTheDate) {
	DataFolder folder;
	// No service is loaded yet, so these are the values used without a store.
	EXPECT_EQ(AUTO_SAVE_INTERVAL(), 300);
	EXPECT_EQ(PREMIUM_LAND_2_STATE(), 2);

	auto store = std::make_shared<PersistencyService>(
		std::vector<std::shared_ptr<IDataStoreAdapter>>{std::make_shared<PlayerPrefsAdapter>()});
	auto backend = std::make_shared<Backend>();
	ServiceLocator::Instance().LoadServices(
		ServiceBatch().Add<IPersistencyService>(store).Add<IGameBackendService>(backend).Add<ITimerService>(
			std::make_shared<TimerService>()));
	EXPECT_EQ(RV_CHALICE_COOLDOWN(), -1);
	EXPECT_TRUE(ASSET_BUNDLE_ENABLED());
	EXPECT_FALSE(LOOT_BOX_INFO_ENABLED());
	store->SetInt("autoSaveInterval", 60);
	store->SetBool("baby_dragon_pack_three_enabled", true);
	EXPECT_EQ(AUTO_SAVE_INTERVAL(), 60);

	// Both ends of a window are outside.
	auto at = [](const char *time) { engine::Clock::SetUtcTicks(engine::DateTime::Parse(time)->Ticks()); };
	// The state is 3 from one second after the start to one second before the end, and 2 at both
	// ends themselves.
	for (auto [time, state] : std::vector<std::pair<const char *, int>>{{"2018-07-31T10:00:00Z", 2},
																		{"2018-07-31T10:00:01Z", 3},
																		{"2018-08-09T09:59:59Z", 3},
																		{"2018-08-09T10:00:00Z", 2}}) {
		at(time);
		EXPECT_EQ(PREMIUM_LAND_2_STATE(), state) << time;
		// The store says true since the lines above, yet the flag stays off outside its own dates.
		EXPECT_FALSE(BABY_DRAGON_PACK_3_ENABLED()) << time;
	}
	at("2019-05-10T00:00:00Z");
	EXPECT_TRUE(BABY_DRAGON_PACK_3_ENABLED());
	// Date and stored value stay the same, so the backend alone turns the flag off.
	backend->available = false;
	EXPECT_FALSE(BABY_DRAGON_PACK_3_ENABLED());
	// The set time would otherwise stay for whatever runs next in this process.
	engine::Clock::UseSystemTime();

	EXPECT_FALSE(ALARM_BONUSES_ENABLED());
	EXPECT_EQ(LOCKED_CHEST_TIER_CONST(), 2);
	EXPECT_EQ(MIRT_REFRESH_TIME(), 24);
	EXPECT_EQ(EGG_BANK_DATA().pricing.value, 150);
	ContextBuilder()
		.BeginContext("qdsettingsctx")
		.PutData("abonus_enabled", true)
		.PutData("nest_drop_variant", 2)
		.PutData("skip_camp_quest_variant", 3);
	EXPECT_TRUE(ALARM_BONUSES_ENABLED());
	EXPECT_EQ(NEST_DROP_TEST_VARIANT(), NestDropVariant::High);
	// Earlier records may exist, so the count is taken first. Variant 3 must give the multiplier 1
	// and add exactly one record.
	size_t reports = engine::CrashReporter::Records().size();
	EXPECT_EQ(LOW_COST_SKIP_CAMP_QUEST_MULTIPLIER(), 1);
	EXPECT_EQ(engine::CrashReporter::Records().size(), reports + 1);
}

} // namespace
