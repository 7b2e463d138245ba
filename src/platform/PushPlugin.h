#pragma once

#include <string>

// The port to the device's push provider. Each call throws when the provider fails. A new token comes by itself: the
// provider calls an operation of a scene object with it.
namespace PushPlugin {

inline constexpr const char *LISTENER_OBJECT = "FirebaseInstanceIDService";
inline constexpr const char *LISTENER_OPERATION = "onTokenRefresh";

// This installation as the provider knows it.
class InstanceId {
public:
	// Empty while the provider has given none.
	virtual std::string GetToken() = 0;

protected:
	~InstanceId() = default;
};

// A null pointer while the provider doesn't know this installation.
InstanceId *GetInstance();
// The provider's code for the state of its services on this device; 0 says that all is well.
int ServicesState();

} // namespace PushPlugin
