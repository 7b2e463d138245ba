#pragma once

#include "engine/text/EnumNames.h"

#include <memory>
#include <string>
#include <vector>

class JsonMembers;

// One step from a version of the app to the next one that the player ran.
struct VersionChangeRecord {
	enum class EnumAction { INSTALL, UPDATE };

	void Members(JsonMembers &json);
	std::string ToLogString() const;

	// The first record has the index 1.
	int Index = 0;
	EnumAction Action = EnumAction::INSTALL;
	// Seconds since 1970, as text.
	std::string Timestamp;
	std::string FromVersion;
	int FromBuildNumber = 0;
	std::string ToVersion;
	int ToBuildNumber = 0;
};
ENUM_NAMES(VersionChangeRecord::EnumAction, INSTALL, UPDATE)

// All of those steps, oldest first.
struct VersionTrackData {
	void Members(JsonMembers &json);
	std::string ToLogString() const;

	std::vector<VersionChangeRecord> VersionChangeHistory;
	std::string LastTrackedVersion;
	int LastTrackedBuildNumber = 0;
	int CurrentIndex = 0;
};

// Brings what is stored from exactly one version to exactly one other.
class IVersionChangeMigrator {
public:
	virtual ~IVersionChangeMigrator() = default;
	virtual std::string FromVersion() const = 0;
	virtual std::string ToVersion() const = 0;
	virtual std::string MigratorKey() const = 0;
	virtual void Backup() = 0;
	virtual bool Migrate() = 0;
	// Runs when Migrate has thrown.
	virtual void Rollback() = 0;
	virtual void Destroy() = 0;
};

// Holds the two versions of a step, so that a migrator only needs to say what it does between them.
class AbstractVersionChangeMigrator : public IVersionChangeMigrator {
public:
	AbstractVersionChangeMigrator(std::string from, std::string to) : m_from(std::move(from)), m_to(std::move(to)) {}
	std::string FromVersion() const override { return m_from; }
	std::string ToVersion() const override { return m_to; }
	std::string MigratorKey() const override;

private:
	std::string m_from;
	std::string m_to;
};

// The migrator of a step that changes nothing.
class EmptyVersionChangeMigrator final : public AbstractVersionChangeMigrator {
public:
	using AbstractVersionChangeMigrator::AbstractVersionChangeMigrator;
	void Backup() override {}
	bool Migrate() override { return true; }
	void Rollback() override {}
	void Destroy() override {}
};

// Keeps in the store which versions of the app the player has run, and runs the migrator of each step once. The start
// calls it only when "versiontrackingenabled" of the context "ctx/coreapp" is the text "true".
namespace HwAppVersionTracker {

using Migrators = std::vector<std::shared_ptr<IVersionChangeMigrator>>;

inline constexpr const char *PERSISTENCY__CORE_APP_VERSION_TRACK_DATA = "sttg/coreapp/versiontrackdata";
inline constexpr const char *EMPTY_VERSION = "0.0.0";
inline constexpr int EMPTY_BUILD_NUMBER = 0;

// The history as the last Track has left it.
inline VersionTrackData TrackData;

// Takes the Migrators that the same context holds under "versionchangemigratormap".
void Init();
void Track();
// False when the step has no migrator, or when that fails. Nothing that a migrator throws gets out.
bool runMigrator(const std::string &i_fromVersion, const std::string &i_toVersion);

std::string getVersionStr(const std::string &i_versionNumber, int i_buildNumber);
std::string getMigratorKey(const std::string &i_fromVersion, const std::string &i_toVersion);

} // namespace HwAppVersionTracker
