/*
 * Gives a sync test a running engine over a temporary data folder, and a store behind
 * HwSyncManager. The constructor makes the folder, points files and preferences at it and only
 * then starts the engine. StartStore hands a new store to the manager and gathers its sync errors
 * in events. The destructor lets go of the manager before it stops the engine, and deletes the
 * folder last.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/core/LogSink.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "sync/HwSyncManager.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

// The error lines of the log while it lives.
class Errors {
public:
	Errors() { engine::Log::Add(m_sink); }
	~Errors() { engine::Log::Remove(m_sink); }
	// Leaves the list empty, so the next call gives only the errors that came after this one.
	std::vector<std::string> Take() { return std::exchange(m_sink->lines, {}); }

private:
	struct Sink : engine::LogSink {
		void Write(const engine::LogMessage &message) override {
			if (message.type == engine::LogType::Error)
				lines.emplace_back(message.text);
		}
		std::vector<std::string> lines;
	};
	std::shared_ptr<Sink> m_sink = std::make_shared<Sink>();
};

// An engine without a picture, with a data folder of its own.
class SyncFixture : public testing::Test {
protected:
	// The name is joined straight onto disk, which must therefore end in a slash.
	explicit SyncFixture(const std::string &disk = testing::TempDir()) : folder(disk + "wyrmhold-XXXXXX") {
		// mkdtemp writes the real name over the six X in the string itself.
		if (!mkdtemp(folder.data()))
			throw std::runtime_error("no folder for the test");
		engine::Files::SetDataFolder(folder);
		engine::Preferences::Reload();
		engine::Engine::Start({.dataFolder = "", .picture = false, .sound = false});
	}
	~SyncFixture() override {
		HwSyncManager::Instance = nullptr;
		HwSyncManager::SetEnabled(false);
		engine::Engine::Stop();
		engine::Files::Delete(folder);
	}

	template <class Store>
	std::shared_ptr<Store> StartStore() {
		struct Host : engine::Component {};
		auto store = std::make_shared<Store>();
		HwSyncManager::CreateInstance(store, engine::SceneObject::Create("Host")->template Add<Host>());
		HwSyncManager::SetEnabled(true);
		store->OnSyncErrorEvent.Add(
			[this](const std::string &code, const std::string &message) { events.push_back(code + ": " + message); });
		return store;
	}

	std::string folder;
	// What the engine gave up with.
	std::vector<std::string> events;
};
