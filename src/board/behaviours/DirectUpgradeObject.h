#pragma once

#include "engine/core/Component.h"

class Component_Lumo_DirectUpgrade;
class DrawnObject;
class MatchObjectDefinition;

// A building that becomes the next of its chain for gems, as many as it has strength. The player confirms, watches it
// gather light for a while, and pays only when it changes.
class DirectUpgradeObject : public engine::Component {
public:
	static constexpr float k_secondsUntilUpgrade = 5;

	// The button with the price. There is none before the first frame, and on an icon.
	engine::Ref<Component_Lumo_DirectUpgrade> GetDirectUpgradeUI() const { return m_directUpgradeUI; }
	// Shows the button with its price, or hides it when it shows.
	void ToggleButton();
	void OnUpgradeClicked();

	static void Describe(engine::Description<DirectUpgradeObject> &d);

private:
	void Start() override;
	void OnDestroy() override;
	int Cost() const;
	void HideButton();
	void Confirmed(engine::Def<MatchObjectDefinition> next);
	engine::Routine UpgradeTempleAfterDelay(engine::Ref<DrawnObject> current, engine::Def<MatchObjectDefinition> next);
	void Upgrade(engine::Ref<DrawnObject> current, engine::Def<MatchObjectDefinition> next);

	engine::Ref<Component_Lumo_DirectUpgrade> m_directUpgradeUI;
	bool _isTempleUpgrading = false;
};
