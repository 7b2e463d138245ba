#pragma once

#include "engine/core/Callback.h"

#include <string>

// Would tell through which link the game was installed. This platform has no such kit, so no answer ever comes.
class OpenInstallManager {
public:
	static OpenInstallManager &getInstance() {
		static OpenInstallManager instance;
		return instance;
	}
	void getOpenInstall() {}
	void getInstallData(engine::Callback<const std::string &> callback) { m_callback = std::move(callback); }

private:
	engine::Callback<const std::string &> m_callback;
};
