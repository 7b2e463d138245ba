#pragma once

#include "engine/core/Component.h"

// Each of these makes its board object worth its strength in something, so a template has nothing to set in them. The
// tap hook calls them at the tap itself, not when the object has flown to the HUD.

// Makes its object worth energy. What doesn't fit under the cap is lost.
class Component_Energy : public engine::Component {
public:
	void Event_EnergyHitUI();

	static void Describe(engine::Description<Component_Energy> &d) {}
};

// Makes its object worth gems, which always fit.
class Component_PremiumCurrency : public engine::Component {
public:
	void Event_PremiumCurrencyHitUI();

	static void Describe(engine::Description<Component_PremiumCurrency> &d) {}
};

// Makes its object worth points, which count as a bonus of the level that is being played.
class Component_PointsObject : public engine::Component {
public:
	void Event_PointsHitUI();

	static void Describe(engine::Description<Component_PointsObject> &d) {}
};
