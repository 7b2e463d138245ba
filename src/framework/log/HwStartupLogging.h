#pragma once

#include "engine/core/Component.h"
#include "framework/AbstractService.h"
#include "framework/IService.h"

#include <string>

namespace engine {
class Label;
}

// Shows who plays which version on the loading screen.
class IStartupLogging : public virtual IService {
public:
	virtual void DisplayUserId(const std::string &userId) = 0;
	virtual void DisplayAppVersion(const std::string &appVersion) = 0;
	virtual void Log(const std::string &text) = 0;
};

// Writes to the loader's labels, while there is a loader.
class HwStartupLogging final : public AbstractService, public IStartupLogging {
public:
	// The service holds nothing to set up or to free.
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
	void DisplayUserId(const std::string &userId) override;
	void DisplayAppVersion(const std::string &appVersion) override;
	void Log(const std::string &text) override;
};

// The loading screen's three labels: the player, the version, and what happens.
class HwStartupLoggingUI : public engine::Component {
public:
	void DisplayUserId(const std::string &userId);
	void DisplayAppVersion(const std::string &appVersion);
	void Log(const std::string &text);

	static void Describe(engine::Description<HwStartupLoggingUI> &d);

	engine::Ref<engine::Label> UserIdLabel;
	engine::Ref<engine::Label> VersionLabel;
	engine::Ref<engine::Label> LogLabel;

private:
	void Awake() override;
};
