/*
 * Plays the push provider from three variables: the token, the state of the services and the
 * broken flag. LocalPush sets them, and the PushPlugin functions read them afresh at each call.
 */
#include "platform/local/LocalPush.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/core/Component.h"
#include "engine/core/ComponentType.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "platform/Device.h"
#include "platform/PushPlugin.h"

#include <optional>

namespace {

// Without a value GetToken derives one; a text that was set is given as it is, even an empty one.
std::optional<std::string> s_token;
int s_servicesState = 0;
bool s_isBroken = false;

void FailIfBroken() {
	if (s_isBroken)
		throw engine::Exception("The push provider is out of order.");
}

// This installation at a push provider that gives one token and delivers nothing.
class LocalInstanceId final : public PushPlugin::InstanceId {
public:
	std::string GetToken() override {
		FailIfBroken();
		// The same device identifier gives the same 64 hex digits at each start, so nothing needs
		// to be stored.
		return s_token ? *s_token : engine::ToHex(engine::Sha256("push " + Device::UniqueIdentifier()));
	}
} s_instance;

} // namespace

void LocalPush::SetToken(const std::string &token) {
	s_token = token;
}

void LocalPush::RefreshToken(const std::string &token) {
	// Stored first, so a listener that asks for the token while being told gets the new one. It
	// also stays set when there is no listener.
	SetToken(token);
	engine::Ref<engine::SceneObject> listener = engine::Scenes::Find(PushPlugin::LISTENER_OBJECT);
	if (!listener)
		return;
	for (engine::Ref<engine::Component> component : listener->GetAllBelow<engine::Component>())
		if (const engine::OperationCall *call = component->Type().Operation(PushPlugin::LISTENER_OPERATION))
			(*call)(*component, token);
}

void LocalPush::SetServicesState(int code) {
	s_servicesState = code;
}

void LocalPush::SetBroken(bool isBroken) {
	s_isBroken = isBroken;
}

PushPlugin::InstanceId *PushPlugin::GetInstance() {
	FailIfBroken();
	return &s_instance;
}

int PushPlugin::ServicesState() {
	FailIfBroken();
	return s_servicesState;
}
