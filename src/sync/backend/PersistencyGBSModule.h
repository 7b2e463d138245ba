#pragma once

#include "sync/backend/AbstractGameBackendServiceModule.h"

#include <map>

// Named texts that the game backend keeps for the signed-in player. An operation that takes a namespace puts it and "_"
// before the key; given an empty one, it takes `Namespace` instead. The other operations use their key as it is.
class IPersistencyRemoteAdapter {
public:
	using Text = const std::string &;
	// A value is none when nothing is stored under its key.
	using Value = const std::optional<std::string> &;
	// These two take the key and its value, and the second one the namespace before them.
	using DataCallback = engine::Callback<Text, Value>;
	using NamespacedDataCallback = engine::Callback<Text, Text, Value>;
	struct RemoteData : std::map<std::string, std::string> {
		// The reply could not be read. The map is empty then, whatever the backend holds.
		bool isUnread = false;
	};

	virtual ~IPersistencyRemoteAdapter() = default;
	virtual std::string Namespace() const = 0;
	virtual void SetNamespace(Text space) = 0;
	virtual void GetData(Text key, DataCallback onSuccess, BackendErrorCallback onError) = 0;
	virtual void GetData(Text key, Text space, NamespacedDataCallback onSuccess, BackendErrorCallback onError) = 0;
	virtual void SetData(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;
	virtual void SetData(Text key, Text value, Text space, engine::Callback<> onSuccess,
						 BackendErrorCallback onError) = 0;
	// The value is a JSON object. The stored one keeps the members that it doesn't name.
	virtual void SetDataPartially(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;
	virtual void SetDataPartially(Text key, Text value, Text space, engine::Callback<> onSuccess,
								  BackendErrorCallback onError) = 0;
	virtual void ClearData(Text key, engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;
	virtual void ClearData(Text key, Text space, engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;
	// Links the player to the token's account at the social network, and gives all that is stored for that account.
	virtual void SyncDataWithFacebookAuth(Text accessToken, engine::Callback<const RemoteData &> onSuccess,
										  BackendErrorCallback onError) = 0;
};

namespace PersistencyRemoteAdapterFactory {
std::shared_ptr<IPersistencyRemoteAdapter> Create(const std::string &adapterName);
}

// The module that holds the cloud copy of the save. It offers its adapter's operations to a player who is signed in.
class PersistencyGBSModule final : public AdaptedBackendModule<IPersistencyRemoteAdapter>,
								   public IPersistencyRemoteAdapter {
public:
	PersistencyGBSModule() : AdaptedBackendModule("Persistency", PersistencyRemoteAdapterFactory::Create) {}

	std::string Namespace() const override { return adapter ? adapter->Namespace() : ""; }
	void SetNamespace(Text space) override {
		if (adapter)
			adapter->SetNamespace(space);
	}
	void GetData(Text key, DataCallback onSuccess, BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->GetData(key, onSuccess, onError);
	}
	void GetData(Text key, Text space, NamespacedDataCallback onSuccess, BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->GetData(key, space, onSuccess, onError);
	}
	void SetData(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->SetData(key, value, onSuccess, onError);
	}
	void SetData(Text key, Text value, Text space, engine::Callback<> onSuccess,
				 BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->SetData(key, value, space, onSuccess, onError);
	}
	void SetDataPartially(Text key, Text value, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->SetDataPartially(key, value, onSuccess, onError);
	}
	void SetDataPartially(Text key, Text value, Text space, engine::Callback<> onSuccess,
						  BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->SetDataPartially(key, value, space, onSuccess, onError);
	}
	void ClearData(Text key, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->ClearData(key, onSuccess, onError);
	}
	void ClearData(Text key, Text space, engine::Callback<> onSuccess, BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->ClearData(key, space, onSuccess, onError);
	}
	void SyncDataWithFacebookAuth(Text accessToken, engine::Callback<const RemoteData &> onSuccess,
								  BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->SyncDataWithFacebookAuth(accessToken, onSuccess, onError);
	}
};
