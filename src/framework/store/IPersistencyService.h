#pragma once

#include "foundation/collections/EventBroadcaster.h"
#include "framework/IService.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A value of the store, in the order in which its types are gone through.
using StoredValue = std::variant<int32_t, int64_t, float, std::string, bool>;

// The read side of a store. What is absent, or no value of that type, reads as the default.
class IRDataStore {
public:
	virtual ~IRDataStore() = default;
	// Gives the value with the type that it was stored as, or none.
	virtual std::optional<StoredValue> Get(const std::string &key) = 0;
	virtual bool HasKey(const std::string &key) = 0;
	virtual float GetFloat(const std::string &key, float defaultValue = 0) = 0;
	virtual int64_t GetLong(const std::string &key, int64_t defaultValue = 0) = 0;
	virtual int32_t GetInt(const std::string &key, int32_t defaultValue = 0) = 0;
	virtual std::string GetString(const std::string &key, std::string_view defaultValue = {}) = 0;
	virtual bool GetBool(const std::string &key, bool defaultValue = false) = 0;
};

// The write side. A flush brings everything to disk.
class IWDataStore {
public:
	virtual ~IWDataStore() = default;
	virtual void Set(const std::string &key, const StoredValue &value) = 0;
	virtual void SetFloat(const std::string &key, float value, bool flush = false) = 0;
	virtual void SetLong(const std::string &key, int64_t value, bool flush = false) = 0;
	virtual void SetInt(const std::string &key, int32_t value, bool flush = false) = 0;
	virtual void SetString(const std::string &key, std::string_view value, bool flush = false) = 0;
	virtual void SetBool(const std::string &key, bool value, bool flush = false) = 0;
	virtual void Remove(const std::string &key) = 0;
	virtual void DeleteAll() = 0;
	virtual std::vector<std::string> GetKeys() = 0;
	virtual void PersistData() = 0;
};

// A place where values are kept.
class IDataStoreAdapter : public IWDataStore, public IRDataStore, public IListenable<std::string> {};

// Small values that outlive the run: flags, counters, ids, times. Each type is a name space of its own, so one key may
// hold a number and a text. Listeners hear a key with its new value.
class IPersistencyService : public virtual IService,
							public IWDataStore,
							public IRDataStore,
							public IListenable<std::string> {};
