#pragma once

#include "engine/core/Component.h"
#include "liveops/event/HwGachaManager.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <string>
#include <vector>

class Component_Lumo_DrawnObjectIcon;
class LootListDefinition;
class LootTable;
class RangeI;
namespace engine {
class Label;
class UISprite;
} // namespace engine

// The widgets of one size in the gacha's dialog, which fills them.
class GachaCard : public engine::Component {
public:
	static void Describe(engine::Description<GachaCard> &d);

	engine::Ref<engine::Label> Points;
	engine::Ref<engine::Label> Price;
	engine::Ref<engine::UISprite> CurrencyIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> Chest;
	std::vector<engine::Ref<Component_Lumo_DrawnObjectIcon>> PossibleRewards;
};

// Presents the four pulls of the live event's gacha, and hands the player's choice to HwGachaManager. A size that can't
// be pulled is left out.
class Component_Lumo_Gacha : public engine::Component, public IModalDialog {
public:
	using GachaLevel = HwGachaManager::GachaLevel;

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnSmallGachaClicked() { Pull(GachaLevel::Small); }
	void OnMediumGachaClicked() { Pull(GachaLevel::Medium); }
	void OnLargeGachaClicked() { Pull(GachaLevel::Large); }
	void OnExtraLargeGachaClicked() { Pull(GachaLevel::ExtraLarge); }
	// The dialog is gone by then, and stays so.
	static void OnPurchase(bool hasPulled) {}
	void Hide();

	// What a pull can give besides points. Without entries, it is the best of what a tap on its chest gives.
	static std::vector<std::string> GetRewardPrefabNames(const LiveEventGachaTierRO &tier, size_t limit);
	// The least or the most points of a pull. Where it names none, they are estimated from its chest.
	static int GetRewardPoints(const LiveEventGachaTierRO &tier, bool most);
	static int GetRewardForLootTable(engine::Def<LootTable> table, bool most);
	static int GetRewardForLootList(engine::Def<LootListDefinition> list, bool most);
	// Dragons rank highest, then nests, then eggs.
	static int GetCategoryValue(const MatchObjectDefinition &kind);
	static int EvaluateRange(const RangeI &range, bool most);

	static void Describe(engine::Description<Component_Lumo_Gacha> &d);

private:
	void Update() override;
	void FillCards();
	void Pull(GachaLevel level);

	engine::Ref<engine::Label> m_title;
	// From the smallest size to the largest.
	std::vector<engine::Ref<GachaCard>> m_cards;
	engine::Ref<engine::SceneObject> m_chanceGroup;
	engine::Ref<engine::Label> m_chances;
	int smallGachaCost = 0;
};

// Counts down to the next free pull.
class Component_Lumo_GachaCountdown : public engine::Component {
public:
	static void Describe(engine::Description<Component_Lumo_GachaCountdown> &d);

private:
	void Update() override;

	engine::Ref<engine::Label> m_label;
};

// Shows a badge while the small pull is free.
class Component_Lumo_GachaFree : public engine::Component {
public:
	static void Describe(engine::Description<Component_Lumo_GachaFree> &d);

private:
	void Update() override;

	engine::Ref<engine::SceneObject> m_container;
};
