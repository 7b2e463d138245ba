#pragma once

#include "engine/core/Component.h"

// Binds the publisher's kit when its object is made, and stays for the whole run.
class SdkManager : public engine::Component {
public:
	static void Describe(engine::Description<SdkManager> &d);

private:
	void Awake() override;
};
