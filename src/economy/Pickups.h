#pragma once

#include "engine/core/Component.h"

// Each of these makes its board object worth its strength in something. The tap hook calls it at the tap itself, not
// when the object has flown to the HUD.

// What doesn't fit under the cap is lost.
class Component_Energy : public engine::Component {
public:
	void Event_EnergyHitUI();

	static void Describe(engine::Description<Component_Energy> &d) {}
};

// Gems always fit.
class Component_PremiumCurrency : public engine::Component {
public:
	void Event_PremiumCurrencyHitUI();

	static void Describe(engine::Description<Component_PremiumCurrency> &d) {}
};

// The points count as a bonus of the level that is being played.
class Component_PointsObject : public engine::Component {
public:
	void Event_PointsHitUI();

	static void Describe(engine::Description<Component_PointsObject> &d) {}
};
