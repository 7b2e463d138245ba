#pragma once

#include "engine/core/Component.h"

class Component_KeyIndicator;
class DrawnObject;

// Makes its object the silhouette of the key that a keyhole waits for: dark, out of reach of the finger, and with an
// indicator above it. The keyhole's cell tells it what happens there, and the indicator shows that.
class Component_KeyObject : public engine::Component {
public:
	void MakeDead();
	void MakeAlive();
	void ValidUnlockPending();
	void ValidUnlockPending_Ended();

	static void Describe(engine::Description<Component_KeyObject> &d);

	engine::Ref<DrawnObject> drawnObject;
	engine::Ref<Component_KeyIndicator> KeyIndicator;

private:
	void Awake() override;
	void OnDestroy() override;
	void Darken();
	void CreateIndicator();
};
