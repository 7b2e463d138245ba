#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Exception.h"

#include <string>

// What a request to the game backend has failed with. It is handed to an error callback, and hardly ever thrown.
class GameBackendServiceException : public engine::Exception {
public:
	explicit GameBackendServiceException(std::string message, std::string rawAsJSON = {})
		: Exception(std::move(message)), rawAsJSON(std::move(rawAsJSON)) {}

	// The error object of the backend's reply. It is empty for a failure on this device.
	std::string rawAsJSON;
};

using BackendErrorCallback = engine::Callback<const GameBackendServiceException &>;
