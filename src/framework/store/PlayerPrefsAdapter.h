#pragma once

#include "framework/store/IPersistencyService.h"

#include <array>
#include <unordered_map>
#include <vector>

// Keeps the store's values in the engine's preferences, with a list of keys for each type, so that they are found again
// at the next start. Keys must hold neither "||" nor "#T#".
class PlayerPrefsAdapter final : public IDataStoreAdapter {
public:
	static constexpr const char *DELIMETER = "||";
	static constexpr const char *TYPE_DELIMETER = "#T#";
	static constexpr const char *KEY_FLOAT_KEYS = "database_float_Keys";
	static constexpr const char *KEY_INT_KEYS = "database_int_Keys";
	static constexpr const char *KEY_STRING_KEYS = "database_string_Keys";
	static constexpr const char *KEY_BOOL_KEYS = "database_bool_Keys";
	static constexpr const char *KEY_LONG_KEYS = "database_long_Keys";

	explicit PlayerPrefsAdapter(bool onlyUseStrings = false, std::string prefix = {});

	void Set(const std::string &key, const StoredValue &value) override;
	void SetFloat(const std::string &key, float value, bool flush = false) override;
	void SetLong(const std::string &key, int64_t value, bool flush = false) override;
	void SetInt(const std::string &key, int32_t value, bool flush = false) override;
	void SetString(const std::string &key, std::string_view value, bool flush = false) override;
	void SetBool(const std::string &key, bool value, bool flush = false) override;
	void Remove(const std::string &key) override;
	// Deletes everything in the preferences, also what others wrote.
	void DeleteAll() override;
	std::vector<std::string> GetKeys() override;
	void PersistData() override;
	std::optional<StoredValue> Get(const std::string &key) override;
	bool HasKey(const std::string &key) override;
	float GetFloat(const std::string &key, float defaultValue = 0) override;
	int64_t GetLong(const std::string &key, int64_t defaultValue = 0) override;
	int32_t GetInt(const std::string &key, int32_t defaultValue = 0) override;
	std::string GetString(const std::string &key, std::string_view defaultValue = {}) override;
	bool GetBool(const std::string &key, bool defaultValue = false) override;
	EventBroadcaster<std::string> &Broadcaster() override { return m_broadcaster; }

private:
	// A type, as its place among those of StoredValue.
	using Type = size_t;

	void Store(Type type, const std::string &key, const StoredValue &value, bool flush);
	void ReadKeys();
	void WriteKeys();
	void AddKey(Type type, const std::string &key);
	std::optional<Type> GetTypeForKey(const std::string &key) const;

	// A number with its type, as text: "5#T#System.Int64#T#mscorlib".
	static std::string SerializeObject(const StoredValue &value);
	static std::optional<StoredValue> DeserializeObject(std::string_view text);
	static std::string GetTypeAndAssemblyString(Type type);
	static std::string ConvertObjectToString(const StoredValue &value);

	std::array<std::vector<std::string>, std::variant_size_v<StoredValue>> m_keys;
	std::unordered_map<std::string, Type> m_typeLookupTable;
	bool m_onlyUseStrings;
	std::string m_prefix;
	EventBroadcaster<std::string> m_broadcaster;
};
