#pragma once

#include "board/kinds/OnTapBehaviorDefinition.h"
#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "foundation/values/Ranges.h"

#include <string>
#include <string_view>

class DrawnObject;

// Carries out the taps on its object: drops its loot, plays its sound and particles, and runs the hook that the sheet
// names. It joins the object with the first tap that goes through.
class Component_OnTapBehavior : public engine::Component {
public:
	void Tap();

	// The hook of that name. An unknown name gives none.
	static OnTapBehaviorDefinition::TapHook FindHook(std::string_view name);

	// What the sheet can name to happen at a tap. Each lies with its feature, in a file whose name ends in "Hooks", and
	// does nothing on an object that lacks the component it works with.
	void CustomCall_NeighborHealerActivate();
	void CustomCall_MonsterHomeTapped();
	void CustomCall_OnTapMirtShip();
	void CustomCall_EmblemTapped();
	void CustomCall_StoneTapped();
	void CustomCall_PremiumTapped();
	void CustomCall_EnergyTapped();
	void CustomCall_PointsTapped();
	void CustomCall_EventCurrencyTapped();
	void CustomCall_OnDailyChestPlinthTapped();
	void CustomCall_TomeTipTapped();
	void CustomCall_FogAreaTapped();
	void CustomCall_FogAreaTapped_CloudDungeon();
	void CustomCall_KeyTapped_CloudDungeon();
	void CustomCall_EggNestTapped();
	void CustomCall_StarterPackGoldChestOpen();
	void CustomCall_StarterPackDialogOpen();
	void CustomCall_TimedBundleDialogOpen();
	void CustomCall_OnTapAlarmBonus();
	void CustomCall_ProgressionDupeDialogOpen();
	void CustomCall_ProgressionDupePurchasedTap();
	void CustomCall_ScorePuzzle_Generator();
	void CustomCall_TapMonument();
	void CustomCall_TapTemporaryObject();
	void CustomCall_DirectUpgrade();
	void CustomCall_JeweledEggTapped();
	void CustomCall_MysteryEggTapped();
	void CustomCall_ShakeCamera();
	void Drop_Loot_CustomLootOnly();

	static void Describe(engine::Description<Component_OnTapBehavior> &d);

	engine::Ref<DrawnObject> m_owner;
	engine::Def<OnTapBehaviorDefinition> m_behavior;
	// How many drops one loot orb takes.
	RangeI m_lootOrbCapacity{1, 5};
	bool m_tapBehaviorSuccess = true;

private:
	void Awake() override;

	// Lets the goals and the player know that a tap went through.
	void ReportTap();

	// Drops one by one, until the board is full. Then the tap is given back, and the next one goes on.
	void DropIntoFreeCells();
	// An object's own loot goes into a single orb. The bonuses go into the last one.
	void DropIntoLootOrbs();
	void SendOffOrb(engine::Ref<DrawnObject> orb);
	void AddBonusesTo(engine::Ref<DrawnObject> orb);
	void AddDropParticles(engine::Ref<DrawnObject> item);
	void SwoopOut(engine::Ref<DrawnObject> item);
	// A tap that was refused counts for nothing, and the object can be tapped again.
	void RefundTap();

	// Sends the object to a part of the HUD, where it dies unless there is a callback. False when it flies already or
	// belongs to a merge or a creature; the tap is given back then, and nothing may be paid for it.
	bool TryFlyTo(engine::Ref<engine::SceneObject> target, engine::Callback<> arrived = nullptr);
	// Sends the object to the purse as coins. False when the purse is full, too. The caller credits the coins.
	bool TryFlyToPurseAsCoins(int shownAmount);
	void OpenOfferChest(const std::string &bundleID);

	// Whether the egg bank has taken the jeweled egg.
	bool _actionSuccess = false;
};
