// The history of the versions that a player has run, and the migrators between them.

#include "framework/HwAppVersionTracker.h"

#include "engine/core/Exception.h"
#include "foundation/text/HwJson.h"
#include "framework/Context.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "support/Journey.h"

#include <gmock/gmock.h>

using namespace CoreAppConsts::Context;
using HwAppVersionTracker::PERSISTENCY__CORE_APP_VERSION_TRACK_DATA;

namespace {

// Tells each of its steps. The one to 1.4.0 fails.
class Migrator final : public AbstractVersionChangeMigrator {
public:
	using AbstractVersionChangeMigrator::AbstractVersionChangeMigrator;
	void Backup() override { Tell("backup "); }
	bool Migrate() override {
		Tell(MigratorKey() + " ");
		// The key is told before the failure, so the trace shows which step was tried before the
		// rollback.
		if (ToVersion() == "1.4.0")
			throw engine::Exception("It fails.");
		return true;
	}
	void Rollback() override { Tell("rollback "); }
	void Destroy() override { Tell("destroy "); }
};

// Gives what the migrators did at a start of this version, and the stored history after it.
std::string StartOf(const char *version, bool damagesHistory = false) {
	// Each start is a life of its own, but the stored history passes from one to the next, which
	// lets a test chain several starts.
	return Live([=] {
		// The list opens with a null entry, which the start has to get past.
		HwAppVersionTracker::Migrators migrators = {nullptr};
		for (auto [from, to] :
			 {std::pair("0.0.0", "1.2.0"), {"1.2.0", "1.3.0"}, {"1.3.0", "1.4.0"}, {"0.0.0", "1.5.0"}})
			migrators.push_back(std::make_shared<Migrator>(from, to));
		// The context must be filled before the Journey is built, because the history is already
		// written once the Journey stands.
		ContextBuilder()
			.BeginContext(NAME)
			.PutData(KEY__VERSION_TRACKING_ENABLED, "True")
			.PutData(KEY__BUNDLE_VERSION, version)
			.PutData(KEY__VERSION_CHANGE_MIGRATOR_MAP, migrators);
		Journey journey;
		IPersistencyService &store = *HwServices::GetDB();
		auto history = HwJson::Deserialize<VersionTrackData>(store.GetString(PERSISTENCY__CORE_APP_VERSION_TRACK_DATA));
		for (const VersionChangeRecord &record : history.value().VersionChangeHistory)
			Tell("[" + std::to_string(record.Index) + (int(record.Action) ? " update " : " install ") +
				 record.ToVersion + "]");
		// The text is cut inside a key, so the next start can't parse it.
		if (damagesHistory)
			store.SetString(PERSISTENCY__CORE_APP_VERSION_TRACK_DATA, "{\"versionCh", true);
	});
}

} // namespace

TEST(VersionTracker, IsOffUnlessItIsAskedFor) {
	Journey journey;
	EXPECT_FALSE(HwServices::GetDB()->HasKey(PERSISTENCY__CORE_APP_VERSION_TRACK_DATA));
}

TEST(VersionTracker, RunsTheMigratorOfEachStepOnce) {
	const std::string two = "[1 install 1.2.0][2 update 1.3.0]";
	// No earlier version is stored, so this is an install, and the migrator from 0.0.0 to 1.2.0
	// stays idle.
	EXPECT_EQ(StartOf("1.2.0"), "[1 install 1.2.0]");
	EXPECT_EQ(StartOf("1.3.0"), "backup 1.2.0_1.3.0 destroy " + two);
	EXPECT_EQ(StartOf("1.3.0"), two);
	// A failed step is rolled back and then destroyed, yet 1.4.0 enters the history just as a
	// successful update does.
	EXPECT_EQ(StartOf("1.4.0", true), "backup 1.3.0_1.4.0 rollback destroy " + two + "[3 update 1.4.0]");
	EXPECT_EQ(StartOf("1.5.0"), "[1 update 1.5.0]") << "a damaged history begins anew, and nothing migrates";
}
