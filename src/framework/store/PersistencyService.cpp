#include "framework/store/PersistencyService.h"

#include <algorithm>

PersistencyService::PersistencyService(std::vector<std::shared_ptr<IDataStoreAdapter>> adapters)
	: m_adapters(std::move(adapters)) {}

void PersistencyService::Awake() {
	SyncDatabases();
}

void PersistencyService::Start() {
	logger->Info("Databases set up and ready!");
}

void PersistencyService::Destroy() {
	SyncDatabases();
}

template <class T>
void PersistencyService::Store(const std::string &key, T value, bool flush) {
	StoredValue stored = std::move(value);
	m_localCache[stored.index()][key] = stored;
	for (const std::shared_ptr<IDataStoreAdapter> &adapter : m_adapters)
		WriteTo(*adapter, key, stored, flush);
	m_broadcaster.FireListeners(key, std::get<T>(stored));
}

template <class T>
T PersistencyService::Read(const std::string &key, T defaultValue) const {
	const auto &values = m_localCache[StoredValue(defaultValue).index()];
	auto found = values.find(key);
	return found == values.end() ? defaultValue : std::get<T>(found->second);
}

void PersistencyService::WriteTo(IDataStoreAdapter &adapter, const std::string &key, const StoredValue &value,
								 bool flush) {
	if (const int32_t *number = std::get_if<int32_t>(&value))
		adapter.SetInt(key, *number, flush);
	else if (const int64_t *longNumber = std::get_if<int64_t>(&value))
		adapter.SetLong(key, *longNumber, flush);
	else if (const float *fraction = std::get_if<float>(&value))
		adapter.SetFloat(key, *fraction, flush);
	else if (const std::string *text = std::get_if<std::string>(&value))
		adapter.SetString(key, *text, flush);
	else
		adapter.SetBool(key, std::get<bool>(value), flush);
}

void PersistencyService::SetFloat(const std::string &key, float value, bool flush) {
	Store(key, value, flush);
}

void PersistencyService::SetLong(const std::string &key, int64_t value, bool flush) {
	Store(key, value, flush);
}

void PersistencyService::SetInt(const std::string &key, int32_t value, bool flush) {
	Store(key, value, flush);
}

void PersistencyService::SetString(const std::string &key, std::string_view value, bool flush) {
	Store(key, std::string(value), flush);
}

void PersistencyService::SetBool(const std::string &key, bool value, bool flush) {
	Store(key, value, flush);
}

float PersistencyService::GetFloat(const std::string &key, float defaultValue) {
	return Read(key, defaultValue);
}

int64_t PersistencyService::GetLong(const std::string &key, int64_t defaultValue) {
	return Read(key, defaultValue);
}

int32_t PersistencyService::GetInt(const std::string &key, int32_t defaultValue) {
	return Read(key, defaultValue);
}

std::string PersistencyService::GetString(const std::string &key, std::string_view defaultValue) {
	return Read(key, std::string(defaultValue));
}

bool PersistencyService::GetBool(const std::string &key, bool defaultValue) {
	return Read(key, defaultValue);
}

void PersistencyService::Set(const std::string &key, const StoredValue &value) {
	std::visit([&](const auto &content) { Store(key, content, false); }, value);
}

std::optional<StoredValue> PersistencyService::Get(const std::string &key) {
	for (const auto &values : m_localCache)
		if (auto found = values.find(key); found != values.end())
			return found->second;
	return std::nullopt;
}

bool PersistencyService::HasKey(const std::string &key) {
	return Get(key).has_value();
}

std::vector<std::string> PersistencyService::GetKeys() {
	std::vector<std::string> keys;
	for (const auto &values : m_localCache)
		for (const auto &[key, value] : values)
			keys.push_back(key);
	return keys;
}

void PersistencyService::Remove(const std::string &key) {
	for (auto &values : m_localCache)
		values.erase(key);
	for (const std::shared_ptr<IDataStoreAdapter> &adapter : m_adapters)
		adapter->Remove(key);
}

void PersistencyService::DeleteAll() {
	m_localCache = {};
	for (const std::shared_ptr<IDataStoreAdapter> &adapter : m_adapters)
		adapter->DeleteAll();
}

void PersistencyService::PersistData() {
	for (const std::shared_ptr<IDataStoreAdapter> &adapter : m_adapters)
		adapter->PersistData();
}

void PersistencyService::AddDatabase(std::shared_ptr<IDataStoreAdapter> adapter) {
	if (std::ranges::count(m_adapters, adapter))
		return;
	m_adapters.push_back(std::move(adapter));
	SyncDatabases();
}

void PersistencyService::RemoveDatabase(const std::shared_ptr<IDataStoreAdapter> &adapter) {
	if (std::erase(m_adapters, adapter))
		SyncDatabases();
}

void PersistencyService::SyncDatabases() {
	if (logger)
		logger->Info("Syncing databases!");
	LocalToForeignSync(true);
	ForeignToLocalSync();
}

void PersistencyService::LocalToForeignSync(bool flush) {
	for (const std::shared_ptr<IDataStoreAdapter> &adapter : m_adapters) {
		for (const auto &values : m_localCache)
			for (const auto &[key, value] : values)
				WriteTo(*adapter, key, value, false);
		if (flush)
			adapter->PersistData();
	}
}

void PersistencyService::ForeignToLocalSync() {
	for (const std::shared_ptr<IDataStoreAdapter> &adapter : m_adapters)
		for (const std::string &key : adapter->GetKeys())
			if (std::optional<StoredValue> value = adapter->Get(key))
				Set(key, *value);
}
