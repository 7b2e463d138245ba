#pragma once

#include "engine/core/Component.h"

class Component_Lumo_DrawnObjectIcon;
class MatchObjectDefinition;
namespace engine {
class Button;
class Label;
} // namespace engine

// One row of a list of rewards, some of which belong to a higher tier. No screen fills one yet.
class Component_Lumo_RewardScrollItem : public engine::Component {
public:
	enum Tier { ELITE = 1, EXALTED = 2 };

	// A reward that is not enabled is greyed out, and says which tier it needs.
	void SetInfo(engine::Def<MatchObjectDefinition> definition, int tier, bool enabled);

	static void Describe(engine::Description<Component_Lumo_RewardScrollItem> &d);

private:
	engine::Ref<engine::Button> m_button;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnRewardItemIcon;
	engine::Ref<engine::Label> m_itemName;
	engine::Ref<engine::Label> m_itemLevel;
	engine::Ref<engine::Label> m_itemDesc;
	engine::Ref<engine::Label> m_rarity;
	engine::Ref<engine::Label> m_eliteOnly;
	engine::Ref<engine::Label> m_exaltedOnly;
	engine::Ref<engine::SceneObject> m_redX;
	engine::Ref<engine::SceneObject> m_greenCheck;
	engine::Ref<engine::SceneObject> m_eliteStars;
	engine::Ref<engine::SceneObject> m_exaltedStars;
};
