// Where the player's named texts are kept: at the game backend, or in the memory of a mock.

#include "engine/text/Strings.h"
#include "sync/backend/PersistencyGBSModule.h"
#include "sync/backend/RemoteAdapters.h"

#include <nlohmann/json.hpp>

using namespace RemoteAdapters;
using BackendClient::Response;

namespace {

// Brings each pair of operations down to one that takes the whole key.
class NamespacedAdapter : public IPersistencyRemoteAdapter {
public:
	std::string Namespace() const final { return m_namespace; }
	void SetNamespace(Text space) final { m_namespace = space; }
	void GetData(Text key, DataCallback onSuccess, BackendErrorCallback onError) final { Get(key, onSuccess, onError); }
	void GetData(Text key, Text space, NamespacedDataCallback onSuccess, BackendErrorCallback onError) final {
		auto answer = [=](Text, Value value) { onSuccess(space, key, value); };
		Get(KeyIn(space, key), answer, onError);
	}
	void SetData(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) final {
		Set(key, value, onSuccess, onError);
	}
	void SetData(Text key, Text value, Text space, engine::Callback<> onSuccess, BackendErrorCallback onError) final {
		Set(KeyIn(space, key), value, onSuccess, onError);
	}
	void SetDataPartially(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) final {
		Merge(key, value, onSuccess, onError);
	}
	void SetDataPartially(Text key, Text value, Text space, engine::Callback<> onSuccess,
						  BackendErrorCallback onError) final {
		Merge(KeyIn(space, key), value, onSuccess, onError);
	}
	void ClearData(Text key, engine::Callback<> onSuccess, BackendErrorCallback onError) final {
		Clear(key, onSuccess, onError);
	}
	void ClearData(Text key, Text space, engine::Callback<> onSuccess, BackendErrorCallback onError) final {
		Clear(KeyIn(space, key), onSuccess, onError);
	}

private:
	virtual void Get(Text key, DataCallback onSuccess, BackendErrorCallback onError) = 0;
	virtual void Set(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;
	virtual void Merge(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;
	virtual void Clear(Text key, engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;

	std::string KeyIn(Text space, Text key) const {
		Text chosen = space.empty() ? m_namespace : space;
		return chosen.empty() ? key : chosen + "_" + key;
	}

	std::string m_namespace;
};

IPersistencyRemoteAdapter::RemoteData ReadRemoteData(const Response &response) {
	IPersistencyRemoteAdapter::RemoteData remoteData;
	try {
		for (const auto &[name, value] : response.Data().items())
			remoteData[name] = value.is_string() ? value.get<std::string>() : engine::PrintJson(value);
	} catch (const std::exception &damage) {
		GameBackendService::Log(std::string("Could not parse response data. Error details: ") + damage.what());
		remoteData.isUnread = true;
	}
	return remoteData;
}

// Keeps the texts at the game backend.
class GameSparksPersistencyRemoteAdapter final : public NamespacedAdapter {
private:
	void Get(Text key, DataCallback onSuccess, BackendErrorCallback onError) override {
		auto read = [=](const engine::Json &data) { return std::bind(onSuccess, key, OptionalText(data, key)); };
		if (auto request = RequestOfUser("getGameData", "Failed to get data for " + key, onError))
			request->Set("dataKey", key).Send(Reading("GetData", "Could not get game data for " + key, onError, read));
	}
	void Set(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		if (auto request = RequestOfUser("setGameData", "Failed to set data for " + key, onError))
			Store(*request, key, value, onSuccess, onError);
	}
	void Merge(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		if (auto request = RequestOfUser("setGameDataPartially", "Failed to set data partially for " + key, onError))
			Store(*request, key, value, onSuccess, onError);
	}
	void Clear(Text key, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		Set(key, "", onSuccess, onError);
	}
	void SyncDataWithFacebookAuth(Text accessToken, engine::Callback<const RemoteData &> onSuccess,
								  BackendErrorCallback onError) override {
		auto request =
			RequestOfUser("syncDataWithFacebookAuth", "Failed to sync data using Facebook Authentication", onError);
		if (!request)
			return;
		request->Set("accessToken", accessToken).Send([=](const Response &response) {
			if (!response.HasErrors())
				return onSuccess(ReadRemoteData(response));
			// A backend may quote what it refuses, and callers log the exception.
			std::string errors =
				accessToken.empty() ? response.Errors() : engine::Replace(response.Errors(), accessToken, "***");
			onError(GameBackendServiceException("Could not sync game data. Error details: " + errors, errors));
		});
	}

	static void Store(BackendClient::LogEventRequest &request, Text key, Text value, engine::Callback<> onSuccess,
					  BackendErrorCallback onError) {
		request.Set("dataKey", key).Set("dataValue", value).Send([=](const Response &response) {
			if (response.HasErrors())
				onError(ErrorOf("Could not set game data for " + key, response));
			else
				onSuccess();
		});
	}
};

// Keeps the texts in memory, until the game ends.
class MockPersistencyRemoteAdapter final : public NamespacedAdapter {
private:
	void Get(Text key, DataCallback onSuccess, BackendErrorCallback) override {
		auto found = m_data.find(key);
		onSuccess(key, found == m_data.end() ? std::nullopt : std::optional(found->second));
	}
	void Set(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback) override {
		m_data[key] = value;
		onSuccess();
	}
	void Merge(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		Set(key, value, onSuccess, onError);
	}
	void Clear(Text key, engine::Callback<> onSuccess, BackendErrorCallback) override {
		m_data.erase(key);
		onSuccess();
	}
	void SyncDataWithFacebookAuth(Text, engine::Callback<const RemoteData &> onSuccess, BackendErrorCallback) override {
		onSuccess(RemoteData(m_data));
	}

	RemoteData m_data;
};

} // namespace

std::shared_ptr<IPersistencyRemoteAdapter> PersistencyRemoteAdapterFactory::Create(const std::string &adapterName) {
	return Choose<IPersistencyRemoteAdapter, GameSparksPersistencyRemoteAdapter, MockPersistencyRemoteAdapter>(
		adapterName, "[PersistencyRemoteAdapterFactory] Using the mock adapter for persistency remote adapter.");
}
