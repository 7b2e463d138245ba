/*
 * Declares a key-value store that keeps typed values in memory and works with a changeable list of
 * adapters behind it. The cache has one map for each alternative of StoredValue, so the same key
 * can stand under two types at once, and a typed read and a typed write have to agree on the type.
 * Adapters are held by shared pointers, so the service keeps them alive together with whoever
 * handed them in.
 */
#pragma once

#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"

#include <array>
#include <memory>
#include <unordered_map>
#include <vector>

// Answers every read from memory, and passes every write on to its adapters.
class PersistencyService final : public AbstractService, public IPersistencyService {
public:
	explicit PersistencyService(std::vector<std::shared_ptr<IDataStoreAdapter>> adapters);

	// Stores the value under its own type.
	void Set(const std::string &key, const StoredValue &value) override;
	void SetFloat(const std::string &key, float value, bool flush = false) override;
	void SetLong(const std::string &key, int64_t value, bool flush = false) override;
	void SetInt(const std::string &key, int32_t value, bool flush = false) override;
	// The view is borrowed for the call, so the text has to be copied into a std::string before it
	// can live in the cache.
	void SetString(const std::string &key, std::string_view value, bool flush = false) override;
	void SetBool(const std::string &key, bool value, bool flush = false) override;
	void Remove(const std::string &key) override;
	void DeleteAll() override;
	std::vector<std::string> GetKeys() override;
	void PersistData() override;
	// The first type that has the key answers.
	std::optional<StoredValue> Get(const std::string &key) override;
	bool HasKey(const std::string &key) override;
	float GetFloat(const std::string &key, float defaultValue = 0) override;
	int64_t GetLong(const std::string &key, int64_t defaultValue = 0) override;
	int32_t GetInt(const std::string &key, int32_t defaultValue = 0) override;
	std::string GetString(const std::string &key, std::string_view defaultValue = {}) override;
	bool GetBool(const std::string &key, bool defaultValue = false) override;
	void Awake() override;
	void Start() override;
	void Destroy() override;
	EventBroadcaster<std::string> &Broadcaster() override { return m_broadcaster; }

	void AddDatabase(std::shared_ptr<IDataStoreAdapter> adapter);
	void RemoveDatabase(const std::shared_ptr<IDataStoreAdapter> &adapter);
	void SyncDatabases();

private:
	template <class T>
	void Store(const std::string &key, T value, bool flush);
	// Being const, it can't use operator[] on the maps, so a read can't leave an empty entry
	// behind for a missing key.
	template <class T>
	T Read(const std::string &key, T defaultValue) const;
	// Static: it reaches neither the cache nor the broadcaster, just the adapter it is given.
	static void WriteTo(IDataStoreAdapter &adapter, const std::string &key, const StoredValue &value, bool flush);
	void LocalToForeignSync(bool flush);
	void ForeignToLocalSync();

	// A map for each type, in the order of StoredValue.
	std::array<std::unordered_map<std::string, StoredValue>, std::variant_size_v<StoredValue>> m_localCache;
	std::vector<std::shared_ptr<IDataStoreAdapter>> m_adapters;
	EventBroadcaster<std::string> m_broadcaster;
};
