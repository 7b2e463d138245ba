#pragma once

#include "engine/core/Component.h"
#include "foundation/ids/CurrencyID.h"

class Component_Lumo_DrawnObjectIcon;
class DrawnObject;
class MatchObjectDefinition;
class Rarity;
namespace engine {
class Button;
class Label;
class UISprite;
} // namespace engine

// A row of the take-home menu: a reward or a thing from the board, with its price. A tap ticks it and takes the gems,
// and another gives them back. A victory chest that finds a free slot flies there by itself.
class Component_Lumo_BringHomeMenuItem : public engine::Component {
public:
	using Kind = engine::Def<MatchObjectDefinition>;

	void SetInfo(Kind def, bool free, int count) { SetInfo(nullptr, def, free, count); }
	void SetInfo(engine::Ref<DrawnObject> obj, bool free, int count);
	void SetInfo(engine::Ref<DrawnObject> obj, Kind def, bool free, int count);

	void Event_Pressed();
	bool TrySelectThisItem();
	void DeselectThisItem();
	void UpdateAffordability();
	// What a tick costs, which is 0 for a free row.
	int Price() const;

	static void Describe(engine::Description<Component_Lumo_BringHomeMenuItem> &d);

	engine::Ref<engine::Button> m_button;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnMainIcon;
	// The picture that stays in the row when a victory chest flies off.
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnMainIconDuplicated;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnCurrencyIcon;
	engine::Ref<engine::Label> m_labelName;
	engine::Ref<engine::Label> m_labelLevel;
	engine::Ref<engine::Label> m_labelDesc;
	engine::Ref<engine::Label> m_labelCost;
	engine::Ref<engine::Label> m_rarityLabel;
	engine::Ref<engine::Label> m_victoryChestTimedUnlock;
	engine::Ref<engine::Label> m_labelVictoryChestCollected;
	engine::Ref<engine::Label> m_countLabel;
	engine::Ref<engine::SceneObject> m_objCount;
	engine::Ref<engine::Label> m_dragonNameLabel;
	engine::Ref<engine::Label> m_labelFree;
	engine::Ref<engine::UISprite> m_iconCheckMark;
	engine::Ref<engine::SceneObject> m_singleStarDecoration;
	engine::Ref<engine::SceneObject> m_doubleStarDecoration;
	engine::Ref<engine::SceneObject> m_tripleStarDecoration;
	engine::Ref<engine::SceneObject> m_quadrupleStarDecoration;
	engine::Ref<engine::SceneObject> m_fiveStarDecoration;
	engine::Ref<engine::SceneObject> m_rays;
	// These three marks say that the merchant's quest asks for this kind, that a goal does, or that a chest is a lucky
	// one.
	engine::Ref<engine::SceneObject> m_mirtNeeds;
	engine::Ref<engine::SceneObject> m_goalNeeds;
	engine::Ref<engine::SceneObject> m_lucky;
	// The place of the tick, which a collected chest doesn't have.
	engine::Ref<engine::SceneObject> m_checkBox;

	// The thing from the board. A reward has none, for it is made only when the player is done.
	engine::Ref<DrawnObject> m_drawnObjectInstance;
	Kind m_drawnObjectDef;
	CurrencyID m_currencyType = CurrencyID::Premium;
	bool m_free = false;
	bool m_selected = false;
	int m_count = 1;
	bool m_victoryChestCollected = false;
	bool m_isVictoryChest = false;

private:
	void OnDestroy() override;
	void SetRarityLabel(engine::Def<const Rarity> rarity);
	void ShowWhoWantsIt();
	void SetVictoryChestInfo();
	void AutoCollectVictoryChest();
	void MoveChest(float share);
	void ChestArrived();
	void Pay(int amount);
	void PlaySting() const;
};
