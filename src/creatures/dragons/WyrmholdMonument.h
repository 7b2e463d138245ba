#pragma once

#include "engine/core/Component.h"

#include <array>

class DrawnObject;
class MatchObjectDefinition;
class WorkableOn;

// A monument: when dragons have worked on it long enough, it becomes the next one of its chain.
class WyrmholdMonument : public engine::Component {
public:
	static constexpr const char *K_CHAIN_NAME = "Wyrmhold Monuments";
	// The actions that a monument of each item level needs.
	static constexpr std::array<float, 14> WorkRequiredPerLevel = {0,    10,   100,  200,   400,   1000,  2000,
																   3500, 5000, 7500, 10000, 15000, 25000, 50000};

	bool HasNextMonument() const { return bool(m_nextMonumentDef); }
	// Asks whether all dragons are to work on it.
	void Tapped();
	void Event_SendConfirmed();

	static void Describe(engine::Description<WyrmholdMonument> &d);

private:
	void Update() override;
	void Init();

	engine::Ref<DrawnObject> m_owner;
	engine::Ref<WorkableOn> m_workComponent;
	float m_workNeeded = 0;
	bool m_initialized = false;
	int m_chainPosition = 0;
	engine::Def<MatchObjectDefinition> m_nextMonumentDef;
};
