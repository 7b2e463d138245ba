#pragma once

#include "engine/core/Component.h"
#include "foundation/Singleton.h"
#include "world/input/InputManager.h"

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Button;
}

// The three things that open the gem store. While purchases are switched off, each only says so.

// The gems in the purse. A lock shows on them while purchases are switched off.
class Component_Lumo_PremiumPurchaseButton : public Singleton<Component_Lumo_PremiumPurchaseButton> {
public:
	void UpdateStatusForCurrentNoPurchaseMode();
	void Event_Tapped();
	void Event_RefillEnergyTapped();

	static void Describe(engine::Description<Component_Lumo_PremiumPurchaseButton> &d);

private:
	void OnEnable() override { UpdateStatusForCurrentNoPurchaseMode(); }

	engine::Ref<engine::SceneObject> m_purchaseLockIcon;
	engine::Ref<engine::Button> m_button;
};

// A button on the map's HUD, for players who have come some way.
class Component_Lumo_WorldPremiumShortcut : public engine::Component {
public:
	static constexpr int k_LEVEL_STARS_TO_UNLOCK = 30;

	void Event_Tapped();

	static void Describe(engine::Description<Component_Lumo_WorldPremiumShortcut> &d);

private:
	void Awake() override;
	void Start() override;

	engine::Ref<Component_Lumo_DrawnObjectIcon> m_mainIcon;
};

// A rock of gems on the map itself, which comes with that button.
class Worldv2_PremiumShortcut : public engine::Component, public IGameObjectInputListener {
public:
	static constexpr int k_LEVEL_STARS_TO_UNLOCK = Component_Lumo_WorldPremiumShortcut::k_LEVEL_STARS_TO_UNLOCK;

	void Event_Tapped();
	void On_GameObject_Tapped() override { Event_Tapped(); }

	static void Describe(engine::Description<Worldv2_PremiumShortcut> &d);

private:
	void Awake() override;
};
