/*
 * Runs an engine around each test of a sync store. StartStore makes a store the one that
 * HwSyncManager works with, hosted by a component in the scene, and gathers its errors in events.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "support/DataFolder.h"
#include "sync/HwSyncManager.h"

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

// An engine without a picture, with a data folder of its own.
class SyncFixture : public testing::Test {
protected:
	explicit SyncFixture(const std::string &disk = testing::TempDir()) : m_dataFolder(disk) {
		engine::Engine::Start({.dataFolder = "", .picture = false, .sound = false});
	}
	~SyncFixture() override {
		// The static manager would outlive the test, so it is dropped before the engine that runs
		// its host stops.
		HwSyncManager::Instance = nullptr;
		HwSyncManager::SetEnabled(false);
		engine::Engine::Stop();
	}

	template <class Store>
	std::shared_ptr<Store> StartStore() {
		struct Host : engine::Component {};
		auto store = std::make_shared<Store>();
		HwSyncManager::CreateInstance(store, engine::SceneObject::Create("Host")->template Add<Host>());
		HwSyncManager::SetEnabled(true);
		// The listener holds this, so the store must raise no errors once the fixture is gone.
		store->OnSyncErrorEvent.Add(
			[this](const std::string &code, const std::string &message) { events.push_back(code + ": " + message); });
		return store;
	}

	DataFolder m_dataFolder;
	// Declared after m_dataFolder, as members are initialized in that order.
	const std::string &folder = m_dataFolder.path;
	// What the engine gave up with.
	std::vector<std::string> events;
};
