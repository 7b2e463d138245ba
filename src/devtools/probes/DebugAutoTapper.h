#pragma once

#include "engine/core/Component.h"

class DrawnObject;

// Taps the board object that it sits on, once in every frame.
class DebugAutoTapper : public engine::Component {
public:
	static void Describe(engine::Description<DebugAutoTapper> &d);

	bool On = false;

private:
	void Start() override;
	void Update() override;

	engine::Ref<DrawnObject> m_drawnObject;
};
